/*
 * Holds the rules and sums that contests share on the server: when a round takes points, how a
 * board is ranked, and how prize tables become messages. What a player has taken of the presents
 * is one number with a bit for each: ToMilestones unfolds it into the items, and TakeMilestones
 * adds the bits of a new request. The CashId, the present's index as text, ties the two together.
 * Places count from 0 inside the ranking and from 1 in what is sent.
 */
#include "tournaments/contest/ContestServer.h"
#include "engine/Format.h"
#include "meta/ranking/League.h"
#include "meta/ranking/Ranking.h"
#include <algorithm>
#include <cmath>

namespace velmora {

// Both count from 1: places 1 to 3 rise, 4 to 7 stay, and 8 and beyond fall.
static constexpr int lastThatRises = 3, firstThatFalls = 8;

std::string ContestRound::Id() const { return Format("{0}_{1}", name, number); }

void ContestRound::CheckTakesPoints(std::string_view id, std::int64_t now) const {
    // The id holds the round's number, so a late report for last week's round is refused as well.
    // A round of three days ends 259200 seconds after its beginning and takes points before second
    // 258600.
    if (Id() != id || now >= LastPoints()) throw RpcException(RpcStatus::FailedPrecondition, "that takes no points now");
}

ContestState ContestRound::Describe(int league) const {
    ContestState state;
    state.Id = Id();
    state.StartTime = Begin();
    state.EndTime = End();
    // A span in seconds before the end, not a point in time like the two above.
    state.CalculationTime = calculation;
    state.League = NameOfLeague(league);
    state.IncreaseLeaguePlace = lastThatRises;
    state.DecreaseLeaguePlace = firstThatFalls;
    return state;
}

int PlaceOn(const std::vector<ContestRacer>& board, const std::string& id) {
    std::vector<Ranking::Row> rows;
    for (const ContestRacer& racer : board) rows.push_back({.id = racer.Id, .score = int(racer.Score), .isMe = racer.Id == id});
    // The ranking counts from 0 and the caller from 1, so somebody who is not on the board comes
    // out as 0.
    return PlaceOfMe(Ranked(std::move(rows))) + 1;
}

std::vector<TournamentRewards> ToRewards(std::span<const ServerItems> prizes) {
    std::vector<TournamentRewards> all;
    for (const ServerItems& items : prizes) {
        // A place without items gets an empty entry too, otherwise the prizes behind it would move
        // up.
        TournamentRewards& prize = all.emplace_back();
        for (const auto& [item, count] : items) prize.Items.push_back({item, count});
    }
    return all;
}

std::vector<TournamentIntermediateRewards> ToMilestones(std::span<const ServerItems> presents, double usual, std::int64_t score,
                                                        int taken) {
    std::vector<TournamentIntermediateRewards> all;
    for (int i = 0; i < int(presents.size()); ++i) {
        TournamentIntermediateRewards& milestone = all.emplace_back();
        // With five presents the shares are 1/9, 3/9, 5/9, 7/9 and 1. For a usual score of 200
        // that leads to milestones at 20, 65, 110, 155 and 200.
        const double share = (i + 0.5) / (double(presents.size()) - 0.5);   // the first one is near: it rewards the very first task
        // Rounded to steps of five. The lower bound spreads them over 5, 10, 15 and so on when the
        // usual score is tiny, instead of putting several at 0.
        milestone.Milestone = std::max(i + 1, int(std::lround(usual * share / 5))) * 5;
        milestone.Available = score >= milestone.Milestone;
        for (const auto& [item, count] : presents[i]) {
            TournamentIntermediateReward& present = milestone.Items.emplace_back();
            present.Id = item;
            present.Count = count;
            present.CashId = std::to_string(i);
            // All items of one present share its bit: taken = 5 means that the first and the third
            // were given away.
            present.Activated = taken >> i & 1;
        }
    }
    return all;
}

// The bit comes from the CashId and not from the position in a list, so it stays right when some
// presents are left out. The milestone needs at least one item, or at() throws.
int BitOf(const TournamentIntermediateRewards& milestone) { return 1 << std::stoi(milestone.Items.at(0).CashId); }

int TakeMilestones(const std::vector<TournamentIntermediateRewards>& all, const ActivateRaceTournamentRewardsPayload& asked, int taken) {
    // Unknown or unreached presents are passed over without an error, and setting a bit twice
    // changes nothing, so a request may be repeated.
    for (const auto& present : asked.Rewards)
        for (const TournamentIntermediateRewards& milestone : all)
            if (milestone.Available && present.CashId == milestone.Items.at(0).CashId) taken |= BitOf(milestone);
    return taken;
}

GetTournamentGlobalRatingResponse ToRating(std::vector<ContestRacer> all, ContestRacer me) {
    std::vector<Ranking::Row> rows;
    for (ContestRacer& racer : all)
        rows.push_back({.id = std::move(racer.Id),
                        .name = std::move(racer.DisplayName),
                        .avatar = std::move(racer.Avatar),
                        .score = int(racer.Score)});
    rows = Ranked(std::move(rows));
    GetTournamentGlobalRatingResponse rating;
    // Assumes first that he is not listed: one behind the last row. If that row has place 2,
    // counted from 0, his rank is 4; on an empty board it is 1.
    rating.OwnerRecord = {std::move(me), rows.empty() ? 1 : rows.back().place + 2};
    for (Ranking::Row& row : rows) {
        const GlobalRatingLeaderboardItem item{{std::move(row.id), std::move(row.name), std::move(row.avatar), row.score}, row.place + 1};
        // Looks through all rows, also beyond the length of the list, so somebody at rank 70 still
        // gets his real rank. The row's texts have been moved into the item, so the item has to be
        // compared.
        if (item.Id == rating.OwnerRecord.Id) rating.OwnerRecord = item;
        if (int(rating.Records.size()) < ratingLength) rating.Records.push_back(item);
    }
    return rating;
}

}
