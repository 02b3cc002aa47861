#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "core/events/FeatureEvents.h"
#include "core/notifications/ExternalNotifications.h"
#include "engine/object/Container.h"
#include "level/streak/WinStreakWidgets.h"
#include "level/streak/WinStreakWindows.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "ui/activities/LobbyStep.h"
#include "ui/widgets/ToastNotifications.h"

namespace velmora {

namespace {

struct WinStreakActivity : LobbyStep {
    WinStreakController& streak = Inject();
};

/// Offers a streak, and then shows its way.
class ShowWinStreakStart : public WinStreakActivity {
    bool IsWanted() const override { return streak.IsStreakStartAvailable(); }
    Task<> Show() override {
        co_await windows.ShowWindowCoroutine<WinStreakStartWindow>("lobby");
        co_await Until([this] { return windows.IsFree(); });   // a present may have come meanwhile
        if (streak.CurrentState() == StreakState::InProgress && !streak.IsLessonShown())
            co_await windows.ShowWindowCoroutine<WinStreakWindow>("start");
    }
};

/// The drink that the last level has brought flies to the tray.
class ShowWinStreak : public WinStreakActivity {
    bool IsWanted() const override {
        return streak.LevelWon && streak.CurrentState() == StreakState::InProgress && tile && tile->IsActive();
    }
    Task<> Show() override {
        streak.LevelWon = false;
        return tile->AddCup();
    }
    SceneSingleton<WinStreakWidget> tile;
};

static constexpr float abovePresent = 0.33f;   // which comes up in the middle

/// Tells how a streak has ended, and hands out what it brings. Who has lost it with a level saw the tray fall there.
class WinStreakEndActivityGenerator : public WinStreakActivity {
protected:
    bool IsWanted() const override { return streak.IsRewardAvailable(); }
    Task<> Show() override {
        const Shared<WinStreakConfig> ended = streak.EndedStreakConfig()->Clone();
        const CashData reward = streak.EndReward();
        if (reward.IsEmpty()) co_return streak.ApplyEndedStreakReward();
        const DataFile<WinStreakContent> look(ended->eventType);
        RewardDisplayingModel present{.CashData = reward, .AnalyticsSource = "win_streak_reward"};
        if (look) present.ChestPicture = streak.CurrentState() == StreakState::Win ? look->chestWindowWinChest : look->chestWindowLoseChest;
        present.ComesByItself = true;
        if (streak.IsEndKnown() || streak.CurrentState() == StreakState::Lose) toasts.Invoke("WinStreak/FromTheRace", {}, 1, abovePresent);
        else co_await windows.ShowWindowCoroutine<WinStreakEndWindow>("lobby", streak.CurrentState(), ended);
        co_await awards.GivingOutAwardAsync(present, [&streak = streak] { streak.ApplyEndedStreakReward(); });
    }

private:
    GivingOutAwardsController& awards = Inject();
    ToastNotificationsModel& toasts = Inject();
};

/// Offers more time. Who wants none is given at once what the streak has brought.
class ShowWinStreakProlong : public WinStreakEndActivityGenerator {
    bool IsWanted() const override { return streak.IsProlongationDue() && streak.WidgetsAvailable(); }
    Task<> Show() override {
        co_await windows.ShowWindowCoroutine<WinStreakProlongWindow>("lobby");
        if (streak.IsRewardAvailable()) co_await WinStreakEndActivityGenerator::Show();
    }
};

/// Reminds the player of a streak that is about to end.
class WinStreakReminder : public Object, public IExternalNotificationScheduler {
public:
    WinStreakReminder() { Listen<WinStreakController_StartEvent, &WinStreakReminder::OnStarted>(); }

private:
    void AddPushNotificationsData(std::vector<NotificationTimeData>& dataListOut) override {
        static const TimeSpan before = TimeSpan::FromMinutes(15);
        const DateTime end = Clock::UtcNow() + streak.StreakTimeLeft();   // by the device's clock, which may be wrong
        if (streak.CurrentState() == StreakState::InProgress && streak.StreakTimeLeft() > before)
            dataListOut.push_back({"WinStreak", end - before, end});
    }
    void OnStarted() { OnNeedUpdate(); }

    WinStreakController& streak = Inject();
};

const LobbySteps<ShowWinStreakStart> start;
const LobbySteps<ShowWinStreak> drink;
const LobbySteps<ShowWinStreakProlong> prolong;
const LobbySteps<WinStreakEndActivityGenerator> end;

const Installer winStreakRewardProxyInstaller("WinStreakRewardProxy", [](Container& c) {
    c.Single<WinStreakExternalWidget>().As<IExternalWidget>();
    c.Single<WinStreakReminder>().As<IExternalNotificationScheduler>();
});
}

}
