#include "app/GameServices.h"
#include "core/EventManager.h"
#include "engine/LogRecorder.h"
#include "engine/Loop.h"
#include "engine/asset/Texts.h"
#include "engine/draw/Screen.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/object/Scenes.h"
#include "engine/record/Json.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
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
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end; Loop::Frame(1 / 60.0)) Background::WaitForAll();
    }
    Node& Open(const AnyWindowClass& window, const WindowSetup& setup) {
        EventManager::isQuitting = false;   // the last button may have ended the game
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
    void Check(const AnyWindowClass& window, const std::string& state, const WindowSetup& setup) {
        SCOPED_TRACE(std::string(window.component.name) + " " + state);
        ASSERT_NO_THROW(EXPECT_EQ(check.Check([&]() -> Node& { return Open(window, setup); }), WindowCheck::Faults()));
        EXPECT_EQ(log.text.find("has no text"), std::string::npos) << log.text;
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
    LogRecorder log;
    GameServices container;
    WindowManager& windows = container.Get<WindowManager>();
    Node& stage = container.Get<Scenes>().Stage();
    WindowCheck check{stage};
    ProgressStrategy& core = *container.Get<ProgressControllerFacade>()["Core"];
    const LevelId begin = core.CurrentLevelId();
    Screen screen{false, int(GetParam().canvas.x * 2 / 3), int(GetParam().canvas.y * 2 / 3)};
};

}

TEST(EveryText, IsThereInEachLanguage) {
    std::map<std::string, std::set<std::string>> terms;
    for (const auto& file : std::filesystem::recursive_directory_iterator(Folders::Assets() + "/texts")) {
        if (!file.is_regular_file()) continue;
        JsonDocument texts(*ReadWhole(file.path().string()));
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
        if (window->component.name.find(wanted) == std::string_view::npos) continue;
        bool hasSample = false;
        for (const AnyWindowSample* sample : AnyWindowSample::All())
            if (&sample->component == &window->component) {
                hasSample = true;
                Check(*window, sample->state, sample->setup);
            }
        if (window->setup && !hasSample) Check(*window, "", window->setup);
        else if (!hasSample) std::printf("%s needs a WindowSample in its test\n", std::string(window->component.name).c_str());
    }
}

TEST_P(EveryWindow, AlsoTheAgreementBeforeTheyCanBeOpened) {
    auto open = [this]() -> Node& {
        for (const Ref<AgreementWindow>& old : stage.FindAll<AgreementWindow>()) Object::Destroy(&*old->node);
        auto& agreement = Templates::MakeView<AgreementWindow>(container.Get<Scenes>().Kept());
        agreement.Show([] {}, true, 1766448000);
        Run(shownAfter);
        return *agreement.node;
    };
    EXPECT_EQ(check.Check(open), WindowCheck::Faults());
    open();
    SavePicture("AgreementWindow");
}
