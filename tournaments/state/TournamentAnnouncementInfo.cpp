/*
 * Keeps the mark that the round now active in the save has been announced, and judges by the time
 * left whether announcing it is still worthwhile.
 */
#include "tournaments/state/TournamentAnnouncementInfo.h"
#include "core/IStateProvider.h"
#include "core/debug/TesterSetting.h"
#include "core/time/TimeController.h"
#include "messages/PlayerState.h"
#include "tournaments/state/TournamentData.h"
#include "tournaments/state/TournamentsUIPersistentData.h"

namespace velmora {

using namespace TournamentDataUtils;

static const TesterSetting<int> otherMinutes("TournamentMinMinsToShowAnnouncement", -1, "Announce tournaments with so many minutes left");

bool TournamentAnnouncementInfo::WasAnnouncementShown() const {
    return seen.Data().AnnouncementShown.GetLastValue(IdOf(GetActiveTournament(ShownTournaments(state))), false);
}

void TournamentAnnouncementInfo::SetAnnouncementShown() {
    seen.Data().AnnouncementShown.SetValue(IdOf(GetActiveTournament(ShownTournaments(state))), true);
    seen.SaveData();
}

bool TournamentAnnouncementInfo::IsTooLateToAnnounce() const {
    const auto active = GetActiveTournament(ShownTournaments(state));
    // No round at all counts as too late, but one that is not in progress does not.
    if (!active || active->status != TournamentStatus::Progress) return !active;
    // A negative tester value leaves the asset's setting in force. With 5 minutes, 4:59 left is
    // too late and 5:00 is not.
    const int minutes = otherMinutes.Get() < 0 ? settings->minMinutesToShowAnnouncement : otherMinutes.Get();
    return GetCurrentStateTimeSpan(*active, time.UnixTimeNowSeconds()) < TimeSpan::FromMinutes(minutes);
}

}
