/*
 * Shows the event to the player: a bar for the road of presents, a first lesson, windows for
 * beginning and end, a widget around levels, reminders, and reports. The bar compares the score
 * with the one last shown; when they differ or a present waits, Play fills it, gives out presents
 * pack by pack and saves what was shown. Lesson and farewell tell by IsWanted whether they come,
 * from saved flags that their Show sets, so that neither is repeated within one event. These flags
 * and the shown score live in the event's saved state, and StateChangedEvent is fired after each
 * of them is written.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "core/events/StateEvents.h"
#include "core/time/Ticker.h"
#include "engine/animator/Animator.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "events/fireworks/July4Event.h"
#include "messages/July4GameEventState.h"
#include "messages/July4PersonalRewards.h"
#include "messages/July4ProfileData.h"
#include "messages/July4TutorsData.h"
#include "meta/lessons/Lesson.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "meta/rewards/RewardedMilestonesProgressBarView.h"
#include "meta/schedule/EventNotificationScheduler.h"
#include "meta/schedule/EventReports.h"
#include "meta/schedule/LiveEventActivities.h"
#include "state/wallet/WalletEventsHelper.h"
#include "ui/activities/ShowNewsOf.h"
#include "ui/external/ExternalWidgets.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/lobby/PlayButtonWidget.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/widgets/ToastNotifications.h"
#include "ui/windows/AgreeWindowBase.h"
#include "ui/windows/WindowClass.h"

namespace velmora {
namespace {

// The road of presents

/// A pack of presents over the hotel's lobby. Fireworks from won levels fill it, and each present that they reach opens with a bang.
class July4RewardedMilestonesProgressBarView : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(bar, count, timer, bursts)); }
    /// Something has come since the player last looked.
    bool HasNews() const { return event.IsActive() && (ScoreOnRoad() != LastShownScore() || event.HasAvailableRewards()); }

    Task<> Play() {
        // A wait may last until another event has begun; the loop goes on only for the one it
        // started with.
        const std::string id = event.EventId();
        int gained = ScoreOnRoad() - LastShownScore();
        for (int shownPack = -1; IsRunning() && event.EventId() == id;) {
            const July4Event::Stretch pack = Show();
            // Goes on as long as a finished pack gives way to the next. With 175 fireworks and a
            // first pack up to 120, the first round fills to 120 and gives its presents, the
            // second fills a longer next pack to 175, and the third meets the same pack and stops.
            // No pack begins at -1, so the first round is always played.
            if (std::exchange(shownPack, pack.firstMark) == pack.firstMark) break;
            const int score = std::min(event.Score(), pack.to);
            // The gain goes with the first bar and zero with later ones, so it is told once.
            // Milestones count from the start of the pack: milestone 2 of a pack that begins at
            // mark 5 is mark 7.
            co_await bar->ShowProgressChange(
                PlaceOf(score, pack), [this, pack](int milestone) { return Give(pack.firstMark + milestone); }, std::exchange(gained, 0));
            // Written after the wait, so if the show is broken off, the new score still counts as
            // news next time.
            LastShownScore() = score;
            StateChangedEvent::Fire();
        }
    }

private:
    void OnEnable() override {
        timer->CountDown([this] { return event.EventEndTimeSpan(); });
        // An inactive event may have no marks, and Show reads them by index.
        if (event.IsActive()) Show();
    }
    /// Beyond the last present they lead nowhere.
    int ScoreOnRoad() const { return event.Marks().empty() ? 0 : std::min(event.Score(), event.Marks().back().target); }
    // A reference, so that Play can write through it. It is looked up at each call and not kept,
    // because SavedTrack drops the record when a new event begins.
    int& LastShownScore() const { return event.Saved().personalRewards.OrNew().lastShownScore; }

    // The place on this pack's own bar, which begins at pack.from and not at zero.
    float PlaceOf(int score, const July4Event::Stretch& pack) const {
        std::vector<int> targets;
        for (int mark = pack.firstMark; mark <= pack.lastMark; ++mark) targets.push_back(event.Marks()[mark].target);
        return StepsAlong(targets, pack.from, score);
    }

    /// As the player saw it last; but before a present that he has not got.
    July4Event::Stretch Show() {
        const July4Event::Stretch pack = event.ShownPack();
        // The score last shown may lie outside this pack: 175 on a pack from 0 to 120 is taken as
        // 120. The clamp needs from to be no greater than to, which rising thresholds give.
        int seen = std::clamp(LastShownScore(), pack.from, pack.to);
        std::vector<RewardMilestone> presents;
        for (int mark = pack.firstMark; mark <= pack.lastMark; ++mark) {
            const TrackMark& present = event.Marks()[mark];
            // Puts the bar one short of the first present still to be taken, so that Play fills
            // past it and gives it out. With one waiting at 50 the bar starts from 49, even if 120
            // was seen before.
            if (event.IsAvailableToReceive(mark)) seen = std::min(seen, present.target - 1);
            // The main present has its own tooltip until it is received, and the ordinary one
            // after that.
            const bool isMain = mark == event.MainReward() && !event.IsReceived(mark);
            presents.push_back({PlaceOf(present.target, pack),
                                event.IsReceived(mark),
                                isMain ? "July4/MainReward/Tooltip" : "July4/Present/Tooltip",
                                {{"COUNT", present.target}},
                                event.RewardOf(mark)});
        }
        bar->RefreshView(std::move(presents), PlaceOf(pack.to, pack), PlaceOf(seen, pack));
        // The text tells the whole score, while the bar ends with its pack.
        count->SetText(Format("{0}", event.Score()));
        return pack;
    }

    Task<> Give(int mark) {
        bursts->Get<Animator>()->SetTrigger("Burst");
        // The callback holds the event and its id but not this view, so it doesn't need the bar to
        // exist when it is called.
        co_await awards.GivingOutAwardAsync(event.Present(event.RewardOf(mark)), [&event = event, mark, id = event.EventId()] {
            // By now another event may have begun, or the present may have been received in
            // another way. Then nothing is booked, so a mark is not received twice.
            if (event.EventId() == id && event.IsAvailableToReceive(mark)) event.Receive(mark);
        });
        // Asked after the wait, when the present has been booked; before it the last mark would
        // still count as open.
        if (event.IsActive() && event.IsReceived(int(event.Marks().size()) - 1)) toasts.Invoke("July4/Complete", {}, 4);
    }

    Ref<RewardedMilestonesProgressBarView> bar;
    Ref<Text> count;
    Ref<PrettyTimer> timer;
    Ref<Node> bursts;
    July4Event& event = Inject();
    GivingOutAwardsController& awards = Inject();
    ToastNotificationsModel& toasts = Inject();
};

struct July4ShowRoad : ShowNewsOf<July4RewardedMilestonesProgressBarView> {};

// Who comes for the first time in an event

/// Shows the road, and then the button that leads along it.
struct July4StartingTutorPartTwo : LobbyStep {
    // The time is asked for as well, because an event that is over stays active while presents
    // wait, and then a lesson about playing comes too late.
    bool IsWanted() const override {
        return event->IsActive() && !event->IsTimeOver() && !event->Saved().tutors.OrNew().wasStartingTutorShown;
    }
    Task<> Show() override {
        Lesson lesson("july4_starting_tutor");
        // When the first step isn't carried through, the flag stays unset and the lesson is still
        // wanted.
        if (!co_await lesson.Step({.says = "July4/RewardedProgressBar/Tutorial", .at = {"LobbyProgressBar"}, .tap = LessonTap::Anywhere}))
            co_return;
        // Saved before the second step, so leaving at the play button doesn't bring the lesson
        // back.
        event->Saved().tutors.OrNew().wasStartingTutorShown = true;
        StateChangedEvent::Fire();
        co_await lesson.Step({.at = {lobby->PlayButtonWidget()->node->FindNode("playButton")}, .isLast = true});
    }
    SceneSingleton<MainMenuController> lobby;
    Lazy<July4Event> event = Inject();
};

// Beginning and end

/// Aunt Sizzle invites.
class July4EventStartWindow : public AgreeWindowBase {
    void Describe(Fields& f) override {
        AgreeWindowBase::Describe(f);
        f(FIELDS(timer));
    }
    void OnEnable() override {
        AgreeWindowBase::OnEnable();
        timer->CountDown([this] { return hotel.event.EventEndTimeSpan(); });
    }
    void OnAgreeButtonClick() override {
        AgreeWindowBase::OnAgreeButtonClick();
        hotel.Enter();
    }
    Ref<PrettyTimer> timer;
    July4Hotel& hotel = Inject();
};
struct July4EndWindow : AgreeWindowBase {};
/// How one gets fireworks, and keeps them.
struct July4RulesWindow : WindowController {};
const WindowClass<July4EventStartWindow> startWindow;
const WindowClass<July4EndWindow> endWindow;
const WindowClass<July4RulesWindow> rulesWindow;

struct July4StartActivity : ActivityOf<July4Event, AnnounceWindowActivity, July4EventStartWindow> {};

/// Says good night to who was there, once he has all his presents.
struct July4EndActivity : LobbyStep {
    bool IsWanted() const override {
        return hotel->event.IsInitialized() && hotel->Phase() == GameEventPhase::Finish && hotel->WasVisited() &&
               !hotel->event.IsActive() && !Moments().wasEventFinished;
    }
    Task<> Show() override {
        // Marked before the window opens, so the farewell isn't repeated if the game is closed
        // while it is shown.
        Moments().wasEventFinished = true;
        StateChangedEvent::Fire();
        return windows.ShowWindowCoroutine<July4EndWindow>("lobby");
    }
    // The id comes from the hotel's dates for reading and writing alike, so IsWanted asks about
    // the same record that Show marks.
    July4GameEventState& Moments() const { return event->SavedMoments(hotel->Dates().eventId); }
    Lazy<July4Hotel> hotel = Inject();
    Lazy<July4Event> event = Inject();
};

// Around a level

struct July4ExternalWidget : Object, IExternalWidget {
    std::string_view WidgetType() const override { return "July4"; }
    bool CheckCanBeShowed(WidgetPlace place) override {
        // A level that has earned no fireworks shows no widget, as "+0" would tell the player
        // nothing.
        return (place == WidgetPlace::WinWindow || place == WidgetPlace::RetryLevelWindow) && hotel.IsPlayed() &&
               level.Earned(ObjectiveType::Fireworks) > 0;
    }
    std::string GetTemplate(WidgetPlace place) override {
        // CheckCanBeShowed admits two places, so what is not the win window here is the retry
        // window.
        return place == WidgetPlace::WinWindow ? "widgets/fireworks/Won" : "widgets/fireworks/Lost";
    }
    July4Hotel& hotel = Inject();
    LevelInPlay& level = Inject();
};

/// How many fireworks the level has brought, or would have.
class July4LevelFireworks : public ExternalWidgetView {
    void Describe(Fields& f) override { f(FIELDS(count)); }
    void OnEnable() override { count->SetText(Format("+{0}", level.Earned(ObjectiveType::Fireworks))); }
    Ref<Text> count;
    LevelInPlay& level = Inject();
};

// Reminders and reports

struct July4NotificationScheduler : EventNotificationScheduler {
    explicit July4NotificationScheduler(July4Event& event = Inject())
        : EventNotificationScheduler(event, {.startPushId = "July4_START", .endPushId = "July4_END"}) {}
    void AddCustomNotifications(const LiveopsConfigData& event, std::vector<NotificationTimeData>& out) override {
        // For a start on 3 July at 0:00 these two fall on 2 July at 0:00 and 3 July at 12:00,
        // before GetNotSilentTime has its say.
        AddNotification("July4_ANOUNCE", GetNotSilentTime(event.StartDateTimeUtc() - TimeSpan::FromDays(1)), out);
        AddNotification("July4_DAILY", GetNotSilentTime(event.StartDateTimeUtc() + TimeSpan::FromHours(12)), out);
    }
};

class July4Analytics : public EventReports {
public:
    // End and marks are heard from the event, but fireworks from their wallet, so that those paid
    // as rewards are reported like those from levels.
    explicit July4Analytics(July4Event& event = Inject(), July4WalletController& fireworks = Inject())
        : EventReports(event, "july_fourth"), event(event) {
        Listen<&July4Analytics::OnTimeOver>(event.OnTimeOver);
        Listen<&July4Analytics::OnMark>(event.OnRewardStatusChanged);
        Listen<&July4Analytics::OnFireworks>(fireworks.OnInventoryItemChanged);
    }

private:
    // The main reward alone decides between win and lose; other presents, taken or missed, don't
    // matter.
    Result Ended() const override { return {event.Score(), event.IsMainRewardReceived() ? "win" : "lose"}; }
    void OnTimeOver() { OnEventEnded(); }   // it is reported once more when all is paid
    void OnMark(int mark) {
        // A change that leaves the mark unreceived is reported and its receipt is not, so a
        // milestone isn't counted again when its present is taken.
        if (!event.IsReceived(mark)) analytics.SendEvent("event_milestone", {{"type", type}, {"milestone_id", std::to_string(mark)}});
    }
    void OnFireworks(const ItemCountDiff& change) {
        helper.SendCurrencyFlowAnalyticsEvent("fireworks", change.diff, change.newCount, change.flowMessage);
    }
    July4Event& event;
    WalletEventsHelper& helper = Inject();
};

const Installer installer("July4LobbyInstaller", [](Container& c) {
    LobbySteps<July4ShowRoad, July4StartingTutorPartTwo, July4StartActivity, July4EndActivity>::Bind(c);
    c.Single<July4ExternalWidget>().As<IExternalWidget>();
    c.Single<July4NotificationScheduler>().As<IExternalNotificationScheduler>();
    c.Single<July4Analytics>();
    // The reports listen from their constructor on, so fireworks paid before they are made would
    // go unreported.
    AtStart<July4Analytics, July4WalletController, July4Lives>(c);
    ComponentTypes::Add<July4RewardedMilestonesProgressBarView, July4LevelFireworks>();
});

}
}
