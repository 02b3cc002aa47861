/*
 * Works out which tournament reminders to schedule, and when. AddPushNotificationsData first makes
 * sure there is a local state, which the private methods then dereference without asking. Regular
 * tournaments get reminders for their start and end; those that outrank them are considered once
 * the player is in the last hotel. Moments are reckoned from Clock::UtcNow.
 */
#include "tournaments/state/TournamentReminders.h"
#include "core/time/TimeController.h"
#include "engine/Format.h"
#include "messages/tournament-grpc-model/commons.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentData.h"
#include <algorithm>

namespace velmora {

TournamentReminders::TournamentReminders() { Listen<&TournamentReminders::OnTournamentsRefreshed>(tournaments.OnLocalDataRefreshed); }

void TournamentReminders::AddPushNotificationsData(std::vector<NotificationTimeData>& out) {
    if (!tournaments.LocalState()) return;
    AddRegular(out);
    if (IsInLastHotel()) AddOfLastHotel(out);
}

/// "TournamentLikesStart", "TournamentKeysEnd".
void TournamentReminders::AddRegular(std::vector<NotificationTimeData>& out) const {
    const auto active = tournaments.ActiveTournament();
    // Without a running regular tournament this returns before the start reminder too, so the next
    // one is not announced either.
    if (!active || !active->meta || !tournaments.CheckMinLevelReached(*active)) return;
    AddBeforeTheEnd(TournamentMode::Regular, Format("Tournament{0}End", active->meta->targetType), TimeSpan::FromHours(2), out);
    const DateTime next = NextStart(TournamentMode::Regular);
    // NextStart gives DateTime::Min for an unknown time, so this test drops it along with times
    // gone by. It must stand before IsNextOutranked, which dereferences nextTournamentTime.
    if (next > Clock::UtcNow() && !IsNextOutranked())
        out.push_back({Format("Tournament{0}Start", tournaments.LocalState()->nextTournamentTargetType), next});
}

/// "TopGradeStart", "SkyVoyageStart". Who has not sent his letters in time has lost them.
void TournamentReminders::AddOfLastHotel(std::vector<NotificationTimeData>& out) const {
    for (const TournamentMode* mode : TournamentMode::All())
        if (const DateTime next = NextStart(*mode); mode->outranksRegular && tournaments.TournamentIsOn(*mode) && next > Clock::UtcNow())
            out.push_back({Format("{0}Start", mode->feature), next});
    const TournamentMode& letters = TournamentMode::TopGrade;
    if (!tournaments.TournamentIsOn(letters)) return;
    // With 30 hours left the 48-hour reminder is dropped and the 12-hour one remains, due in 18
    // hours.
    AddBeforeTheEnd(letters, "TopGradeDaily", TimeSpan::FromHours(48), out);
    AddBeforeTheEnd(letters, "TopGradeEnd", TimeSpan::FromHours(12), out);
}

void TournamentReminders::AddBeforeTheEnd(const TournamentMode& mode, std::string id, TimeSpan before,
                                          std::vector<NotificationTimeData>& out) const {
    const auto active = tournaments.ActiveTournament(mode);
    const TimeSpan left = tournaments.CurrentStateTimeSpan(mode);
    // The status is checked because the time left also runs while points are collected.
    // TimeSpan::Max means no known end, so no moment can be derived from it.
    if (!active || active->status != TournamentStatus::Progress || left <= before || left == TimeSpan::Max) return;
    // With 5 hours left and 2 before the end, the reminder is due in 3 hours; the second time is
    // the end itself.
    out.push_back({std::move(id), Clock::UtcNow() + (left - before), Clock::UtcNow() + left});
}

DateTime TournamentReminders::NextStart(const TournamentMode& mode) const {
    const auto& next = (*tournaments.LocalState()).*(mode.block.nextTime);
    // The wait is measured by TimeController and then added to Clock::UtcNow, against which
    // callers compare it: a start at 5000 seen at 1400 lies 3600 seconds, an hour, ahead.
    return next ? Clock::UtcNow() + TimeSpan::FromSeconds(double(next->seconds - time.UnixTimeNowSeconds())) : DateTime::Min;
}

bool TournamentReminders::IsInLastHotel() const { return hotels["Core"]->IsLastLocation(progress["Core"]->LastLocationLevelId()); }

// True when a mode that outranks the regular one starts at the very same second; a start even one
// second apart does not count.
bool TournamentReminders::IsNextOutranked() const {
    const TournamentState& state = *tournaments.LocalState();
    return IsInLastHotel() && std::ranges::any_of(TournamentMode::All(), [&](const TournamentMode* mode) {
               const auto& next = state.*(mode->block.nextTime);
               return mode->outranksRegular && tournaments.TournamentIsOn(*mode) && next && *next == *state.nextTournamentTime;
           });
}

}
