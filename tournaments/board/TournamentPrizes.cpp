/*
 * Turns the reward lists of a tournament into wallet credit and then into a window. The display
 * queries convert lists to CashData and leave the balance alone. The paying calls gather reward
 * entries from the local state, have ActivateReward make one sum of them, put it into the wallet
 * and wait for the window last, so a player who leaves during the show keeps what he got. Credit
 * does this without a window for the prize of a place and for late rewards, and PayAll adds the
 * window to it.
 */
#include "tournaments/board/TournamentPrizes.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "meta/rewards/PurchaseSuccessPresentWindow.h"
#include "state/wallet/WalletController.h"
#include "tournaments/state/TournamentAnalytics.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentData.h"
#include "tournaments/state/TournamentRewardsMapping.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

using namespace TournamentDataUtils;
using namespace TournamentAnalyticsUtils;

static const Installer tournamentPrizesInstaller("TournamentPrizes", [](Container& c) { c.Single<TournamentPrizes>(); });

static bool IsRegular(const Tournament& tournament) { return TournamentMode::Of(tournament) == TournamentMode::Regular; }

/// Whoever waits for it may end before: a window that is closed behind the prize, or the lobby.
static Task<bool> ShowToItsEnd(Task<> showing) {
    // The task is a by-value parameter and so lives in this coroutine's frame until the window has
    // ended. The true that follows means that something was credited, as the callers come here
    // after the wallet has been paid.
    co_await showing;
    co_return true;
}

std::string_view TournamentPrizes::LeagueIn(const Tournament& tournament) const {
    return NameOf(tournaments.GetTournamentLeague(tournament));
}

std::map<int, CashData> TournamentPrizes::OfPlaces(const Tournament& tournament) const {
    // Without meta or leaderMeta the map stays empty. A place belongs to the first key that isn't
    // below it: with keys 1, 3 and 10, place 5 falls under 10.
    std::map<int, CashData> places;
    if (tournament.meta && tournament.meta->leaderMeta)
        for (const auto& [last, prize] : tournament.meta->leaderMeta->rewards) places[last] = mapping.ConvertRewards(prize);
    return places;
}

CashData TournamentPrizes::ForQualifying(const Tournament& tournament) const {
    const auto& rewards = tournament.meta ? tournament.meta->qualificationRewards : nullptr;
    return rewards ? mapping.ConvertRewards(*rewards) : CashData();
}

CashData TournamentPrizes::OfGift(const RewardList& gift) const { return mapping.ConvertRewards(gift); }

Task<bool> TournamentPrizes::PayForQualifying(std::string tournamentId) {
    std::vector<Shared<Reward>> offered;
    const auto tournament = FindTournament(tournaments.LocalState(), tournamentId);
    if (tournament && tournament->meta && tournament->meta->qualificationRewards)
        for (Reward& reward : tournament->meta->qualificationRewards->rewards) offered.push_back(reward);
    // An empty name makes Pay keep the CashId that ActivateReward gave.
    const std::string reportedAs = tournament && IsRegular(*tournament)
                                       ? GenerateTournamentQualificationRewardId(LevelTargetTournamentName, LeagueIn(*tournament))
                                       : "";
    // An unknown id falls back to the regular mode, so that there is a prize name to format; the
    // list of rewards is empty then.
    const TournamentMode& mode = tournament ? TournamentMode::Of(*tournament) : TournamentMode::Regular;
    return Pay(tournamentId, std::move(offered), "qualification", Format(mode.qualificationPrize, tournamentId), reportedAs);
}

// The score picks one step and isn't a threshold: with gifts at 100 and 200, a call with 200
// offers the gift at 200 and not the one at 100.
Task<bool> TournamentPrizes::PayGift(std::string tournamentId, int score) {
    std::vector<Shared<Reward>> offered;
    const auto tournament = FindTournament(tournaments.LocalState(), tournamentId);
    if (tournament && tournament->meta)
        for (const auto& [needed, gift] : tournament->meta->rewards)
            if (needed == score)
                for (Reward& reward : gift.rewards) offered.push_back(reward);
    return Pay(tournamentId, std::move(offered), "tournament", "tournament_public_common_reward");
}

TournamentPrizes::Won TournamentPrizes::Credit(const std::string& tournamentId) {
    const auto tournament = FindTournament(tournaments.LocalState(), tournamentId);
    if (!tournament) return {};
    std::vector<Shared<Reward>> ofPlace;
    if (tournament->result)
        for (const auto& [place, prize] : tournament->result->leaderRewards)
            for (Reward& reward : prize.rewards) ofPlace.push_back(reward);
    const TournamentMode& mode = TournamentMode::Of(*tournament);
    WalletFlowMessage message{std::string(mode.type), "personal_reward"};
    Won won{tournaments.ActivateReward(tournamentId, ofPlace), {}};
    // Counted from 0: the regular id below takes place + 1, so 0 becomes 1 there, while the Grand
    // Prix source takes the number as it is.
    const int place = tournaments.GetLocalPlayerPlace(*tournament);
    // The CashId has to be set before Payroll gets the prize. The message carries the same text,
    // and late rewards, paid with this message, are booked under it as well.
    if (mode == TournamentMode::GrandPrix && tournament->leaderBoard)
        message.subSource = won.prize.CashId = CreateGrandPrixRewardSource(tournament->leaderBoard->grandPrixGroup, place);
    if (IsRegular(*tournament))
        won.prize.CashId = GenerateTournamentPlaceRewardId(LevelTargetTournamentName, LeagueIn(*tournament), place + 1, true);
    won.late = tournaments.ActivateReward(tournamentId, GetGrantedRewards(*tournament));
    if (!won.prize.IsEmpty()) wallet.Payroll(won.prize, message);
    if (!won.late.IsEmpty()) wallet.Payroll(won.late, message);
    return won;
}

/// What he had not fetched in time stands in a second chest beside the prize of his place.
Task<bool> TournamentPrizes::PayAll(std::string tournamentId) {
    const auto tournament = FindTournament(tournaments.LocalState(), tournamentId);
    // Gives two empty sums for an id that isn't found, so the return below also guards the
    // tournament pointer, which is dereferenced after it.
    const auto [prize, late] = Credit(tournamentId);
    if (prize.IsEmpty() && late.IsEmpty()) co_return false;
    const TournamentMode& mode = TournamentMode::Of(*tournament);
    const std::string shownAs(mode.placePrize);
    RewardDisplayingModel shown{.CashData = prize.IsEmpty() ? late : prize, .ComesByItself = true, .AnalyticsSource = shownAs};
    // Places from 3 on share a picture: place 7 becomes 3, and a negative place becomes 0. Late
    // rewards on their own get no picture here.
    if (!prize.IsEmpty()) shown.ChestPicture = Format(mode.chest, std::clamp(tournaments.GetLocalPlayerPlace(*tournament), 0, 3));
    if (prize.IsEmpty() || late.IsEmpty()) co_return co_await ShowToItsEnd(awards.GivingOutAwardAsync(std::move(shown)));
    shown.Receipt = std::make_shared<RewardReceipt>(nullptr);   // he has it already
    co_return co_await ShowToItsEnd(windows.ShowWindowCoroutine<DoubleChestWindow>(shownAs, std::move(shown), late));
}

// Strings and rewards come by value because this is a coroutine, which may go on after the
// caller's temporaries are gone.
Task<bool> TournamentPrizes::Pay(std::string tournamentId, std::vector<Shared<Reward>> rewards, std::string source, std::string shownAs,
                                  std::string reportedAs) {
    CashData won = tournaments.ActivateReward(tournamentId, rewards);
    if (won.IsEmpty()) co_return false;
    if (!reportedAs.empty()) won.CashId = reportedAs;
    wallet.Payroll(won, {source, tournamentId});
    co_return co_await ShowToItsEnd(awards.GivingOutAwardAsync({.CashData = won, .ComesByItself = true, .AnalyticsSource = shownAs}));
}

}
