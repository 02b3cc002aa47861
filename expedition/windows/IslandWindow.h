#pragma once
#include "expedition/Expedition.h"
#include "expedition/Island.h"
#include "ui/windows/WindowController.h"

namespace velmora {

/// A window about the island where the player is. It closes when that has become another one, or has gone.
class IslandWindow : public WindowController {
protected:
    /// First of all in Setup. Without an island nothing opens.
    void FindIsland() {
        island = expeditions.InPlay().TheIsland();
        if (!island) throw std::runtime_error("no expedition runs");
    }
    void OnEnable() override {
        WindowController::OnEnable();
        Listen<&IslandWindow::OnIslandGone>(expeditions.main.OnIslandOpened);
        Listen<&IslandWindow::OnIslandGone>(expeditions.temporary.OnIslandOpened);
    }

    Ref<Island> island;
    Expeditions& expeditions = Inject();

private:
    void OnIslandGone() {
        if (!island) Hide(true);
    }
};

}
