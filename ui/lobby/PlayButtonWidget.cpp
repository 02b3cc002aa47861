/*
 * Draws the Play button for the level it leads to and starts that level on a click. The provider's
 * flag for a level just won is shared state: while it is set, Setup and SetLevelText show the won
 * level. Animate picks the animation by that flag and then clears it, and the next Setup draws the
 * new level. OnEnable takes the flag from the progress, so it has to do that before it calls
 * Setup.
 */
#include "ui/lobby/PlayButtonWidget.h"
#include "core/events/LevelEvents.h"
#include "core/events/ProgressEvents.h"
#include "core/events/SceneEvents.h"
#include "core/utils/TweenExtension.h"
#include "engine/Log.h"
#include "engine/animator/AnimationEvents.h"
#include "engine/animator/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"
#include "state/wallet/ItemIds.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/lobby/PlayButtonWidgetControllerProvider.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

// Runs before main, through the comma operator: it makes the component known and lets animation
// clips call Setup as an event.
static const bool playButtonWidgetIsKnown =
    (ComponentTypes::Add<PlayButtonWidget>(), AnimationEvents::Add<&PlayButtonWidget::Setup>(), true);

void PlayButtonWidget::Describe(Fields& f) {
    f(FIELDS(button, softText, hardText, softPlayBack, hardPlayBack, highlight));
    f(FIELDS(softSkin, hardSkin, softHighlight, hardHighlight, actualHotel));
    f(FIELDS(superHardText, superHardPlayBack, superHardSkin, superHardHighlight));
}

void PlayButtonWidget::OnEnable() {
    animator = node->Get<Animator>();
    Listen<&PlayButtonWidget::OnClick>(button->OnClick);
    Listen<ProgressLocationUpdated, &PlayButtonWidget::SetLevelText>();
    Listen<LoadingHotelComplete, &PlayButtonWidget::Setup>();
    Listen<HotelInitialized, &PlayButtonWidget::Setup>();
    // Set before the flag below, whose change event may lead listeners to look for the button
    // here.
    provider.PlayButtonWidget = this;
    provider.SetLevelJustCompleted(progress.CurrentProgress().LevelJustCompleted().PlayButton());
    Setup();
}

void PlayButtonWidget::OnDisable() { provider.PlayButtonWidget = {}; }

LevelId PlayButtonWidget::ShownLevel() const {
    ProgressStrategy& current = progress.CurrentProgress();
    return actualHotel ? current.LastLocationLevelId() : current.CurrentLevelId();
}

const LevelInfo* PlayButtonWidget::FindCurrentLevelInfo() const {
    return hotels.LocationInfosProvider().FindAppropriateLevelInfo(ShownLevel());
}

// Exactly one of the three looks is active. A super hard level falls back to hard or soft by its
// IsHard while the controller is off, and an unknown level looks soft. After a hard level is won
// and an ordinary one follows, text and skin stay hard while the glow is soft already.
void PlayButtonWidget::Setup() {
    const LevelInfo* next = FindCurrentLevelInfo();
    const LevelInfo* shown = next;
    const Opt<LevelInfo>& won = progress.CurrentProgress().LevelJustCompleted().PrevLevelInfo;
    if (provider.IsLevelJustCompleted() && won) shown = &*won;
    const bool isSuperHard = shown && shown->IsSuperHard() && superHardLevelController.IsEnabled();
    const bool isHard = shown && shown->IsHard && !isSuperHard, isSoft = !isHard && !isSuperHard;
    softText->SetActive(isSoft);
    softPlayBack->SetActive(isSoft);
    hardText->SetActive(isHard);
    hardPlayBack->SetActive(isHard);
    superHardText->SetActive(isSuperHard);
    superHardPlayBack->SetActive(isSuperHard);
    button->SetSkin(isSuperHard ? superHardSkin : isHard ? hardSkin : softSkin);
    highlight->SetSprite(isSuperHard ? superHardHighlight : next && next->IsHard ? hardHighlight : softHighlight);
    SetLevelText();
}

/// Progress has moved on already when a level was just won.
void PlayButtonWidget::SetLevelText() {
    // Levels count from 0. After the win of the level shown as 12, the progress stands at 12 and
    // the set flag keeps the number at 12; once it is cleared, 12 + 1 gives 13. The lower bound
    // keeps a 0 from showing.
    int number = std::max(1, ShownLevel().level + !provider.IsLevelJustCompleted());
    for (const Ref<Text>& text : {softText, hardText}) text->SetParameter({"LEVEL", number});
}

void PlayButtonWidget::OnClick() {
    if (IgnoreClick) return Log::Info("Play does nothing while something pops up");
    levelStarter->StartFromMenu();
    provider.OnPlay();
}

// Asked anew in each update, so the animator follows windows as they open and close without an
// event for it.
void PlayButtonWidget::OnUpdate() { animator->SetBool("Stopped", windows.IsBusy()); }

// The trigger has to be chosen before the flag is cleared, or it would be "Idle" after a win too.
// Nothing is redrawn here; that is left to Setup.
void PlayButtonWidget::Animate() {
    animator->SetTrigger(provider.IsLevelJustCompleted() ? "Update" : "Idle");
    provider.SetLevelJustCompleted(false);
}

void PlayButtonWidget::ForceAnimateUpdateNumber() { animator->CrossFade("UpdateNumber", 0.2f); }

// Among the buffs, immortality is refused; boosters and tokens are taken whatever their name.
bool PlayButtonWidget::Takes(std::string_view itemId) const {
    using ItemIds::ItemType;
    const ItemType type = ItemIds::GetItemType(itemId);
    if (type == ItemType::Buffs) return ItemIds::TryGetBuffName(itemId) != BuffName::Immortality;
    return type == ItemType::Boosters || type == ItemType::Tokens;
}

Vec2 PlayButtonWidget::Position() const { return Layout::OnScreen(*node).Centre(); }
// The amount doesn't matter. Keeping the pulse in one member lets a new arrival take the place of
// the pulse before it.
void PlayButtonWidget::Release(int) { pulse.Replace(DoFastPulseScale(node)); }

}
