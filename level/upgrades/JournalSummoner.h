#pragma once
#include "engine/object/Component.h"
#include "ui/widgets/IFlyingResourceTarget.h"

namespace velmora {

class BuffController;
class Button;
class PrettyTimer;
class Ticker;
class WindowManager;

/// The lobby's way into the journal. Tells how long everything still comes at once.
class JournalSummoner : public Component, public IFlyingResourceTarget {
public:
    void Describe(Fields& f) override;

    bool Takes(std::string_view itemId) const override { return itemId == "HotelAccessStar"; }
    Vec2 Position() const override;
    void Release(int amount) override;

protected:
    void OnEnable() override;

private:
    void Summon();
    void UpdateWidgetTimer();

    WindowManager& windows = Inject();
    BuffController& buffs = Inject();
    Ticker& ticker = Inject();
    std::string id;   // the upgrade at which it opens; empty: what is advised
    Ref<Button> button;
    Ref<PrettyTimer> widgetTimer;
};

}
