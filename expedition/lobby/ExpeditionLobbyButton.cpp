#include "expedition/lobby/ExpeditionLobbyButton.h"
#include "core/ISceneLoader.h"
#include "core/SceneSingleton.h"
#include "engine/AtEnd.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "events/schedule/LiveEventWidgetPreloader.h"
#include "expedition/ExpeditionCoreEnergy.h"
#include "expedition/ExpeditionEnergy.h"
#include "expedition/Island.h"
#include "ui/activities/LobbyStep.h"
#include "ui/lobby/NewPoints.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

static constexpr const char* energyPicture = "pictures/island/bag/energy";

/// Its place in the lobby.
struct ExpeditionEventLobbyWidgetController : LiveEventWidgetPreloader<MainExpedition, ExpeditionLobbyButton> {
    bool IsFeatureActive() const override { return event.IsOpen(); }
};

template struct Components<ExpeditionEventLobbyWidgetController, ExpeditionDisplayItem>;

std::string DoorOf(const Expedition& expedition) {
    std::string door = expedition.EventId();
    std::ranges::replace(door, '_', '-');
    return door;
}

void ExpeditionLobbyButton::Describe(Fields& f) {
    LobbyButton::Describe(f);
    f(FIELDS(progressBar, progressBarMinFillAmount, progressBarMaxFillAmount, progressBarFxs, timer, points));
}

void ExpeditionLobbyButton::OnEnable() {
    node->box.sprite = "pictures/doors/" + DoorOf(expeditions.main);
    LobbyButton::OnEnable();
}

Task<> ExpeditionLobbyButton::Answer() {
    if (windows.IsBusy() || scenes->LoadingInProgress() || !expeditions.main.IsActive()) co_return;
    co_await scenes->LoadScene(expeditions.main.SkinId());
}

bool ExpeditionLobbyButton::HasNews() {
    timer->Set(expeditions.main.EventEndTimeSpan());
    UpdateProgressBar();
    const Ref<Island> island = expeditions.main.TheIsland();
    return island && !island->presents.AvailableRewards().IsEmpty();
}

/// Without what has not landed yet.
void ExpeditionLobbyButton::UpdateProgressBar() {
    if (energy.Max() <= 0) return;
    const float filled = float(energy.Count() - coreEnergy.NewAmount() - flying) / float(energy.Max());
    progressBar->box.fill = progressBarMinFillAmount + std::clamp(filled, 0.f, 1.f) * (progressBarMaxFillAmount - progressBarMinFillAmount);
    for (const Ref<Node>& shine : progressBarFxs) shine->SetActive(filled >= 1);
}

Task<> ExpeditionLobbyButton::AnimateEnergy() {
    flying = coreEnergy.NewAmount();
    coreEnergy.SetShown();
    AtEnd landed([this] { flying = 0; });
    co_await points->Fly(flying, energyPicture);
    flying = 0;
    UpdateProgressBar();
}

// What the lobby does by itself

namespace {

struct ShowExpeditionEnergyAddedAnimation : LobbyStep {
    bool IsWanted() const override { return energy.IsActive() && energy.NewAmount() > 0 && button; }
    Task<> Show() override { return button->AnimateEnergy(); }
    ExpeditionCoreEnergy& energy = Inject();
    SceneSingleton<ExpeditionLobbyButton> button;
};
const LobbySteps<ShowExpeditionEnergyAddedAnimation> steps;

}

}
