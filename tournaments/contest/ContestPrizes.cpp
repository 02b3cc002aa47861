/*
 * Turns a contest's reward tables into named prizes and keeps a ledger of what the player has won
 * in his save. A won prize is noted, then activated once the server has given it away, then
 * received once it is taken for paying; here these marks go from false to true and not back. At
 * the end of a contest NoteEnd has to come before the server is asked, Open after its yes, and
 * TakeDue hands out what is activated but not received. Follow does the same from a fresh server
 * state, which also covers answers that never arrived.
 */
#include "tournaments/contest/ContestPrizes.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "tournaments/state/TournamentAnalytics.h"

namespace velmora {

using namespace TournamentAnalyticsUtils;

// Counts contests that the server no longer lists; older ones are dropped once all in them is
// received.
static constexpr std::size_t rememberedContests = 10;

// What there is to win

static CashData ToCash(const auto& items, std::string cashId) {
    // An entry without an id or with a count below 1 is logged and left out, and the others still
    // make up the prize. Note passes over a prize that ends up empty.
    CashData cash;
    cash.CashId = std::move(cashId);
    for (const TournamentReward& item : items) {
        if (item.Id.empty() || item.Count < 1) Log::Error("The prize {0} has nothing in it", cash.CashId);
        else cash.Add(item.Id, item.Count);
    }
    return cash;
}

std::map<int, CashData> ContestPrizes::OfPlaces(const ContestState& contest) const {
    std::map<int, CashData> all;
    // The keys count from 0 and the names from 1: the winner's prize is at key 0, and its name is
    // made with place 1. NoteEnd looks places up by these keys.
    for (int place = 0; place < int(contest.Rewards.size()); ++place)
        all[place] = ToCash(contest.Rewards[place].Items, GenerateTournamentPlaceRewardId(source, contest.League, place + 1, false));
    return all;
}

std::map<int, CashData> ContestPrizes::OfMembers(const ContestState& contest) const {
    std::map<int, CashData> all;
    // Keyed like OfPlaces, but the last argument is true here, which marks the name as that of a
    // personal prize.
    for (int place = 0; place < int(contest.PersonalRewards.size()); ++place)
        all[place] = ToCash(contest.PersonalRewards[place].Items, GenerateTournamentPlaceRewardId(source, contest.League, place + 1, true));
    return all;
}

CashData ContestPrizes::OfMilestone(const ContestState& contest, const TournamentIntermediateRewards& milestone) const {
    return ToCash(milestone.Items, GenerateTournamentIntermediateRewardId(source, contest.League, milestone.Milestone));
}

// What the player has won

static CashData ToPrize(const SyncRewardData& reward) {
    CashData prize;
    prize.CashId = reward.id;
    for (const auto& [item, amount] : reward.rewards) prize.Add(item, amount);
    return prize;
}

std::vector<std::string> ContestPrizes::Contests(const std::string& only) const {
    std::vector<std::string> own;
    // Several contests may share one map, so ownership is read from the names: with the source
    // "regatta", "trn_prs_regatta_gold_1" is found by "_regatta_". The underscores keep a source
    // from matching inside a longer word.
    const auto isOwn = [&](const SyncRewardData& reward) { return reward.id.find("_" + source + "_") != reward.id.npos; };
    // A list without rewards passes for any source, so that Settle can clear it away. An empty
    // filter means all contests.
    for (auto [tournament, list] : saved().rewards)
        if ((only.empty() || tournament == only) && (list.rewards.empty() || list.rewards.FindIndex(isOwn) >= 0)) own.push_back(tournament);
    return own;
}

bool ContestPrizes::IsKnown(const std::string& tournament, const std::string& cashId) const {
    const SyncRewardList* list = saved().rewards.Find(tournament);
    return list && list->rewards.FindIndex([&](const SyncRewardData& reward) { return reward.id == cashId; }) >= 0;
}

/// One that is known already stays as it is.
void ContestPrizes::Note(const std::string& tournament, const CashData& prize, bool isOpen) {
    // The name is the key against double payment, as Follow brings the same presents again with
    // each refresh. Noting an open prize does not activate one that was noted as closed; that is
    // left to Open and Settle.
    if (prize.IsEmpty() || IsKnown(tournament, prize.CashId)) return;
    SyncRewardData& reward = saved().rewards.OrNew(tournament).rewards.Add();
    reward.id = prize.CashId;
    reward.activated = isOpen;
    for (const auto& [item, amount] : prize.Items()) reward.rewards[item] = amount;
    StateChangedEvent::Fire();
}

void ContestPrizes::Follow(const GetTournamentsStateResponse& fresh) {
    std::set<std::string> listed;
    // Future contests are neither noted nor counted as listed.
    for (const auto* list : {&fresh.ActiveTournaments, &fresh.CompletedTournaments})
        for (const ContestState& contest : *list) {
            listed.insert(contest.Id);
            // Prizes for places do not come this way but through NoteEnd. A present counts when
            // all its items are activated.
            for (const TournamentIntermediateRewards& milestone : contest.IntermediateRewards)
                if (milestone.IsOpen()) Note(contest.Id, OfMilestone(contest, milestone), true);
        }
    // Must come last, with the set complete: a contest missing from it would have all its noted
    // prizes opened.
    Settle(listed);
}

CashData ContestPrizes::NoteEnd(const ContestState& ended, int place, int placeInUnion) {
    // A place that is not in the table, such as -1 or one behind the last prize, notes nothing.
    const auto note = [&](const std::map<int, CashData>& places, int reached) {
        if (const auto prize = places.find(reached); prize != places.end()) Note(ended.Id, prize->second);
    };
    note(OfPlaces(ended), place);
    note(OfMembers(ended), placeInUnion);
    // Presents that were reached but not taken are won as well. They are noted as closed and wait
    // for Open.
    for (const TournamentIntermediateRewards& milestone : ended.IntermediateRewards)
        if (milestone.Available) Note(ended.Id, OfMilestone(ended, milestone));
    // Adds up all that is not received yet, so a present that was opened earlier but never paid is
    // part of the sum.
    CashData untaken;
    if (const SyncRewardList* list = saved().rewards.Find(ended.Id))
        for (const SyncRewardData& reward : list->rewards)
            if (!reward.received) untaken.Add(ToPrize(reward));
    return untaken;
}

void ContestPrizes::Open(const std::string& tournament) {
    SyncRewardList* list = saved().rewards.Find(tournament);
    if (!list) return;
    bool isNew = false;
    // The exchange returns the old mark, so the event fires if at least one prize was still
    // closed, and repeating the call changes nothing.
    for (SyncRewardData& reward : list->rewards) isNew |= !std::exchange(reward.activated, true);
    if (isNew) StateChangedEvent::Fire();
}

/// What is due of the others is paid soon. What was paid stays known for some contests more: when the player's clock goes back and forth,
/// the server lists it again.
void ContestPrizes::Settle(const std::set<std::string>& listed) {
    std::vector<std::string> others = Contests();   // the oldest first
    std::erase_if(others, [&](const std::string& tournament) { return listed.contains(tournament); });
    for (const std::string& tournament : others) Open(tournament);
    // With 12 contests the loop looks at 0 and 1 and leaves the last ten alone. The addition on
    // the left avoids an unsigned wrap when there are fewer than ten.
    for (std::size_t i = 0; i + rememberedContests < others.size(); ++i) {
        const auto isOpen = [](const SyncRewardData& reward) { return !reward.received; };
        // A contest with something unpaid stays, however old it is; its prizes were opened just
        // above and are due.
        if (saved().rewards.At(others[i]).rewards.FindIndex(isOpen) < 0) saved().rewards.Remove(others[i]);
    }
}

std::vector<CashData> ContestPrizes::Due(const std::string& of) const {
    std::vector<CashData> due;
    for (const std::string& tournament : Contests(of))
        for (const SyncRewardData& reward : saved().rewards.At(tournament).rewards)
            if (reward.activated && !reward.received) due.push_back(ToPrize(reward));
    return due;
}

std::vector<CashData> ContestPrizes::TakeDue(const std::string& of) {
    // Has to be read before the marks are set, since afterwards nothing would be due.
    std::vector<CashData> due = Due(of);
    // Marks what Due has just listed: a prize that is noted but not activated stays unreceived.
    for (const std::string& tournament : Contests(of))
        for (SyncRewardData& reward : saved().rewards.At(tournament).rewards) reward.received |= reward.activated;
    if (!due.empty()) StateChangedEvent::Fire();
    return due;
}

}
