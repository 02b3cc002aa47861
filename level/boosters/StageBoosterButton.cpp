/*
 * Builds the row of booster buttons on the stage and keeps each one's count and state current. The
 * layout makes one button for each possible booster, and each then sets itself up, again on
 * Level_Prepare and when its booster is unlocked. A press spends the booster or, if that fails,
 * opens the window for getting more.
 */
#include "level/boosters/StageBoosterButton.h"
#include "core/events/LevelEvents.h"
#include "core/events/WalletEvents.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Templates.h"
#include "level/boosters/BoosterCounter.h"
#include "level/boosters/GuestBoosterController.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/ItemIds.h"
#include "ui/lobby/AdditionalWindow.h"
#include "ui/lobby/ILevelSession.h"
#include "ui/widgets/ItemPicture.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

template struct Components<StageBoosterButton, StageBoosterLayout>;

void StageBoosterButton::Describe(Fields& f) { f(FIELDS(icon, counter, button)); }

void StageBoosterButton::OnEnable() {
    Listen<&StageBoosterButton::ButtonClicked>(button->OnClick);
    Listen<&StageBoosterButton::OnCountChange>();
    Listen<&StageBoosterButton::OnGuestChanged>(guests.ActiveGuestChanged);
}

/// One such guest at a time.
void StageBoosterButton::OnGuestChanged(BoosterName changed) {
    if (changed == booster) button->SetInteractable(boostersController.IsAvailableConditions(booster, BoosterConditionSource::UI));
}

void StageBoosterButton::SetupButton() {
    const bool isAvailable = boostersController.IsBoosterAvailable(booster);
    // A booster not available yet keeps its button in the layout's list, only switched off, so
    // that OnUnlock can set it up later.
    SetActive(isAvailable);
    if (!isAvailable) return;
    // The guest tutorial looks for its targets by this name, so changing it would leave the lesson
    // with nothing to point at.
    button->node->name = node->name = Format("{0}", booster);
    icon->SetSprite(ItemPicture(ItemIds::BoosterItemIds().Get(booster)));
    SetButton(boostersController.GetBoosterCount(booster));
}

void StageBoosterButton::SetButton(int count) { counter->Set(count, BoosterCounter::CounterState::Idle); }

void StageBoosterButton::OnCountChange(const Booster_CountChange& e) {
    if (e.BoosterName == booster) SetButton(e.Count);
}

void StageBoosterButton::ButtonClicked() {
    if (!level || !level->IsPlaying() || !boostersController.IsAvailableConditions(booster, BoosterConditionSource::UI)) return;
    // Conditions were checked above, so a failure here, as with a count of 0, leads to the window.
    if (!boostersController.TrySpendBooster(booster)) windows.ShowWindow<AdditionalWindow>("level", booster);
}

void StageBoosterLayout::Describe(Fields& f) { f(FIELDS(possibleBoosters, background)); }

void StageBoosterLayout::OnCreate() {
    Listen<Level_Prepare, &StageBoosterLayout::SetUpAll>();
    Listen<&StageBoosterLayout::OnUnlock>();
}

void StageBoosterLayout::OnEnable() {
    // Clears the buttons of the last time, so enabling twice with 3 possible boosters gives 3
    // buttons and not 6.
    for (const Ref<StageBoosterButton>& old : std::exchange(btns, {})) old->node->Destroy();
    for (BoosterName booster : possibleBoosters) {
        auto& button = Templates::MakeView<StageBoosterButton>(*node);
        button.booster = booster;
        btns.emplace_back(&button);
    }
    // Runs after the loop, since SetupButton needs the booster assigned there and the background
    // depends on all buttons.
    SetUpAll();
}

void StageBoosterLayout::SetUpAll() {
    for (const Ref<StageBoosterButton>& each : btns) each->SetupButton();
    ShowBackground();
}

void StageBoosterLayout::OnUnlock(const Booster_Unlock& e) {
    for (const Ref<StageBoosterButton>& each : btns)
        if (each->booster == e.BoosterName) each->SetupButton();
    // The unlocked button may be the first one to show, so the background is decided after it.
    ShowBackground();
}

void StageBoosterLayout::ShowBackground() {
    // Asks for each button's own switch, so the answer does not depend on whether a parent node is
    // hidden. An empty list hides the background.
    background->SetActive(std::ranges::any_of(btns, [](const Ref<StageBoosterButton>& each) { return each->node->IsActiveSelf(); }));
}

}
