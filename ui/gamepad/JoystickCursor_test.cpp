/*
 * Plays the game through a virtual SDL game pad and checks what the finger does to the pointer and
 * the windows. The fixture starts the game, attaches the pad and offers helpers that push the
 * stick, hold the button and steer to a node on the stage. Frames have to run after each change of
 * the pad, since its state is read once a tick. One test covers tapping, loading screens and
 * unplugging, the other pulling a scrolling list and pausing a level.
 */
#include "core/EventManager.h"
#include "core/events/SceneEvents.h"
#include "engine/draw/Screen.h"
#include "engine/ui/GamePads.h"
#include "engine/ui/Pointer.h"
#include "level/goals/ObjectivesRewardController.h"
#include "level/windows/PauseWindow.h"
#include "people/settings/SettingsWindow.h"
#include "tests/StartedGame.h"
#include "ui/windows/WindowManager.h"
#include <SDL2/SDL.h>

namespace velmora {

// A declaration is enough, as the class serves only as a template argument here.
class AchievementsWindow;

namespace {

/// A player on his sofa.
struct GamePad : StartedGame {
    GamePad() {
        SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);
        CloseCalendar();
        pads.Open();
        number = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX, SDL_CONTROLLER_BUTTON_MAX, 0);
        Frames(3);   // until the loading screen has gone
        stick = SDL_JoystickOpen(number);
    }
    ~GamePad() override {
        SDL_JoystickClose(stick);
        // A test may have pulled the pad out itself, and then there is nothing left to detach.
        if (pads.AreThere()) SDL_JoystickDetachVirtual(number);
    }
    void Push(float x, float y) {
        // From -1 to 1 onto SDL's range: 0.6 becomes 19660.
        SDL_JoystickSetVirtualAxis(stick, SDL_CONTROLLER_AXIS_LEFTX, Sint16(x * SDL_JOYSTICK_AXIS_MAX));
        SDL_JoystickSetVirtualAxis(stick, SDL_CONTROLLER_AXIS_LEFTY, Sint16(y * SDL_JOYSTICK_AXIS_MAX));
    }
    void Hold(bool isDown) {
        SDL_JoystickSetVirtualButton(stick, SDL_CONTROLLER_BUTTON_A, isDown);
        // Without frames in between, a press and its release would both be over before a tick
        // could see either.
        Frames(0.05);
    }
    void Click() { Hold(true), Hold(false); }
    /// As a player does: towards it, until the finger is there.
    void GoTo(Vec2 to) {
        // Steers anew each frame from where the pointer is, with a push of length 0.6, and stops
        // within 12 pixels. The limit of 400 ends the search when the target can't be reached, and
        // the checks that follow then have to notice.
        for (int frame = 0; frame < 400; ++frame) {
            const Vec2 way = to - game.Get<Pointer>().Place();
            const float length = std::hypot(way.x, way.y);
            if (length < 12) break;
            Push(way.x / length * 0.6f, way.y / length * 0.6f);
            Frames(1 / 60.0);
        }
        Push(0, 0);
        Frames(0.05);
    }
    template <class F> Ref<Node> Find(F isIt, Node& below) {
        // A parent is tried before its children, and the first match ends the search.
        if (below.IsActive() && isIt(below)) return &below;
        for (Node* child : below.Children())
            if (Ref<Node> found = Find(isIt, *child)) return found;
        return {};
    }
    /// To what looks like this.
    void GoTo(std::string_view sprite) {
        const Ref<Node> node = Find([&](Node& each) { return each.box.sprite == sprite; }, scenes.Stage());
        // A failed ASSERT leaves only this helper; the test itself goes on with the finger where
        // it was.
        ASSERT_TRUE(node) << sprite;
        GoTo(Layout::OnScreen(*node).Centre());
    }
    Ref<Node> Finger() { return scenes.Kept().FindNode("JoystickCursor"); }

    GamePads& pads = game.Get<GamePads>();
    int number = 0;
    SDL_Joystick* stick = nullptr;
};

}

TEST_F(GamePad, MovesAFingerThatTapsInTheLobby) {
    ASSERT_TRUE(pads.AreThere());
    ASSERT_TRUE(Finger() && Finger()->IsActive());
    // So slight a tilt must count as rest: no move is sent, and the pointer keeps its zero place
    // although the finger already stands in mid-screen.
    Push(0.1f, 0);
    Frames(1);
    EXPECT_EQ(game.Get<Pointer>().Place(), Vec2()) << "nobody has touched the stick";
    GoTo("pictures/icons/gear");
    // The picture is saved only when the environment names a folder for it.
    if (const char* shots = std::getenv("SHOTS"))
        Screen{false, 1280, 720}.SaveScreenshot(scenes.Stage(), std::string(shots) + "/finger.png");
    Click();
    Frames(1);
    EXPECT_TRUE(scenes.Stage().Find<SettingsWindow>(false));

    Pointer& pointer = game.Get<Pointer>();
    // The button stays down through the whole loading screen. Hiding the finger must release the
    // pointer, and its return must not press again; only letting go and pressing anew does.
    Hold(true);
    EventManager::Fire(LoadingScreenAction{LoadingScreenAction::Subject::Shown});
    Frames(0.1);
    EXPECT_FALSE(Finger()->IsActive() || pointer.IsDown());
    EventManager::Fire(LoadingScreenAction{LoadingScreenAction::Subject::Hidden});
    Frames(0.1);
    EXPECT_TRUE(Finger()->IsActive());
    EXPECT_FALSE(pointer.IsDown()) << "he has pressed before";
    Hold(false), Hold(true);
    EXPECT_TRUE(pointer.IsDown());
    // Pulled out while pressed: the finger goes, and the pointer must be released with it.
    SDL_JoystickDetachVirtual(number);
    Frames(0.1);
    EXPECT_FALSE(Finger()->IsActive() || pointer.IsDown()) << "it was pulled out";
}

TEST_F(GamePad, PullsWhatScrollsAndPausesALevel) {
    WindowManager& windows = game.Get<WindowManager>();
    windows.ShowWindow(windowType<AchievementsWindow>);
    Frames(1);
    const Ref<Node> shelf = Find([](Node& each) { return each.scrollRange != Vec2(); }, scenes.Stage());
    ASSERT_TRUE(shelf);
    const bool isUpright = shelf->scrollRange.y > 0;
    GoTo(Layout::OnScreen(*shelf).Centre());
    Hold(true);
    // Up for an upright list, left for a sideways one, which draws in what lies further on. The
    // way must be longer than PointerClickMaxDistance, or the release would count as a tap on the
    // shelf.
    Push(isUpright ? 0 : -1, isUpright ? -1 : 0);
    Frames(0.2);
    Push(0, 0);
    Hold(false);
    EXPECT_NE(shelf->scroll, Vec2());
    EXPECT_TRUE(windows.CurrentWindow()->Is<AchievementsWindow>()) << "nothing was tapped";
    windows.HideAllWindows();
    Frames(1);

    game.Get<ObjectivesRewardController>().PassObjectiveTuror(ObjectiveType::Gold);
    hotel->StartLevel();
    Frames(6);
    GoTo("pictures/hud/pause");
    Click();
    Frames(1);
    EXPECT_TRUE(scenes.Stage().Find<PauseWindow>(false));
}

}
