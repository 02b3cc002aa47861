#pragma once
#include "engine/object/Inject.h"
#include "engine/ui/Button.h"
#include "ui/widgets/ItemsDisplayLimiter.h"

namespace velmora {

class ActivitiesController;

/// A feature's button in the lobby. A red dot tells that there is something to take. docs/feature.md shows one.
///
/// What has begun and was not told yet waits behind its door: a golden star says so, and the next press tells it, before any present.
class LobbyButton : public Button, public IGivingTile {
public:
    static constexpr PartLook look = PartLook::Widget;
    void Describe(Fields& f) override;
    bool HasNews() override;
    /// Behind which news may wait: that of its place among the tiles.
    virtual std::string Door() const;

protected:
    /// What a press does: mostly it opens a window. More presses wait for its end, and so does the dot.
    virtual Task<> Answer() = 0;
    /// Asked once a second. Some have a dot that tells something else, as that somebody has written.
    virtual bool HasDot() { return HasPresent(); }

    void OnCreate() override;
    void OnEnable() override { Run(WatchDot()); }
    void RefreshDot();

    Ref<Node> newsMark;   // at its corner, unless the tile has its own

private:
    void OnPressed();
    Task<> AnswerPress();
    Task<> WatchDot();

    Ref<Node> dot;
    Lazy<ActivitiesController> activities = Inject();
    Task<> answer;
};

}
