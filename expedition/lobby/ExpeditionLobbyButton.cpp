/*
 * Runs the lobby's doors to the main and the temporary expedition. The controllers decide whether
 * a door is due, or a teaser while the main expedition is only announced; the buttons then answer
 * presses, and renew their timers, marks and bar when HasPresent is called. Energy from levels
 * waits as NewAmount in coreEnergy, moves to flying when the lobby step starts AnimateEnergy, and
 * counts in the bar once flying is back at zero. The main button also starts telling its news as
 * soon as it is enabled.
 */
#include "expedition/lobby/ExpeditionLobbyButton.h"
#include "core/SceneSingleton.h"
#include "core/events/ProgressEvents.h"
#include "engine/AtEnd.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "expedition/ExpeditionCoreEnergy.h"
#include "expedition/ExpeditionEnergy.h"
#include "expedition/Island.h"
#include "expedition/lobby/ExpeditionEntrance.h"
#include "expedition/lobby/ExpeditionPreview.h"
#include "expedition/lobby/ExpeditionWindows.h"
#include "expedition/map/ExpeditionMapWindow.h"
#include "meta/schedule/LiveEventWidgetPreloader.h"
#include "ui/activities/LobbyStep.h"
#include "ui/lobby/NewPoints.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

static constexpr const char* energyPicture = "pictures/island/bag/energy";

/// Their places in the lobby.
struct ExpeditionEventLobbyWidgetController : LiveEventWidgetPreloader<MainExpedition, ExpeditionLobbyButton> {
    bool IsFeatureActive() const override { return event.IsOpen() || preview.IsActive(); }
    std::string CurrentSkinId() const override { return event.IsOpen() ? event.SkinId() : ""; }
    // An open event gets the preloader's usual button. While there is only a preview the teaser is
    // made from its own template, and CurrentSkinId names no skin.
    Node& CreateInstance() override {
        return event.IsOpen() ? LiveEventWidgetPreloader::CreateInstance() : *Templates::MakeView<ExpeditionTeaserWidget>(*node).node;
    }
    ExpeditionPreviewFacade& preview = Inject();
};

struct TemporaryExpeditionLobbyWidgetController : LiveEventWidgetPreloader<TemporaryExpedition, TemporaryExpeditionLobbyWidget> {
    bool IsFeatureActive() const override { return event.IsOpen(); }
};

template struct Components<ExpeditionEventLobbyWidgetController, TemporaryExpeditionLobbyWidgetController, ExpeditionDisplayItem>;

// Takes its own copy, since the underscores are replaced in place: room_one becomes room-one.
std::string DoorOf(std::string eventId) {
    std::ranges::replace(eventId, '_', '-');
    return eventId;
}

void ExpeditionDisplayItem::Describe(Fields& f) {
    AlwaysDisplayItem::Describe(f);
    f(FIELDS(isTemporary));
}

// Only the main item is ranked 1, and only while its island is previewed; in all other cases the
// base decides.
int ExpeditionDisplayItem::DisplayPriority() const { return !isTemporary && preview.IsActive() ? 1 : AlwaysDisplayItem::DisplayPriority(); }

std::string ExpeditionDisplayItem::Door() const {
    if (isTemporary) return DoorOf(expeditions.temporary.EventId());
    return DoorOf(expeditions.main.IsActive() ? expeditions.main.EventId() : preview.EventId());
}

// The main one

void ExpeditionLobbyButton::Describe(Fields& f) {
    LobbyButton::Describe(f);
    f(FIELDS(progressBar, progressBarMinFillAmount, progressBarMaxFillAmount, progressBarFxs, timer, points));
    f(FIELDS(availableNewLocationParticle, textTooltip, energyTooltip));
}

void ExpeditionLobbyButton::OnEnable() {
    node->box.sprite = "pictures/doors/" + DoorOf(expeditions.main.EventId());
    LobbyButton::OnEnable();
    Listen<&ExpeditionLobbyButton::OnEditMode>();
    Run(TellNews());
}

/// Nothing hangs over the renovation.
void ExpeditionLobbyButton::OnEditMode(const HotelDesign_EditModeChanged& e) {
    isRenovating = e.IsOpen;
    textTooltip->HideTooltip();
    energyTooltip->HideTooltip();
}

Task<> ExpeditionLobbyButton::Answer() {
    if (windows.IsBusy()) co_return;
    if (map.IsActive()) co_await windows.ShowWindowCoroutine<ExpeditionMapWindow>("lobby");
    else entrance.Enter(expeditions.main);
}

/// Once in each lobby, when nothing else wants his eyes.
Task<> ExpeditionLobbyButton::TellNews() {
    // The pause comes first, then the wait for a moment with no window and no renovation. What
    // there is to tell is looked up only after both, so it is not out of date.
    co_await RealSeconds(2);
    co_await Until([this] { return windows.IsFree() && !isRenovating; });
    if (!map.HasNewEvent() && !map.IsNextLocationReady()) {
        // The exchange must stand last: it marks the hint as told, and is reached only when the
        // player has taken part and has energy. Placed earlier, a visit with no energy would use
        // the hint up.
        if (!expeditions.main.HasTakenPart() || energy.Count() <= 0 || std::exchange(entrance.hasToldOfEnergy, true)) co_return;
        energyTooltip->Init("Expedition/Lobby/Energy", {{"energy", energy.Count()}});
        co_return co_await Tell(energyTooltip);
    }
    textTooltip->Init(map.HasNewEvent() ? "ExpeditionMap/ExpeditionMap/HotelLobby/WidgetExp/NewExpAlert/Tooltip"
                                        : "ExpeditionMap/ExpeditionMap/HotelLobby/WidgetExp/Tooltip");
    co_await Tell(textTooltip);
}

Task<> ExpeditionLobbyButton::Tell(Ref<TooltipSummoner> tooltip) {
    tooltip->ShowTooltip();
    co_await RealSeconds(5);
    // The tooltip may have gone during the five seconds, so it is tested again before it is
    // hidden.
    if (tooltip) tooltip->HideTooltip();
}

// More than a question: each call also renews the timer, the mark of the next location and the
// bar. With the map active the timer is hidden. Without an island there is no present.
bool ExpeditionLobbyButton::HasPresent() {
    timer->SetActive(!map.IsActive());
    timer->Set(expeditions.main.EventEndTimeSpan());
    availableNewLocationParticle->SetActive(map.IsNextLocationReady());
    UpdateProgressBar();
    const Ref<Island> island = expeditions.main.TheIsland();
    return island && island->presents.HasAvailableRewards();
}

bool ExpeditionLobbyButton::HasNews() { return map.HasNewEvent() || map.IsNextLocationReady() || LobbyButton::HasNews(); }

/// Without what has not landed yet.
void ExpeditionLobbyButton::UpdateProgressBar() {
    if (energy.Max() <= 0) return;
    // With 30 of 30 counted and 3 of them new, filled is 27 / 30 = 0.9, and the default limits
    // give 0.15 + 0.9 * 0.7 = 0.78. Once the 3 have landed it is 0.85 and the shine comes on. The
    // clamp keeps an overfull store at that end.
    const float filled = float(energy.Count() - coreEnergy.NewAmount() - flying) / float(energy.Max());
    progressBar->box.fill = progressBarMinFillAmount + std::clamp(filled, 0.f, 1.f) * (progressBarMaxFillAmount - progressBarMinFillAmount);
    for (const Ref<Node>& shine : progressBarFxs) shine->SetActive(filled >= 1);
}

Task<> ExpeditionLobbyButton::AnimateEnergy() {
    // The amount must be read before SetShown, which takes it out of NewAmount. From then on
    // flying holds it back from the bar in its place.
    flying = coreEnergy.NewAmount();
    coreEnergy.SetShown();
    // Clears the amount also when the flight is broken off, or the bar would stay short by it.
    AtEnd landed([this] { flying = 0; });
    co_await points->Fly(flying, energyPicture);
    // The guard above acts only when the coroutine ends, which is too late for the update below,
    // so the amount is cleared here as well.
    flying = 0;
    if (IsRunning()) UpdateProgressBar();
}

// The short one

void TemporaryExpeditionLobbyWidget::Describe(Fields& f) {
    LobbyButton::Describe(f);
    f(FIELDS(timerText));
}

void TemporaryExpeditionLobbyWidget::OnEnable() {
    node->box.sprite = "pictures/doors/" + DoorOf(expedition.EventId());
    LobbyButton::OnEnable();
}

Task<> TemporaryExpeditionLobbyWidget::Answer() {
    if (windows.IsFree()) co_await Visit();
}

// An expedition that has ended since the door was drawn is not entered. The letter is noted as
// shown before its window opens, so this does not depend on how the player closes it.
Task<> TemporaryExpeditionLobbyWidget::Visit() {
    if (!expedition.IsActive()) co_return;
    if (!expedition.NeedShowAnnounceWindow()) co_return entrance.Enter(expedition);
    expedition.HandleAnnounceShown();
    co_await windows.ShowWindowCoroutine<TemporaryExpeditionAnnounceWindow>("lobby", expedition.EventId(), expedition.SkinId());
}

bool TemporaryExpeditionLobbyWidget::HasPresent() {
    timerText->Set(expedition.EventEndTimeSpan());
    const Ref<Island> island = expedition.TheIsland();
    return island && island->presents.HasAvailableRewards();
}

// What the lobby does by itself

namespace {

struct ShowExpeditionEnergyAddedAnimation : LobbyStep {
    // The button has to be there too, because Show uses it without asking again.
    bool IsWanted() const override { return energy.IsActive() && energy.NewAmount() > 0 && button; }
    Task<> Show() override { return button->AnimateEnergy(); }
    ExpeditionCoreEnergy& energy = Inject();
    SceneSingleton<ExpeditionLobbyButton> button;
};
const LobbySteps<ShowExpeditionEnergyAddedAnimation> steps;

}

}
