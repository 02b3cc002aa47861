#pragma once
#include "engine/object/Inject.h"
#include "engine/ui/Button.h"
#include "ui/widgets/ItemsDisplayLimiter.h"

namespace velmora {

class ActivitiesController;

/// A feature's button in the lobby. Its red dot tells that something new waits there. docs/feature.md shows one.
///
/// News that wait behind its door have a golden mark, and its next press shows them.
class LobbyButton : public Button, public IGivingTile {
public:
    static constexpr PartLook look = PartLook::Widget;
    void Describe(Fields& f) override;
    bool HasPresent() const override { return dot->IsActiveSelf(); }

protected:
    /// What a press does: mostly it opens a window. More presses wait for its end, and so does the dot.
    virtual Task<> Answer() = 0;
    /// Asked once a second.
    virtual bool HasNews() = 0;
    /// Behind which news may wait: that of its place among the tiles.
    virtual std::string Door() const;

    void OnCreate() override;
    void OnEnable() override { Run(WatchDot()); }
    void RefreshDot();

private:
    void OnPressed();
    Task<> AnswerPress();
    Task<> WatchDot();

    Ref<Node> dot, newsMark;
    Lazy<ActivitiesController> activities = Inject();
    Task<> answer;
};

}
