/*
 * Opens the game's windows on three canvases and has WindowCheck look for faults in them. The main
 * test goes through the window classes and passes each sample to Check, which opens the window
 * through Open, examines it and saves a picture if a folder is given. One fixture serves all
 * windows of a run, so Open first hides what is still open and Check puts the core level back. The
 * agreement has a test of its own, as it is shown without the WindowManager, and a further test
 * compares the text keys of the languages.
 */
#include "app/GameServices.h"
#include "core/EventManager.h"
#include "engine/LogRecorder.h"
#include "engine/Loop.h"
#include "engine/asset/Texts.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Screen.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/object/Component.h"
#include "engine/object/Scenes.h"
#include "engine/record/Json.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/PointerTarget.h"
#include "engine/ui/Templates.h"
#include "engine/ui/WindowCheck.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/LoadGameState.h"
#include "ui/windows/AgreementWindow.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <map>
#include <set>

using namespace velmora;

namespace {

// The name is added to the end of each picture's file name, so "-tablet" and "-wide" keep their
// pictures from replacing those of the first device.
struct Device {
    const char* name;
    Vec2 canvas;
    const char* language;
};

/// The whole game without a display. With SHOTS=FOLDER each window leaves a picture there; with WINDOWS=Cake only those so called open.
struct EveryWindow : testing::TestWithParam<Device> {
    EveryWindow() {
        stage.rect = {0, 0, GetParam().canvas.x, GetParam().canvas.y};
        LoadGameState(container);
        container.Get<Texts>().SetLanguage(GetParam().language);
        Node& behind = container.Get<Scenes>().Kept().AddChild("Behind");
        behind.box.sprite = "pictures/hotel-day";
        behind.box.grow = 1;
    }

    void Run(double seconds) {
        // Background work is finished before each frame, so what a window shows after these
        // seconds doesn't depend on how fast its files were loaded.
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end; Loop::Frame(1 / 60.0)) Background::WaitForAll();
    }
    Node& Open(const AnyWindowClass& window, const WindowSetup& setup) {
        EventManager::isQuitting = false;   // the last button may have ended the game
        // Goes through a copy, since hiding a window may change the manager's list during the
        // loop.
        for (const Ref<WindowController>& open : std::vector(windows.OpeningWindows())) open->Hide(true);
        Ref<WindowController> top;
        for (int times = 0; !top && times < 2; ++times) {   // what was bought before may arrive now, and close it
            windows.ShowWindow(window, "test", setup);
            Run(shownAfter);
            top = windows.CurrentWindow();
        }
        if (!top) throw std::runtime_error("it does not open");
        return *top->node;
    }
    /// What it is painted on, where a tap counts as one beside it.
    void FindPaperThatCloses(Node& node) {
        if (!node.IsActive() || node.box.isMask) return;   // a mask shows less than it holds
        for (Node* child : node.Children()) FindPaperThatCloses(*child);
        const std::string& picture = node.box.sprite;
        // The children have been visited already, so a node that is too narrow or has no picture
        // is passed over without losing what lies in it.
        if (node.rect.w < 900 || picture == "pictures/sunburst" || !Pictures::IsPicture(picture)) return;
        static constexpr float step = 40;
        const Rect place = BoxContent(node.box, node.content).sprite;
        // Painted small, with about one pixel for every 40 units: a place 1000 wide gives 26
        // columns. That is enough to tell where the picture is solid.
        const Painting painted = Pictures::Paint(picture, int(place.w / step) + 1, int(place.h / step) + 1);
        int closing = 0;
        for (int y = 0; y < painted.height; ++y)
            for (int x = 0; x < painted.width; ++x) {
                // The top byte is the pixel's opacity. Below 200 of 255 it counts as a gap in the
                // paper, where a tap may well close the window.
                if (painted.pixels[std::size_t(y * painted.width + x)] >> 24 < 200) continue;
                // Takes the middle of the pixel: for 1000 units in 26 columns the first point lies
                // about 19 from the left edge, then goes from the node's coordinates to the
                // screen's.
                const Vec2 at = Layout::ToScreen(node)({place.x + (float(x) + 0.5f) * place.w / float(painted.width),
                                                        place.y + (float(y) + 0.5f) * place.h / float(painted.height)});
                const Ref<PointerTarget> target = Pointer::TargetAt(stage, at);
                closing += target && dynamic_cast<Component&>(*target).node->name == "WindowBackground";
            }
        // Up to three points may reach the background; a fourth makes the test fail.
        EXPECT_LE(closing, 3) << "taps on " << picture << " close it: " << node.Path();
    }
    void Check(const AnyWindowClass& window, const std::string& state, const WindowSetup& setup) {
        SCOPED_TRACE(std::string(window.component.name) + " " + state);
        bool isLookedAt = false;
        // Passed to WindowCheck as a function, so that it can have the window opened afresh. The
        // search of the paper is tried on the first opening only, and only for a window that its
        // background closes.
        auto open = [&]() -> Node& {
            Node& view = Open(window, setup);
            // The search compares rectangles and points on the stage, so the layout has to be
            // settled first.
            Layout::Arrange(stage, stage.rect);
            if (!std::exchange(isLookedAt, true) && windows.CurrentWindow()->BackgroundHide) FindPaperThatCloses(view);
            return view;
        };
        // Open throws if the window doesn't appear. That fails this state and ends its Check,
        // while the test goes on with the next one.
        ASSERT_NO_THROW(EXPECT_EQ(check.Check(open), WindowCheck::Faults()));
        EXPECT_EQ(log.text.find("has no text"), std::string::npos) << log.text;
        // The check may have pressed a button that closes the window, so it is opened once more
        // for the picture.
        if (folder) Open(window, setup);
        SavePicture(std::string(window.component.name) + (state.empty() ? "" : "-" + state));
        if (core.CurrentLevelId() != begin) core.DebugSetLevel(begin);   // a sample has needed another hotel
    }
    void SavePicture(const std::string& name) {
        Layout::Arrange(stage, stage.rect);
        if (folder) screen.SaveScreenshot(stage, std::string(folder) + "/" + name + GetParam().name + ".png");
    }

    static constexpr double shownAfter = 1.5;   // what comes one after another has come
    const char* folder = std::getenv("SHOTS");
    // Members are made in this order: the recorder before the services, so that it is there while
    // they are built, and the container before the references taken from it.
    LogRecorder log;
    GameServices container;
    WindowManager& windows = container.Get<WindowManager>();
    Node& stage = container.Get<Scenes>().Stage();
    WindowCheck check{stage};
    ProgressStrategy& core = *container.Get<ProgressControllerFacade>()["Core"];
    const LevelId begin = core.CurrentLevelId();
    // Two thirds of the canvas: 1920 by 1080 becomes 1280 by 720.
    Screen screen{false, int(GetParam().canvas.x * 2 / 3), int(GetParam().canvas.y * 2 / 3)};
};

}

// English is the measure: a key it has must be in each language, but one that only another
// language has is not reported.
TEST(EveryText, IsThereInEachLanguage) {
    std::map<std::string, std::set<std::string>> terms;
    for (const auto& file : std::filesystem::recursive_directory_iterator(Folders::Assets() + "/texts")) {
        if (!file.is_regular_file()) continue;
        JsonDocument texts(*ReadWhole(file.path().string()));
        // The folder that holds a file names its language, so the keys of several files there come
        // together in one set.
        for (Json text : texts.Root()) terms[file.path().parent_path().filename().string()].emplace(text.GetKey());
    }
    for (const auto& [language, known] : terms)
        for (const std::string& term : terms["English"]) EXPECT_TRUE(known.contains(term)) << language << ": " << term;
}

INSTANTIATE_TEST_SUITE_P(, EveryWindow,
                         testing::Values(Device{"", {1920, 1080}, "English"}, Device{"-tablet", {1920, 1440}, "German"},
                                         Device{"-wide", {2400, 1080}, "German"}));

TEST_P(EveryWindow, OpensInEachStateAndAnswersEachButton) {
    const std::string_view wanted = std::getenv("WINDOWS") ? std::getenv("WINDOWS") : "";
    for (const AnyWindowClass* window : AnyWindowClass::All()) {
        // Part of a name is enough: Quit finds QuitGameWindow.
        if (window->component.name.find(wanted) == std::string_view::npos) continue;
        bool hasSample = false;
        for (const AnyWindowSample* sample : AnyWindowSample::All())
            if (&sample->component == &window->component) {
                hasSample = true;
                Check(*window, sample->state, sample->setup);
            }
        // Without a sample, a class that brings its own setup is checked with that. One that has
        // neither is only named in the output and doesn't fail the test.
        if (window->setup && !hasSample) Check(*window, "", window->setup);
        else if (!hasSample) std::printf("%s needs a WindowSample in its test\n", std::string(window->component.name).c_str());
    }
}

TEST_P(EveryWindow, AlsoTheAgreementBeforeTheyCanBeOpened) {
    auto open = [this]() -> Node& {
        // Agreements from earlier openings are removed first, or the check would find several on
        // the stage.
        for (const Ref<AgreementWindow>& old : stage.FindAll<AgreementWindow>()) Object::Destroy(&*old->node);
        auto& agreement = Templates::MakeView<AgreementWindow>(container.Get<Scenes>().Kept());
        agreement.Show([] {}, true, 1766448000);
        Run(shownAfter);
        return *agreement.node;
    };
    EXPECT_EQ(check.Check(open), WindowCheck::Faults());
    // Shown anew, because the check may have pressed its button.
    open();
    SavePicture("AgreementWindow");
}
