/*
 * Decides which test group the player is in and remembers under which group each tournament was
 * registered. The wanted group comes once from the remote settings. It replaces the current one
 * only while the player has no points in a running tournament and no prize to take, which is
 * checked in Initialize and whenever tournament data change. Both the group and the list of
 * tournaments are in the player's saved state.
 */
#include "tournaments/state/TournamentsAbTestService.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/IStateProvider.h"
#include "core/events/FeatureEvents.h"
#include "core/events/StateEvents.h"
#include "core/utils/JsonParseHelper.h"
#include "messages/PlayerState.h"
#include "messages/TournamentAbTestState.h"
#include "tournaments/state/TournamentData.h"

namespace velmora {

static constexpr std::string_view baseline = "baseline";
// An eleventh tournament pushes out the oldest, which then counts as baseline.
static constexpr std::size_t MaxSavedTournamentInfoCount = 10;

namespace {

struct TournamentAbTestRemoteData {
    std::string AbTestGroup;
    void Describe(Fields& f) { f(FIELDS(AbTestGroup)); }
};

}

state::tournaments::TournamentAbTestState& TournamentsAbTestService::Saved() const { return state.State().tournamentAbTestData.OrNew(); }

const std::string& TournamentsAbTestService::CurrentAbTestGroup() const { return Saved().abTestGroup; }

Task<> TournamentsAbTestService::Initialize() {
    // Initialize may run again for another loaded save, but once a group is wanted the settings
    // are not read and the listener is not added a second time.
    if (wanted.empty()) {
        TournamentAbTestRemoteData said;
        TryParse(co_await remoteSettings.GetStringAsync("TournamentAbTestRemoteData"), said);
        wanted = said.AbTestGroup.empty() ? baseline : said.AbTestGroup;
        Listen<TournamentDataUpdated, &TournamentsAbTestService::RefreshAbTestGroup>();
    }
    // A save without a group starts with baseline and may change to the wanted one in the very
    // next step.
    if (Saved().abTestGroup.empty()) Saved().abTestGroup = baseline;
    RefreshAbTestGroup();
}

/// He has no points in any that runs, and nothing is owed.
static bool IsBetweenTournaments(const Shared<TournamentState>& shown) {
    using namespace TournamentDataUtils;
    if (!shown) return true;
    for (const TournamentMode* mode : TournamentMode::All()) {
        const auto& profile = (*shown).*(mode->block.profile);
        // A score left over from a round that no longer runs does not count.
        if (GetActiveTournament(shown, *mode) && profile && profile->currentScore > 0) return false;
        for (tournaments::Tournament& over : (*shown).*(mode->block.completed))
            if (!GetNotActivatedRewards(GetGrantedRewards(over)).empty()) return false;
    }
    return true;
}

void TournamentsAbTestService::RefreshAbTestGroup() {
    std::string& group = Saved().abTestGroup;
    if (group == wanted || !IsBetweenTournaments(TournamentDataUtils::ShownTournaments(state))) return;
    // group refers to the saved value, so the log must come before the assignment to show the old
    // one.
    Log::Info("[TournamentsAbTestService] Applied new AbTestGroup: previous group: {0}, new group: {1}", group, wanted);
    group = wanted;
    StateChangedEvent::Fire();
}

std::string TournamentsAbTestService::GetTournamentAbTestGroup(std::string_view tournamentId) const {
    const auto started = Saved().startedTournaments.Find([&](const auto& info) { return info.tournamentId == tournamentId; });
    return started && !tournamentId.empty() ? started->abTestGroup : std::string(baseline);
}

void TournamentsAbTestService::RegisterTournamentAbTestGroup(const std::string& tournamentId) {
    auto& started = Saved().startedTournaments;
    // The first registration holds: a tournament keeps the group it was registered with, whatever
    // the current one is now.
    if (tournamentId.empty() || started.Find([&](const auto& info) { return info.tournamentId == tournamentId; })) return;
    auto& info = started.Add();
    info.tournamentId = tournamentId;
    info.abTestGroup = CurrentAbTestGroup();
    if (started.size() > MaxSavedTournamentInfoCount) started.RemoveAt(0);
    StateChangedEvent::Fire();
}

}
