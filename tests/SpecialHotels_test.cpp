/*
 * Tests the hotels outside the core game, in the branches Bonus, Alternative and Renovation: how
 * they are paid for, opened, announced, taught and entered, and which levels and coins they keep
 * to themselves. A ticket is a wallet item with the hotel's name, so a test gives either that or
 * the keys that buy it, and then switches the branch and loads the scene. Some tests call the
 * facades directly, others tap through the map and let a player work. One carries a save file over
 * to a second start of the services.
 */
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/AccountEvents.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/StateEvents.h"
#include "engine/file/File.h"
#include "hotels/coins/HotelsSoftFacade.h"
#include "hotels/map/HotelMapOpenHotelWindow.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "hotels/map/HotelMapsWindow.h"
#include "hotels/map/HotelPreviewFacade.h"
#include "hotels/map/HotelPreviewWindow.h"
#include "hotels/map/HotelsMapDataProvider.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "level/goals/ObjectivesRewardController.h"
#include "level/offers/HotelOfferWindows.h"
#include "level/people/Guest.h"
#include "level/people/Servant.h"
#include "level/stations/Suite.h"
#include "messages/BonusHotelData.h"
#include "messages/PlayerState.h"
#include "messages/RenovationHotelData.h"
#include "shop/television/TelevisorWindow.h"
#include "state/configs/RemoteSettingsProvider.h"
#include "state/files/PlayerStateSaveLoader.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/HotelActualCoinProvider.h"
#include "state/wallet/WalletController.h"
#include "tests/LobbySteps.h"
#include "tests/Player.h"
#include "tests/StartedGame.h"
#include "ui/activities/LobbyStep.h"
#include "ui/items/ActualCoinIconProvider.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

static const WindowSample<HotelMapOpenHotelWindow> forKeysOrCrystals("", std::string("MapleManor"));
static const WindowSample<HotelPreviewWindow> wayThere("", std::string("Renovation"));

// Runs frames for at most ten real seconds. The condition is asked once more at the end, so one
// that came true in the very last frame still counts.
static bool Soon(const std::function<bool()>& holds) {
    for (double end = Clock::RealNow() + 10; Clock::RealNow() < end && !holds();) {
        Background::WaitForAll();
        Loop::Frame(1 / 60.0);
    }
    return holds();
}

struct SpecialHotels : StartedGame {
    SpecialHotels() { Frames(0.3); }
    int Count(std::string_view item) { return wallet.GetItemCount(item); }
    void Give(std::string_view item, int count) { wallet.Payroll({{item, count}}, {"test"}); }
    // The branch comes first, so that it is already the current one when the hotel's scene loads.
    void GoTo(std::string_view branch, std::string_view hotel) {
        progress.SwitchProgressStrategy(branch);
        game.Get<WindowManager>().HideAllWindows();
        LoadScene(hotel);
    }

    // These refer to objects inside the base's game, which is built before them and destroyed
    // after them.
    WalletController& wallet = game.Get<WalletController>();
    ProgressControllerFacade& progress = game.Get<ProgressControllerFacade>();
    BonusHotelFacade& bonus = game.Get<BonusHotelFacade>();
    RenovationHotelFacade& renovation = game.Get<RenovationHotelFacade>();
    PlayerState& state = game.Get<IStateProvider>().State();
};

TEST_F(SpecialHotels, ArePaidOnceHoweverOftenThePlayerPresses) {
    const int price = renovation.GetHotelPrice("MapleManor");
    const CashData keys{{ItemIds::RenovationHotelBlueprint, price}};
    EXPECT_FALSE(renovation.TryAddTicket("MapleManor", keys)) << "he has none";
    EXPECT_FALSE(renovation.IsEventActive());
    // Enough for two purchases, so the second is refused because he has the ticket and not for
    // want of keys. With a price of 10 he gets 21 and keeps 11.
    Give(ItemIds::RenovationHotelBlueprint, 2 * price + 1);
    EXPECT_TRUE(renovation.IsEventActive()) << "who can pay for a hotel has the branch";
    EXPECT_FALSE(renovation.TryAddTicket("MapleManor", {})) << "nothing is free";
    // The keys would do, but this hotel belongs to the core game.
    EXPECT_FALSE(renovation.TryAddTicket("Regrata", keys));
    EXPECT_TRUE(renovation.TryAddTicket("MapleManor", keys));
    EXPECT_FALSE(renovation.TryAddTicket("MapleManor", keys));
    EXPECT_EQ(Count(ItemIds::RenovationHotelBlueprint), price + 1);
    EXPECT_EQ(Count("MapleManor"), 1);
    EXPECT_TRUE(progress["Renovation"]->IsLocationReady(0, 0));

    AlternativeHotelFacade& unique = game.Get<AlternativeHotelFacade>();
    const int crystals = unique.GetHotelCrystalPrice("Stardust");
    EXPECT_FALSE(unique.TryUnlockHotelForCrystals("Stardust")) << "the bank opens";
    Give(ItemIds::Crystals, crystals);
    // Taken after the gift, so it includes what he had before, and the difference below is exactly
    // one price.
    const int before = Count(ItemIds::Crystals);
    EXPECT_TRUE(unique.TryUnlockHotelForCrystals("Stardust"));
    EXPECT_FALSE(unique.TryUnlockHotelForCrystals("Stardust"));
    EXPECT_EQ(Count(ItemIds::Crystals), before - crystals);
    EXPECT_FALSE(bonus.TryUnlockHotelForCrystals("CoralPalace")) << "it has no such price";
}

/// Who has all banknotes sees it where the hotel is sold, and then where the hotel is.
TEST_F(SpecialHotels, OpenForKeysFromTheirSale) {
    Give(ItemIds::AlternativeHotelBanknote, game.Get<AlternativeHotelFacade>().GetHotelPrice("Stardust"));
    auto& sales = game.Get<AlternativeHotelSaleOfferFacade>();
    sales.DebugLaunch("stardust_days", TimeSpan::FromHours(5));
    const auto sale = sales.TryGetActiveHotelRewardOffer("Stardust", HotelSaleOfferSubType::Scheduled);
    // Must stop the test, since the sale is used through its pointer next.
    ASSERT_TRUE(sale);
    ShowHotelOffer(OfferType::HotelSaleOfferAlternative, sale->ScheduleId, "offer_widget");
    // The buttons belong to two steps in turn: the first pays in the offer, the second appears
    // after it. Two seconds before each let it come up.
    for (const char* button : {"buttonUnlock", "openHotelButton"}) {
        Frames(2);
        EXPECT_TRUE(TapByName(scenes.Stage(), button)) << button;
    }
    Frames(2);
    EXPECT_EQ(Count("Stardust"), 1);
    const Ref<HotelMapsWindow> map = game.Get<WindowManager>().CurrentWindow<HotelMapsWindow>();
    ASSERT_TRUE(map);
    EXPECT_TRUE(map->FindHotel("Stardust"));
}

TEST_F(SpecialHotels, MayBeAReward) {
    // An entry that says false must count as no ticket, though the hotel is already in the map.
    state.bonusHotelData.OrNew().hasHotelTickets.Set("CoralPalace", false);   // as an old save may have it
    Give("CoralPalace", 5);
    // A ticket is there or not: five of them still count as one.
    EXPECT_EQ(Count("CoralPalace"), 1);
    EXPECT_TRUE(bonus.IsEventActive());
}

/// Another device has not got as far.
TEST_F(SpecialHotels, AreLeftWhenAnotherSaveTakesOver) {
    Give("CoralPalace", 1);
    Give("MapleManor", 1);
    GoTo("Renovation", "MapleManor");
    // The state is emptied by hand, so the event must be fired by hand too; it is what makes the
    // branches look at their data again.
    state.bonusHotelData = {};
    EventManager::Fire(ResolveConflict{});
    EXPECT_EQ(progress.CurrentProgress().Id(), "Renovation") << "only his own branch concerns him";
    state.renovationHotelData = {};
    EventManager::Fire(ResolveConflict{});
    // Once the ticket of the branch he is in has gone, he falls back to the core game.
    EXPECT_EQ(progress.CurrentProgress().Id(), "Core");
}

/// Another device has got further.
TEST_F(SpecialHotels, OfAnotherSaveCanBeEntered) {
    EXPECT_FALSE(progress["Bonus"]->CurrentLocation());
    // Written straight into the state, past the wallet, as a loaded save would bring it. The two
    // events then tell the game.
    state.bonusHotelData.OrNew().hasHotelTickets.Set("CoralPalace", true);
    EventManager::Fire(State_Loaded{});
    EventManager::Fire(ResolveConflict{});
    progress.SwitchProgressStrategy("Bonus");
    // Must stop the test, because without the switch the current location may be another or none.
    ASSERT_EQ(progress.CurrentProgress().Id(), "Bonus");
    EXPECT_EQ(progress.CurrentProgress().CurrentLocation()->Name, "CoralPalace");
}

TEST_F(SpecialHotels, HaveLevelsAndCoinsOfTheirOwn) {
    // Level and coins of the core game before the journey; both must be the same after it.
    const LevelId core = progress["Core"]->CurrentLevelId();
    const int coins = Count(ItemIds::Coins);
    // Only the first pair states its type; the braces after it take theirs from it.
    for (auto [branch, hotel] : {std::pair("Bonus", "CoralPalace"), {"Alternative", "Stardust"}, {"Renovation", "MapleManor"}}) {
        Give(hotel, 1);
        GoTo(branch, hotel);
        Player player;
        Task<> playing = player.Play(10);
        // Ends when level 8 is reached or after 30 minutes of game time, so a player who is stuck
        // fails the check below and does not hang the test.
        for (int minute = 0; minute < 30 && progress.CurrentProgress().CurrentLevelId().level < 8; ++minute) Frames(60);
        playing.Stop();
        EXPECT_GE(progress.CurrentProgress().CurrentLevelId().level, 8) << hotel;
    }
    // Whatever was won and earned in the three branches must have stayed there.
    EXPECT_EQ(progress["Core"]->CurrentLevelId(), core);
    EXPECT_EQ(Count(ItemIds::Coins), coins);
}

TEST_F(SpecialHotels, TellWhichLevelOpensThem) {
    HotelPreviewFacade& preview = game.Get<HotelPreviewFacade>();
    // Region 0, second hotel, level 1: one level short of what the branch asks for.
    progress["Core"]->DebugSetLevel({0, 1, 1});
    // Puts the name, the progress, the goal and the state of each required hotel into one text, so
    // that a single comparison covers their order as well.
    auto way = [&] {
        std::string text;
        for (const HotelUnlockProgress& hotel : preview.GetUnlockProgress("Renovation"))
            text += Format("{0} {1}/{2} {3}, ", hotel.LocationName, hotel.CurrentProgress, hotel.RequiredProgress, int(hotel.State));
        return text;
    };
    // Regrata stands at 1 of 2, so the one level completed further down is enough.
    EXPECT_EQ(way(), Format("OldNewYork 0/{0} 2, Regrata 1/2 3, ", EndOfStory(0).level));
    EXPECT_TRUE(preview.IsAvailableForHotelMap("Renovation"));
    EXPECT_FALSE(preview.IsAvailableForHotelMap("Core"));
    Give(ItemIds::RenovationHotelBlueprint, renovation.GetHotelPrice("MapleManor"));
    EXPECT_TRUE(renovation.IsEventActive());
    EXPECT_TRUE(preview.IsAvailableForHotelMap("Renovation")) << "keys don't hide what they are for";
    // Brings Regrata to 2 of 2. The branch takes note of it only when it is asked to check its
    // unlock.
    progress["Core"]->CompleteLevel(true);
    renovation.ExternalTryCheckUnlock();
    EXPECT_FALSE(preview.IsAvailableForHotelMap("Renovation")) << "it has opened";
}

/// What is given to the core game looks like its coins, and flies to nobody else's plate.
TEST_F(SpecialHotels, ShowWhoseCoinsAreGiven) {
    Give("Stardust", 1);
    GoTo("Alternative", "Stardust");
    UICashDataProvider visuals;
    auto picture = [&](const char* coins) { return visuals.GetItemsVisualData({{coins, 50}}).at(0).SpriteBig; };
    // The branch in the item's name decides on the picture; the plain coin keeps its own, even
    // while he is in Stardust.
    EXPECT_EQ(picture("Branch[Alternative]_Coin-2"), "pictures/coins/Stardust");
    EXPECT_NE(picture("Coin"), "pictures/coins/Stardust");
    ResourceFlyingController& flying = game.Get<ResourceFlyingController>();
    // The same 50 coins are launched three times: refused as core coins in this hotel, accepted
    // when marked for the branch, and accepted unmarked once a window that counts them is open.
    EXPECT_FALSE(flying.Launch("Coin", 50, {}));
    EXPECT_TRUE(flying.Launch("Coin", 50, {}, {"Alternative", true}));
    game.Get<WindowManager>().ShowWindow<TelevisorWindow>("test");
    Frames(1);
    EXPECT_TRUE(flying.Launch("Coin", 50, {})) << "there they are counted";
}

/// His banknotes are gone, so the house is his, whatever he looks at meanwhile.
TEST_F(SpecialHotels, CanBeEnteredWhenThePlayerLookedElsewhereAsTheyOpened) {
    // Keeps the lobby's own steps from opening something over the map while the test uses it.
    ActivityBlocker alone("test");
    progress["Core"]->DebugSetLevel({0, 2, 3});
    AlternativeHotelFacade& unique = game.Get<AlternativeHotelFacade>();
    Give(ItemIds::AlternativeHotelBanknote, unique.GetHotelPrice("Stardust"));
    WindowManager& windows = game.Get<WindowManager>();
    unique.ExternalTryCheckUnlock();
    windows.ShowWindow<HotelMapsWindow>("test");
    // Leaves the map time to open; it is used through its pointer right after.
    Frames(7);
    const Ref<HotelMapsWindow> map = windows.CurrentWindow<HotelMapsWindow>();
    map->Switch("Alternative");
    Frames(1);
    const Ref<HotelsMapHotelLotBase> house = map->GetActiveScreen()->TryGetLotView("Stardust");
    // He has the banknotes but has not yet paid, which is a state of its own between closed and
    // open.
    EXPECT_EQ(house->CurrentState(), HotelsMapLotState::ReadyToUnlock);
    EXPECT_TRUE(unique.TryAddTicket("Stardust", unique.PriceInKeys("Stardust")));
    // Half a second is short enough to find the opening still under way, with the badge in place.
    Frames(0.5);
    EXPECT_TRUE(house->node->FindNode("closeBadge")->IsActive()) << "it opens before his eyes";
    // Leaves in the middle of the opening and comes back. The lot must then show its final state,
    // without the badge and with the hand, and not where the animation was cut off.
    map->Switch("Core");
    Frames(0.5);
    map->Switch("Alternative");
    Frames(0.5);
    EXPECT_FALSE(house->node->FindNode("closeBadge")->IsActive());
    EXPECT_TRUE(house->node->FindNode("hand")->IsActive());
    EXPECT_TRUE(TapByName(scenes.Stage(), "Stardust"));
    Frames(4);
    // The tap on the house has to end inside the hotel, which shows in the branch that is now
    // current.
    EXPECT_EQ(progress.CurrentProgress().Id(), "Alternative");
}

/// Stardust's coins count nowhere else. When somebody turns that off, the player gets others for them, once.
TEST_F(SpecialHotels, MayKeepTheirCoinsForThemselves) {
    HotelActualCoinStrategy& purse = *game.Get<HotelActualCoinProvider>()["Alternative"];
    Give("Stardust", 1);
    GoTo("Alternative", "Stardust");
    // The hotel starts with 500 coins of its own.
    EXPECT_EQ(purse.GetHotelCoins("Stardust"), 500);
    EXPECT_EQ(game.Get<ActualCoinIconProvider>().GetCoinSprite(CoinSpriteResource::BalanceCoinsWidget), "pictures/coins/Stardust");
    Player player;
    Task<> playing = player.Play(1);
    Frames(150);
    playing.Stop();
    const int coins = purse.GetHotelCoins("Stardust");
    // More than 100 must have been earned, so the sum compared below differs clearly from the
    // starting one.
    EXPECT_GT(coins, 600);

    // Answers the request for remote settings with a text that the test can change between starts.
    struct Off : RemoteSettingsProvider {
        Task<std::string> GetStringAsync(std::string) override { co_return answer; }
        std::string answer = R"({"enabled": false})";
    } settings;
    // Registers these settings as the provider, so that the facades made in the loop receive their
    // answers.
    Container later;
    later.Single(settings).As<IRemoteSettingsProvider>();
    // The passes build on each other, as the purse stays the same. Only the start with true after
    // the one with false expects 0: what was exchanged does not come back.
    for (const char* answer : {"", R"({"enabled": false})", R"({"enabled": true})"}) {
        settings.answer = answer;
        HotelsSoftFacade nextStart;
        // The answer arrives through a task, so it needs some frames before the facade is asked.
        Frames(0.1);
        const bool isOff = std::string_view(answer).ends_with("false}");
        EXPECT_EQ(nextStart.HasHotelUniqueCoin("Stardust"), !isOff) << answer;
        EXPECT_EQ(purse.GetRegionCoins(0, true).amount, std::string_view(answer).ends_with("true}") ? 0 : coins) << answer;
    }
}

/// Each is offered when there is something to learn, followed to its end, and not offered again.
TEST_F(SpecialHotels, AreShownToThePlayerOnce) {
    ActivityBlocker alone("test");
    progress["Core"]->DebugSetLevel({0, 2, 3});
    game.Get<HotelMapsSaveProvider>().SetFeatureTutorShown();
    // Lets the branches notice the level set above; the lessons depend on what has been unlocked.
    for (ExternalBranchHotelFacadeBase& branch : game.GetAll<ExternalBranchHotelFacadeBase>()) branch.ExternalTryCheckUnlock();
    SceneSingleton<TutorScreen> tutor;
    // The order matters: the first three lessons present the branches and must be wanted at once,
    // the last three wait for keys. An empty WindowType means that no window may be left open.
    const struct {
        const char* lesson;
        std::string_view keys;
        WindowType leadsTo;
    } cases[] = {
        {"FirstOpeningBonusHotelInHotelMapsActivity", "", WindowType()},
        {"FirstOpeningAlternativeHotelInHotelMapsActivity", "", WindowType()},
        {"PresentationRenovationHotelsActivity", "", WindowType()},
        {"FirstUnlockBonusHotelInHotelMapActivity", ItemIds::BonusHotelKey, windowType<HotelMapOpenHotelWindow>},
        {"FirstUnlockAlternativeHotelInHotelMapActivity", ItemIds::AlternativeHotelBanknote, WindowType()},
        {"UnlockFirstRenovationHotelActivity", ItemIds::RenovationHotelBlueprint, WindowType()},
    };
    for (const auto& [lesson, keys, leadsTo] : cases) {
        SCOPED_TRACE(lesson);
        LobbyStep& step = FindStep(lesson);
        if (!keys.empty()) {
            // Without keys there is nothing to unlock, so the lesson must wait for the gift.
            EXPECT_FALSE(step.IsWanted());
            Give(keys, 40);
        }
        ASSERT_TRUE(step.IsWanted());
        Task<> running = step.Show();
        // At most 30 seconds, in halves: he taps where the lesson points, and when it points
        // nowhere but the tutor is shown, he clicks the speech on.
        for (int i = 0; i < 60 && !running.IsDone(); ++i) {
            Frames(0.5);
            if (!TapByName(scenes.Stage(), "hole") && tutor->IsShown()) tutor->Click();
        }
        EXPECT_TRUE(running.IsDone());
        Frames(1);
        const Ref<WindowController> top = game.Get<WindowManager>().CurrentWindow();
        EXPECT_EQ(top ? top->Kind() : WindowType(), leadsTo);
        // A lock left behind would swallow the taps that come after the lesson.
        EXPECT_FALSE(ScreenLock::IsAny());
        game.Get<WindowManager>().HideAllWindows();
        Frames(1);
        // He still has keys or the branch, so only the memory of having been shown can keep the
        // step away.
        EXPECT_FALSE(step.IsWanted());
    }
}

/// From the map into an old house, a level there, and the game is killed.
TEST(SpecialHotel, IsThereAgainAfterTheGameWasKilled) {
    // Lives outside the block, because it is the one thing the first run hands to the second.
    std::string save;
    {
        // A fixture made by hand needs a TestBody, which is pure virtual in its base. Made this
        // way, it can be destroyed in the middle of the test, before the second start.
        struct FirstRun : SpecialHotels {
            void TestBody() override {}
        } run;
        run.progress["Core"]->DebugSetLevel({0, 1, 3});
        const int price = run.renovation.GetHotelPrice("MapleManor");
        run.Give(ItemIds::RenovationHotelBlueprint, price + 3);
        run.game.Get<WindowManager>().ShowWindow<HotelMapsWindow>("test");
        run.Frames(7);
        auto tap = [&run](std::string_view button, double seconds) {
            EXPECT_TRUE(TapByName(run.scenes.Stage(), button)) << button;
            run.Frames(seconds);
        };
        tap("renovationTab", 0.5);
        tap("MapleManor", 2);
        tap("openHotelButton", 0.02);
        // A second press 0.02 seconds after the first. Whether it hits does not matter, only that
        // no second price is taken: 3 keys must be left.
        TapByName(run.scenes.Stage(), "openHotelButton");
        run.Frames(6);
        EXPECT_EQ(run.Count(ItemIds::RenovationHotelBlueprint), 3) << "paid once";
        tap("MapleManor", 3);
        EXPECT_EQ(run.progress.CurrentProgress().Id(), "Renovation");
        Player player;
        Task<> playing = player.Play(1);
        // Waits up to five minutes of game time for the first level to be completed.
        for (int minute = 0; minute < 5 && run.progress.CurrentProgress().CurrentLevelId().level == 0; ++minute) run.Frames(60);
        playing.Stop();
        run.Frames(2);
        // Read while the game still runs, so nothing that an orderly end would save can help the
        // second start.
        save = *ReadWhole(StateSaveSettings::SavePath());
    }
    TemporaryFolder folder;
    // The folder is set and filled before the services exist, so that they find the save when they
    // load.
    Folders::SetPersistent(folder / "");
    WriteWhole(StateSaveSettings::SavePath(), save);
    GameServices game;
    LoadGameState(game);
    game.Get<DependenciesOfOptionalFeatures>().Prepare();
    ProgressControllerFacade& progress = game.Get<ProgressControllerFacade>();
    // The branch becomes available some frames after Prepare, so this is waited for and not asked
    // once.
    EXPECT_TRUE(Soon([&] { return game.Get<HotelsMapDataProvider>().IsProgressBranchAvailableToShown("Renovation"); }));
    EXPECT_TRUE(game.Get<RenovationHotelFacade>().HasTicket("MapleManor"));
    // The one level he completed is kept in the branch, while the core game stands where it was
    // set.
    EXPECT_EQ(progress["Renovation"]->CurrentLevelId(), LevelId(0, 0, 1));
    EXPECT_EQ(progress["Core"]->CurrentLevelId(), LevelId(0, 1, 3));
}

TEST_F(SpecialHotels, InMapleManorTheRightKindOfRoomCountsAndWhoIsCalledGetsOneToo) {
    struct CheckIns : Object {
        CheckIns() { Listen<&CheckIns::OnCheckIn>(); }
        void OnCheckIn(const Game_GuestCheckIn& e) {
            // Adds 1 when the suite's type is the one the guest wished for. This count is kept
            // apart from the game's own, so that the two can be compared.
            right += e.Guest->GetDesiredSuiteType() == e.Guest->Suite()->type;
            hasBaron |= e.Guest->node->name.starts_with("Baron");
        }
        int right = 0;
        bool hasBaron = false;
    };
    Give("MapleManor", 1);
    Give("GuestDoubleIncomeBooster", 1);
    GoTo("Renovation", "MapleManor");
    progress.CurrentProgress().DebugSetLevel({0, 0, 5});
    hotel->StartLevel();
    CheckIns checkIns;
    Player player;
    Task<> playing = player.Play(1);
    const ObjectivesRewardController& rewards = game.Get<ObjectivesRewardController>();
    int counted = 0;
    // Ends early once the baron has come and three keys are counted; 120 seconds are the limit.
    for (int second = 0; second < 120 && !(checkIns.hasBaron && counted >= 3); ++second, Frames(1)) {
        // Tapped again each second until he has checked in, as the button need not answer the
        // first time.
        if (!checkIns.hasBaron) TapByName(scenes.Stage(), "GuestDoubleIncome");
        counted = rewards.TotalReward[ObjectiveType::MatchKey];
    }
    EXPECT_TRUE(checkIns.hasBaron);
    EXPECT_GE(counted, 3);
    EXPECT_EQ(counted, checkIns.right);
    EXPECT_EQ(log.errors, 0);
}

TEST_F(SpecialHotels, GuestsBelowTheSeaWriteLettersWhichBubblesCarryUp) {
    Give("CoralPalace", 1);
    GoTo("Bonus", "CoralPalace");
    progress.CurrentProgress().DebugSetLevel({0, 0, 6});
    hotel->StartLevel();
    Player player;
    Task<> playing = player.Play(1);
    int sent = 0;
    bool hadLetter = false;
    for (int second = 0; second < 160 && sent < 2; ++second, Frames(1)) {
        const Ref<Servant> bellboy = Servant::GetServant(ServantRole::Bellboy);
        const bool hasLetter = bellboy && bellboy->HasItem(ItemType("letter"));
        // A letter counts as sent when he had it a second ago and has it no longer: yes, yes, no,
        // yes, no makes 2. The exchange returns the old value and keeps the new one for the next
        // look.
        sent += std::exchange(hadLetter, hasLetter) && !hasLetter;
    }
    EXPECT_EQ(sent, 2) << "nothing but the post takes a letter from him";
    EXPECT_EQ(log.errors, 0);
}

}
