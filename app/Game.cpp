/*
 * Builds the program from its options, runs it and takes it down. The constructor depends on its
 * order: date and folders come first, then the lock on the saves, then the screen and the services
 * that are told about it. Play loads the first scene and hands over to one of two loops, in a
 * window with measured time or without a display in fixed steps. Both advance through Frame, which
 * runs the engine and then arranges the stage. Quit only asks for the end; the loops go on until
 * the application says that it has quit.
 */
#include "app/Game.h"
#include "core/analytics/AnalyticsController.h"
#include "core/debug/ConcentratedDevelopment.h"
#include "core/device/UnusedResourcesCleaner.h"
#include "core/logging/AnrCachedLogsPlatform.h"
#include "core/logging/AnrCatcher.h"
#include "core/logging/CrashReportsLoggerComposite.h"
#include "core/logging/LogsController.h"
#include "core/sound/SoundManager.h"
#include "core/utils/ApplicationDisabler.h"
#include "debug/LevelJump.h"
#include "debug/bot/BotRun.h"
#include "engine/DesktopNotices.h"
#include "engine/Log.h"
#include "engine/Loop.h"
#include "engine/asset/Assets.h"
#include "engine/audio/Audio.h"
#include "engine/draw/Screen.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/file/Preferences.h"
#include "engine/object/Scenes.h"
#include "engine/task/Background.h"
#include "engine/ui/GamePads.h"
#include "engine/ui/Input.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "meta/lessons/ScreenLock.h"
#include "people/friends/PlayerInviteInstallerQuestController.h"
#include "platform/client/ServerSettingsService.h"
#include "platform/cloud/FolderSaveServer.h"
#include "ui/widgets/AnchoringToSystemKeyboardManager.h"
#include "ui/widgets/SafeArea.h"
#include "ui/widgets/ScreenAspectController.h"
#include <csignal>
#include <ctime>
#include <filesystem>
#include <thread>
#include <unistd.h>

namespace velmora {

namespace fs = std::filesystem;

static constexpr const char* firstScene = "Consent";
static constexpr double morning = 8;   // o'clock
static constexpr double headlessFrame = 1 / 60.0, shortestFrame = 0.0162;   // a little less than a usual display takes

/// Goes on while the machine sleeps, as all dates of the game must.
static double DeviceSeconds() {
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return double(now.tv_sec) + now.tv_nsec * 1e-9;
}

/// A run without a display is ended by a signal: it saves and tidies up first. A second one ends it at once.
static volatile std::sig_atomic_t isToldToEnd = 0;
// SA_RESETHAND puts the default action back as soon as the handler has run, so a second signal of
// the same kind ends the process. The handler does no more than set a flag, since very little is
// allowed inside one; PlayHeadless looks at the flag before each frame.
static void EndBySignal() {
    struct sigaction action {};
    action.sa_handler = [](int) { isToldToEnd = 1; };
    action.sa_flags = int(SA_RESETHAND);
    for (int signal : {SIGINT, SIGTERM, SIGHUP}) sigaction(signal, &action, nullptr);
}

static std::string MakeThrowAwayFolder() {
    std::string folder = (fs::temp_directory_path() / "velmora.XXXXXX").string();
    // mkdtemp writes the unique name over the six X in place, so afterwards the string holds the
    // path of the folder that was made.
    if (!mkdtemp(folder.data()))
        throw std::runtime_error("There is no room for a throw-away folder in " + fs::temp_directory_path().string());
    return folder;
}

static void PrepareFolders(const std::string& data) {
    std::error_code error;
    if (!fs::is_directory(Folders::Assets(), error)) throw std::runtime_error("The folder of assets is missing: " + Folders::Assets());
    if (!data.empty()) Folders::SetPersistent(fs::absolute(data).string());
    fs::create_directories(Folders::Persistent(), error);
    // create_directories reports its failure only through the error code, so this check is the one
    // that catches it. To make files in a folder takes the right to write and to search it.
    if (access(Folders::Persistent().c_str(), W_OK | X_OK) != 0)
        throw std::runtime_error("The saves can't be written to " + Folders::Persistent());
}

static void ChooseCloud(const Options& options, Preferences& preferences) {
    // Without either option nothing is changed. If both are given the folder wins, and --no-cloud
    // alone passes on an empty path.
    if (options.cloud.empty() && !options.isCloudForgotten) return;
    std::error_code error;
    if (!options.cloud.empty() && !fs::is_directory(options.cloud, error))
        throw std::runtime_error("There is no folder for the cloud at " + options.cloud);
    FolderSaveServer::Choose(options.cloud.empty() ? "" : fs::absolute(options.cloud).lexically_normal().string(), preferences);
}

Game::Game(const Options& given) : options(given) {
    // With --date 2027-01-11 the clock stands at 08:00 UTC of that day before the first service is
    // fetched below.
    if (options.date) Clock::SetUtcNow(*options.date + TimeSpan::FromHours(morning));
    if (options.isHeadless) EndBySignal();
    // A run without a display, or one that begins with a given level, leaves the player's own
    // saves alone unless --data names a folder. If the name stays empty, the destructor has
    // nothing to delete.
    if ((options.isHeadless || !options.level.IsUnknown()) && options.data.empty()) throwAwayFolder = MakeThrowAwayFolder();
    PrepareFolders(options.data.empty() ? throwAwayFolder : options.data);
    // The folder must exist before it can be locked, and the lock must be held before the
    // preferences are fetched and perhaps changed.
    if (!saves.Take(Folders::Persistent()))
        throw std::runtime_error("The game is running already with the saves in " + Folders::Persistent());
    ChooseCloud(options, container.Get<Preferences>());
    container.Get<ServerSettingsService>().UseServer(options.server);
    if (!options.invite.empty()) container.Get<PlayerInviteReferrerIdParser>().Keep(options.invite);
    screen = std::make_unique<Screen>(!options.isHeadless, options.width, options.height);

    if (options.notch > 0) {
        const Vec2 covered = screen->ToCanvas({float(options.notch), 0}), size = screen->CanvasSize();
        SafeAreaController& device = container.Get<SafeAreaController>();
        // The cutout is the middle half of the left edge: on a canvas 720 high it reaches from 180
        // to 540. If it is 100 wide on a canvas of 1280, the free area begins at 100 and is 1080
        // wide.
        device.Cutouts = {{0, size.y / 4, covered.x, size.y / 2}};
        device.DeviceArea = {covered.x, 0, size.x - 2 * covered.x, size.y};   // as phones tell it: both sides alike
        device.Orientation = ScreenOrientation::LandscapeLeft;
    }
    container.Get<SystemKeyboard>().Covered = screen->ToCanvas({0, float(options.keyboard)}).y;
    container.Get<ScreenAspectController>().IsFoldable = options.isFoldable;
    container.Get<LogsController>();   // these five hear all from the first moment on
    container.Get<AnrCachedLogsPlatform>();
    container.Get<CrashReportsLoggerComposite>();
    container.Get<AnalyticsController>().SetUserPropertyForCrashReports("GraphicsDevice", screen->GraphicsDevice());
    container.Get<SoundManager>();
    if (!options.isHeadless) {
        container.Get<Audio>().Open();
        container.Get<DesktopNotices>().Connect();
        container.Get<GamePads>().Open();
        Listen<&Game::ComeToFront>(container.Get<DesktopNotices>().OnOpened);
        container.Get<AnrCatcher>().EnableAnrWatchDog();
    }
    container.Get<ConcentratedDevelopment>().IsWatched = !options.isHeadless && !options.isBot && options.level.IsUnknown();
    scenes = &container.Get<Scenes>();
    application = &container.Get<ApplicationDisabler>();
    Listen<&Game::OnCleanMemory>(container.Get<UnusedResourcesCleaner>().OnCleanMemory);
    Listen<&Game::Quit>(container.Get<Input>().OnQuit);
}

Game::~Game() {
    application->Quit();
    // Quitting takes frames, so they go on here with no time passing; the short sleep keeps the
    // wait from using up a processor core. Tasks are stopped only afterwards and can run as long
    // as the quitting lasts.
    while (!application->HasQuit()) {
        Frame(0);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    Tasks::StopAll();
    if (throwAwayFolder.empty()) return;
    Background::WaitForAll();   // a late data file would make the folder again
    std::error_code ignored;
    fs::remove_all(throwAwayFolder, ignored);
}

int Game::Play() {
    Task<Ref<Node>> first = scenes->Load(firstScene, true);
    while (!first.IsDone()) Frame(0);
    if (!scenes->Current()) throw std::runtime_error("The game can't begin: its first scene is damaged");
    if (!options.level.IsUnknown()) container.Get<LevelJump>().Play(options.level);
    if (options.isBot) bot = std::make_unique<BotRun>(options.levels, float(options.reaction));
    if (!options.isHeadless) {
        PlayInWindow();
        return 0;
    }
    // The left side runs first, so errors logged during the play are counted when the right side
    // is read.
    return PlayHeadless() && errors.count == 0 ? 0 : 1;
}

void Game::PlayInWindow() {
    Log::Info("[GraphicsDevice] {0}", screen->GraphicsDevice());
    for (double last = DeviceSeconds(); !application->HasQuit();) {
        // If the last frame began 0.010 seconds ago, 0.0062 are slept. If the driver has waited
        // for a display of 60 Hz, about 0.0167 have passed, the rest is negative and nothing is
        // added.
        const double rest = last + shortestFrame - DeviceSeconds();   // not every driver waits for the display
        if (rest > 0) std::this_thread::sleep_for(std::chrono::duration<double>(rest));
        // Measured after the sleep, so the step contains it. The clock counts the machine's sleep
        // too: after an hour of it the next frame is given about 3600 seconds.
        double now = DeviceSeconds();
        Frame(now - last);
        last = now;
        screen->Draw(scenes->Stage());
    }
}

bool Game::PlayHeadless() {
    auto tap = options.taps.begin();
    for (double end = Clock::RealNow() + options.seconds;
         Clock::RealNow() < end && !application->HasQuit() && !isToldToEnd && !(bot && bot->IsOver());) {
        // Work begun in one frame is finished before the next, so its result does not arrive at a
        // frame that depends on the machine's speed. Twenty seconds of game time are about 1200
        // such frames.
        Background::WaitForAll();
        Frame(headlessFrame);
        // At most one button is pressed in a frame. One that can't be pressed yet is tried again
        // in the next, and those behind it wait.
        if (tap != options.taps.end() && TapByName(scenes->Stage(), *tap)) ++tap;
    }
    const bool isSaved = SaveScreenshot();   // to find out what could be pressed scrolls lists
    if (tap == options.taps.end()) return isSaved;
    Log::Error("The button {0} could not be pressed within {1} seconds; these could: {2}{3}", *tap, options.seconds,
               ButtonsToTap(scenes->Stage()), ScreenLock::IsAny() ? ", in a lesson" : "");
    return false;
}

bool Game::SaveScreenshot() { return options.screenshot.empty() || screen->SaveScreenshot(scenes->Stage(), options.screenshot); }

void Game::Frame(double realSeconds) {
    Loop::Frame(realSeconds, [this] {
        if (!options.isHeadless) container.Get<Input>().Poll(*screen);
    });
    // An x above 0 means that the picture leaves a margin at the side, so the stage is clipped.
    // The arranging comes after the engine's frame, so that drawing and taps find the nodes where
    // this frame has put them.
    const Rect picture = container.Get<ScreenAspectController>().Watch(screen->CanvasSize());
    scenes->Stage().box.isMask = picture.x > 0;
    Layout::Arrange(scenes->Stage(), picture);
}

void Game::OnCleanMemory() { screen->ForgetUnseen(); }
void Game::ComeToFront() { screen->ComeToFront(); }
void Game::Quit() { application->Quit(); }

}
