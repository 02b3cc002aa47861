#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/DesktopNotices.h"
#include "engine/draw/Screen.h"
#include "engine/file/Preferences.h"
#include "engine/ui/Pointer.h"
#include "platform/reminders/NotificationController.h"
#include "platform/reminders/NotificationScheduler.h"
#include "state/GameState.h"
#include "state/progress/IProgressControllerFacade.h"
#include "state/wallet/LivesController.h"
#include "tests/StartedGame.h"
#include "ui/windows/WindowManager.h"
#include <csignal>
#include <set>
#include <spawn.h>
#include <sys/wait.h>
#include <systemd/sd-bus.h>
#include <thread>

namespace velmora {

namespace {

/// A bus of the test's own, with a desktop on it that writes down what it is told to show.
class Desktop {
public:
    explicit Desktop(const std::string& folder) {
        const std::string socket = "unix:path=" + folder + "/bus";
        std::string program = "dbus-daemon", session = "--session", noFork = "--nofork", address = "--address=" + socket;
        char* const words[] = {program.data(), session.data(), noFork.data(), address.data(), nullptr};
        EXPECT_EQ(posix_spawnp(&daemon, words[0], nullptr, nullptr, words, environ), 0);
        setenv("DBUS_SESSION_BUS_ADDRESS", socket.c_str(), 1);
        for (int attempt = 0; attempt < 500 && sd_bus_open_user(&bus) < 0; ++attempt) Rest();
        sd_bus_add_object_vtable(bus, nullptr, "/org/freedesktop/Notifications", service, table, this);
        EXPECT_GE(sd_bus_request_name(bus, service, 0), 0);
    }
    ~Desktop() {
        sd_bus_close_unref(bus);
        kill(daemon, SIGTERM);
        waitpid(daemon, nullptr, 0);
        unsetenv("DBUS_SESSION_BUS_ADDRESS");
    }
    /// Until both sides have heard each other.
    void Talk(DesktopNotices& game) {
        for (int round = 0; round < 40; ++round) {
            game.Tick();
            while (sd_bus_process(bus, nullptr) > 0) {}
            Rest();
        }
    }
    void Press() {
        sd_bus_emit_signal(bus, "/org/freedesktop/Notifications", service, "ActionInvoked", "us", count, "default");
    }
    std::string Take() { return std::exchange(shown, ""); }

private:
    static void Rest() { std::this_thread::sleep_for(std::chrono::milliseconds(1)); }
    static int Capabilities(sd_bus_message* call, void*, sd_bus_error*) {
        return sd_bus_reply_method_return(call, "as", 2, "body", "body-markup");
    }
    static int Notify(sd_bus_message* call, void* self, sd_bus_error*) {
        Desktop& desktop = *static_cast<Desktop*>(self);
        const char *sender, *icon, *title, *text;
        std::uint32_t replaced;
        sd_bus_message_read(call, "susss", &sender, &replaced, &icon, &title, &text);
        desktop.shown += Format("{0}|{1}\n", title, text);
        return sd_bus_reply_method_return(call, "u", ++desktop.count);
    }
    static constexpr const char* service = "org.freedesktop.Notifications";
    static const sd_bus_vtable table[];

    pid_t daemon = 0;
    sd_bus* bus = nullptr;
    std::uint32_t count = 0;
    std::string shown;
};

const sd_bus_vtable Desktop::table[] = {SD_BUS_VTABLE_START(0),
                                        SD_BUS_METHOD("GetCapabilities", "", "as", &Desktop::Capabilities, SD_BUS_VTABLE_UNPRIVILEGED),
                                        SD_BUS_METHOD("Notify", "susssasa{sv}i", "u", &Desktop::Notify, SD_BUS_VTABLE_UNPRIVILEGED),
                                        SD_BUS_VTABLE_END};

/// A player at noon who lets the game remind him.
struct Reminders : StartedGame, Object {
    Reminders() {
        Clock::SetUtcNow(DateTime(2026, 3, 10, 12).ToUtc());
        notices.Connect();
        desktop.Talk(notices);
        CloseCalendar();
        Listen<&Reminders::OnOpened>(notices.OnOpened);
    }
    ~Reminders() override { game.Get<GameState>().OnAppFocus(true); }
    void Pass(double minutes) {
        Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromMinutes(minutes));
        Frames(0.1);
        desktop.Talk(notices);
    }
    void OnOpened(const std::string& id) { opened = id; }
    std::string Ids() {
        std::string all;
        for (const ScheduledNotificationData& each : scheduler.ScheduleNotifications()) all += each.id + " ";
        return all;
    }

    std::string opened;
    Desktop desktop{folder / ""};
    DesktopNotices& notices = game.Get<DesktopNotices>();
    NotificationController& reminders = game.Get<NotificationController>();
    NotificationScheduler& scheduler = game.Get<NotificationScheduler>();
    LivesController& lives = game.Get<LivesController>();
};

}

TEST_F(Reminders, TellAnAbsentPlayerOnceThatALifeIsBack) {
    ASSERT_TRUE(reminders.IsSupported());
    reminders.SetPushEnabled(true);
    EXPECT_EQ(Ids().find("LivesRestore"), std::string::npos) << "all lives are there";
    for (int i = 0; i < 3; ++i) lives.DropLive();
    Frames(4);
    Pass(lives.LiveTimer().TotalMinutes() + 1);
    EXPECT_EQ(desktop.Take(), "") << "he sees it in the game";

    Frames(4);
    game.Get<GameState>().OnAppFocus(false);
    Pass(lives.LiveTimer().TotalMinutes() + 1);
    EXPECT_EQ(desktop.Take(), "A life is back|Your guests are asking for you. Time for another level?\n");
    Pass(60);
    EXPECT_EQ(desktop.Take(), "") << "the next one is nothing new";
    desktop.Press();
    desktop.Talk(notices);
    EXPECT_EQ(opened, "LivesRestore");
}

TEST_F(Reminders, AreFewAndLetHimSleep) {
    for (int hour = 0; hour < 24; ++hour) {
        Clock::SetUtcNow(DateTime(2026, 12, 20, hour, 50).ToUtc());
        Frames(0.05);
        lives.DropLive();
        std::map<DateTime, int> days;
        std::set<std::string> ids;
        for (const ScheduledNotificationData& each : scheduler.ScheduleNotifications()) {
            const DateTime time = each.time.ToLocal();
            EXPECT_TRUE(time.Hour() >= 9 && time.Hour() < 22) << each.id << " at " << time.ToText();
            EXPECT_TRUE(ids.insert(each.id).second) << each.id;
            EXPECT_LE(++days[time.Date()], 3) << each.id;
        }
        EXPECT_TRUE(ids.contains("LivesRestore"));
    }
}

TEST_F(Reminders, TellThatAnEventEndsAndThatItIsOver) {
    game.Get<IProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 3});
    HolidaysManager& holidays = game.Get<HolidaysManager>();
    auto goTo = [&](DateTime date) {
        Clock::SetUtcNow(date);
        EventManager::Fire(State_AppFocus{true});
        Frames(0.2);
    };
    goTo(DateTime(2026, 12, 14, 12));
    const DateTime end = Clock::UtcNow() + holidays.EventEndTimeSpan();
    goTo(end - TimeSpan::FromDays(3));
    EXPECT_NE(Ids().find("HolidayEnd"), std::string::npos) << Ids();
    goTo(end + TimeSpan::FromMinutes(1));
    EXPECT_EQ(Ids().find("HolidayEnd"), std::string::npos) << Ids();
}

TEST_F(Reminders, WaitForTheNextStartAndEndWithTheSwitch) {
    reminders.SetPushEnabled(true);
    for (int i = 0; i < 3; ++i) lives.DropLive();
    Frames(4);
    Preferences& device = game.Get<Preferences>();
    const std::string left = device.GetText("PendingNotifications");
    EXPECT_NE(left.find("LivesRestore"), std::string::npos);
    reminders.SetPushEnabled(false);
    EXPECT_FALSE(device.Has("PendingNotifications"));
    device.SetText("PendingNotifications", left);

    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromHours(5));
    Container next;
    (*Named<void (*)(Container&)>::Find("NotificationsPlatformFactory"))(next);
    INotificationsPlatform& platform = next.Get<INotificationsPlatform>();
    Listen<&Reminders::OnOpened>(platform.NotificationReceiveEvent);
    platform.Deliver();
    EXPECT_EQ(opened, "LivesRestore");
    EXPECT_EQ(desktop.Take(), "");
}

TEST_F(Reminders, AreAskedForOnce) {
    EXPECT_FALSE(reminders.IsPermissionRequired());
    game.Get<IProgressControllerFacade>()["Core"]->DebugSetLevel({0, 0, 5});
    ASSERT_TRUE(reminders.IsPermissionRequired());
    WindowManager& windows = game.Get<WindowManager>();
    Screen screen{false, 1280, 720};
    auto shoot = [&](const std::string& name) {
        if (const char* shots = std::getenv("SHOTS")) screen.SaveScreenshot(scenes.Stage(), std::string(shots) + "/" + name + ".png");
    };
    windows.ShowWindow(WindowType::NotificationsPermissionWindow);
    Frames(1);
    shoot("question");
    EXPECT_FALSE(reminders.IsPermissionRequired());
    EXPECT_TRUE(TapByName(scenes.Stage(), "confirmButton"));
    Frames(1);
    EXPECT_TRUE(reminders.IsOn());
    windows.ShowWindow(WindowType::SettingsWindow);
    Frames(1);
    shoot("settings");
    EXPECT_TRUE(TapByName(scenes.Stage(), "notificationButton"));
    EXPECT_FALSE(reminders.IsOn());
}

}
