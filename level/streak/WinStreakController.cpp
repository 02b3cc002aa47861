/*
 * Runs a streak of won levels from its offer to its present, mostly out of the saved record, with
 * a few flags kept in memory. A won level opens the offer, StartStreak puts the hotel's config
 * into the save, and the level events then pay for wins or end the streak. Update watches the goal
 * and the clock. An ended streak keeps its config until ApplyEndedStreakReward has paid or
 * ForceStop drops it, so the windows can still ask about it. Changes go out as StateChangedEvent,
 * and the coming and going of the widgets as OnWidgetAvailableChanged.
 */
#include "level/streak/WinStreakController.h"
#include "content/bundles/BundlesController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/FeatureEvents.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/events/WalletEvents.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "engine/record/Json.h"
#include "hotels/tour/HotelTourFacade.h"
#include "messages/PlayerState.h"
#include "messages/WinStreakState.h"
#include "meta/levels/LevelInPlay.h"
#include "state/progress/LevelIdUtils.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/SavedRewards.h"
#include "state/wallet/WalletController.h"
#include "ui/lobby/GameController.h"
#include <algorithm>

namespace velmora {

using enum StreakState;

static constexpr const char* WinStreakBundleName = "win_streak_ui";
// Counted from the end of the clock: when that was at 18:00, more time is no longer offered from
// 06:00 the next morning on.
static const TimeSpan untilForgotten = TimeSpan::FromHours(12);

static const Installer winStreakControllerInstaller("WinStreakController",
                                                    [](Container& c) { c.Single<WinStreakController>().As<IStateControllerInterface>(); });

WinStreakController::WinStreakController() {
    Listen<Game_MainMenuControllerEnabled, &WinStreakController::OnLobbyOpened>();
    Listen<Level_Prepare, &WinStreakController::OnLevelPrepare>();
    Listen<&WinStreakController::OnLevelEnd>();
    Listen<Level_Out, &WinStreakController::OnLevelOut>();
    Listen<&WinStreakController::OnPlusTime>();
    remote.Ask();
}

state::win_streak::WinStreakState& WinStreakController::Saved() const { return stateProvider.State().winStreak.OrNew(); }

// Where the player is

LevelId WinStreakController::CurrentLevel() const { return progress["Core"]->CurrentLevelId(); }
LevelId WinStreakController::StartLevel() const { return LevelIdUtils::ConvertToLevelId(Saved().streakStartLevel); }
bool WinStreakController::InAvailableBranch() const { return progress.TargetBranchIsCore(); }
bool WinStreakController::IsLevelInitialized() const { return game && game->LevelStarted(); }

bool WinStreakController::IsOnStartedStreakLocation() const {
    const LevelId start = StartLevel(), now = CurrentLevel();
    return !start.IsUnknown() && LevelIdUtils::HotelOf(start) == LevelIdUtils::HotelOf(now) && start <= now;
}

// What runs

bool WinStreakController::HasEnded() const { return Saved().currentStreakState >= TimeOver; }

/// A save may call a resting one "Inactive".
StreakState WinStreakController::CurrentState() const {
    if (!Saved().activeStreakConfig) return Inactive;
    // The order of StreakState matters: TimeOver and what follows it count as ended. An ended
    // streak keeps its state in whichever hotel the player is.
    if (HasEnded()) return Saved().currentStreakState;
    // Worked out anew at each call, so a resting streak resumes by itself when the player is back
    // in its hotel.
    return IsOnStartedStreakLocation() ? InProgress : Inactive;
}

// Also gives an ended streak until it is reset, which lets WonLevels and LastReward answer after
// the final win. The pointer leads into the saved config, so do not keep it across ResetStreak.
const WinStreakConfig* WinStreakController::ActiveStreakConfig() const {
    return CurrentState() == Inactive ? nullptr : &*Saved().activeStreakConfig;
}

const WinStreakConfig* WinStreakController::EndedStreakConfig() const {
    return Saved().activeStreakConfig && HasEnded() ? &*Saved().activeStreakConfig : nullptr;
}

// Reads the list out of the balance text and keeps it until that text changes. The reference is to
// the kept list, whose contents are replaced once the player is in a hotel with other streaks.
const std::vector<WinStreakData>& WinStreakController::StreaksOfHotel() const {
    const LocationInfoRef hotel = progress["Core"]->CurrentLocation();
    const std::string text = hotel ? hotel->Balance().WinStreaks.text : "null";
    if (text == streaksText) return streaks;
    // Noted before the reading, so a text that cannot be read is logged once and not again at the
    // next call.
    streaksText = text;
    struct List {
        std::vector<WinStreakData> all;
        void Describe(Fields& f) { f(FIELDS(all)); }
    } list;
    try {
        // The balance holds a bare list, and the wrapper gives it a field to be read into. Without
        // a hotel the text is "null" and nothing is read, so the catch can rely on hotel.
        if (text != "null") FromJson("{\"all\": " + text + "}", list);
    } catch (const std::exception& error) { Log::Error("The streaks of {0} make no sense: {1}", hotel->Name, error.what()); }
    return streaks = std::move(list.all);
}

Shared<WinStreakConfig> WinStreakController::AvailableToStartStreakConfig() const {
    const LevelId level = CurrentLevel();
    // The saved start level outlives its streak, so another cannot begin on the very level where
    // the last one began.
    if (!Saved().streakStartAvailableOnLevel || Saved().activeStreakConfig || StartLevel() == level) return {};
    for (const WinStreakData& streak : StreaksOfHotel())
        if (LevelId::TryLoadFromString(streak.StartLevelId).level == level.level) return streak.Config();
    return {};
}

bool WinStreakController::IsStreakStartAvailable() const {
    return remote.State() == SwitchState::On && Saved().streakStartAvailableOnLevel && InAvailableBranch() &&
           AvailableToStartStreakConfig() && IsContentReady();
}

bool WinStreakController::StartStreak() {
    // Only the config is asked for here. The switch, the branch and the downloaded bundles are
    // checked by IsStreakStartAvailable.
    const Shared<WinStreakConfig> begun = AvailableToStartStreakConfig();
    if (!begun) return false;
    auto& saved = Saved();
    saved.activeStreakConfig = begun;
    saved.streakStartLevel = LevelIdUtils::ConvertToLevelIdData(CurrentLevel());
    SetTime(saved.streakStartDate, time.DateTimeNowUtc());
    saved.currentStreakState = InProgress;
    saved.prolongState = StreakProlongState::None;
    saved.streakStartAvailableOnLevel = false;
    LevelWon = false;
    EventManager::Fire(WinStreakController_StartEvent());
    analytics.SendEvent("winstreak_started");
    TellChange();
    return true;
}

// While it runs

int WinStreakController::WonLevels() const {
    const WinStreakConfig* streak = ActiveStreakConfig();
    // Counted from the progress, not by a counter. With a streak from level 10 to 15, a player at
    // level 12 has won 2, and one at level 17 still has 5.
    return streak ? std::clamp(CurrentLevel().level, streak->startLevel, streak->endLevel) - streak->startLevel : 0;
}

int WinStreakController::GoldenOrdersCount() const {
    // Unlike WonLevels this drops to 0 as soon as the streak has ended. InProgress implies a
    // config, so the pointer can be followed.
    return CurrentState() == InProgress ? WinStreakConfigUtils::GetOrdersCount(*ActiveStreakConfig(), CurrentLevel().level) : 0;
}

bool WinStreakController::IsAtStake() const { return Saved().levelInProgress && CurrentState() == InProgress; }

CashData WinStreakController::LastReward() const {
    const WinStreakConfig* streak = ActiveStreakConfig();
    return streak ? InThisHotel(WinStreakConfigUtils::GetLevelReward(*streak, CurrentLevel().level)) : CashData();
}

CashData WinStreakController::InThisHotel(const CashData& reward) const {
    const LocationInfoRef hotel = progress["Core"]->CurrentLocation();
    const HotelTour* tour = hotel ? tours->Of(hotel->Name) : nullptr;
    return tour ? tour->InPlaceOf(reward) : reward;
}

/// A super-hard one is an extra: it neither ends a streak nor leads it on.
bool WinStreakController::DoesLevelCount() const { return played.IsIn(Hotels::Core) && !played.IsSuperHard(); }

void WinStreakController::OnLevelPrepare() {
    LevelWon = false;
    // The mark is in the save and not in memory, so that Init can find it when the game was closed
    // in the middle of the level.
    Saved().levelInProgress = DoesLevelCount() && CurrentState() == InProgress;
    GoldenOrdersLeft = Saved().levelInProgress ? GoldenOrdersCount() : 0;
    StateChangedEvent::Fire();
}

/// The progress has moved on already.
void WinStreakController::OnLevelEnd(const Level_End& level) {
    GoldenOrdersLeft = 0;
    if (!DoesLevelCount()) return;
    // A loss takes the offer back, whether or not a streak was running.
    Saved().streakStartAvailableOnLevel = level.Win;
    // The mark is cleared as it is read, so a level is settled once. It is not set when no streak
    // was running as the level was prepared.
    if (std::exchange(Saved().levelInProgress, false)) {
        analytics.SendEvent("winstreak_level");
        LevelWon = level.Win;
        if (!level.Win) HandleStreakEnd(Lose);
        else {
            // Looked up by the level now reached: after a win that brings the player from 10 to
            // 11, the step that holds at 11 pays.
            const CashData reward = LastReward();
            if (!reward.IsEmpty()) wallet.Payroll(reward, {"winstreak_lvl", reward.CashId}, {.currentHotel = true});
            // Comes after the payment, so the last level pays its own reward besides the present
            // for the whole streak.
            CheckWinStreakEndByLevel();
        }
    }
    if (IsStreakStartAvailable() || IsRewardAvailable()) EventManager::Fire(PresentReached());
    StateChangedEvent::Fire();
}

/// Who turns back before its first guest has lost nothing.
void WinStreakController::OnLevelOut() {
    if (std::exchange(Saved().levelInProgress, false)) StateChangedEvent::Fire();
}

// Its clock

DateTime WinStreakController::StreakEndDate() const {
    const auto& saved = Saved();
    // Min lies far in the past, so without a streak no time is left and IsForgotten holds.
    if (!saved.activeStreakConfig || !saved.streakStartDate) return DateTime::Min;
    const bool isProlonged = saved.prolongState == StreakProlongState::Prolonged;
    // Bought time replaces the first span and is not added to it, because ProlongStreak also moves
    // the start date. With 20 minutes bought at 15:00 the end is 15:20.
    const int minutes = isProlonged ? saved.activeStreakConfig->prolongTime : saved.activeStreakConfig->timeMinutes;
    return ToDateTime(saved.streakStartDate) + TimeSpan::FromMinutes(minutes);
}

TimeSpan WinStreakController::StreakTimeLeft() const { return std::max(StreakEndDate() - time.DateTimeNowUtc(), TimeSpan()); }

bool WinStreakController::IsProlongationDue() const {
    // While this holds, the streak still counts as InProgress although its time is up, and waits
    // for ProlongStreak or CancelStreakProlongation. A state other than None rules out a second
    // offer.
    return CurrentState() == InProgress && Saved().prolongState == StreakProlongState::None && StreakTimeLeft() == TimeSpan() &&
           !IsForgotten() && !IsLevelInitialized();
}

bool WinStreakController::IsForgotten() const { return time.DateTimeNowUtc() >= StreakEndDate() + untilForgotten; }

bool WinStreakController::IsEndKnown() const { return IsForgotten() || Saved().prolongState == StreakProlongState::Canceled; }

CashData WinStreakController::Price() const {
    return {{ItemIds::Crystals, Saved().activeStreakConfig ? Saved().activeStreakConfig->prolongPrice : 0}};
}

int WinStreakController::ProlongTime() const { return Saved().activeStreakConfig ? Saved().activeStreakConfig->prolongTime : 0; }
bool WinStreakController::HasCrystalsForProlong() const { return wallet.CanAfford(Price(), {.currentHotel = true}); }

void WinStreakController::ProlongStreak() {
    if (!IsProlongationDue() || !HasCrystalsForProlong()) return;
    // When the debit fails nothing has been changed yet, so the offer stands.
    if (!wallet.Debit(Price(), {"winstreak_renew", "winstreak_renew"}, {.currentHotel = true})) return;
    SetTime(Saved().streakStartDate, time.DateTimeNowUtc());
    Saved().prolongState = StreakProlongState::Prolonged;
    TellChange();
}

void WinStreakController::CancelStreakProlongation() {
    if (!IsProlongationDue()) return;
    // Set before the end is told, so whoever hears of the end already finds IsEndKnown true.
    Saved().prolongState = StreakProlongState::Canceled;
    HandleStreakEnd(TimeOver);
}

void WinStreakController::OnPlusTime(const State_PlusTime& event) {
    if (!Saved().streakStartDate) return;
    // Moving the start back is the same as letting time pass: with 2 hours, a start at 12:00
    // becomes 10:00 and the end comes 2 hours sooner.
    AddTime(Saved().streakStartDate, TimeSpan::FromHours(-event.Hours));
    StateChangedEvent::Fire();
}

void WinStreakController::Update() {
    // The clock cannot end the streak while a level is played, so a level begun in time may be
    // finished and still count.
    if (!Saved().activeStreakConfig || HasEnded() || IsLevelInitialized() || !progress.IsReady()) return;
    const DateTime now = time.DateTimeNowUtc();
    if (ToDateTime(Saved().streakStartDate) > now) SetTime(Saved().streakStartDate, now);   // the clock was ahead
    // The goal goes before the clock: who has reached the last level wins, even if the time has
    // run out as well.
    CheckWinStreakEndByLevel();
    // The time ends the streak at once when it was prolonged already, was forgotten, or rests
    // because the player is in another hotel. Otherwise the player is asked first.
    if (!HasEnded() && StreakTimeLeft() == TimeSpan() && !IsProlongationDue()) HandleStreakEnd(TimeOver);
}

// Its end

/// A level that was never brought to its end is lost.
void WinStreakController::Init() {
    if (std::exchange(Saved().levelInProgress, false)) HandleStreakEnd(Lose);
}

/// Its own hotel counts: the player may have opened a later one already.
void WinStreakController::CheckWinStreakEndByLevel() {
    const LevelId start = StartLevel();
    if (!Saved().activeStreakConfig || start.IsUnknown()) return;
    const int reached = progress["Core"]->GetLocationLevel(start.region, start.location);
    if (reached >= Saved().activeStreakConfig->endLevel) HandleStreakEnd(Win);
}

void WinStreakController::HandleStreakEnd(StreakState end) {
    // The first end stands, so a later loss or timeout cannot replace a win.
    if (!Saved().activeStreakConfig || HasEnded()) return;
    // Written before the event goes out, so its listeners see the streak as ended. The config
    // stays, since the reward is read from it.
    Saved().currentStreakState = end;
    EventManager::Fire(WinStreakController_EndEvent());
    analytics.SendEvent("winstreak_complete", {{"result", end == Win ? "win" : end == Lose ? "loss" : "end"}});
    TellChange();
}

bool WinStreakController::IsRewardAvailable() const { return EndedStreakConfig() && InAvailableBranch(); }

CashData WinStreakController::EndReward() const {
    const WinStreakConfig* streak = EndedStreakConfig();
    if (!streak) return {};
    // Running out of time gives the same reward as a loss.
    const Shared<RewardDataState>& reward = CurrentState() == Win ? streak->winReward : streak->loseReward;
    return reward ? InThisHotel(ConvertToRewardData(*reward)) : CashData();
}

void WinStreakController::ApplyEndedStreakReward() {
    if (!EndedStreakConfig()) return;
    const CashData reward = EndReward();
    // If the payment fails the streak is kept, and its reward can be asked for again. The reset
    // must come last, because it drops the config from which the reward and its reason are taken.
    if (!reward.IsEmpty() && !wallet.Payroll(reward, {"winstreak_present", CurrentState() == Win ? "win_reward" : "lose_reward"})) return;
    ResetStreak();
}

// Leaves streakStartLevel as it is: AvailableToStartStreakConfig needs it to refuse a new start on
// the same level.
void WinStreakController::ResetStreak() {
    auto& saved = Saved();
    saved.activeStreakConfig = nullptr;
    saved.streakStartDate = nullptr;
    saved.currentStreakState = Inactive;
    saved.prolongState = StreakProlongState::None;
    TellChange();
}

void WinStreakController::ForceStop() {
    // Reset before the event, so its listeners find no streak and no reward to offer.
    ResetStreak();
    EventManager::Fire(WinStreakController_EndEvent{.Force = true});
}

// What shows of it

bool WinStreakController::IsContentReady() const { return bundles.IsBundlesForKeyDownloaded(WinStreakBundleName); }
bool WinStreakController::WidgetsAvailable() const { return CurrentState() == InProgress && InAvailableBranch(); }

void WinStreakController::OnLobbyOpened() {
    // Fetched ahead of need, as IsStreakStartAvailable holds the offer back until the bundle is
    // there.
    if (!IsContentReady()) bundles.DownloadBundlesForKeyAsync(WinStreakBundleName);
    TellChange();
}

void WinStreakController::TellChange() {
    StateChangedEvent::Fire();
    const bool isAvailable = WidgetsAvailable();
    // The first call reports in either case, since an empty optional differs from both true and
    // false. Later ones report only a change.
    if (std::exchange(prevWidgetsAvailableState, isAvailable) != isAvailable) OnWidgetAvailableChanged(isAvailable);
}

LevelId WinStreakController::ShownLevel() const { return LevelIdUtils::ConvertToLevelId(Saved().shownLevel); }

void WinStreakController::SetShownLevel() {
    Saved().shownLevel = LevelIdUtils::ConvertToLevelIdData(CurrentLevel());
    StateChangedEvent::Fire();
}

bool WinStreakController::IsLessonShown() const { return Saved().levelTutorShown; }

void WinStreakController::SetLessonShown() {
    Saved().levelTutorShown = true;
    StateChangedEvent::Fire();
}

void WinStreakController::SetStreakStartAvailableDebug() {
    if (Saved().activeStreakConfig) return;
    // Forgets the last start, so that a streak can begin again on the level where one has begun
    // before.
    Saved().streakStartLevel = nullptr;
    Saved().streakStartAvailableOnLevel = true;
    LevelWon = true;
}

}
