#pragma once
#include "engine/record/Enum.h"
#include "expedition/Expedition.h"
#include "ui/windows/AgreeWindowBase.h"

namespace velmora {

class ExpeditionEntrance;
class Image;
class PrettyTimer;
class SimpleRewardWidget;
class Text;

/// Tells something of an island: its picture is `pictures/expedition/SKIN`, its words are `Expedition/SKIN/PAGE/Title` and `Text`.
class ExpeditionWindow : public AgreeWindowBase {
public:
    void Describe(Fields& f) override;

protected:
    void Tell(const std::string& skinId, std::string_view page);

private:
    Ref<Image> picture;
    Ref<Text> title, text;
};

/// A new island, how long it stays, and what can be won there. Its button leads there.
class ExpeditionAnnounceWindowBase : public ExpeditionWindow {
public:
    void Describe(Fields& f) override;

protected:
    void Announce(const std::string& eventId, const std::string& skinId);
    void OnEnable() override;
    void OnAgreeButtonClick() override;
    virtual Expedition& Announced() const = 0;

    Expeditions& expeditions = Inject();

private:
    Ref<Text> agreeText;
    Ref<PrettyTimer> timer;
    Ref<Node> rewardRoot;
    Ref<SimpleRewardWidget> rewards;
    ExpeditionEntrance& entrance = Inject();
};

class ExpeditionAnnounceWindow : public ExpeditionAnnounceWindowBase {
public:
    void Setup();

private:
    Expedition& Announced() const override { return expeditions.main; }
};
class TemporaryExpeditionAnnounceWindow : public ExpeditionAnnounceWindowBase {
public:
    void Setup(std::string eventId, std::string skinId) { Announce(eventId, skinId); }

private:
    Expedition& Announced() const override { return expeditions.temporary; }
};

/// Its time is over. What the player had reached comes after it.
class ExpeditionOverWindow : public ExpeditionWindow {
public:
    void Setup(std::string skinId) { Tell(skinId, "Over"); }
};

ENUM(ExpeditionEndWindowState, None, PlotFinished, EventFinished, TemporaryEventFinished);

/// The island's story has been told, or its time is over.
class ExpeditionEndWindow : public ExpeditionWindow {
public:
    void Setup(std::string skinId, ExpeditionEndWindowState windowState);
};

}
