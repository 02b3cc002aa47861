/*
 * Runs the season's tile in the lobby: the time left, the count of waiting presents, the new
 * points and the tooltip that points to them. BattlePassInvitation decides from level ends whether
 * the tooltip is due; the tile's Invite polls it and reports back through OnShown. The score last
 * shown is saved as lobbyWidgetLastScore, and AnimateScore shows how far the season's score has
 * moved past it.
 */
#include "events/season/BattlePassLobbyWidget.h"
#include "core/events/LevelEvents.h"
#include "core/sound/Sound.h"
#include "core/time/TimeController.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "events/season/BattlePassModel.h"
#include "events/season/BattlePassPersistentData.h"
#include "events/season/BattlePassRoad.h"
#include "level/comments/CharacterCommentsController.h"
#include "ui/activities/ActivitiesController.h"
#include "ui/lobby/NewPoints.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

// The invitation

BattlePassInvitation::BattlePassInvitation() { Listen<&BattlePassInvitation::OnLevelEnd>(); }

/// Twice within its pause counts from the first.
void BattlePassInvitation::OnLevelEnd(const Level_End& event) {
    const BattlePassPendingRewardsWindowRequirements& rules = season.Data().pendingRewardsWindowRequirements;
    const DateTime now = time.DateTimeNowUtc();
    DateTime& last = event.Win ? lastVictory : lastLoss;
    const std::int64_t pause = event.Win ? rules.cooldownAfterWinLevelSeconds : rules.cooldownAfterLoseLevelSeconds;
    // Wins and losses each have their own pause. With a pause of 600 seconds and wins at 0, 300
    // and 700, the one at 300 changes nothing and the one at 700 arms the invitation again. If the
    // clock was set back and last lies after now, the pause does not block.
    if (last != DateTime::Min && last <= now && last + TimeSpan::FromSeconds(double(pause)) > now) return;
    last = now;
    isArmed = true;
    event.Win ? seen.SetTimeLastVictory(now) : seen.SetTimeLastLoss(now);
}

bool BattlePassInvitation::IsWanted() const {
    // Before its first showing it needs no level; after that only isArmed counts.
    return season.IsTicketOnSale() && season.ReachedMarks() > season.Data().pendingRewardsWindowRequirements.reachedMilestone &&
           (isArmed || !wasShown) && season.Count(PassState::Ready) > 0;
}

// The tile

void BattlePassLobbyWidget::Describe(Fields& f) {
    LobbyButton::Describe(f);
    f(FIELDS(emblem, timer, pendingRewardsCountText, scoreText, currencyIncome, effectAvailableRewards, tooltip));
}

void BattlePassLobbyWidget::OnEnable() {
    if (const DataFile<BattlePassSkinInfo> skin = season.Skin()) emblem->SetSprite(skin->ScoreItemSprite);
    currencyIncome->SetActive(false);
    Listen<&BattlePassLobbyWidget::OnChanged>(season.OnPassChanged);
    LobbyButton::OnEnable();
    Run(Invite());
}

Task<> BattlePassLobbyWidget::Answer() {
    // Hiding currencyIncome also ends the wait in AnimateScore, which is how a press cuts it
    // short.
    NoteScore();
    currencyIncome->SetActive(false);
    co_await ShowBattlePassRoad("lobby");
}

bool BattlePassLobbyWidget::HasPresent() {
    timer->Set(season.EventEndTimeSpan());
    const int waiting = season.Count(PassState::Ready) + season.Count(PassState::NeedsAd);
    pendingRewardsCountText->SetText(std::to_string(waiting));
    effectAvailableRewards->SetActive(waiting > 0);
    return waiting > 0;
}

/// Whoever comes to the lobby looks around first, and sees what else there is.
Task<> BattlePassLobbyWidget::Invite() {
    for (int quietSeconds = 0;; co_await RealSeconds(1)) {
        const bool isQuiet = windows.IsFree() && !activities.IsActivityRunning() && !staff.IsTalking() && invitation.IsWanted();
        // One busy moment starts the count anew; the tooltip comes at the third quiet check in a
        // row. OnShown disarms the invitation, so the next check sets the count back to 0.
        quietSeconds = isQuiet ? quietSeconds + 1 : 0;
        if (quietSeconds < 3) continue;
        invitation.OnShown();
        tooltip->ShowTooltip();
    }
}

void BattlePassLobbyWidget::NoteScore() { seen.Set(&BattlePassPersistentData::lobbyWidgetLastScore, season.Score()); }

Task<> BattlePassLobbyWidget::AnimateScore() {
    const int gained = season.Score() - seen.Data().lobbyWidgetLastScore;
    // The saved score may lie above the current one; it is then brought into line without any
    // animation.
    if (gained <= 0) co_return NoteScore();
    if (const Ref<NewPoints> drawer = NewPoints::OfDrawer(*node)) {
        NoteScore();
        co_return co_await drawer->Fly(gained, emblem->GetSprite());
    }
    scoreText->SetText(Format("+{0}", gained));
    currencyIncome->SetActive(true);
    currencyIncome->scale = {};
    Sound::Play(AudioEvent::BPAddScore);
    Tween::Scale(currencyIncome, 1, 0.35f).Ease(Ease::OutBack).Play();
    // Waits 1.4 seconds at most. The node may go away meanwhile, so it is checked at each frame
    // and once more before it is hidden.
    for (double end = Clock::RealNow() + 1.4; currencyIncome && currencyIncome->IsActiveSelf() && Clock::RealNow() < end;)
        co_await NextFrame();
    if (!currencyIncome) co_return;
    currencyIncome->SetActive(false);
    NoteScore();
}

bool BattlePassLobbyWidget::Takes(std::string_view itemId) const { return itemId == ItemIds::BattlePassScorePoints; }
Vec2 BattlePassLobbyWidget::Position() const { return Layout::OnScreen(*node).Centre(); }

void BattlePassLobbyWidget::Release(int) {
    // Notes the whole score as shown, whatever amount has landed.
    NoteScore();
    Tween::Scale(emblem->node, 1.25f, 0.12f).Play();
    RefreshDot();
}

}
