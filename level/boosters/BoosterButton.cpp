/*
 * Shows one booster and passes clicks on to BoostersController. A click changes nothing on the
 * button directly: events for counts, activation and buffs come back and redraw or animate it.
 * SetupButton draws everything and ends in ChangeBoosterCount, which redraws just the parts that
 * depend on count and activity.
 */
#include "level/boosters/BoosterButton.h"
#include "core/events/WalletEvents.h"
#include "engine/animator/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "level/boosters/BoosterCounter.h"
#include "state/progress/SuperHardLevelController.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/ItemIds.h"
#include "ui/lobby/AdditionalWindow.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/widgets/ItemPicture.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

template struct Components<BoosterButton>;

void BoosterButton::Describe(Fields& f) {
    f(FIELDS(booster, button, open, close, title, enabledBack, advice, counter, bufftimerObj, buffTimer));
}

void BoosterButton::OnEnable() {
    SetupButton();
    // Stays hidden until a Buff_TimerChange for this booster's own buff says that it is available.
    bufftimerObj->SetActive(false);
    Listen<&BoosterButton::OnPointerClick>(button->OnClick);
    Listen<&BoosterButton::OnCountChange>();
    Listen<&BoosterButton::OnActivated>();
    Listen<&BoosterButton::OnBuffTimer>();
    Listen<&BoosterButton::OnBuffSet>();
    Listen<&BoosterButton::SetupButton>(superHardLevelController.Changed);
}

void BoosterButton::SetupButton() {
    button->node->name = Format("{0}", booster);
    // Without a booster there is no item or text to look up, so only the node's name is set.
    if (booster == BoosterName::None) return;
    isOpened = boostersController.IsBoosterAvailable(booster);
    // Must be read before ChangeBoosterCount at the end, which uses it for the advice.
    open->SetActive(isOpened);
    open->SetSprite(ItemPicture(ItemIds::BoosterItemIds().Get(booster)));
    close->SetActive(!isOpened);
    auto lockedWords = std::make_shared<TooltipContentData_ImageAndText>();
    lockedWords->term = Format("Boosters/Close/{0}", booster);
    // Takes the sprite that was set above, so the order of the two matters.
    lockedWords->image = open->GetSprite();
    node->Get<TooltipSummoner>()->Init(std::move(lockedWords));
    bufftimerObj->Get<TooltipSummoner>()->Init(Format("AB and PR/Autoboosters/Tooltip/Auto{0}", booster));
    counter->SetActive(isOpened);
    title->SetTerm(Format("Boosters/{0}/Name", booster));
    ChangeBoosterCount(boostersController.GetBoosterCount(booster));
}

void BoosterButton::ChangeBoosterCount(int count) {
    using enum BoosterCounter::CounterState;
    const bool active = boostersController.IsBoosterActive(booster);
    // Infinitive wins over active in the counter, but the back below is lit for an active booster
    // in either case.
    counter->Set(count, boostersController.IsBoosterInfinitive(booster) ? Infinitive : active ? Active : Idle);
    enabledBack->SetActive(active);
    advice->SetActive(isOpened && !active && superHardLevelController.IsOnSuperHardLevel());
}

void BoosterButton::AnimateButton(bool active) { button->node->Get<Animator>()->Play(active ? "Activate" : "FailActivate"); }

// The order of the checks decides the outcome: a locked booster only explains itself, an
// infinitive one ignores the click, an active one is switched off, and only then is activation
// tried. Success returns silently because OnActivated plays the animation.
void BoosterButton::OnPointerClick() {
    if (!isOpened) return node->Get<TooltipSummoner>()->ShowTooltip();
    if (boostersController.IsBoosterInfinitive(booster)) return;
    if (boostersController.IsBoosterActive(booster)) return boostersController.DeactivateBooster(booster);
    if (boostersController.ActivateBooster(booster)) return;
    AnimateButton(false);
    // A listener replaces the offer window entirely.
    if (!OnNoneLeft.IsEmpty()) return OnNoneLeft();
    windows.ShowWindow<AdditionalWindow>("level_start", booster);
}

void BoosterButton::OnCountChange(const Booster_CountChange& e) {
    // Draws everything anew, not just the number, so that a booster unlocked meanwhile opens too.
    if (e.BoosterName == booster) SetupButton();
}

void BoosterButton::OnActivated(const Booster_Activated& e) {
    if (e.BoosterName == booster) AnimateButton(true);
}

void BoosterButton::OnBuffTimer(const Buff_TimerChange& e) {
    if (e.Name != BoostersController::AutoBuff(booster)) return;
    bufftimerObj->SetActive(e.IsAvailable);
    if (e.IsAvailable) buffTimer->Set(e.Timer);
}

void BoosterButton::OnBuffSet(const Buff_HadSet& e) {
    if (e.Name == BoostersController::AutoBuff(booster) && e.IsAvailable) AnimateButton(true);
    // Runs for any buff, outside the check above, and also refreshes the infinitive and active
    // signs.
    ChangeBoosterCount(boostersController.GetBoosterCount(booster));
}

}
