/*
 * Measures how many days a player stayed away and pays him two presents: one on his return, one
 * after three won levels. The days count from the last noted session, which a finished level or a
 * paid present renews, and not from the last exit, which is noted separately. The saved flag for
 * the first present decides the phase, and with it which present is due, whether wins count and
 * which type applies. After a change, StateRefreshed tells listeners to ask again.
 */
#include "events/welcome/PlayerReturnController.h"
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/debug/IConcentratedDevelopment.h"
#include "core/device/FeatureAvailability.h"
#include "core/events/FeatureEvents.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "engine/object/Container.h"
#include "messages/PlayerReturnState.h"
#include "messages/PlayerState.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/LocksController.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

using enum ReturnedPlayerType;

// While the game runs, the exit time is renewed at this interval, so after a crash it is only
// about this old.
static const TimeSpan exitGameUpdateTimeout = TimeSpan::FromMinutes(5);

static const Installer content("PlayerReturnContentProvider",
                               [](Container& c) { c.Single<PlayerReturnContentProvider>().As<IBundledFeatureModel>(); });
static const Installer playerReturnControllerInstaller("PlayerReturnController", [](Container& c) {
    c.Single<PlayerReturnController>().As<IStateControllerInterface>();
});

// All four must hold: the bundle has been started, its dependencies are ready, the device can show
// the feature and the switchboard allows it.
bool PlayerReturnContentProvider::IsContentReady() const {
    return isHere && dependencies.AreReady() && device.IsFeatureAvailable("PlayerReturn") && switchboard.IsFeatureAllowed("PlayerReturn");
}

PlayerReturnController::PlayerReturnController(ApplicationConfig<PlayerReturnDataSet>& config) : data(config.DataSet()) {
    DependenciesOfOptionalFeatures& dependencies = Inject();
    Listen<&PlayerReturnController::OnLevelEnd>();
    Listen<&PlayerReturnController::OnPlusTime>();
    Listen<&PlayerReturnController::StateRefreshed>(contentProvider.StateRefreshed);
    Listen<&PlayerReturnController::StateRefreshed>(dependencies.Ready);
}

state::player_return::PlayerReturnState& PlayerReturnController::Saved() const { return stateProvider.State().playerReturn.OrNew(); }

// Who he is

ReturnedPlayerType PlayerReturnController::PlayerType() const {
    // The first match wins, so the order must go from the latest first level to the earliest. If
    // Bustler began at 10, Unstable at 30 and Mysterio at 60, a player at 40 would be Unstable;
    // the other way round he would stop at Bustler.
    for (ReturnedPlayerType type : {Mysterio, Unstable, Bustler})
        if (const SheetReturnedPlayerData* row = data.Find(type); row && row->FirstLevel() <= progress["Core"]->CurrentLevelId())
            return type;
    return None;
}

// Once welcomed, he keeps the type saved then, so levels won for the main present can't change
// which one it is. A ghost stays one until that present is paid.
ReturnedPlayerType PlayerReturnController::SavedType() const {
    if (Saved().isGhost) return Ghost;
    return InProgress() ? Saved().playerType : PlayerType();
}

std::string_view PlayerReturnController::TextName() const { return ToText(SavedType()); }

// In days. With 7 in the row and 3 additional, the first welcome needs 7 days away and each later
// one 10. Without a row it is 0, which IsRewardAvailable never reaches because it checks the type
// first.
int PlayerReturnController::MissingTime() const {
    const SheetReturnedPlayerData* row = data.Find(PlayerType());
    return row ? row->MissingTime + (Saved().isFirstTime ? 0 : data.mainData.AdditionalMissingTime) : 0;
}

// How long he was away

void PlayerReturnController::PostLoad() {
    // Must be read before SaveExit overwrites it. A saved time that is still to come is cut to
    // now.
    lastExit = std::min(ToDateTime(Saved().lastExitDate), time.DateTimeNowUtc());
    SaveExit();
    Listen<&PlayerReturnController::OnAppPause>();   // not while it loads: that would overwrite when he left
    Listen<&PlayerReturnController::OnAppFocus>();
    Listen<&PlayerReturnController::OnSecond>(ticker.OnOneSecondTickUnscaled);
    Listen<Game_MainMenuControllerEnabled, &PlayerReturnController::MeasureAgain>();
    MeasureAbsence();
}

// Whole days, and 0 when no session was noted yet.
int PlayerReturnController::DaysSinceLastSession() const {
    const DateTime last = ToDateTime(Saved().lastSessionTime);
    return last == DateTime::Min ? 0 : std::max((time.DateTimeNow() - last).Days(), 0);
}

/// A clock that was ahead has noted a day that is still to come.
void PlayerReturnController::MeasureAbsence() {
    if (ToDateTime(Saved().lastSessionTime) >= time.DateTimeNow()) SetLastSession();
    daysPassed = DaysSinceLastSession();
    const SheetReturnedPlayerData* ghost = data.Find(Ghost);
    // Relies on the order of the enum's values: Bustler can't become a ghost. With 7 days missing
    // and 14 for the ghost, it takes 21. The flag is only ever added to here; the main present
    // clears it.
    if (ghost && PlayerType() > Bustler && !InProgress()) Saved().isGhost |= daysPassed >= MissingTime() + ghost->MissingTime;
    StateChangedEvent::Fire();
    StateRefreshed();
}

/// The game may stay open for days, or the whole computer sleep.
void PlayerReturnController::MeasureAgain() {
    // Acts only on a longer absence, so daysPassed doesn't shrink when a level renews the session
    // in between.
    if (DaysSinceLastSession() > daysPassed) MeasureAbsence();
}

void PlayerReturnController::SetLastSession() { SetTime(Saved().lastSessionTime, time.DateTimeNow()); }

// Pretends the last session was that many hours ago: 48 make it two days.
void PlayerReturnController::OnPlusTime(const State_PlusTime& event) {
    SetTime(Saved().lastSessionTime, time.DateTimeNow() - TimeSpan::FromHours(event.Hours));
    MeasureAbsence();
}

void PlayerReturnController::OnSecond() {
    if (HasPassed(ToDateTime(Saved().lastExitDate), exitGameUpdateTimeout, time.DateTimeNowUtc())) SaveExit();
}

// Only the way back from a pause counts.
void PlayerReturnController::OnAppPause(const State_AppPause& event) {
    if (event.Pause) return;
    MeasureAgain();
    SaveExit();
}

void PlayerReturnController::OnAppFocus(const State_AppFocus& event) {
    if (event.Focus) MeasureAgain();
}

void PlayerReturnController::SaveExit() {
    SetTime(Saved().lastExitDate, time.DateTimeNowUtc());
    StateChangedEvent::Fire();
}

// What he gets

bool PlayerReturnController::IsLocked() const { return locksController.IsLocked("PlayerReturn") || !contentProvider.IsContentReady(); }
// This one flag is the phase: set with the first present, cleared with the main one.
bool PlayerReturnController::InProgress() const { return Saved().baseRewardConfirmed; }
int PlayerReturnController::Wins() const { return Saved().wins; }
int PlayerReturnController::ShownWins() const { return std::max(0, Saved().shownWins); }

bool PlayerReturnController::IsRewardAvailable() const {
    if (PlayerType() == None || IsLocked()) return false;
    // The same question has two answers: three wins once he is welcomed, enough days away before
    // that.
    return InProgress() ? Wins() >= WinsForMainReward : daysPassed >= MissingTime();
}

CashData PlayerReturnController::GetReward() const {
    const SheetReturnedPlayerData* row = data.Find(SavedType());
    return row ? data.FindReward(InProgress() ? row->MainRewardId : row->BaseRewardId) : CashData();
}

// A call for the wrong phase changes nothing. Confirming the first present twice pays once, as the
// phase has turned after the first call.
void PlayerReturnController::OnRewardConfirmed(bool ofProgress) {
    if (ofProgress != InProgress() || !IsRewardAvailable()) return;
    // Has to be read before the flag below turns, because GetReward chooses by it. If the payment
    // fails, nothing has changed yet and the present stays due.
    const CashData reward = GetReward();
    if (!reward.IsEmpty() && !walletController.Payroll(reward, {"player_return", std::string(ToText(PlayerType()))})) return;
    auto& saved = Saved();
    // Starts the absence anew; otherwise the old days would make the next welcome due right after
    // the main present.
    SetLastSession();
    daysPassed = 0;
    saved.baseRewardConfirmed = !ofProgress;
    if (ofProgress) {
        saved.wins = saved.shownWins = 0;
        saved.isGhost = false;
        EventManager::Fire(PlayerReturn_Finish());
    } else {
        saved.playerType = PlayerType();
        saved.isFirstTime = false;
        EventManager::Fire(PlayerReturn_Start());
    }
    StateRefreshed();
    StateChangedEvent::Fire();
}

/// Whoever plays before he was welcomed is welcomed after it.
void PlayerReturnController::OnLevelEnd(const Level_End& level) {
    // Measures first: if the game stayed open for days, renewing the session before this would
    // erase them.
    MeasureAgain();
    // While a welcome is due but not taken, the old session stays, so the absence is still there
    // after a restart.
    if (InProgress() || !IsRewardAvailable()) SetLastSession();
    if (level.Win && InProgress() && !IsLocked()) ++Saved().wins;
    StateChangedEvent::Fire();
}

// Makes both counts equal, so the lobby shows no progress until the next win.
void PlayerReturnController::SetWinsShown() {
    Saved().shownWins = Saved().wins;
    StateChangedEvent::Fire();
}

}
