#pragma once
#include "ui/lobby/LobbyButton.h"

namespace velmora {

class DizerUzuzaModel;
class MergeOrders;
class WindowManager;

/// The way up into the attic, where things are merged. Its dot says that a present waits on the stairs, or a guest can be served.
class HouseAtticButton : public LobbyButton {
    Task<> Answer() override;
    bool HasNews() override;
    DizerUzuzaModel& attic = Inject();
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
    DizerUzuzaModel& attic = Inject();
    WindowManager& windows = Inject();
};

}
