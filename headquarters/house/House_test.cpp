/*
 * Plays through the house in a started game, by tapping nodes by name and letting game time pass.
 * The fixture House gives each test a player early in the game; Know marks lessons as done so that
 * a test begins behind them, and Enter loads the house. Most waits are in seconds and have to
 * cover animations, the half-second step of the music or the two seconds before the house is
 * prepared. Where the number of taps isn't fixed, a loop with a limit taps whatever is there, so a
 * lesson that hangs ends in a failed expectation and not in an endless run.
 */
#include "core/events/TutorialEvents.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/sound/SoundManager.h"
#include "core/time/TimeController.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"
#include "headquarters/Headquarters.h"
#include "headquarters/attic/AtticInSight.h"
#include "headquarters/house/HouseBalances.h"
#include "headquarters/house/HouseMood.h"
#include "headquarters/house/HouseScene.h"
#include "headquarters/shop/HeadquartersShopWindow.h"
#include "headquarters/wishes/DailyQuestController.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "merge/BoardViewController.h"
#include "merge/DizerUzuzaMainWindow.h"
#include "merge/MergeOffer.h"
#include "merge/MergeWindows.h"
#include "messages/DizerUzuzaData.h"
#include "messages/PlayerState.h"
#include "meta/lessons/TutorScreen.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/EventRecorder.h"
#include "tests/StartedGame.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

class AchievementsWindow;
class DailyRewardMainWindow;
class HotelMapsWindow;

namespace {

/// Somebody who has just found the key of his house. With SHOTS=FOLDER pictures stay there.
struct House : StartedGame {
    House() {
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 7});
        // With this lesson marked as shown and the calendar closed, neither stands in the way of
        // the taps that follow.
        game.Get<HotelMapsSaveProvider>().SetFeatureTutorShown();
        CloseCalendar();
        Frames(3);
    }
    // To be called before Enter: the house asks for its next lesson as soon as the visit begins.
    void Know(std::initializer_list<const char*> lessons) {
        for (const char* lesson : lessons) house.SetScenarioCompleted(lesson);
    }
    void Enter() {
        LoadScene(Headquarters::GameSceneName);
        Frames(1.5);
    }
    // Fails the test if the button can't be tapped, and gives the game a second to react. Where a
    // miss is allowed, or a second would be too long, the tests call TapByName themselves.
    void Tap(std::string_view button) {
        EXPECT_TRUE(TapByName(scenes.Stage(), button)) << button;
        Frames(1);
    }
    void Shoot(const std::string& name) {
        if (const char* folder = std::getenv("SHOTS")) screen.SaveScreenshot(scenes.Stage(), std::string(folder) + "/" + name + ".png");
    }
    /// The whole way of a new owner, with whatever is there.
    void LiveIn(const std::string& shots) {
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 20});
        Enter();
        Shoot(shots + "-ribbon");
        // At most 60 steps of 1.5 seconds each, 90 seconds of play.
        for (int step = 0; step < 60 && !house.IsScenarioCompleted("HQ_DecorTutor"); ++step) {
            // Only the first of these that can be tapped is used in a step, so their order is
            // their rank.
            for (const char* next : {"cutButton", "claimFreeButton", "hole", "tutor", "freePurchaseButton"})
                if (TapByName(scenes.Stage(), next)) break;
            Frames(1.5);
        }
        EXPECT_TRUE(house.IsScenarioCompleted("HQ_DecorTutor"));
        Rest(3);
        Shoot(shots);
    }
    /// Until nobody explains anything and nothing happens.
    void Rest(double seconds = 6) { Frames(seconds); }

    Headquarters& house = game.Get<Headquarters>();
    WalletController& wallet = game.Get<WalletController>();
    WindowManager& windows = game.Get<WindowManager>();
    Screen screen{false, 1280, 720};
};

const WindowSample<HeadquartersExchangeWindow> exchange("exchange", 60, CashData{{ItemIds::HeadquartersCoin, 40}, {ItemIds::Crystals, 6}},
                                                        std::function<void()>()),
    crystalsOnly("crystals", 100, CashData{{ItemIds::Crystals, 10}}, std::function<void()>());

}

TEST(HouseBalances, AreShort) {
    // Further digits are cut off and not rounded: 1250000 becomes 1,2m. From ten thousand or ten
    // million on there is no decimal at all, and a zero decimal is dropped, as with 1050.
    for (const auto& [number, written] : std::initializer_list<std::pair<int, const char*>>{
             {0, "0"}, {999, "999"}, {1000, "1k"}, {1050, "1k"}, {1500, "1,5k"}, {12345, "12k"}, {1'250'000, "1,2m"}, {10'900'000, "10m"}})
        EXPECT_EQ(ToCounterFormat(number), written);
}

// The way in through the lobby's finger and the way out through the play button, which must lead
// straight on to a level.
TEST_F(House, IsEnteredFromTheLobby) {
    Know({"HQ_StartTutor_HQPart", "HQ_DailyQuestTutor", "HQ_DecorTutor"});
    Tap("tutor");
    Frames(1);
    Shoot("lobby-finger");
    Tap("hole");
    Frames(3);
    EXPECT_TRUE(house.IsInside());
    EXPECT_TRUE(game.Get<DailyQuestController>().HasUnclaimedReward()) << "it wished for a visit";
    EXPECT_TRUE(TapByName(scenes.Stage(), "playButton"));
    const SceneSingleton<LevelStarter> starter;
    // Waits up to 200 * 0.02 = 4 seconds. The starter is asked for in each round, because it may
    // not be there until the hotel is back.
    for (int frame = 0; frame < 200 && !(starter && starter->IsStarting()); ++frame) Frames(0.02);
    EXPECT_FALSE(house.IsInside());
    EXPECT_TRUE(starter && starter->IsStarting()) << "he has pressed Play already";
}

TEST_F(House, ShowsItsNewOwnerAround) {
    ASSERT_TRUE(house.IsActive());
    Enter();
    Shoot("house-0-ribbon");
    Tap("cutButton");
    Shoot("house-0-cut");
    // Begins to listen only after the ribbon is cut, and only to steps and ends of lessons.
    EventRecorder lessons;
    lessons.Only<TutorialStep, TutorialEnd>();
    lessons.Show<&TutorialStep::Step>();
    lessons.Show<&TutorialEnd::Id>();
    Frames(2);
    Shoot("house-1-key");
    // The first lesson has two lines, each ended by a tap on its speaker.
    for (int line = 0; line < 2; ++line) {
        Tap("tutor");
        Frames(0.6);
        Shoot(Format("house-2-line-{0}", line));
    }
    // Noted before the wishes and the first purchase, so that what these bring can be told from
    // what he had.
    const int coins = wallet.GetItemCount(ItemIds::HeadquartersCoin), jars = wallet.GetItemCount(ItemIds::HeadquartersMergeEnergy);
    for (int step = 0; step < 60 && !house.IsScenarioCompleted("HQ_DecorTutor"); ++step) {
        Shoot(Format("house-3-step-{0}", step));
        for (const char* next : {"claimFreeButton", "hole"})
            if (TapByName(scenes.Stage(), next)) break;
        Frames(1.5);
    }
    EXPECT_TRUE(house.IsScenarioCompleted("HQ_DecorTutor"));
    // Compared as one text, so a step that is missing, doubled or out of order fails the test.
    EXPECT_EQ(lessons.Take(),
              "TutorialStep(1), TutorialStep(2), TutorialEnd(HQ_StartTutor_HQPart), "
              "TutorialStep(1), TutorialStep(2), TutorialEnd(HQ_DailyQuestTutor), "
              "TutorialStep(1), TutorialStep(2), TutorialStep(3), TutorialEnd(HQ_DecorTutor)");
    EXPECT_EQ(wallet.GetItemCount(ItemIds::HeadquartersCoin), coins + 40) << "for the first wish";
    EXPECT_GT(wallet.GetItemCount(ItemIds::HeadquartersMergeEnergy), jars) << "from the new shelves";
    EXPECT_TRUE(house.IsItemUnlocked(Headquarters::UnlockShopButtonKey));
    // The free purchase has taken the shelves from their first look, index 0, to the next.
    EXPECT_EQ(house.Now(*house.data.FindDecor("HQ_DecorGen_MergeEnergy")).index, 1);
    Rest();
    Shoot("house-4-free");
    Tap("exitButton");
    Frames(2);
    EXPECT_TRUE(hotel) << "he is back in his hotel";
    // HousePreload waits 2 seconds after the hotel has loaded before it prepares the house again;
    // these waits leave it time for that.
    Frames(3);
    EXPECT_TRUE(scenes.Find(Headquarters::GameSceneName)) << "the house is kept ready";
    EXPECT_FALSE(house.IsInside());
    // Measured in real time, not in game time: opening the prepared scene must take less than a
    // tenth of a second.
    const double start = Clock::RealNow();
    LoadScene(Headquarters::GameSceneName);
    EXPECT_LT(Clock::RealNow() - start, 0.1);
    EXPECT_TRUE(house.IsInside());
    Frames(2);
    EXPECT_FALSE(TapByName(scenes.Stage(), "cutButton")) << "there is one ribbon";
}

// The attic's lesson up to the first served guest, then the one about its progress. The first
// needs a real drag on the board, which no tap by name can do.
TEST_F(House, ShowsItsAtticToTheFirstGuest) {
    game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 20});
    // The attic's lessons are left out here, so they are what comes next in the house.
    Know({"HQ_StartTutor_HQPart", "HQ_DailyQuestTutor", "HQ_DecorTutor"});
    Enter();
    Frames(2);
    bool hasTapped = false;   // the cupboard
    for (int step = 0; step < 60 && !house.IsScenarioCompleted("HQ_MergeTutor"); ++step) {
        Shoot(Format("attic-lesson-{0}", step));
        const AtticInSight attic;
        // Two places on the board that can be merged; the first is negative if there is no such
        // pair now.
        const auto [free, web] = attic.FindPair();
        // A highlighted place goes first. Until one has been tapped, or while the attic is closed
        // or has no pair, the speaker is tapped on; only then is a chip dragged.
        if (TapByName(scenes.Stage(), "hole")) hasTapped = true;
        else if (!hasTapped || !attic.IsOpen() || free < 0) TapByName(scenes.Stage(), "tutor");
        else {   // the lesson lets him drag it
            Pointer finger(scenes.Stage());
            const Vec2 from = attic.view->PlaceOf(free), way = attic.view->PlaceOf(web) - from;
            finger.Down(from);
            // Ten short moves with a frame's pause after each, as a finger would do it. The tenth
            // ends exactly on the other chip.
            for (int i = 1; i <= 10; ++i) finger.Move(from + way * (float(i) / 10)), Frames(0.02);
            finger.Up(from + way);
        }
        Frames(1.5);
    }
    EXPECT_TRUE(house.IsScenarioCompleted("HQ_MergeTutor"));
    EXPECT_GT(wallet.GetItemCount(ItemIds::HeadquartersMergeBanknote), 0) << "a guest was served";
    // The second lesson starts by itself after the first. It gets 20 steps, and its reward has to
    // be claimed on the way.
    for (int step = 0; step < 20 && !house.IsScenarioCompleted("HQ_MergeProgressTutor"); ++step) {
        Shoot(Format("attic-stairs-{0}", step));
        for (const char* next : {"hole", "tutor", "getBtn", "claimRewardButton"})
            if (TapByName(scenes.Stage(), next)) break;
        Frames(1.5);
    }
    EXPECT_TRUE(house.IsScenarioCompleted("HQ_MergeProgressTutor"));
}

TEST_F(House, FillsTheFirstCupboardThatRestsForNothing) {
    game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 20});
    // Only the lesson about the resting cupboard is still open, so it is the one that has to
    // appear.
    Know({"HQ_StartTutor_HQPart", "HQ_DailyQuestTutor", "HQ_DecorTutor", "HQ_MergeTutor", "HQ_MergeProgressTutor"});
    // Jars enough to empty the cupboard, and crystals so that a refill that costs something would
    // show in the balance.
    wallet.Payroll({{ItemIds::HeadquartersMergeEnergy, 30}, {ItemIds::Crystals, 50}}, {"test"});
    Enter();
    Frames(2);
    Tap("atticButton");
    MergeBoard& board = game.Get<MergeBoard>();
    const int cupboard = AtticInSight().FindCupboard(), crystals = wallet.Commons.CurrentCrystals();
    // Each use now drops a known chip, which the loop throws away at once. So the board can't fill
    // up, and the loop ends when the cupboard gives nothing more.
    board.forcedDrop = AtticInSight::firstChip;
    while (board.UseChip(cupboard) == MergeBoard::Use::Done) board.ThrowAway(board.FindUsable(AtticInSight::firstChip).back());
    // An assertion and not an expectation: unless the cupboard rests, there is nothing to refill
    // and the rest would mean nothing.
    ASSERT_EQ(board.StateOf(cupboard), ChipState::Reloading);
    Frames(3);
    Shoot("attic-free-refill");
    Tap("hole");
    EXPECT_EQ(board.StateOf(cupboard), ChipState::Ready);
    // The highlighted refill has made the cupboard ready and has taken no crystals.
    EXPECT_EQ(wallet.Commons.CurrentCrystals(), crystals);
    Frames(1);
    EXPECT_TRUE(house.IsScenarioCompleted("HQ_MergeGeneratorCooldownTutor"));
}

// A scene that is merely prepared must not count as a visit: the offer stays asleep until the
// player really enters.
TEST_F(House, SellsTheTrunkOfTheDayFromTheFirstVisitOn) {
    game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 20});
    Know({"HQ_StartTutor_HotelPart", "HQ_StartTutor_HQPart", "HQ_DailyQuestTutor", "HQ_DecorTutor", "HQ_MergeTutor", "HQ_MergeProgressTutor"});
    game.Get<MergeModel>().Start();
    game.Get<IStateProvider>().State().dizerUzuza->modelData->currentEventSaveData->totalCompletedOrders = 50;
    // Long enough for the two seconds of HousePreload and the loading after them.
    Frames(8);
    ASSERT_TRUE(scenes.Find(Headquarters::GameSceneName)) << "it is prepared out of sight";
    EXPECT_FALSE(game.Get<MergeCyclicOfferController>().IsActive());
    Enter();
    Frames(2);
    EXPECT_TRUE(game.Get<MergeCyclicOfferController>().IsActive());
}

TEST_F(House, IsLeftFromTheAtticForALevel) {
    game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 20});
    Know({"HQ_StartTutor_HQPart", "HQ_DailyQuestTutor", "HQ_DecorTutor", "HQ_MergeTutor", "HQ_MergeProgressTutor"});
    Enter();
    Frames(2);
    Tap("atticButton");
    EXPECT_TRUE(windows.CurrentWindow<DizerUzuzaMainWindow>());
    // A second window over the attic, with a play button of its own.
    windows.ShowWindow<DizerUzuzaIngredientsIncomeWindow>("test");
    Frames(1);
    // One second after opening, the button doesn't answer yet; after 1.5 seconds more it must.
    // Whoever shortens or lengthens that delay has to keep it between the two.
    EXPECT_FALSE(TapByName(scenes.Stage(), "playButton")) << "this may have been meant for a cupboard";
    Frames(1.5);
    EXPECT_TRUE(TapByName(scenes.Stage(), "playButton"));
    const SceneSingleton<LevelStarter> starter;
    // Up to 6 seconds, as windows, attic and house are all left on the way.
    for (int frame = 0; frame < 300 && !(starter && starter->IsStarting()); ++frame) Frames(0.02);
    EXPECT_FALSE(house.IsInside());
    EXPECT_TRUE(starter && starter->IsStarting());
}

TEST_F(House, TellsItsWishesAlsoInTheHotel) {
    DailyQuestController& wishes = game.Get<DailyQuestController>();
    EXPECT_FALSE(TapByName(scenes.Stage(), "LobbyDailyQuestWidget")) << "nobody has shown him the house";
    Know({"HQ_StartTutor_HotelPart", "HQ_StartTutor_HQPart", "HQ_DailyQuestTutor", "HQ_DecorTutor"});
    Enter();
    // The back key is another way out of the house, beside the exit and play buttons.
    game.Get<Pointer>().BackKey();
    Frames(1);
    // Back in the hotel several windows may come up one after another; each round waits for one
    // and closes it, so that the widget can be tapped.
    for (int news = 0; news < 4; ++news) Frames(2), windows.HideAllWindows();
    Frames(1);
    const std::string granted = wishes.GetVisibleQuests().back()->Id();
    // Fulfils the last of the visible wishes directly, without playing for it.
    wishes.QuestFacade.ChangeStepStatus(granted, 0, true);
    Frames(3);
    Shoot("wishes-lobby");
    Tap("LobbyDailyQuestWidget");
    Shoot("wishes-window");
    const int coins = wallet.GetItemCount(ItemIds::HeadquartersCoin);
    EXPECT_TRUE(TapByName(scenes.Stage(), "wishInfo"));
    Frames(0.4);
    Shoot("wishes-info");
    EXPECT_TRUE(TapByName(scenes.Stage(), "claimRewardButton"));
    EXPECT_TRUE(TapByName(scenes.Stage(), "claimFreeButton")) << "without the film";
    // The result is left unchecked, because the button may be gone by now or still there.
    TapByName(scenes.Stage(), "claimFreeButton");   // once more, as fast as he can
    Frames(0.5);
    Shoot("wishes-ticked");
    EXPECT_GT(wallet.GetItemCount(ItemIds::HeadquartersCoin), coins);
    // The node of a wish bears the wish's id. Half a second after the claim it must still be
    // there, and two seconds later it must be gone.
    EXPECT_TRUE(scenes.Stage().FindNode(granted)) << "it is ticked off first";
    Frames(2);
    Shoot("wishes-next");
    EXPECT_FALSE(scenes.Stage().FindNode(granted));
}

TEST_F(House, OpensItsFloorsWithCompliments) {
    Know({"HQ_StartTutor_HQPart", "HQ_DailyQuestTutor", "HQ_DecorTutor"});
    house.SetItemUnlocked(Headquarters::UnlockShopButtonKey);
    // Seven hours let the milk generator finish, so the tap below collects instead of opening a
    // window.
    game.Get<TimeController>().DebugMove(TimeSpan::FromHours(7));
    Enter();
    Shoot("floors-1");
    Tap("HQ_DecorGen_MilkBubble");
    EXPECT_EQ(wallet.GetItemCount(ItemIds::HeadquartersCoin), 20);
    // The points are for the second floor, the coins for the two purchases.
    wallet.Payroll({{ItemIds::HeadquartersPrestigePoint, 45}, {ItemIds::HeadquartersCoin, 500}}, {"test"});
    Frames(5);
    Shoot("floors-2");
    // Time for the bar to fill and then for the shutters to open, since the house shows one piece
    // of news after the other.
    Rest(9);
    EXPECT_TRUE(house.IsOpen("HQ_Floor2"));
    Shoot("floors-3");
    Tap("shopButton");
    Shoot("floors-4-shop");
    // Read here, so that the prices are checked whatever the earlier steps have brought in.
    const int before = wallet.GetItemCount(ItemIds::HeadquartersCoin);
    Tap("HQ_Decor_Umbrellas_1");
    Tap("purchaseButton");
    EXPECT_EQ(wallet.GetItemCount(ItemIds::HeadquartersCoin), before - 40);
    Shoot("floors-5-bought");
    windows.HideAllWindows();
    Rest();
    // The second purchase goes through a catalogue opened anew, which must sell just as the first
    // did.
    Tap("shopButton");
    Tap("HQ_Decor_Table_1");
    Tap("purchaseButton");
    EXPECT_EQ(wallet.GetItemCount(ItemIds::HeadquartersCoin), before - 40 - 90) << "also when the catalogue is opened once more";
    Rest();
    Shoot("floors-6");
}

TEST_F(House, HasATuneThatEachRoomPlaysInItsWay) {
    Know({"HQ_StartTutor_HQPart", "HQ_DailyQuestTutor", "HQ_DecorTutor", "HQ_MergeTutor"});
    game.Get<SoundManager>();
    // The stove's second look has several tones, which the end of the test needs.
    wallet.Payroll(CashData{{"HQ_Decor_Stove_2", 1}, {"HQ_DecorGen_Milk_3", 1}}, {"test"});
    Enter();
    const SceneSingleton<HouseScene> scene;
    const SceneSingleton<HouseMood> mood;
    // Five seconds cover a camera flight and the music task's half-second step, so the clip is the
    // one chosen last.
    const auto music = [&] {
        Frames(5);
        const Ref<AudioSource> source = scenes.Kept().FindNode("music")->Get<AudioSource>();
        return source->clip ? source->clip->name : "";
    };
    // Held, so that the result doesn't depend on the hour at which the test runs.
    mood->Hold(false);
    EXPECT_EQ(music(), "sounds/house-hall");
    // Nobody waits for this task; the camera flies during the five seconds in music.
    scene->LookAt("HQ_Decor_Stove");
    EXPECT_EQ(music(), "sounds/house-kitchen");
    mood->Hold(true);
    EXPECT_EQ(music(), "sounds/house-evening");

    const Rect stove = Layout::OnScreen(*scenes.Stage().FindNode("HQ_Decor_Stove"));
    // The tone follows the finger's place: of six tones, 0.05 gives int(0.3), the first, and 0.95
    // gives int(5.7), the sixth.
    for (const auto& [place, kettle] : {std::pair(0.05f, "sounds/house-kettle-1"), {0.95f, "sounds/house-kettle-6"}}) {
        // Use gets no position of its own; HouseSounds asks the pointer, which must therefore be
        // on the stove before.
        game.Get<Pointer>().Move({stove.x + stove.w * place, stove.y + stove.h / 2});
        scene->Use("HQ_Decor_Stove");
        Frames(0.2);
        EXPECT_EQ(scenes.Stage().FindNode("scene")->Get<AudioSource>()->clip->name, kettle);
        // The tap may also have opened a window, which would lie over the house in the next round.
        windows.HideAllWindows();
        Frames(0.5);
    }
}

TEST_F(House, OpensTheCatalogueAtWhatWasTapped) {
    Know({"HQ_StartTutor_HQPart", "HQ_DailyQuestTutor", "HQ_DecorTutor", "HQ_MergeTutor"});
    house.SetItemUnlocked(Headquarters::UnlockShopButtonKey);
    // The sofa has its second look already, so the catalogue has to offer the third.
    wallet.Payroll(CashData{{"HQ_Floor2", 1}, {"HQ_Floor3", 1}, {"HQ_Decor_Sofa_2", 1}}, {"test"});
    Enter();
    // Twice, because the catalogue must also find its place when it is opened again.
    for (int time = 0; time < 2; ++time) {
        SceneSingleton<HouseScene>()->Use("HQ_Decor_Sofa");
        Frames(1);
        const Ref<Node> sofa = scenes.Stage().FindNode("HQ_Decor_Sofa_3");
        ASSERT_TRUE(sofa);
        // Seen near the middle and not just somewhere in the list: its centre may be 100 to either
        // side of 960.
        EXPECT_NEAR(Layout::OnScreen(*sofa).Centre().x, 960, 100);
        windows.HideAllWindows();
        Frames(1);
    }
}

TEST_F(House, SellsNoCrystalsForCoinsOfTheHotels) {
    game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 3, 21});
    Know({"HQ_StartTutor_HQPart", "HQ_DailyQuestTutor", "HQ_DecorTutor", "HQ_MergeTutor"});
    house.SetItemUnlocked(Headquarters::UnlockShopButtonKey);
    // Crystals in plenty but no coins of the hotels, so the first attempt to buy lacks just those.
    wallet.Payroll(CashData{{"HQ_Floor2", 1}, {"HQ_Floor3", 1}, {"HQ_Decor_Sofa_2", 1}, {ItemIds::Crystals, 1000}}, {"test"});
    Enter();
    SceneSingleton<HouseScene>()->Use("HQ_Decor_Sofa");
    Frames(1);
    Tap("purchaseButton");
    EXPECT_TRUE(windows.IsWindowOpenedAndShown<HeadquartersShopWindow>()) << "no bank: they can't be had there";

    // With these coins in hand the same button gets further, to the window that offers an exchange
    // for the rest.
    wallet.Payroll({{ItemIds::Coins, 20000}}, {"test"});
    Tap("purchaseButton");
    ASSERT_TRUE(windows.IsWindowOpened<HeadquartersExchangeWindow>());
    EXPECT_TRUE(scenes.Stage().FindNode("fareHotelCoinsLabel")->IsActive()) << "they are paid, too";
}

TEST_F(House, IsBeautifulInTheEnd) {
    Know({"HQ_StartTutor_HQPart", "HQ_DailyQuestTutor", "HQ_DecorTutor", "HQ_MergeTutor"});
    game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 20});
    Frames(2);
    house.SetItemUnlocked(Headquarters::UnlockShopButtonKey);
    CashData all{{"HQ_Floor2", 1}, {"HQ_Floor3", 1}};
    // The last look of each thing, paid out like any other item, so the house is complete without
    // a single purchase.
    for (const DecorData& decor : house.data.decors) all.Add(decor.states.back().id, 1);
    wallet.Payroll(all, {"test"});
    Frames(1);
    Enter();
    const SceneSingleton<HouseMood> mood;
    mood->Hold(false);
    // Looks the scene up anew at each call instead of keeping it.
    const auto use = [](const char* thing) { SceneSingleton<HouseScene>()->Use(thing); };
    Frames(1);
    Shoot("end-day");
    mood->Hold(true);
    Frames(1);
    Shoot("end-evening");
    mood->Hold(false);
    Tap("atticButton");
    EXPECT_TRUE(windows.CurrentWindow<DizerUzuzaMainWindow>());
    Shoot("end-attic");
    windows.HideAllWindows();
    Frames(1);
    // Things whose tap opens a window other than the shop. The map goes through its own chooser in
    // HouseScene::Use, but must end in an open window like the others.
    for (const auto& [thing, window] : {std::pair("HQ_DecorWidget_DailyReward", windowType<DailyRewardMainWindow>),
                                        {"HQ_DecorWidget_Trophies", windowType<AchievementsWindow>},
                                        {"HQ_DecorWidget_Map", windowType<HotelMapsWindow>}}) {
        use(thing);
        Frames(1.5);
        EXPECT_TRUE(windows.IsWindowOpened(window)) << thing;
        Shoot(std::string("end-") + thing);
        windows.HideAllWindows();
        Frames(1);
    }
}

TEST_F(House, NeedsNoNetwork) {
    // Switched off before the house is entered, so that lessons, wish and first purchase all have
    // to do without it.
    game.Get<INetworkInfoProvider>().SetOverride(OverrideNetworkReachabilityState::NetworkDisabled);
    LiveIn("bare-network");
    EXPECT_GT(wallet.GetItemCount(ItemIds::HeadquartersCoin), 0);
}

TEST_F(House, BearsAnotherSaveWhileSomebodyLivesInIt) {
    // A copy from before the floor and the coins are paid, so it differs from the state in which
    // the house is being lived in.
    const PlayerState before = game.Get<IStateProvider>().State();
    Know({"HQ_StartTutor_HQPart", "HQ_DailyQuestTutor", "HQ_DecorTutor"});
    house.SetItemUnlocked(Headquarters::UnlockShopButtonKey);
    wallet.Payroll({{"HQ_Floor2", 1}, {ItemIds::HeadquartersCoin, 500}}, {"test"});
    Enter();
    Rest();
    Tap("wishesButton");
    // May hit nothing, if no wish is fulfilled. If it hits, its reward can still be under way when
    // the save is exchanged.
    TapByName(scenes.Stage(), "claimRewardButton");
    game.Get<GameState>().TakeOver(before);
    // Time for anything still under way to arrive, before the balance is checked.
    Frames(3);
    Shoot("other-save");
    EXPECT_FALSE(house.IsOpen("HQ_Floor2"));
    EXPECT_EQ(wallet.GetItemCount(ItemIds::HeadquartersCoin), 0) << "nothing is paid into the other save";
}

}
