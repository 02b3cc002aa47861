#pragma once
#include "engine/record/Opt.h"
#include "messages/RegataData.h"
#include "messages/TimeData.h"
#include "state/wallet/CashData.h"
#include <functional>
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

/// Prizes that the server must open before they are paid. Each is noted in the save before the server is asked, due with its yes, and
/// marked once it is paid: so it comes once, whatever answer is lost and whenever the game ends.
class ContestPrizes {
public:
    /// The source is a part of the names of all its prizes: "trn_prs_regatta_gold_1".
    ContestPrizes(std::string source, std::function<ContestSave()> saved) : source(std::move(source)), saved(std::move(saved)) {}

    /// One that is known already stays as it is. `prize` has its name as CashId.
    void Note(const std::string& tournament, const CashData& prize, bool isOpen = false);
    /// The server has opened all that was noted of this contest.
    void Open(const std::string& tournament);
    /// Of a contest that the server no longer lists all was taken there, so it is due; what was paid can be forgotten.
    void Settle(const std::set<std::string>& listed);
    bool IsKnown(const std::string& tournament, const std::string& cashId) const;

    std::vector<CashData> Due() const;
    /// The same, marked as paid.
    std::vector<CashData> TakeDue();

private:
    std::vector<std::string> Contests() const;

    const std::string source;
    std::function<ContestSave()> saved;
};

}
