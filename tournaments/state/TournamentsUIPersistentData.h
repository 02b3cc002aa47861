#pragma once
#include "core/files/PersistentDataProvider.h"
#include "meta/ranking/LastShown.h"
#include "tournaments/state/Unsent.h"

namespace velmora {

/// What the player last saw of his regular tournaments, and what the server hasn't heard of any. Who changes it saves it.
struct TournamentsUIPersistentData : PersistentDataBase {
    static constexpr std::string_view File = "TournamentUIData";
    static constexpr int LocalVersion = 0;

    LastShown<int> LeaderboardLastPlayerPlace, QualificationWindowLastScore, WidgetLastScore, PublicLeaderboardLastTotalScore;
    LastShown<bool> AnnouncementShown, QualificationShown, LeaguesShown, LeaderboardsShown;
    std::string LastTournamentIdForWidget;

    std::vector<UnsentPoints> unsent;
    std::string owner;   // whose points they are: a digest of what his save keeps secret

    void Describe(Fields& f) {
        f(FIELDS(LeaderboardLastPlayerPlace, QualificationWindowLastScore, WidgetLastScore, PublicLeaderboardLastTotalScore,
                 AnnouncementShown, QualificationShown, LeaguesShown, LeaderboardsShown, LastTournamentIdForWidget, unsent, owner));
    }
};
class TournamentsUIPersistentDataProvider : public PersistentDataProvider<TournamentsUIPersistentData> {};

}
