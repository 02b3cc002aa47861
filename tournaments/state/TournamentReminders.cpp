#include "tournaments/state/TournamentReminders.h"
#include "core/time/TimeController.h"
#include "engine/Format.h"
#include "messages/tournament-grpc-model/commons.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentData.h"

namespace velmora {

static const TimeSpan beforeTheEnd = TimeSpan::FromHours(2);

TournamentReminders::TournamentReminders() { Listen<&TournamentReminders::OnTournamentsRefreshed>(tournaments.OnLocalDataRefreshed); }

/// "TournamentLikesStart", "TournamentKeysEnd".
void TournamentReminders::AddPushNotificationsData(std::vector<NotificationTimeData>& out) {
    const auto active = tournaments.ActiveTournament();
    if (!active || !active->meta || !tournaments.CheckMinLevelReached(*active)) return;
    const TimeSpan left = tournaments.CurrentStateTimeSpan();
    if (active->status == TournamentStatus::Progress && left > beforeTheEnd && left < TimeSpan::Max)
        out.push_back(
            {Format("Tournament{0}End", active->meta->targetType), Clock::UtcNow() + (left - beforeTheEnd), Clock::UtcNow() + left});
    const Shared<TournamentState> state = tournaments.LocalState();
    const std::int64_t next = state->nextTournamentTime ? state->nextTournamentTime->seconds - time.UnixTimeNowSeconds() : 0;
    if (next > 0)
        out.push_back(
            {Format("Tournament{0}Start", state->nextTournamentTargetType), Clock::UtcNow() + TimeSpan::FromSeconds(double(next))});
}

}
