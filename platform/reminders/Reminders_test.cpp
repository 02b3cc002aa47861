/*
 * Runs the whole game at a set time against a small notification desktop that lives in the same
 * thread, and checks which reminders are planned, shown and opened. The desktop listens on a
 * socket in the test's folder and answers the D-Bus calls itself, with no bus daemon between. The
 * fixture sets the clock, connects the game and lets both sides talk before a test begins. After
 * that time moves only when a test moves it, and nothing crosses the socket until the two are made
 * to talk again.
 */
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/DesktopNotices.h"
#include "engine/asset/Texts.h"
#include "engine/draw/Screen.h"
#include "engine/file/Preferences.h"
#include "engine/ui/Pointer.h"
#include "messages/NotificationsState.h"
#include "platform/reminders/NotificationController.h"
#include "platform/reminders/NotificationScheduler.h"
#include "state/GameState.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/LivesController.h"
#include "tests/StartedGame.h"
#include "ui/windows/WindowManager.h"
#include <set>
#include <sys/socket.h>
#include <sys/un.h>
#include <systemd/sd-bus.h>
#include <unistd.h>

namespace velmora {

class NotificationsPermissionWindow;
class SettingsWindow;

namespace {

/// A desktop that writes down what it is told to show. It is the whole bus, with nobody else on it.
class Desktop {
public:
    // Without SOCK_NONBLOCK the accept in Welcome would wait for a guest that the same thread has
    // yet to send.
    explicit Desktop(const std::string& folder) : listener(socket(AF_UNIX, SOCK_STREAM | SOCK_NONBLOCK, 0)) {
        // The rest of the address is zero and the copy leaves out the last byte, so the path ends
        // in a zero even when it is cut.
        sockaddr_un address{.sun_family = AF_UNIX};
        const std::string path = folder + "/bus";
        path.copy(address.sun_path, sizeof(address.sun_path) - 1);
        EXPECT_EQ(bind(listener, reinterpret_cast<sockaddr*>(&address), sizeof(address)), 0) << path;
        listen(listener, 1);
        // D-Bus clients find their session bus by this variable, so it has to be set before the
        // game connects.
        setenv("DBUS_SESSION_BUS_ADDRESS", ("unix:path=" + path).c_str(), 1);
    }
    // The bus is still null when nobody has connected; sd_bus_close_unref takes that.
    ~Desktop() {
        sd_bus_close_unref(bus);
        close(listener);
        unsetenv("DBUS_SESSION_BUS_ADDRESS");
    }
    /// Until both sides have heard each other.
    void Talk(DesktopNotices& game) {
        // Neither side may wait for the other, as both run in this thread. Each round lets the
        // game move a step and then answers what has arrived; the fixed number of rounds ends the
        // talk even when one side stays silent.
        for (int round = 0; round < 40; ++round) {
            game.Tick();
            if (!bus) Welcome();
            while (bus && sd_bus_process(bus, nullptr) > 0) {}
        }
    }
    // Clicks the notice shown last, whose number is still in count. It needs the connection that
    // Talk has made, and the game hears of the click only in the next Talk.
    void Press() {
        sd_bus_message* signal = nullptr;
        sd_bus_message_new_signal(bus, &signal, "/org/freedesktop/Notifications", service, "ActionInvoked");
        sd_bus_message_append(signal, "us", count, "default");
        // A daemon would stamp the sender on the signal. Here nobody does, so it is written by
        // hand.
        sd_bus_message_set_sender(signal, service);
        EXPECT_GE(sd_bus_send(bus, signal, nullptr), 0);
        sd_bus_message_unref(signal);
    }
    // Empties the list as well, so each check sees only what was shown since the one before.
    std::string Take() { return std::exchange(shown, ""); }

private:
    void Welcome() {
        const int guest = accept4(listener, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
        // Nobody has knocked yet: bus stays null, and the next round of Talk tries again.
        if (guest < 0) return;
        sd_bus_new(&bus);
        sd_bus_set_fd(bus, guest, guest);
        // The server's side of the D-Bus handshake has to present an id; a fixed one will do for a
        // bus of one test.
        sd_bus_set_server(bus, 1, sd_id128_t{.qwords = {1, 2}});
        EXPECT_GE(sd_bus_start(bus), 0);
        // A client greets the bus itself before it speaks to any service, so this desktop has to
        // play the daemon's object, too.
        sd_bus_add_object_vtable(bus, nullptr, "/org/freedesktop/DBus", "org.freedesktop.DBus", ofTheBus, this);
        sd_bus_add_object_vtable(bus, nullptr, "/org/freedesktop/Notifications", service, ofTheDesktop, this);
    }
    static int Hello(sd_bus_message* call, void*, sd_bus_error*) { return sd_bus_reply_method_return(call, "s", ":1.1"); }
    // Rules for signals are accepted and forgotten: there is only one line, and each signal goes
    // down it.
    static int AddMatch(sd_bus_message* call, void*, sd_bus_error*) { return sd_bus_reply_method_return(call, ""); }
    static int Capabilities(sd_bus_message* call, void*, sd_bus_error*) {
        // For an array sd-bus wants the number of elements first, then the elements: here 2
        // strings.
        return sd_bus_reply_method_return(call, "as", 2, "body", "body-markup");
    }
    static int Notify(sd_bus_message* call, void* self, sd_bus_error*) {
        Desktop& desktop = *static_cast<Desktop*>(self);
        const char *sender, *icon, *title, *text;
        std::uint32_t replaced;
        // Reads the first five of the eight arguments that the method takes, up to the text;
        // actions, hints and timeout stay unread. The pointers lead into the message, so the text
        // is put into shown before the call ends.
        sd_bus_message_read(call, "susss", &sender, &replaced, &icon, &title, &text);
        desktop.shown += Format("{0}|{1}\n", title, text);
        // Numbers begin at 1, as 0 is no valid id for a notification.
        return sd_bus_reply_method_return(call, "u", ++desktop.count);
    }
    static constexpr const char* service = "org.freedesktop.Notifications";
    static const sd_bus_vtable ofTheBus[], ofTheDesktop[];

    const int listener;
    sd_bus* bus = nullptr;
    std::uint32_t count = 0;
    std::string shown;
};

// The type strings have to match what the handlers read and reply. Without the UNPRIVILEGED flag
// sd-bus would check the caller's privileges before it lets him in.
const sd_bus_vtable Desktop::ofTheBus[] = {
    SD_BUS_VTABLE_START(0), SD_BUS_METHOD("Hello", "", "s", &Desktop::Hello, SD_BUS_VTABLE_UNPRIVILEGED),
    SD_BUS_METHOD("AddMatch", "s", "", &Desktop::AddMatch, SD_BUS_VTABLE_UNPRIVILEGED), SD_BUS_VTABLE_END};
const sd_bus_vtable Desktop::ofTheDesktop[] = {
    SD_BUS_VTABLE_START(0), SD_BUS_METHOD("GetCapabilities", "", "as", &Desktop::Capabilities, SD_BUS_VTABLE_UNPRIVILEGED),
    SD_BUS_METHOD("Notify", "susssasa{sv}i", "u", &Desktop::Notify, SD_BUS_VTABLE_UNPRIVILEGED), SD_BUS_VTABLE_END};

/// A player at noon who lets the game remind him.
struct Reminders : StartedGame, Object {
    // The members are there before this body runs, so the desktop already listens when Connect is
    // called. The clock is set first, that nothing here sees the real time.
    Reminders() {
        Clock::SetUtcNow(DateTime(2026, 3, 10, 12).ToUtc());
        notices.Connect();
        desktop.Talk(notices);
        CloseCalendar();
        Listen<&Reminders::OnOpened>(notices.OnOpened);
    }
    // Some tests end with the player away; he is brought back before the base class takes the game
    // down.
    ~Reminders() override { game.Get<GameState>().OnAppFocus(true); }
    // Jumps in one go, then gives the game a few frames to notice and the desktop a chance to hear
    // of it. Negative minutes set the clock back.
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
    // Stands before notices, so that the bus address is set before DesktopNotices is asked for
    // here.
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
    // One minute more than the timer shows, so that the life is surely back.
    Pass(lives.LiveTimer().TotalMinutes() + 1);
    EXPECT_EQ(desktop.Take(), "") << "he sees it in the game";

    game.Get<Texts>().SetLanguage("German");
    Frames(4);
    // From here on he is away, and the same wait that was silent before has to show a notice, now
    // in the language just chosen.
    game.Get<GameState>().OnAppFocus(false);
    Pass(lives.LiveTimer().TotalMinutes() + 1);
    EXPECT_EQ(desktop.Take(), "Ein Leben ist zurück|Deine Gäste fragen nach dir. Zeit für ein Level?\n");
    Pass(60);
    EXPECT_EQ(desktop.Take(), "") << "the next one is nothing new";
    // The click travels back over the bus, and OnOpened gets the id of the reminder, not the
    // number of the notice.
    desktop.Press();
    desktop.Talk(notices);
    EXPECT_EQ(opened, "LivesRestore");
}

TEST_F(Reminders, KeepToAClockThatWasSetBack) {
    reminders.SetPushEnabled(true);
    lives.DropLive();
    Frames(4);
    // From noon on the 10th to noon on the 9th. The wait below is only what the timer then shows
    // plus a minute, so a reminder still bound to the old date would come a day late and fail the
    // test.
    Pass(-24 * 60);
    game.Get<GameState>().OnAppFocus(false);
    Pass(lives.LiveTimer().TotalMinutes() + 1);
    EXPECT_EQ(desktop.Take(), "A life is back|Your guests are asking for you. Time for another level?\n");
}

TEST_F(Reminders, AreFewAndLetHimSleep) {
    // Plans from each hour of a day, ten minutes before the next one. A life is dropped each time,
    // so there is a reason to remind him whatever the hour.
    for (int hour = 0; hour < 24; ++hour) {
        Clock::SetUtcNow(DateTime(2026, 12, 20, hour, 50).ToUtc());
        Frames(0.05);
        lives.DropLive();
        std::map<DateTime, int> days;
        std::set<std::string> ids;
        for (const ScheduledNotificationData& each : scheduler.ScheduleNotifications()) {
            const DateTime time = each.time.ToLocal();
            // 9:00 and 21:59 are allowed, 8:59 and 22:00 are not, all in the player's local time.
            EXPECT_TRUE(time.Hour() >= 9 && time.Hour() < 22) << each.id << " at " << time.ToText();
            EXPECT_TRUE(ids.insert(each.id).second) << each.id;
            // Counts before it compares: the fourth reminder on one date makes 4 and fails.
            EXPECT_LE(++days[time.Date()], 3) << each.id;
        }
        EXPECT_TRUE(ids.contains("LivesRestore"));
    }
}

TEST_F(Reminders, TellThatAnEventEndsAndThatItIsOver) {
    game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 3});
    HolidaysManager& holidays = game.Get<HolidaysManager>();
    auto goTo = [&](DateTime date) {
        // The date is taken as UTC as it stands, which fits the end computed from UtcNow below.
        Clock::SetUtcNow(date);
        EventManager::Fire(State_AppFocus{true});
        Frames(0.2);
    };
    goTo(DateTime(2026, 12, 14, 12));
    // The end comes from the game itself, so the test holds no date of its own for it.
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
    // Switching off has removed the list. It is put back by hand to play a start that finds
    // reminders from the time before.
    device.SetText("PendingNotifications", left);

    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromHours(5));
    // A second container stands for the next start: its platform reads the same preferences, five
    // hours later, when the life's reminder is due.
    Container next;
    (*Named<void (*)(Container&)>::Find("NotificationsPlatformFactory"))(next);
    INotificationsPlatform& platform = next.Get<INotificationsPlatform>();
    Listen<&Reminders::OnOpened>(platform.NotificationReceiveEvent);
    platform.Deliver();
    EXPECT_EQ(opened, "LivesRestore");
    // What fell due before the start goes to the listener only; the desktop shows nothing.
    EXPECT_EQ(desktop.Take(), "");
}

TEST_F(Reminders, AreAskedForOnce) {
    EXPECT_FALSE(reminders.IsPermissionRequired());
    game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 0, 5});
    ASSERT_TRUE(reminders.IsPermissionRequired());
    WindowManager& windows = game.Get<WindowManager>();
    Screen screen{false, 1280, 720};
    auto shoot = [&](const std::string& name) {
        // Pictures are saved only where SHOTS names a folder; otherwise this does nothing.
        if (const char* shots = std::getenv("SHOTS")) screen.SaveScreenshot(scenes.Stage(), std::string(shots) + "/" + name + ".png");
    };
    // Gives the window up to 30 rounds to appear and stops as soon as it does.
    for (int second = 0; second < 30 && !windows.IsWindowOpenedAndShown<NotificationsPermissionWindow>(); ++second) Frames(1);
    ASSERT_TRUE(windows.IsWindowOpened<NotificationsPermissionWindow>());
    shoot("question");
    // Having been shown is enough: the question counts as asked before he answers it.
    EXPECT_FALSE(reminders.IsPermissionRequired());
    EXPECT_TRUE(TapByName(scenes.Stage(), "confirmButton"));
    Frames(1);
    EXPECT_TRUE(reminders.IsOn());
    windows.ShowWindow(windowType<SettingsWindow>);
    Frames(1);
    shoot("settings");
    EXPECT_TRUE(TapByName(scenes.Stage(), "notificationButton"));
    EXPECT_FALSE(reminders.IsOn());
}

TEST_F(Reminders, AreAskedForAgainWhereTheSaveIsOlder) {
    game.Get<IStateProvider>().State().notifications.OrNew().version = 0;
    // The first load with version 0 asks, the second one must not, although nobody has answered in
    // between.
    for (const bool isRequired : {true, false}) {
        reminders.PostLoad();
        EXPECT_EQ(reminders.IsPermissionRequired(), isRequired);
    }
    game.Get<IStateProvider>().State().notifications->version = 0;
    reminders.PostLoad();
    reminders.SetDeviceNotificationsEnabled(false);
    EXPECT_FALSE(reminders.IsPermissionRequired()) << "he has said no";
}

}
