#pragma once
#include "ui/lobby/LobbyButton.h"

namespace velmora {

class AtticLessons;
class MergeModel;
class MergeOrders;
class Text;
class TooltipSummoner;
class WindowManager;

/// The way up into the attic, where things are merged. Its dot says that a present waits on the stairs, or a guest can be served. Until
/// somebody shows him around up there the door is stuck, and rattles at a tap.
class HouseAtticButton : public LobbyButton {
public:
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    Task<> WatchLock();
    Task<> Answer() override;
    bool HasPresent() override;
    bool IsLocked() const;
    void Rattle();

    Ref<TooltipSummoner> lock;
    Ref<Text> readyOrders;   // in its dot
    AtticLessons& lessons = Inject();
    MergeModel& attic = Inject();
    MergeOrders& orders = Inject();
    WindowManager& windows = Inject();
};

/// Its place. It is there, and light falls out of the round window, as long as there is something to do.
class HouseAttic : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Refresh();
    void Play();

    Ref<Node> litWindow, button;
    MergeModel& attic = Inject();
    WindowManager& windows = Inject();
};

}
