/*
 * Opens small windows through the game's WindowManager, lets frames pass and checks which events
 * came, in which order, and what state is left. The fixture below turns the recorded events into
 * short text; Take hands over what came since the last Take, so each comparison covers one step.
 * Timing matters throughout: what is checked before Run has happened inside the call itself, and
 * what needs an animation or a setup comes after it.
 */
#include "core/events/LevelEvents.h"
#include "engine/animator/Animator.h"
#include "engine/object/ClassName.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "tests/EventRecorder.h"
#include "ui/camera/BoundedCamera.h"
#include "ui/windows/LobbyWindowStateDispatcher.h"
#include "ui/windows/WindowBackgroundController.h"
#include "ui/windows/WindowsFixture.h"

using namespace velmora;

namespace {

class FirstWindow : public WindowController {
public:
    void Setup(std::string name = "") { title->SetText(name); }
    void Describe(Fields& f) override {
        WindowController::Describe(f);
        f(FIELDS(title));
    }
    Ref<Text> title;
};
class SecondWindow : public WindowController {};

/// Takes its time before it can be shown, and may fail, then or when it shows.
class SlowWindow : public WindowController {
public:
    // One number picks the course: 0.5 waits and ends well, 1.5 waits and then fails the setup,
    // and -1 lets the setup end well but makes HandleWindowShown throw.
    Task<> Setup(double seconds) {
        co_await RealSeconds(seconds);
        if (seconds > 1) throw std::runtime_error("no such offer");
        isBroken = seconds < 0;
    }
    void HandleWindowShown() override {
        if (isBroken) throw std::runtime_error("no picture");
    }
    bool isBroken = false;
};

// SecondWindow and SlowWindow both come out as "S", so the recorded text can't tell them apart.
std::string Name(const Ref<WindowController>& window) { return window ? std::string(ClassName(*window)).substr(0, 1) : "none"; }

struct WindowManagerTest : WindowsFixture {
    WindowManagerTest() {
        // Kept out of the record, so that pauses and log lines don't get between the window events
        // in the expected texts.
        events.Without<Game_Paused, Log_Line>();
        events.Show<Window_StateChange>(
            [](auto& e) { return Name(e.Window) + " " + std::string(ToText(e.State)) + (e.Force ? " at once" : ""); });
        events.Show<Window_ChangedEvent>([](auto& e) { return Name(e.CurrentWindow); });
        events.Show<Window_TopWindowChange>([](auto& e) { return Name(e.Window); });
        events.Show<Window_SoftShown>([](auto& e) { return Name(e.Window); });
    }
    // Half a second lets the usual animation end, and the events of the opening are dropped, so
    // that a test records only what it does next. The window has to be on top by then, as the
    // result is taken from CurrentWindow.
    template <class T> T& Open() {
        windows.ShowWindow<T>("test");
        Run(0.5);
        events.Take();
        return *windows.CurrentWindow<T>();
    }

    WindowClass<FirstWindow> first;
    WindowClass<SecondWindow> second;
    WindowClass<SlowWindow> slow;
    EventRecorder events;
};

}

TEST_F(WindowManagerTest, AWindowTellsItsLifeInOrder) {
    windows.ShowWindow<FirstWindow>("test", "Hello");
    // No frame has run yet: when a setup doesn't wait, the window is on top before ShowWindow
    // returns.
    EXPECT_EQ(events.Take(), "Window_Appear, Window_StateChange(F Appear), Window_ChangedEvent(F), Window_TopWindowChange(F)");
    Run(0.5);
    EXPECT_EQ(events.Take(), "Window_SoftShown(F), Window_Show, Window_StateChange(F Shown)");
    Ref<FirstWindow> window = windows.CurrentWindow<FirstWindow>();
    EXPECT_EQ(window->title->GetText(), "Hello");

    window->Hide();
    // The second call must add nothing, so the record holds one Window_Disappear. The window stops
    // being the current one as its closing begins, not when it ends.
    window->Hide();
    EXPECT_EQ(events.Take(), "Window_Disappear, Window_StateChange(F Disappear), Window_ChangedEvent(none)");
    Run(0.5);
    EXPECT_EQ(events.Take(), "Window_Hide, Window_StateChange(F Hidden)");
    EXPECT_FALSE(window->IsActive());

    // Forced, the whole opening fits in one call with no frame between, and Window_SoftShown is
    // left out.
    EXPECT_TRUE(window->Show(true));
    EXPECT_EQ(events.Take(),
              "Window_Appear, Window_StateChange(F Appear at once), Window_ChangedEvent(F), Window_TopWindowChange(F), "
              "Window_Show, Window_StateChange(F Shown)");
    window->Hide(true);
    EXPECT_EQ(events.Take(),
              "Window_Disappear, Window_StateChange(F Disappear), Window_ChangedEvent(none), "
              "Window_Hide, Window_StateChange(F Hidden)");
}

TEST_F(WindowManagerTest, AQuickPressDecidesWhileTheWindowStillAppears) {
    FirstWindow& window = Open<FirstWindow>();
    window.Hide();
    Run(0.5);
    // The closed window comes back from the cache, so `window` still refers to the one that is
    // appearing now.
    windows.ShowWindow<FirstWindow>("test");
    window.BackgroundClicked();
    EXPECT_TRUE(window.node->isInteractable) << "the second tap of two meant the button below";
    // A Hide during Appear is kept for later: the node refuses taps at once, but the state stays
    // Appear until the animation has ended, and only then turns to Disappear.
    window.Hide();
    EXPECT_FALSE(window.node->isInteractable);
    windows.HideAllWindows();
    EXPECT_EQ(window.State(), WindowState::Appear);
    Run(0.3);
    EXPECT_EQ(window.State(), WindowState::Disappear);
    Run(0.5);
    EXPECT_TRUE(windows.IsFree());
    // The kept wish to hide must be used up by now, or this opening would close itself again.
    EXPECT_TRUE(Open<FirstWindow>().IsShown());
    windows.HideAllWindows();
    Run(0.5);
    windows.ShowWindow<FirstWindow>("test");
    windows.HideAllWindows();
    Run(1);
    EXPECT_TRUE(windows.IsFree()) << "it hasn't come to stay";
}

TEST_F(WindowManagerTest, TheDimStaysBetweenWindowsThatFollowEachOther) {
    auto dim = [&] { return windows.CurrentWindow()->node->Parent()->FindNode("WindowBackground"); };
    Open<FirstWindow>();
    // Looked up while a window is open, because `dim` starts from the current one; after Hide
    // there is none.
    Ref<Node> background = dim();
    windows.CurrentWindow()->Hide();
    for (int frame = 0; frame < 60; ++frame) {
        // Frame 24 is 0.4 seconds after Hide. No window is current until then, and still the alpha
        // may not leave 1.
        if (frame == 24) windows.ShowWindow<SecondWindow>("test");
        Run(1 / 60.0);
        ASSERT_EQ(background->alpha, 1) << frame;
    }
    windows.CurrentWindow()->node->Destroy();
    Run(1);
    EXPECT_FALSE(background->IsActive()) << "it would swallow every tap";
}

TEST_F(WindowManagerTest, AWindowStandsInItsPlaceHoweverItLeftBefore) {
    FirstWindow& window = Open<FirstWindow>();
    // The bounds are named enumerators, so a kind of animation added behind them isn't tried until
    // the bound is moved.
    for (int i = 0; i <= int(StartAnimType::EventStartShow); ++i)
        for (int j = 0; j <= int(EndAnimType::ToDown); ++j) {
            const auto start = StartAnimType(i);
            const auto end = EndAnimType(j);
            SCOPED_TRACE(std::string(ToText(start)) + " after " + std::string(ToText(end)));
            window.EndAnim = end;
            window.Hide();
            Run(0.6);
            window.StartAnim = start;
            // It must be the same object: a new window would stand in its place anyway and hide
            // what the last end animation left in position or scale.
            EXPECT_EQ(&Open<FirstWindow>(), &window);
            Run(0.6);
            EXPECT_TRUE(window.IsVisible());
            EXPECT_EQ(window.node->position, Vec2());
            EXPECT_EQ(window.node->scale, Vec2(1, 1));
        }
}

TEST_F(WindowManagerTest, WindowsLieOverEachOther) {
    FirstWindow& below = Open<FirstWindow>();
    below.Suspend();
    Run(0.5);
    EXPECT_EQ(events.Take(), "Window_StateChange(F Suspended)");
    EXPECT_EQ(below.node->scale.x, 0);   // it has played its end

    SecondWindow& above = Open<SecondWindow>();
    // The window below goes from Suspended to Shown within this call and without a Window_Appear;
    // its scale grows back in the frames that follow.
    above.Hide();
    EXPECT_EQ(events.Take(),
              "Window_Disappear, Window_StateChange(S Disappear), Window_ChangedEvent(F), Window_TopWindowChange(F), "
              "Window_Show, Window_StateChange(F Shown)");
    Run(0.5);
    EXPECT_EQ(below.node->scale.x, 1);
    EXPECT_TRUE(below.IsVisible());

    Open<SecondWindow>();
    EXPECT_FALSE(below.IsVisible());
    // It leaves from under the top one, so the current window stays the same and no
    // Window_ChangedEvent may come.
    below.Hide();
    EXPECT_EQ(events.Take(), "Window_Disappear, Window_StateChange(F Disappear)");
    Run(0.5);
    EXPECT_EQ(windows.CurrentWindow(), Ref<WindowController>(&above));
}

TEST_F(WindowManagerTest, WhoeverClosesAWindowAsItAppearsKeepsItOffTheStack) {
    struct Closer : Object {
        Closer() { Listen<&Closer::Close>(); }
        // Runs inside Window_Appear, before the window is announced as the current one. That is
        // why the expected text has neither an Appear state nor a Window_ChangedEvent.
        void Close(Window_Appear event) { event.Window->Hide(true); }
    } closer;
    windows.ShowWindow<FirstWindow>("test");
    EXPECT_EQ(events.Take(), "Window_Appear, Window_Disappear, Window_StateChange(F Disappear), Window_Hide, Window_StateChange(F Hidden)");
    EXPECT_TRUE(windows.IsFree());
}

TEST_F(WindowManagerTest, OnlyAWindowThatAllowsItClosesByATapBesideIt) {
    FirstWindow& window = Open<FirstWindow>();
    Pointer& finger = container.Get<Pointer>();
    auto tapBeside = [&] {
        Layout::Arrange(container.Get<Scenes>().Stage(), {0, 0, 1920, 1080});
        finger.Down({5, 5});
        finger.Up({5, 5});
    };
    tapBeside();
    EXPECT_EQ(events.Take(), "");
    window.BackgroundHide = true;
    tapBeside();
    EXPECT_EQ(events.Take(), "") << "the second of two quick taps, of which the first has opened it";
    Run(1);
    events.Take();
    tapBeside();
    // The expected text is 44 characters long; what comes after these two events is left open.
    EXPECT_EQ(events.Take().substr(0, 44), "Window_TryHideByBackground, Window_Disappear");
}

TEST_F(WindowManagerTest, ATapThatMeantWhatWasThereBeforeReachesNothing) {
    WriteWhole(folder / "windows/FirstWindow.json",
               R"({"grow": 1, "components": {"FirstWindow": {"WithBackground": false}}, "children": [
                   {"name": "buy", "size": [300, 100], "components": {"Button": {"costs": true}}}]})");
    Button& lobby = container.Get<Scenes>().Kept().AddChild("lobby").Add<Button>();
    lobby.node->box.size = {1920, 1080};
    EXPECT_TRUE(Tap("lobby"));
    Open<FirstWindow>();
    EXPECT_FALSE(Tap("lobby")) << "also where it isn't dimmed";
    // The first round comes after opening, the second after the window above has left. Both times
    // a tap half a second later is refused and one a second after that counts, so the wait starts
    // anew whenever the window comes to the top.
    for (int times = 0; times < 2; ++times) {
        EXPECT_FALSE(Tap("buy"));
        Run(1);
        EXPECT_TRUE(Tap("buy"));
        Open<SecondWindow>().Hide();   // and it has come back
        Run(0.5);
    }
}

TEST_F(WindowManagerTest, ATapAnywhereOnItClosesAnInformation) {
    WriteWhole(folder / "windows/FirstWindow.json", R"({"grow": 1, "components": {"FirstWindow": {"isClosingByBackground": true}}})");
    Open<FirstWindow>();
    Layout::Arrange(container.Get<Scenes>().Stage(), {0, 0, 1920, 1080});
    container.Get<Pointer>().Down({900, 500});
    container.Get<Pointer>().Up({900, 500});
    // Half a second after opening is enough here, while a tap beside a window is still ignored at
    // that time.
    EXPECT_FALSE(windows.CurrentWindow());
}

TEST_F(WindowManagerTest, OthersCanEndAWindowInWhateverStateItIs) {
    windows.ShowWindow<FirstWindow>("test");
    Task<> slow = windows.ShowWindowCoroutine<SlowWindow>("test", 0.5);
    EXPECT_FALSE(windows.CurrentWindow()->IsShown());
    windows.CurrentWindow()->Kill();
    // IsFree also looks at windows being set up, so Kill must have dropped the slow one too. Its
    // setup would end after 0.5 seconds, which the Run below passes.
    EXPECT_TRUE(windows.IsFree());
    Run(1);
    EXPECT_TRUE(windows.IsFree()) << "the slow one was given up";

    Ref<FirstWindow> first = &Open<FirstWindow>();
    EXPECT_FALSE(windows.TryForceHideWindow<SecondWindow>());
    Open<SecondWindow>();
    // The window is open under the second one and stays so; this only decides that its object ends
    // with the closing on the next line.
    windows.DestroyWindow<FirstWindow>();
    EXPECT_TRUE(windows.TryForceHideWindow<FirstWindow>());
    Run(1);
    EXPECT_FALSE(first) << "it is not kept";
    EXPECT_TRUE(windows.IsWindowOpenedAndShown<SecondWindow>());
}

TEST_F(WindowManagerTest, BehindWindowsTheHotelStandsStillAndIsNotDrawnWhenItIsCovered) {
    Node& hotel = container.Get<Scenes>().Kept().AddChild("hotel");
    hotel.box.size = {1920, 1080};
    hotel.Add<BoundedCamera>();
    Animator& guest = hotel.AddChild("guest").Add<Animator>();
    // Not 1, so that the check after Hide proves that the former speed is put back and not a
    // default.
    guest.speed = 2;
    WindowBackgroundController& background = container.Get<WindowBackgroundController>();
    FirstWindow& window = Open<FirstWindow>();
    EXPECT_EQ(guest.speed, 0);
    EXPECT_EQ(hotel.alpha, 1);
    window.Hide();
    EXPECT_EQ(guest.speed, 2);
    EXPECT_FALSE(background.NeedBackgroundPause());

    Node& screen = container.Get<Scenes>().Kept().AddChild("screen");
    screen.Add<LobbyWindowStateDispatcher>();
    EXPECT_EQ(hotel.alpha, 0);
    screen.SetActive(false);
    EXPECT_EQ(hotel.alpha, 1);
    Run(0.5);
    // Set while the window is closed; Open takes the same object from the cache and finds it.
    window.DisableHotelRender = true;
    Open<FirstWindow>();
    EXPECT_EQ(hotel.alpha, 0);
}

TEST_F(WindowManagerTest, WhoWaitsForAWindowHearsOfItsEndHoweverItEnds) {
    LogRecorder log;
    Task<> closes = windows.ShowWindowCoroutine<FirstWindow>("test", "Hello");
    Run(0.5);
    EXPECT_FALSE(closes.IsDone());
    windows.CurrentWindow()->Hide();
    Run(0.5);
    EXPECT_TRUE(closes.IsDone());

    Task<> fails = windows.ShowWindowCoroutine<SlowWindow>("test", 1.5), isGivenUp = windows.ShowWindowCoroutine<SlowWindow>("test", 0.5);
    EXPECT_TRUE(windows.IsBusy());
    EXPECT_FALSE(windows.CurrentWindow());
    windows.HideAllWindows();
    Run(1);
    EXPECT_TRUE(isGivenUp.IsDone());
    EXPECT_TRUE(windows.IsFree());

    fails = windows.ShowWindowCoroutine<SlowWindow>("test", 1.5);
    Run(1.6);
    EXPECT_TRUE(fails.IsDone());
    EXPECT_TRUE(windows.IsFree());
    // Both setups of 1.5 seconds have reached their throw: counted from the start of the first, at
    // 1.5 and 2.5 of the 2.6 seconds run.
    EXPECT_EQ(log.errors, 2);

    Task<> isBroken = windows.ShowWindowCoroutine<SlowWindow>("test", -1);
    Run(0.1);
    EXPECT_TRUE(isBroken.IsDone());
    // An error while showing ends the window, but isn't passed on to the one who waits.
    EXPECT_FALSE(isBroken.HasFailed());
    EXPECT_TRUE(windows.IsFree());

    Task<> isDestroyed = windows.ShowWindowCoroutine<SlowWindow>("test", 0);
    Run(0.5);
    windows.CurrentWindow()->node->Destroy();
    Run(0.1);
    EXPECT_TRUE(isDestroyed.IsDone());
    EXPECT_TRUE(windows.IsFree());
}

TEST_F(WindowManagerTest, AClosedWindowIsUsedAgainAlsoWhenItWasWantedTooEarly) {
    Ref<FirstWindow> window = &Open<FirstWindow>();
    window->Hide();
    // Too short for the closing to end: the window isn't Hidden yet, so the cache can't offer it
    // and a second one is made.
    Run(0.1);
    Ref<FirstWindow> another = &Open<FirstWindow>();
    EXPECT_TRUE(another->IsShown());
    EXPECT_NE(window, another);
    another->Hide();
    Run(0.5);
    EXPECT_TRUE(windows.IsFree());
    EXPECT_EQ(&Open<FirstWindow>(), &*another);
    // When the second window is put into the cache, Push destroys the one that already lies there.
    EXPECT_FALSE(window);   // one is enough
}

TEST_F(WindowManagerTest, TheStatisticsHearOfEachWindow) {
    FirstWindow& window = Open<FirstWindow>();
    // The source given here must not replace the one from the opening: "test" is reported, and
    // only closed_by is added.
    window.Hide(HideWindowArgs({{"closed_by", "user"}, {"source", "elsewhere"}}));
    EXPECT_EQ(told.Take(), R"(window_open {"type":"FirstWindow","name":"FirstWindow","source":"test"}, )"
                           R"(window_close {"type":"FirstWindow","name":"FirstWindow","source":"test","closed_by":"user"})");
}

TEST_F(WindowManagerTest, TimeStandsStillWhileAWindowWantsIt) {
    WriteWhole(folder / "windows/FirstWindow.json", R"({"components": {"FirstWindow": {"PauseEnabled": true}}})");
    FirstWindow& window = Open<FirstWindow>();
    EXPECT_TRUE(window.IsShown());
    EXPECT_EQ(Clock::Scale(), 0);
    window.Hide();
    // The pause lasts until the closing has ended. Run counts real time, so the animation goes on
    // at a scale of 0.
    EXPECT_EQ(Clock::Scale(), 0);
    Run(0.5);
    EXPECT_EQ(Clock::Scale(), 1);

    Object another;
    container.Get<PauseController>().PauseBy(another);
    Open<FirstWindow>();
    container.Get<PauseController>().UnpauseBy(another);
    EXPECT_EQ(Clock::Scale(), 0);
    container.Get<PauseController>().UnpauseAll();   // as a scene does that is being loaded
    SecondWindow& later = Open<SecondWindow>();
    // Set after the opening, so it takes effect when the cached window is opened again below.
    later.PauseEnabled = true;
    later.Hide();
    Run(0.5);
    Open<SecondWindow>();
    EXPECT_EQ(Clock::Scale(), 0) << "also above one that outlived it";
    windows.CurrentWindow()->node->Destroy();
    Run(0.1);
    // FirstWindow is still open and has PauseEnabled, but UnpauseAll has ended its pause and
    // coming back to the top doesn't renew it.
    EXPECT_EQ(Clock::Scale(), 1);
}

TEST_F(WindowManagerTest, WindowsEndWithTheirScene) {
    WriteWhole(folder / "scenes/Lobby.json", "{}");
    WriteWhole(folder / "scenes/Hotel.json", "{}");
    Scenes& scenes = container.Get<Scenes>();
    scenes.Load("Lobby", true);
    Run(0.1);
    Ref<FirstWindow> window = &Open<FirstWindow>();
    scenes.Load("Hotel", true);
    Run(0.1);
    EXPECT_FALSE(window);
    EXPECT_TRUE(windows.IsFree());
    // The old object is gone, so a new window has to be made in the new scene.
    EXPECT_TRUE(Open<FirstWindow>().IsShown());
}

TEST_F(WindowManagerTest, AWrongEntryKeepsNoOtherWindowClosed) {
    LogRecorder log;
    WindowClass<FirstWindow> twice;
    windows.ShowWindow(windowType<SecondWindow>, "test");
    EXPECT_TRUE(windows.IsWindowOpened<SecondWindow>());
    EXPECT_EQ(log.errors, 0);
    // SlowWindow::Setup has no default for its seconds, so a type alone can't open it; that is
    // logged and not thrown at the caller.
    windows.ShowWindow(windowType<SlowWindow>, "test");   // needs something that nobody gives
    EXPECT_EQ(log.errors, 1);
}
