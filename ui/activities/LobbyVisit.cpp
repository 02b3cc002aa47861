/*
 * Decides which steps the lobby may show in one visit, from how the player came and what has shown
 * already. Prepare learns whether limits apply. Level ends gather in `next` and `newWins` until
 * Begin turns them into the entry and the win counters and resets what belongs to the last visit.
 * MayShow only judges; OnShow and OnShown record a step's beginning and end, and InviteOthers
 * loosens the rules for steps that were refused. What must outlast the visit is kept in `saved`.
 */
#include "ui/activities/LobbyVisit.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/debug/TesterSetting.h"
#include "core/events/LevelEvents.h"
#include "core/events/ProgressEvents.h"
#include "core/events/WindowEvents.h"
#include "core/kinds/MainMenuType.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "core/utils/EnumerableExtensions.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/Log.h"
#include "state/configs/ApplicationConfig.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressControllerFacade.h"
#include <algorithm>

namespace velmora {

LobbyVisit::LobbyVisit() {
    Listen<&LobbyVisit::OnLevelEnd>();
    Listen<Window_Show, &LobbyVisit::OnWindow>();
    Listen<StartMoveToNewHotel, &LobbyVisit::EndCooldowns>();
}

static const TesterSetting<bool> everythingMayShow("ActivitiesAreUnlimited", false, "The lobby shows all that it can, at once");

Task<> LobbyVisit::Prepare() {
    // The task is kept, so later calls wait for the same request and send no second one.
    if (!preparing) preparing = AskForLimits();
    return *preparing;
}

Task<> LobbyVisit::AskForLimits() {
    struct Limits {
        bool enabled = false;
        void Describe(Fields& f) { f(FIELDS(enabled)); }
    } limits;
    // Lower case lets "Enabled" and "True" read like "enabled" and "true". When nothing is filled
    // in, `enabled` stays false and there are no limits.
    TryParse(ToLower(co_await remoteSettings.GetStringAsync("ActivitiesLimiterRemoteData")), limits);
    isLimited = limits.enabled && !everythingMayShow.Get();
}

void LobbyVisit::OnLevelEnd(const Level_End& event) {
    isFromLevel = true;
    // The last level decides how he came, while wins add up: a win and then a loss give AfterLoss
    // with one new win.
    next = event.Win ? Came::AfterWin : Came::AfterLoss;
    newWins += event.Win;
}

void LobbyVisit::Begin(const PlaceActivitiesConfig& place) {
    // Must come before `placeBefore` is overwritten, since FindEntry judges by the place he left.
    entry = FindEntry(place.PlaceId);
    placeBefore = place.PlaceId;
    came = std::exchange(next, Came::FromElsewhere);
    ActivitiesPersistentData& known = saved.Data();
    const std::int64_t today = time.DateTimeNowUtc().ToLocal().Date().Ticks(), lastDay = std::exchange(known.lastVisitDay, today);
    // On the very first visit `lastDay` is 0, so that one does not count as the first of a day.
    isFirstToday = lastDay != 0 && lastDay != today;
    if (lastDay != today) known.windowsToday = 0;
    // The comparison adds at most one. Three wins in a row raise this counter by 1, the two below
    // by 3.
    known.winsSinceOffer += newWins > 0;
    known.winsSinceAsked += newWins;
    known.winsSinceDoor += newWins;
    if (std::exchange(newWins, 0) > 0 || lastDay != today) saved.SaveData();

    hasTaught = hasGreeted = isOpenToAll = false;
    presents = windows = 0;
    asked.clear();
    celebrated.clear();
    features.clear();
    inVain.Clear();
    Log::Info("[Activity] A visit begins: {0}", entry);
    // Comes last, so that listeners find the new visit already set up.
    OnBegin();
}

LobbyEntry LobbyVisit::FindEntry(const std::string& place) {
    // Returning here leaves `isFromLevel` as it is, so a finished level is still remembered when
    // he reaches the main lobby.
    if (place != ToText(MainMenuType::Main)) return LobbyEntry::EventLobby;
    const bool isAfterLevel = std::exchange(isFromLevel, false);
    if (Contains(config.DataSet().returnToLobbyConfig.ExitFromPlace, placeBefore)) return LobbyEntry::AfterLevel;
    // Comes before the level is considered: the first visit is a game start even if a level was
    // played before it.
    if (placeBefore.empty()) return LobbyEntry::GameStart;
    return isAfterLevel ? LobbyEntry::AfterLevel : LobbyEntry::Again;
}

bool LobbyVisit::MayShow(const ActivityConfig& step) const {
    // Holds without limits too, but then only the count of vain attempts makes a step rest, for
    // cooldowns are read only under limits.
    if (IsResting(step)) return false;
    return !IsLimited() || (IsMeantForNow(step) && IsWelcome(step) && !HasHadItsTurn(step));
}

bool LobbyVisit::IsResting(const ActivityConfig& step) const {
    if (inVain.Get(step.ActivityId, 0) >= mostInVain) return true;
    const std::int64_t* last = IsLimited() && step.Cooldown > TimeSpan() ? saved.Data().lastShowDates.Find(step.ActivityId) : nullptr;
    return last && !HasPassed(DateTime(*last), step.Cooldown, time.DateTimeNowUtc());
}

/// Who has just started the game sees what is meant for that. When nothing of it has anything to show, a few of the others may.
bool LobbyVisit::IsMeantForNow(const ActivityConfig& step) const {
    const BlockConfig& most = config.DataSet().blockConfig;
    switch (entry) {
        case LobbyEntry::EventLobby: return true;
        case LobbyEntry::Again: return step.UnlimitedByCount;
        case LobbyEntry::AfterLevel: return step.ReturnToLobby && IsAmongFirst(step, most.ReturnToLobbyCount);
        case LobbyEntry::GameStart: break;
    }
    if (!isOpenToAll) return step.EnterToGame;
    return (step.EnterToGame || (step.ReturnToLobby && !step.UnlimitedByCount)) &&
           IsAmongFirst(step, most.WithoutActivityOnEnterToGameCount);
}

bool LobbyVisit::IsAmongFirst(const ActivityConfig& step, int most) const {
    // A feature that has shown already takes no new place. With `most` 2 and A and B shown,
    // another step of A passes (2 + 0), one of C does not (2 + 1).
    return step.UnlimitedByCount || int(features.size()) + !Contains(features, step.FeatureName()) <= most;
}

bool LobbyVisit::IsWelcome(const ActivityConfig& step) const {
    // The order of these checks matters: each later one relies on the kinds that have been
    // answered above it.
    if (entry == LobbyEntry::EventLobby || step.Kind == ActivityKind::Owed || step.Kind == ActivityKind::Lesson) return true;
    if (step.Kind == ActivityKind::Result) return celebrated.empty() || celebrated == step.FeatureName();
    const VisitConfig& limits = config.DataSet().visitConfig;
    if (saved.Data().windowsToday >= limits.WindowsADay && !step.Passes) return false;
    if (!step.Door.empty() && saved.Data().winsSinceDoor < limits.WinsUntilDoorOpens) return false;
    // Stands before the check for room, so overdue news may still come when `windows` equals
    // WindowsInARow, one window more than others get.
    if (step.Kind == ActivityKind::News && AreNewsOverdue()) return true;
    const int room = limits.WindowsInARow - windows;
    if (room <= 0) return false;
    if (step.Kind == ActivityKind::Advice) return asked.empty() && !hasTaught;
    // Comfort comes only after a loss, and after a loss nothing but comfort gets past this line.
    if ((step.Kind == ActivityKind::Comfort) != (came == Came::AfterLoss)) return false;
    if (step.Kind == ActivityKind::Present) return presents < (isFirstToday ? limits.PresentsOnFirstVisit : 1);
    // Once a feature has asked for something, only its own further steps may follow.
    if (!asked.empty()) return asked == step.FeatureName();
    if (HasJustMovedIn() || windows > 0) return false;   // he has seen enough
    if (hasTaught || (came == Came::AfterWin && saved.Data().winsSinceAsked < limits.WinsBetweenNews)) return false;
    return step.Kind != ActivityKind::Offer || MayOffer();
}

/// A new hotel in which he has won no level yet is news enough: he wants to look around.
bool LobbyVisit::HasJustMovedIn() const {
    const LevelId next = progress.CurrentProgress().CurrentLevelId();
    return came == Came::FromElsewhere && next.level == 0 && next > LevelId::Start;
}

/// Whoever has presents at each visit must hear of an event before it is over.
bool LobbyVisit::AreNewsOverdue() const {
    const VisitConfig& limits = config.DataSet().visitConfig;
    return came == Came::AfterWin && asked.empty() && !hasTaught && celebrated.empty() && windows <= limits.WindowsInARow &&
           saved.Data().winsSinceAsked >= limits.WinsUntilNews;
}

bool LobbyVisit::MayOffer() const {
    const VisitConfig& limits = config.DataSet().visitConfig;
    const LevelId first = LevelId::TryLoadFromString(limits.FirstOfferLevel);
    // A first level that reads as unknown sets no lower bound for offers.
    return came == Came::AfterWin && presents == 0 && saved.Data().winsSinceOffer >= limits.WinsBetweenOffers &&
           (first.IsUnknown() || progress.IsLevelReached(first, HotelsId::CoreHotelId));
}

/// What is not owed takes turns over several visits.
bool LobbyVisit::HasHadItsTurn(const ActivityConfig& step) const {
    const bool isInTurns = entry == LobbyEntry::GameStart || entry == LobbyEntry::AfterLevel;
    return isInTurns && !step.UnlimitedByCount && Contains(saved.Data().showingActivityIds, step.ActivityId);
}

void LobbyVisit::OnShow(const ActivityConfig& step) {
    // Marks the count at the beginning, so that HasShownWindow and OnShown see only windows opened
    // since then.
    windowsBefore = windows;
    hasGreeted |= step.EnterToGame;
    if (!step.Door.empty()) saved.Data().winsSinceDoor = 0;
    if (!step.UnlimitedByCount && !Contains(features, step.FeatureName())) features.push_back(step.FeatureName());
    // Kinds that return here leave `asked` alone. Advice sets it without touching the win
    // counters, news and comfort also restart winsSinceAsked, and an offer restarts winsSinceOffer
    // as well.
    switch (step.Kind) {
        case ActivityKind::Owed: return;
        case ActivityKind::Lesson: hasTaught = true; return;
        case ActivityKind::Result: celebrated = step.FeatureName(); [[fallthrough]];   // with a prize
        case ActivityKind::Present: ++presents; return;
        case ActivityKind::Advice: break;
        case ActivityKind::Offer: saved.Data().winsSinceOffer = 0; [[fallthrough]];
        case ActivityKind::News:
        case ActivityKind::Comfort: saved.Set(&ActivitiesPersistentData::winsSinceAsked, 0);
    }
    asked = step.FeatureName();
}

void LobbyVisit::OnMoved(const ActivityConfig& step) {
    // Equality logs the warning once, when the count reaches the limit. The count runs through the
    // whole visit, and a window shown in between does not reset it.
    if (++inVain[step.ActivityId] == mostInVain)
        Log::Warning("[Activity] {0} has shown no window {1} times. It rests until the next visit", step.ActivityId, mostInVain);
}

void LobbyVisit::OnShown(const ActivityConfig& step, bool isCalledFor) {
    if (!HasShownWindow()) OnMoved(step);
    else if (!isCalledFor) saved.Set(&ActivitiesPersistentData::windowsToday, saved.Data().windowsToday + windows - windowsBefore);
    if (!IsLimited()) return;
    if (step.Cooldown > TimeSpan()) saved.Data().lastShowDates[step.ActivityId] = time.DateTimeNowUtc().Ticks();
    // HasHadItsTurn keeps an id from being listed twice.
    const bool hasTurn = entry != LobbyEntry::EventLobby && entry != LobbyEntry::Again && !step.UnlimitedByCount && !HasHadItsTurn(step);
    if (hasTurn) saved.Data().showingActivityIds.push_back(step.ActivityId);
    if (hasTurn || step.Cooldown > TimeSpan()) saved.SaveData();
}

bool LobbyVisit::InviteOthers(const std::vector<const ActivityConfig*>& refused) {
    if (!IsLimited()) return false;
    // The exchange comes last, so the lobby is opened only at a game start where nothing meant for
    // it has shown, and this gives true once in a visit.
    const bool opens = entry == LobbyEntry::GameStart && !hasGreeted && !std::exchange(isOpenToAll, true);
    // Looks for a step that only its turn holds back. It runs after `isOpenToAll` was set, so
    // IsMeantForNow already judges by the wider rule. One such step is enough to clear the turns
    // of all.
    const bool isRotated = std::ranges::any_of(refused, [this](const ActivityConfig* step) {
        return HasHadItsTurn(*step) && !IsResting(*step) && IsMeantForNow(*step) && IsWelcome(*step);
    });
    if (isRotated) EndRotation();
    return opens || isRotated;
}

void LobbyVisit::EndRotation() { saved.Set(&ActivitiesPersistentData::showingActivityIds, {}); }
void LobbyVisit::EndCooldowns() { saved.Set(&ActivitiesPersistentData::lastShowDates, {}); }

}
