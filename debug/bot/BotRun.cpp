/*
 * Drives the automated player through a number of levels and checks his earnings at the end. The
 * constructor sets his parameters, subscribes to events and starts Play, which waits for the game
 * to load, counts the purse and then runs PlayLevel once per level. The event handlers leave
 * marks, such as the verdict and the time of the last new tap, and PlayLevel waits on these. After
 * the last level CheckBooks compares the saved purse with the first count plus the changes in the
 * journal.
 */
#include "debug/bot/BotRun.h"
#include "core/IStateProvider.h"
#include "core/events/LevelEvents.h"
#include "core/events/WalletEvents.h"
#include "core/time/PauseController.h"
#include "debug/bot/Wishes.h"
#include "engine/Log.h"
#include "engine/file/File.h"
#include "engine/ui/EmulatedTap.h"
#include "engine/ui/Pointer.h"
#include "level/goals/ObjectivesController.h"
#include "messages/PlayerState.h"
#include "messages/WalletState.h"
#include "meta/lessons/ScreenLock.h"
#include "state/GameState.h"
#include "state/files/PlayerStateSaveLoader.h"
#include "state/files/ProtobufMessageSerialization.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/LocationDataProvider.h"
#include "state/wallet/WalletController.h"
#include <cstdio>
#include <limits>
#include <sstream>

namespace velmora {

static constexpr double payTime = 1;   // real seconds
/// So long he looks on while nothing can be done, and so long he goes in circles.
static constexpr double patience = 400, longestCircle = 3600;
static constexpr std::size_t toldReturns = 30;

BotRun::BotRun(int levels, float reaction) {
    bot.LevelHandler.ReactionSpeed = reaction;
    // With a reaction above zero the limit of losses is out of reach, ads are off and deliveries
    // are waited for. At zero or below, ads are on, the waiting is off, and the loss limit and
    // time scale stay as they were.
    if (reaction > 0) bot.Params.LossesForForcedUpgrade = std::numeric_limits<int>::max();
    bot.Params.WatchesAds = reaction <= 0;
    bot.Params.WaitsForDeliveries = reaction > 0;
    if (reaction > 0) bot.Params.SetTargetTimeScale(1);   // deliveries take as many levels as they do for a player
    Listen<Level_Started, &BotRun::OnStarted>();
    Listen<&BotRun::OnEnd>();
    Listen<&BotRun::OnCoins>();
    Listen<&BotRun::OnTap>();
    bot.SetActive(true);
    playing = Play(levels);
}

void BotRun::OnEnd(const Level_End& e) {
    // Any verdict that is not empty ends the wait in PlayLevel, so it is set for lost levels too,
    // before the return.
    verdict = Format("{0} {1}", e.LevelInfo->LevelId, e.Win ? "won" : "lost");
    if (!e.Win) return;
    ++won;
    secondsOfWon += Clock::Now() - startedAt;
}

void BotRun::OnCoins(const Coins_CountChange& e) {
    if (e.Reason == "win" || e.Reason == "lose") earned += e.Diff;
}

/// One more at the same place has not helped.
void BotRun::OnTap(const EmulatedTap& tap) {
    // Taps at A, A, B move the time at the first A and at B, so pressing one dead button lets the
    // patience run out.
    if (tap.At != std::exchange(tappedPlace, tap.At)) tappedAt = Clock::RealNow();
}

Task<> BotRun::Play(int levels) {
    co_await Until([this] { return game->ControllersPostLoaded(); });
    const Purse before = Count(static_cast<IStateProvider&>(Inject()).State());
    for (int played = 0; levels == 0 || played < levels; ++played)
        if (!co_await PlayLevel()) co_return;
    // Without a win the divisor is 1 and 0 is printed; 3 wins in 200 seconds give 66.
    std::puts(Format("{0} of {1} won, in {2} seconds each", won, levels, int(secondsOfWon / std::max(won, 1))).c_str());
    std::puts(lobby.Tell(toldReturns).c_str());
    const WalletCommon& purse = static_cast<WalletController&>(Inject()).Commons;
    std::puts(Format("He has {0} coins and {1} crystals, and wishes for {2}", purse.ActualCoins(), purse.CurrentCrystals(), TellWishes())
                  .c_str());
    bot.SetActive(false);
    co_await CheckBooks(before);
}

Task<bool> BotRun::PlayLevel() {
    const double begin = tappedAt = Clock::RealNow();
    // The earlier limit counts: a last new tap at 100 seconds ends the wait at 500, but one at
    // 3300 ends it at 3600, for he could tap two places in turn without end.
    co_await Until([&] { return !verdict.empty() || Clock::RealNow() >= std::min(tappedAt + patience, begin + longestCircle); });
    if (verdict.empty()) {
        const PauseController& pause = Inject();
        const ObjectivesController& goals = Inject();
        Log::Error(
            "The automated player has ended no level for {0} seconds, and has pressed nothing new for {1}. The level has {2} seconds "
            "left{3}{4}. He could press {5}",
            int(Clock::RealNow() - begin), int(Clock::RealNow() - tappedAt), int(goals.TimeObjective.TimeLeft()),
            pause.IsPaused() ? ", and rests" : "", ScreenLock::IsAny() ? ", in a lesson" : "", ButtonsToTap(scenes->Stage()));
        co_return false;
    }
    const double seconds = Clock::Now() - startedAt;
    // Emptying the verdict lets the next call wait for its own level.
    const std::string level = std::exchange(verdict, "");
    co_await RealSeconds(payTime);
    std::puts(Format("{0}, {1} coins, {2} seconds", level, earned, int(seconds)).c_str());
    std::fflush(stdout);
    co_return true;
}

/// A hotel with coins of its own begins with some, of which nothing is told.
static int InitialCoins(const std::string& hotel) {
    LocationDataProvider& hotels = Inject();
    for (const HotelBranch& branch : HotelBranches())
        if (LocationInfoRef info = hotels.TryGetLocationInfo(hotel, branch.id)) return info->Balance().Main.InitialCoins;
    return 0;
}

BotRun::Purse BotRun::Count(const state::PlayerState& state) {
    Purse purse{.crystals = WalletCommon::GetCurrentCrystals(state)};
    if (!state.wallet) return purse;
    HotelLocationInfosFacade& hotels = Inject();
    for (auto [region, coins] : state.wallet->coins) purse.coins += coins;
    // A hotel that starts with 500 coins and holds 620 counts as 120, since the journal has no row
    // for the 500.
    for (auto [branch, purses] : state.wallet->hotelCoins)
        for (auto [region, coins] : purses.entries) purse.coins += coins - InitialCoins(hotels[branch]->GetLocationName({region, 0, 0}));
    for (auto [hotel, coins] : state.wallet->uniqueHotelsCoin) purse.coins += coins - InitialCoins(hotel);
    return purse;
}

/// What came and went since he began.
BotRun::Purse BotRun::SumOfJournal() {
    Purse sum;
    std::istringstream rows(ReadWhole(BotJournal::Path()).value_or(""));
    for (std::string row; std::getline(rows, row);) {
        // Such a row sets the sum back to zero, so what earlier runs left in the same file does
        // not count.
        if (row.starts_with("AutoBotEnabled;")) sum = {};
        const std::size_t at = row.find("Diff: ");
        // atoi stops at the first character that is no digit, so "Diff: -50 | x" gives -50. A row
        // without the mark gives 0.
        const int difference = at == std::string::npos ? 0 : std::atoi(row.c_str() + at + 6);
        if (row.starts_with("GoldCountChange;")) sum.coins += difference;
        if (row.starts_with("CrystalsCountChange;")) sum.crystals += difference;
    }
    return sum;
}

Task<> BotRun::CheckBooks(Purse before) {
    if (!co_await game->ForceSavePlayerState()) Log::Error("What the automated player has reached could not be saved");
    const auto saved = UniversalProtobufMessageParser::Parse<state::PlayerState>(ReadWhole(StateSaveSettings::SavePath()).value_or(""));
    // A save that cannot be parsed counts as an empty purse and so shows up as a difference,
    // unless nothing is expected either. With 100 coins before and 40 in the journal, 140 are
    // expected.
    const Purse now = saved ? Count(*saved) : Purse(), sum = SumOfJournal(), told{before.coins + sum.coins, before.crystals + sum.crystals};
    if (now == told) co_return;
    Log::Error("The save has {0} coins and {1} crystals, by the journal it must have {2} and {3}", now.coins, now.crystals, told.coins,
               told.crystals);
}

}
