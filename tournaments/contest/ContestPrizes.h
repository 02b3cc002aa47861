#pragma once
#include "engine/record/Opt.h"
#include "messages/RegataData.h"
#include "messages/TimeData.h"
#include "state/wallet/CashData.h"
#include "tournaments/contest/ContestState.h"
#include <functional>
#include <map>
#include <set>

namespace velmora {

/// What a contest keeps in the player's state.
struct ContestSave {
    RecordMap<std::string, SyncRewardList>& rewards;   // by contest; some share it
    ContestPointsData& points;                         // of which the server does not know, or which it has not shown yet

    /// When the player was last in one, and what he was told.
    struct Last {
        std::string& lastTournamentId;
        Shared<TimeData>& lastTournamentEndTime;
        bool& hasTutorShown;
        bool& hasTutorShownOnTournamentRestart;
    };
    Opt<Last> last = {};   // not of all
};

/// What a contest gives away. Each prize is noted in the save before the server is asked to open it, due with its yes, and marked once it
/// is paid: so it comes once, whatever answer is lost and whenever the game ends.
class ContestPrizes {
public:
    /// The source is a part of the names of all its prizes: "trn_prs_regatta_gold_1".
    ContestPrizes(std::string source, std::function<ContestSave()> saved) : source(std::move(source)), saved(std::move(saved)) {}

    // What there is to win, by place; a place without an entry gets nothing.
    std::map<int, CashData> OfPlaces(const ContestState& contest) const;
    std::map<int, CashData> OfMembers(const ContestState& contest) const;   // for a place in one's union
    CashData OfMilestone(const ContestState& contest, const TournamentIntermediateRewards& milestone) const;

    // What the player has won
    /// The server has spoken: whatever it has given away is due. Of a contest that it no longer lists all was taken there.
    void Follow(const GetTournamentsStateResponse& fresh);
    /// Of one that is over, and is still to be opened. Returns what the player will have then.
    CashData NoteEnd(const ContestState& ended, int place, int placeInUnion);
    /// The server has opened all that was noted of this contest.
    void Open(const std::string& tournament);

    /// Of one contest, or of all.
    std::vector<CashData> Due(const std::string& of = "") const;
    /// The same, marked as paid.
    std::vector<CashData> TakeDue(const std::string& of = "");

private:
    std::vector<std::string> Contests(const std::string& only = "") const;
    void Note(const std::string& tournament, const CashData& prize, bool isOpen = false);
    bool IsKnown(const std::string& tournament, const std::string& cashId) const;
    void Settle(const std::set<std::string>& listed);

    const std::string source;
    std::function<ContestSave()> saved;
};

}
