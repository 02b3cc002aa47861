/*
 * Runs a headless game once for each hotel in the list while two tasks share the screen: one plays
 * levels, the other presses random places about ten times a second. The second also listens to
 * level and coin events and checks the books: a start must find as many verdicts as earlier
 * starts, and coins may be paid only a limited number of times per level. A third task waits for
 * the controllers and then moves the save into the hotel under test. The two tapping loops have no
 * end of their own, so they are stopped once the game returns.
 */
#include "app/Game.h"
#include "core/events/LevelEvents.h"
#include "core/events/WalletEvents.h"
#include "engine/Random.h"
#include "state/GameState.h"
#include "state/progress/HotelsId.h"
#include "state/progress/LocationDataProvider.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/LivesController.h"
#include "state/wallet/WalletController.h"
#include "tests/Player.h"
#include <cstdlib>
#include <gtest/gtest.h>

namespace velmora {

namespace {

/// FUZZ=16 lets another child play than usually.
int WhichChild() {
    // Text that is not a number gives seed 0, since atoi reports no error.
    const char* other = std::getenv("FUZZ");
    return other ? std::atoi(other) : 7;
}

/// A child with both hands on the screen, beside somebody who plays.
class Child : public Object {
public:
    Child() {
        Listen<&Child::OnStarted>();
        Listen<&Child::OnEnd>();
        Listen<&Child::OnCoins>();
    }
    Task<> Tap() {
        // The generator is his own, so his places do not shift when the game draws more or fewer
        // numbers from the shared one.
        for (Random random(WhichChild());; co_await RealSeconds(0.1f)) {
            const Vec2 place{random.Float(0, 1920), random.Float(0, 1080)};
            pointer->Down(place);
            // Some presses slide 80 to the right, yet are released at the first place, so drags
            // are mixed with taps.
            if (random.Int(0, 4) == 0) pointer->Move({place.x + 80, place.y});
            pointer->Up(place);
            // The flag is cleared as it is read, so one lost level is completed once, and outside
            // the handler of its end.
            if (std::exchange(ended, false)) progress->CurrentProgress().CompleteLevel(true);   // so that he sees all of them
        }
    }
    Task<> BeginIn(std::string hotel) {
        co_await Until([this] { return game->ControllersPostLoaded(); });
        const std::string branch = hotels->TryGetLocationProgressBranch(hotel);
        // Outside the core branch a hotel needs its ticket, a wallet item with the hotel's name,
        // before the branch is switched.
        if (branch != HotelsId::CoreHotelId) {
            wallet->Payroll({{hotel, 1}}, {"test"});
            progress->SwitchProgressStrategy(branch);
        }
        const LocationMainInfo& place = hotels->TryGetLocationInfo(hotel, branch)->Main;
        progress->CurrentProgress().DebugSetLevel({place.RegionIndex, place.LocationIndex, 0});
    }
    int levels = 0, verdicts = 0, payments = 0;

private:
    void OnStarted(const Level_Started&) {
        // The first start compares 0 with 0 and leaves levels at 1; its end brings verdicts to 1.
        // A second start without that end would compare 1 with 0 and fail.
        EXPECT_EQ(levels++, verdicts) << "each level ends once";
        payments = 0;
    }
    void OnEnd(const Level_End& e) {
        EXPECT_EQ(++verdicts, levels);
        // A level that was broken off must not have paid. The lives are refilled below so that
        // losses never stop the run.
        if (e.Forced) EXPECT_EQ(payments, 0);
        lives->RestoreAllLives();
        ended = !e.Win;
    }
    void OnCoins(const Coins_CountChange& e) {
        const bool isOfLevel = e.Reason == "win" || e.Reason == "lose";   // quests pay whenever they are done
        if (e.Diff > 0 && isOfLevel) EXPECT_LE(++payments, 6) << "for what was earned, for a won level, and for each step of its combo";
    }

    bool ended = false;
    Lazy<GameState> game;
    Lazy<Pointer> pointer;
    Lazy<ProgressControllerFacade> progress;
    Lazy<LocationDataProvider> hotels;
    Lazy<WalletController> wallet;
    Lazy<LivesController> lives;
};

struct Level : testing::TestWithParam<const char*> {};

}

TEST_P(Level, BearsAnyTapAtAnyMoment) {
    // Seeded before the game is built, so that numbers drawn during its construction are
    // repeatable too.
    Random::Shared() = Random(WhichChild());
    Game game({.isHeadless = true, .seconds = 2100});
    Player player;
    Child child;
    Task<> playing = player.Play(50), tapping = child.Tap(), moving = child.BeginIn(GetParam());
    EXPECT_EQ(game.Play(), 0);
    playing.Stop();
    tapping.Stop();
    EXPECT_GE(child.verdicts, 8);   // fewer on a slow machine, whose pictures come later
}
INSTANTIATE_TEST_SUITE_P(Children, Level, testing::Values("OldNewYork", "Regrata", "Alpenglow", "LanternLagoon", "CoralPalace"),
                         [](const auto& hotel) { return std::string(hotel.param); });

}
