/*
 * Decides whether inviting runs at all and when the game proposes it. The remote setting or a
 * forced mode gives the disable mode, and readiness adds the server's permission, the optional
 * features and the downloaded bundle. Both meet in the fully and at least softly active checks on
 * which the other questions rest. Lost levels and the last invitation live in the saved state, so
 * whoever changes it calls Save, which announces the change to the listeners of Changed.
 */
#include "people/friends/PlayerInviteController.h"
#include "content/bundles/BundlesController.h"
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "messages/InvitesState.h"
#include "messages/PlayerState.h"
#include "people/friends/InvitesDataSet.h"
#include "platform/client/GameServerAuth.h"
#include "state/configs/ApplicationConfig.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"

namespace velmora {

static constexpr const char* contentGroup = "player_invite";

namespace {

struct PlayerInviteEventSchedulerRemoteData {
    bool enabled = false, paused = false;
    void Describe(Fields& f) { f(FIELDS(enabled, paused)); }
};

}

PlayerInviteController::PlayerInviteController() { Listen<&PlayerInviteController::OnLevelEnd>(); }

Task<> PlayerInviteController::Initialize() {
    if (co_await remote.Ask() == SwitchState::Asleep) co_return;
    Log::Info("[PlayerInvite] {0}", DisableMode());
    // Leaving here requests no bundle, and IsReady stays false unless the bundle is there already.
    if (DisableMode() == PlayerInviteDisableModeEnum::Immediately) co_return;
    co_await bundles.StubbornLoadBundleAsync(contentGroup);
    co_await Until([this] { return optionalFeatures.AreReady(); });
    Changed();
}

PlayerInviteDisableModeEnum PlayerInviteController::DisableMode() const {
    using enum PlayerInviteDisableModeEnum;
    // A forced mode wins over the remote setting, even over a refused one.
    if (forcedMode) return *forcedMode;
    if (remote.IsRefused()) return Immediately;
    if (remote.State() == SwitchState::On) return none;
    PlayerInviteEventSchedulerRemoteData said;
    remote.Read(said);
    // Enabled wins over paused: true and true give none, false and true give Soft, false and false
    // give Immediately.
    return said.enabled ? none : said.paused ? Soft : Immediately;
}

void PlayerInviteController::SetDebugRemoteLimitationsState(PlayerInviteDisableModeEnum mode) {
    forcedMode = mode;
    Changed();
}

bool PlayerInviteController::IsReady() const {
    return IsKnown() && auth.IsAllowed() && optionalFeatures.AreReady() && bundles.IsBundlesAlreadyDownloaded(contentGroup);
}

Task<> PlayerInviteController::WaitForServer() {
    co_await Until([this] { return network.IsNetworkReachable() && IsAtLeastSoftActive(); });
}

const InviteDataConstants& PlayerInviteController::Constants() const { return data->DataSet().inviteDataConstants; }
bool PlayerInviteController::IsLevelReached() const { return progress.IsLevelReached(Constants().StartPressingLevel, "Core"); }

bool PlayerInviteController::CanShowInviterFunctional() const {
    // While Soft, only a player who has opened the invite tab before still gets in.
    return IsAtLeastSoftActive() && (IsFullyActive() || Saved().hasOpenUserInviteSettingsTabAtLeastOnce) && IsLevelReached();
}

state::invites::InvitesState& PlayerInviteController::Saved() const { return state.State().invites.OrNew(); }

void PlayerInviteController::Save() {
    StateChangedEvent::Fire();
    Changed();
}

bool PlayerInviteController::IsInvitedPlayer() const { return !Saved().referrerId.empty() && Saved().referredIdIsValid; }
bool PlayerInviteController::IsInviteQuestNotCompleted() const { return IsInvitedPlayer() && !Saved().isInvitedQuestRewarded; }

// When it is proposed

std::string PlayerInviteController::OpenWindowSource() const {
    const InviteDataConstants& constants = Constants();
    const TimeSpan longTime = TimeSpan::FromHours(constants.DontSendForALongTimeHours);
    std::string reasons;
    // The first limit is inclusive, the second is not: with limits of 3 losses and 50 crystals, 3
    // losses and 50 crystals give only "lose". Several true reasons are joined by commas.
    for (const auto& [isTrue, reason] :
         {std::pair(Saved().failedLevelsCount >= constants.FailedLevelsCount, "lose"),
          {wallet.Commons.CurrentCrystals() < constants.LowCrystalsCount, "small_balance"},
          {HasPassed(ToDateTime(Saved().lastInviteDatetime), longTime, time.DateTimeNowUtc()), "not_invite_long_ago"}})
        if (isTrue) reasons += (reasons.empty() ? "" : ", ") + std::string(reason);
    return reasons;
}

bool PlayerInviteController::IsNeedOpenInviterWindow() const {
    return IsFullyActive() && !isWindowOpenedInThisSession && CanInvite() && !OpenWindowSource().empty();
}

void PlayerInviteController::ConsumeShowingWindow() {
    // The flag lives only in memory, so a new run may propose again. The count of losses is saved
    // and starts over.
    isWindowOpenedInThisSession = true;
    Saved().failedLevelsCount = 0;
    Save();
}

void PlayerInviteController::RecordInviteSend() {
    SetTime(Saved().lastInviteDatetime, time.DateTimeNowUtc());
    Save();
}

void PlayerInviteController::OnLevelEnd(const Level_End& level) {
    // Losses count in a row: lose, lose, win, lose leaves 1.
    Saved().failedLevelsCount = level.Win ? 0 : Saved().failedLevelsCount + 1;
    Save();
}

}
