/*
 * Plays the lobby of a started game by taps, the back key and passing frames, and checks what the
 * player sees. The fixture swaps the hotel's level for a recorder, so one string tells whether a
 * level was prepared, how often and whether as a retry. Most tests act, let frames pass and then
 * look, because a press on Play has to wait for its turn among the lobby's steps.
 */
#include "core/events/LevelEvents.h"
#include "engine/animator/Animator.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Templates.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/ItemIds.h"
#include "state/wallet/LivesController.h"
#include "state/wallet/WalletController.h"
#include "tests/EventRecorder.h"
#include "tests/StartedGame.h"
#include "ui/camera/BoundedCamera.h"
#include "ui/camera/CameraInputManager.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/lobby/ILevelSession.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/lobby/LivesWidgetBase.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/lobby/PlayButtonWidget.h"
#include "ui/widgets/BalancePlates.h"
#include "ui/widgets/ClickablePet.h"
#include "ui/widgets/EnotScript.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/Prompts.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class WinWindow;

namespace {

struct EventLives : Object, ILivesWidgetInfoProvider {
    int LivesCount() const override { return 2; }
    // Derived from the timer: no time left to wait means that all lives are there.
    bool IsMaxLives() const override { return restore == TimeSpan(); }
    TimeSpan LiveRestoreTimer() const override { return restore; }
    TimeSpan InfiniteLivesTimer() const override { return infinite; }
    TimeSpan restore, infinite;
};

struct EventLivesWidget : LivesWidgetBase {
    const ILivesWidgetInfoProvider& InfoProvider() const override { return lives; }
    // Joins the texts of the visible parts in a fixed order, each followed by a space; hence the
    // space at the end of the expected strings.
    std::string Shown() {
        std::string shown;
        for (const char* part : {"balanceText", "livesTimer", "immortalTimer"})
            if (Ref<Node> text = node->FindNode(part); text->IsActive()) shown += text->box.text + " ";
        return shown;
    }
    EventLives lives;
};

struct Level : Component, ILevelSession {
    bool IsPlaying() const override { return false; }
    void Prepare(bool isRetryLevel) override {
        // Thrown before anything is recorded, so a failed start leaves no trace in the string.
        if (isBroken) throw std::runtime_error("no director");
        prepared += isRetryLevel ? "again " : "level ";
        if (onPrepare) onPrepare();
    }
    void StartScene() override {}
    void Reset() override {}
    std::string prepared;
    bool isBroken = false;
    std::function<void()> onPrepare;
};

struct GivenLives : Component, IDonatedLives {
    bool HasSome() override { return hasSome; }
    // The counter goes up only when the offer is really made, since a hidden node or a lack of
    // lives cuts the condition short.
    bool TryShowOnLevelStart() override { return IsActive() && hasSome && ++shown; }
    bool hasSome = true;
    int shown = 0;
};

struct Lobby : StartedGame {
    Lobby() {
        ReplaceLevel();
        Frames(2);
    }
    // Needed again after each scene load, as the new hotel brings its own level. The cast is there
    // because ILevelSession knows nothing of nodes, and the whole node goes with its session.
    void ReplaceLevel() {
        for (const Ref<ILevelSession>& own : hotel->node->FindAll<ILevelSession>()) dynamic_cast<Component&>(*own).node->Destroy();
        level = &hotel->node->Add<Level>();
    }
    // The result tells only whether the tap hit the button. Whether a level began has to be read
    // from the recorder.
    bool Play(double seconds = 1) {
        bool isTapped = TapByName(scenes.Stage(), "playButton");
        Frames(seconds);
        return isTapped;
    }
    bool HasLogged(std::string_view line) const { return log.text.find(line) != std::string::npos; }

    Ref<Level> level;
    SceneSingleton<MainMenuController> lobby;
    SceneSingleton<LevelStarter> starter;
};

}

TEST_F(Lobby, LeadsIntoTheLevelAndBack) {
    EXPECT_TRUE(Play());
    EXPECT_EQ(level->prepared, "level ");
    EXPECT_TRUE(GameController::IsPlayingToGame());
    EXPECT_FALSE(lobby->IsActive());
    // The lobby is hidden now, so the tap must find no button.
    EXPECT_FALSE(Play());
    SceneSingleton<BoundedCamera> camera;
    camera->AutoZoom(camera->HotelBoundsSampled(), 0, true);
    Frames(0.1);
    EXPECT_TRUE(camera->node->Get<CameraInputManager>()->IsLocked()) << "whoever has moved it";
    EventRecorder events;
    events.Only<Level_Out>();
    // The text is made while the event is being sent. It therefore proves the order: StartMenu has
    // set the camera moving before Level_Out goes out.
    events.Show<Level_Out>([camera = SceneSingleton<BoundedCamera>()](const Level_Out&) mutable {
        return camera->IsCameraMoving() ? "the camera is on its way" : "the camera stands";
    });
    hotel->StartMenu();
    EXPECT_EQ(events.Take(), "Level_Out(the camera is on its way)");
    Frames(2);
    EXPECT_FALSE(camera->node->Get<CameraInputManager>()->IsLocked());
    EXPECT_TRUE(Play());
    EXPECT_EQ(level->prepared, "level level ");
    starter->RetryLevel();
    // No frames pass before this check: with a life left and no window loading, a retry gets as
    // far as Prepare within the call.
    EXPECT_EQ(level->prepared, "level level again ");
}

TEST_F(Lobby, OfAnEventIsLeftForTheHotelWithTheBackKey) {
    ISceneLoader& loader = game.Get<ISceneLoader>();
    game.Get<Pointer>().BackKey();
    EXPECT_FALSE(loader.LoadingInProgress());
    // Only this field differs from the press above that loaded nothing, so what the key does from
    // here on comes from it.
    FromJson(R"({"mainMenuType": 2})", *lobby);
    // A pause of the activities must hold the back key as well; the same key leads out once the
    // pause is over.
    lobby->SetPauseActivities(true);
    game.Get<Pointer>().BackKey();
    EXPECT_FALSE(loader.LoadingInProgress());
    lobby->SetPauseActivities(false);
    game.Get<Pointer>().BackKey();
    EXPECT_TRUE(loader.LoadingInProgress());
    while (loader.LoadingInProgress()) Frames(0.01);
}

TEST_F(Lobby, ShowsTheLevelThatWasWonAndThenTheNext) {
    auto number = [this] { return lobby->PlayButtonWidget()->node->FindNode("softText")->box.text; };
    EXPECT_EQ(number(), "Level 1");
    Play();
    ProgressStrategy& progress = game.Get<ProgressControllerFacade>().CurrentProgress();
    // The progress moves on to level 2 here, yet the button must still say 1 right after the
    // return and change only in the frames that follow.
    progress.CompleteLevel(true);
    progress.LevelJustCompleted().Set(true);
    hotel->StartMenu();
    EXPECT_EQ(number(), "Level 1");
    Frames(0.9);
    EXPECT_EQ(number(), "Level 2");
    EXPECT_TRUE(Play()) << "while the number still moves";
    // Two starts in all: the tap counted although the button was still changing.
    EXPECT_EQ(level->prepared, "level level ");
}

TEST_F(Lobby, AfterAHardLevelOnlyTheGlowIsThatOfTheNextOne) {
    LevelInfo hard;
    hard.IsHard = true;
    LevelJustCompleted& won = game.Get<ProgressControllerFacade>().CurrentProgress().LevelJustCompleted();
    won.Set(&hard, LevelId::Start, false);
    won.Set(true);
    auto& button = *lobby->PlayButtonWidget()->node;
    // Off and on again makes the lobby show itself anew, now with the hard level marked as won.
    lobby->SetActive(false);
    lobby->SetActive(true);
    // The label still belongs to the level that was won while the glow is already the plain one;
    // three seconds later the label has gone too.
    EXPECT_TRUE(button.FindNode("hardText")->IsActive());
    EXPECT_EQ(button.FindNode("highlight")->box.sprite, "pictures/glow");
    Frames(3);
    EXPECT_FALSE(button.FindNode("hardText")->IsActive());
}

TEST_F(Lobby, StaysUsableWhenALevelCanNotStart) {
    level->isBroken = true;
    EXPECT_TRUE(Play());
    EXPECT_TRUE(HasLogged("no director"));
    EXPECT_TRUE(lobby->IsActive());
    level->isBroken = false;
    // Works only if the failed start has given up its running flag and its blocker; either one
    // left behind would hold this press back.
    EXPECT_TRUE(Play());
    EXPECT_EQ(level->prepared, "level ");
}

TEST_F(Lobby, LiesBelowItsWindows) {
    auto& windows = game.Get<WindowManager>();
    windows.ShowWindow<QuitGameWindow>("test");
    Frames(1);
    // The window covers the button, so the tap itself fails and no press is left waiting for
    // later.
    EXPECT_FALSE(Play());
    windows.HideAllWindows();
    Frames(1);
    EXPECT_TRUE(Play());
}

TEST_F(Lobby, AsksOnTheBackKeyWhetherToLeaveWhenNothingElseShows) {
    auto& windows = game.Get<WindowManager>();
    auto pressBack = [&] {
        game.Get<Pointer>().BackKey();
        Frames(1);
        return windows.IsWindowOpened<QuitGameWindow>();
    };
    {
        ActivityBlocker conflict("save_conflict");
        EXPECT_FALSE(pressBack());
    }
    // No second press here: the one made under the blocker was kept and opens the window once the
    // blocker is gone.
    Frames(1);
    EXPECT_TRUE(windows.IsWindowOpened<QuitGameWindow>());
    windows.HideAllWindows();
    Frames(1);
    EXPECT_TRUE(pressBack());
    windows.HideAllWindows();
    Frames(1);
    // With no frames after the tap, the back key comes while the start is still under way.
    EXPECT_TRUE(Play(0));
    EXPECT_FALSE(pressBack()) << "a level begins";
    EXPECT_FALSE(pressBack()) << "a level is played";
    hotel->StartMenu();
    Frames(1);
    EXPECT_FALSE(windows.IsWindowOpened<QuitGameWindow>()) << "it was meant for the level";
}

TEST_F(Lobby, StartsOneLevelAtATime) {
    // Calls for another start from within Prepare, when the first has not ended. The string would
    // hold two entries if it were let through.
    level->onPrepare = [this] { starter->LevelStartTask(); };
    EXPECT_TRUE(Play());
    EXPECT_EQ(level->prepared, "level ");
    EXPECT_TRUE(HasLogged("A level is being started already"));
}

TEST_F(Lobby, TellsWhyPlayLeadsNowhere) {
    {
        // Two holders of one name must still give a single name in the warning. Three seconds of
        // play outlast the two that the watch waits.
        ActivityBlocker conflict("save_conflict"), same("save_conflict");
        EXPECT_TRUE(Play(3));
        EXPECT_TRUE(HasLogged("Play has led nowhere for 2 seconds: blocked by save_conflict"));
        EXPECT_EQ(level->prepared, "");
    }
    // Both blockers have ended with their scope, and the press, whose flag still stands, gets its
    // turn.
    Frames(1);
    EXPECT_EQ(level->prepared, "level ") << "the press is not forgotten";
}

TEST_F(Lobby, IsBlockedOnceUnderAName) {
    auto& blockers = game.Get<ActivityBlockers>();
    blockers.AddActivityBlocker("tutorial");
    // The second entry is refused, so the single removal below is enough to free the lobby.
    blockers.AddActivityBlocker("tutorial");
    EXPECT_TRUE(HasLogged("AddActivityBlocker failed, blockerId already exist: blockerId=tutorial;"));
    EXPECT_TRUE(Play());
    EXPECT_EQ(level->prepared, "");
    blockers.RemoveActivityBlocker("tutorial");
    Frames(1);
    EXPECT_EQ(level->prepared, "level ");
    blockers.RemoveActivityBlocker("tutorial");
    EXPECT_TRUE(HasLogged("RemoveActivityBlocker failed, blockerId not exist: blockerId=tutorial;"));
    // The name is already gone here, and clearing it has only to pass without trouble.
    blockers.ClearActivityBlocker("tutorial");
}

TEST_F(Lobby, ForgetsAPressOnPlayWhenThePlayerChangesHotels) {
    {
        ActivityBlocker conflict("save_conflict");
        // The blocker keeps the press waiting, so no start is running when the hotel is unloaded.
        // That is the case in which LevelStarter drops it.
        EXPECT_TRUE(Play(0.1));
        LoadScene("Regrata");
        ReplaceLevel();
    }
    // The blocker is gone by now, so a press that had survived the change would start a level
    // within this time.
    Frames(2);
    EXPECT_EQ(level->prepared, "") << "he wanted a level of the other one";
    EXPECT_TRUE(Play());
    EXPECT_EQ(level->prepared, "level ");
}

TEST_F(Lobby, SellsALifeToWhoHasNoneAndStartsNoLevelWithoutOne) {
    LivesController& lives = game.Get<LivesController>();
    WalletController& wallet = game.Get<WalletController>();
    const auto crystals = [&] { return wallet.GetItemCount(ItemIds::Crystals); };
    const auto tap = [&](std::string_view button) {
        EXPECT_TRUE(TapByName(scenes.Stage(), button)) << button;
        Frames(1.5);
    };
    while (lives.Lives() > 0) lives.DropLive();
    wallet.Payroll({{ItemIds::Crystals, 10}}, {"test", "test"});
    const int before = crystals();
    // The scene's own donated lives must go, so that the level starter finds the ones given below.
    lobby->node->FindNode("donatedLives")->Destroy();
    GivenLives& given = lobby->node->Add<GivenLives>();
    EXPECT_TRUE(Play());
    // No life is left, but some are donated: the start skips the shop window, ends with a no and
    // makes the offer instead.
    EXPECT_FALSE(game.Get<WindowManager>().CurrentWindow()) << "first he is offered what others have given";
    EXPECT_EQ(given.shown, 1);
    given.hasSome = false;
    EXPECT_TRUE(Play());
    // Closing the window without buying lets the start go on, which finds zero lives and gives up.
    tap("HideButton");
    EXPECT_EQ(level->prepared, "");
    EXPECT_TRUE(Play());
    Frames(1);
    // The waiting start reads the lives again once the window is done, so the level begins without
    // another press on Play.
    tap("buyBtn");
    EXPECT_EQ(crystals(), before - 10);
    EXPECT_EQ(lives.Lives(), 1);
    EXPECT_EQ(level->prepared, "level ");
    lives.DropLive();
    starter->RetryLevel();
    Frames(1);
    // A retry that is turned down ends in the lobby, and the recorder must show no further entry.
    tap("HideButton");
    EXPECT_TRUE(lobby->IsActive());
    EXPECT_EQ(level->prepared, "level ");

    lives.AddLive();
    EXPECT_TRUE(Play());
    // Back to zero with the level open, so the retry meets donated lives while the lobby is
    // hidden.
    lives.DropLive();
    given.hasSome = true;
    starter->RetryLevel();
    Frames(1);
    EXPECT_FALSE(game.Get<WindowManager>().CurrentWindow());
    EXPECT_TRUE(lobby->IsActive());
    // The count goes from 1 to 2 only if the lobby was shown before the offer, because the fake
    // refuses while its node is inactive.
    EXPECT_EQ(given.shown, 2) << "they wait in the lobby";
}

TEST_F(Lobby, ShowsLivesAndWhenTheNextOneComes) {
    auto& widget = Templates::MakeView<EventLivesWidget>(scenes.Stage());
    // Each case gives the time to the next life, the time of endless lives and the visible text.
    // For example, 3545 seconds are 59 minutes and 5 seconds, and 26 hours become one day and
    // 02:00:00. With 30 minutes of endless lives, count and restore timer both vanish.
    struct {
        TimeSpan restore, infinite;
        const char* shown;
    } cases[] = {
        {TimeSpan(), TimeSpan(), "2 Full "},
        {TimeSpan::FromSeconds(3545), TimeSpan(), "2 59:05 "},
        {TimeSpan::FromHours(1), TimeSpan(), "2 01:00:00 "},
        {TimeSpan::FromHours(26), TimeSpan(), "2 1:02:00:00 "},
        {TimeSpan::FromHours(1), TimeSpan::FromMinutes(30), "30:00 "},
        {TimeSpan::FromMinutes(1), TimeSpan(), "2 01:00 "},
    };
    for (const auto& [restore, infinite, shown] : cases) {
        widget.lives.restore = restore;
        widget.lives.infinite = infinite;
        // Makes the plate redraw at once; otherwise it would wait for its next one-second tick.
        widget.lives.OnDataUpdated();
        EXPECT_EQ(widget.Shown(), shown);
    }
    // Goes on from the last case, with 2 lives and a minute to wait. One held back shows 1, and
    // after its release the plate is given 0.7 seconds to be at 2 again.
    widget.Retain(1);
    EXPECT_EQ(widget.Shown(), "1 01:00 ") << "one is still on its way";
    widget.Release(1);
    Frames(0.7);
    EXPECT_EQ(widget.Shown(), "2 01:00 ");
    widget.node->Destroy();
}

TEST_F(Lobby, TheHotelAnswersATap) {
    auto tap = [this](Node& at) {
        Pointer& finger = game.Get<Pointer>();
        const Vec2 place = Layout::OnScreen(at).Centre();
        finger.Down(place);
        finger.Up(place);
        Frames(0.1);
    };
    auto places = scenes.Stage().FindAll<EnotScript>();
    // With a single place there would be nowhere to move from, and the checks below would mean
    // nothing.
    ASSERT_GT(places.size(), 1u);
    // The last place found is the one he starts at, and Hide further down must bring him back to
    // it.
    EXPECT_EQ(EnotScript::Enot(), places.back());
    tap(*places[0]->node);
    EXPECT_EQ(EnotScript::Enot(), places[0]);
    Frames(1);
    EXPECT_TRUE(places[0]->node->Find<Animator>()->IsIn("Shown"));
    EXPECT_TRUE(places.back()->node->Find<Animator>()->IsIn("Hidden"));
    places[0]->Hide();
    EXPECT_EQ(EnotScript::Enot(), places.back()) << "he is back where he was before";
    Frames(1);
    EXPECT_TRUE(places.back()->node->Find<Animator>()->IsIn("Shown"));

    Ref<ClickablePet> guest = scenes.Stage().FindAll<ClickablePet>().back();
    tap(*guest->node);
    EXPECT_TRUE(guest->node->Get<Animator>()->IsIn("Happy"));
    // The happy state has to pass by itself, without another tap.
    Frames(2);
    EXPECT_FALSE(guest->node->Get<Animator>()->IsIn("Happy"));
}

TEST_F(Lobby, CountsARewardAsItLands) {
    auto shown = [this](const char* plate) { return lobby->node->FindNode(plate)->FindNode("balanceText")->box.text; };
    WalletController& wallet = game.Get<WalletController>();
    auto& flying = game.Get<ResourceFlyingController>();
    EXPECT_EQ(shown("balanceCoinsWidget"), "50");

    // Both sums are in the wallet at once, but only the coins are sent flying. So the crystals go
    // from 50 to 55 early, while the coins stay at 50 until they land and then reach 283.
    wallet.Payroll({{ItemIds::Coins, 233}, {ItemIds::Crystals, 5}}, {"test"});
    EXPECT_TRUE(flying.Launch(ItemIds::Coins, 233, {960, 540}));
    Frames(0.5);
    EXPECT_EQ(shown("balanceCoinsWidget"), "50") << "not before it lands";
    Frames(0.2);
    EXPECT_EQ(shown("balanceCrystalWidget"), "55") << "nothing of it flies";
    Frames(2);
    EXPECT_EQ(shown("balanceCoinsWidget"), "283");
    EXPECT_FALSE(flying.IsFlying());

    wallet.Payroll({{ItemIds::Coins, 7}}, {"test"});
    flying.Launch(ItemIds::Coins, 7, {960, 540});
    Frames(0.1);
    // Ends the flight halfway. What it held back must still be released, which gives 283 + 7 =
    // 290.
    scenes.Kept().FindNode("FlyingResource")->Destroy();
    Frames(1);
    EXPECT_EQ(shown("balanceCoinsWidget"), "290") << "also when it is cut short";

    // Here the flight starts before the payment. The plate must hold back the 100 all the same and
    // go from 290 to 390 only on landing.
    flying.Launch(ItemIds::Coins, 100, {960, 540});
    wallet.Payroll({{ItemIds::Coins, 100}}, {"test"});
    EXPECT_EQ(shown("balanceCoinsWidget"), "290") << "also when it is paid just after it has set off";
    Frames(3);
    EXPECT_EQ(shown("balanceCoinsWidget"), "390");
    // Brings the plate back to 290 and lets it settle, so that the next debit starts from a known
    // number.
    wallet.Debit({{ItemIds::Coins, 100}}, {"test"});
    Frames(1);

    wallet.Debit({{ItemIds::Coins, 40}}, {"test"});
    Frames(0.3);
    // After 0.3 seconds the number has left 290, and by 0.8 it must have arrived at 250.
    EXPECT_NE(shown("balanceCoinsWidget"), "290") << "it counts down";
    Frames(0.5);
    EXPECT_EQ(shown("balanceCoinsWidget"), "250");
    // Launch tells by its result whether an item can fly at all: this one can, the next one can
    // not.
    EXPECT_TRUE(flying.Launch("RocketBooster", 1, {960, 540}));
    EXPECT_FALSE(flying.Launch("Pearls", 1, {960, 540}));

    Node& coupons = *Templates::MakeView<BalanceSecondChanceCouponWidget>(scenes.Stage()).node;
    wallet.Payroll({{"SecondChanceCouponCurrency", 3}}, {"test"});
    Frames(1);
    EXPECT_EQ(coupons.FindNode("balanceText")->box.text, "3");
    // Holding back 2 of 3 shows 1, and clearing shows 3 again; both take effect with no frame in
    // between.
    coupons.Get<BalanceWidget>()->Retain(2);
    EXPECT_EQ(coupons.FindNode("balanceText")->box.text, "1");
    coupons.Get<BalanceWidget>()->ClearRetained();
    EXPECT_EQ(coupons.FindNode("balanceText")->box.text, "3");
    coupons.Destroy();
}

}
