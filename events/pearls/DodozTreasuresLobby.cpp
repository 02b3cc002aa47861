/*
 * Joins the event's tournament, presents and hotel models to the lobby, the windows around a
 * level, push notifications and analytics. Views and lobby steps read the models, and keep in the
 * saved event data what the player has already been shown or taught, firing StateChangedEvent
 * after they write there. The installer at the end binds the lobby steps as one list, registers
 * widget, scheduler and analytics, and makes the view classes known. The analytics object works
 * only through the listeners that its constructor sets up.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/Of.h"
#include "core/SceneSingleton.h"
#include "core/events/StateEvents.h"
#include "engine/Format.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "events/pearls/DodozTreasuresWindows.h"
#include "level/tutorial/ShowTutor.h"
#include "level/windows/PlayWindow.h"
#include "messages/DodozTreasuresData.h"
#include "messages/GrandPrixData.h"
#include "messages/LocalTournamentData.h"
#include "meta/lessons/Lesson.h"
#include "meta/lessons/PlayWindowExternalTutorial.h"
#include "meta/levels/LevelInPlay.h"
#include "meta/schedule/EventNotificationScheduler.h"
#include "meta/schedule/EventReports.h"
#include "meta/schedule/LiveEventActivities.h"
#include "state/wallet/WalletEventsHelper.h"
#include "tournaments/local/PersonalRewardsBar.h"
#include "tournaments/local/SmallLeaderboard.h"
#include "ui/activities/ShowNewsOf.h"
#include "ui/external/LevelWidget.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/lobby/PlayButtonWidget.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowManager.h"

namespace velmora {
namespace {

// The lobby of the castle

/// The road of presents, and how long the castle stands.
class DodozTreasuresRewardedMilestonesProgressBarView : public Of<DodozTreasuresPersonalRewardsModel, PersonalRewardsBar> {
    void Describe(Fields& f) override {
        PersonalRewardsBar::Describe(f);
        f(FIELDS(timer));
    }
    void OnEnable() override {
        PersonalRewardsBar::OnEnable();
        // The timer gets a function and not a number, so it can ask the event again for the time
        // left.
        timer->CountDown([this] { return event.EventEndTimeSpan(); });
    }
    /// Of the presents' tournament, also when that is over.
    LastShown<int>& Shown() const override {
        // Rebuilds the mutable member from the save on each call and returns a reference to it. A
        // change made through that reference lasts only if SaveShown runs before the next call of
        // Shown.
        return shown = {event.Saved().personalRewards.OrNew().tournamentId, event.Saved().lastShownScore};
    }
    // Writes back the score alone. The tournament id belongs to the save of the personal rewards
    // and is just read here.
    void SaveShown() override {
        event.Saved().lastShownScore = shown.LastValue;
        StateChangedEvent::Fire();
    }
    mutable LastShown<int> shown;
    Ref<PrettyTimer> timer;
    DodozTreasuresTournamentsModel& event = Inject();
};

struct DodozTreasuresShowRoad : ShowNewsOf<DodozTreasuresRewardedMilestonesProgressBarView> {};

class DodozTreasuresSmallBoard : public TournamentPersonalLeaderboardSmallWindow {
    void OnEnable() override {
        TournamentPersonalLeaderboardSmallWindow::OnEnable();
        // Ties the redraw to the tournament's data, which can change while the board is in view.
        Listen<&DodozTreasuresSmallBoard::Refresh>(event.OnDataUpdated);
    }
    std::vector<Ranking::Row> Rows() const override { return event.Board(); }
    // A saved place means something only in the tournament where it was seen. If the saved id is
    // not the current one, a default SeenPlace comes back, so the place of an earlier tournament
    // is not taken as the start of a climb in this one.
    SeenPlace Seen() const override {
        const DodozTreasuresData& saved = event.Saved();
        return saved.lastShownTournamentId == event.EventId() ? SeenPlace{saved.lastShownPlace, saved.lastShownPoints} : SeenPlace();
    }
    // Id, place and points are written together, because Seen uses the other two only when the id
    // matches.
    void SetSeen(SeenPlace seen) override {
        DodozTreasuresData& saved = event.Saved();
        saved.lastShownTournamentId = event.EventId();
        saved.lastShownPlace = seen.place;
        saved.lastShownPoints = seen.score;
        StateChangedEvent::Fire();
    }
    /// The window shows once how he came from the place that he knows to this one. His points still count up in the lobby.
    void ShowLeaderBoard() override {
        // The old place must be read before SetSeen overwrites it, since the window glides from
        // there. If the save says 12 and the player now stands at 5, the save gets 5 and the
        // window gets 12. The old score is passed back unchanged.
        const SeenPlace seen = Seen();
        SetSeen({PlaceOfMe(event.Board()), seen.score});
        windows.ShowWindow<DodozTreasuresLeaderboardWindow>("dodoz_treasure", seen.place);
    }

    DodozTreasuresTournamentsModel& event = Inject();
    WindowManager& windows = Inject();
};

struct DodozTreasuresAddTableScore : ShowNewsOf<DodozTreasuresSmallBoard> {};

// Lessons

/// The first time in each tournament: where the pearls go, whose portrait waits, and the button that leads there.
class DodozTreasuresTutorPartTwo : public LiveEventActivity {
    LiveEvent& Event() const override { return *event; }
    // The flag is set late in Show, so a lesson that was broken off before that point is due again
    // at the next visit to the open castle.
    bool IsDue() const override { return hotel->IsInside() && hotel->IsOpen() && !event->Saved().wasEventStartingActivityFinished; }
    Task<> Show() override {
        // Builds a step from the last part of its text key: "Hostess_2" becomes
        // "Tutorials/DodozTreasure/Tutorials/Start/Hostess_2".
        const auto says = [](const char* line, TalkerPortrait who, std::vector<LessonPlace> at, LessonTap tap) {
            return LessonStep{
                .says = Format("Tutorials/DodozTreasure/Tutorials/Start/{0}", line), .at = std::move(at), .who = who, .tap = tap};
        };
        Lesson lesson("dodoz_treasures_starting_tutor");
        // A step that comes back false ends the lesson here, before anything has been saved.
        if (!co_await lesson.Step(says("Bellboy_1", TalkerPortrait::Riruzo, {}, LessonTap::Anywhere))) co_return;
        if (!co_await lesson.Step(says("Hostess_2", TalkerPortrait::Elizabeth, {"LobbyProgressBar"}, LessonTap::Anywhere))) co_return;
        // The window has to be opened first, because the next step points at the main prize inside
        // it and names the window's type for that.
        windows.ShowWindow<DodozTreasuresEventWindow>("dodoz_treasure");
        LessonStep prize = says("Hostess_3", TalkerPortrait::Elizabeth, {"PersonalRewardsMainPrize"}, LessonTap::Anywhere);
        prize.window = windowType<DodozTreasuresEventWindow>;
        if (!co_await lesson.Step(std::move(prize))) co_return;
        // The player closes the event window himself, so he may act until no window is in the way.
        // Then the lesson takes control again for its last step.
        lesson.LetPlayerAct(true);
        co_await Until([this] { return windows.IsFree(); });
        lesson.LetPlayerAct(false);
        // Saved before the last step, whose result nobody checks: from here on the lesson counts
        // as given, even if the play button is not tapped.
        event->Saved().wasEventStartingActivityFinished = true;
        StateChangedEvent::Fire();
        // This step wants a tap on the button itself, where the earlier ones take a tap anywhere.
        // The button is looked up only now, in the lobby as it stands after the window has gone.
        LessonStep play =
            says("Bellboy_2", TalkerPortrait::Riruzo, {lobby->PlayButtonWidget()->node->FindNode("playButton")}, LessonTap::OnIt);
        play.stands = TalkerAnchor::Right;
        play.isLast = true;
        co_await lesson.Step(std::move(play));
    }
    SceneSingleton<MainMenuController> lobby;
    Lazy<DodozTreasuresTournamentsModel> event = Inject();
    Lazy<DodozTreasuresHotel> hotel = Inject();
};

/// Before the first evening: pearls are only kept by who wins.
class DodozTreasuresPlayWindowTutor : public PlayWindowExternalTutorialBase {
    // Asks only whether the player is inside and has not had the lesson; unlike the lobby lesson
    // it does not ask whether the castle is open.
    bool CheckCanBeShowed() override { return hotel.IsInside() && !event.Saved().wasPlayLessonGiven; }
    Task<> Play() override {
        Lesson lesson("dodoz_treasures_play_tutor");
        const bool isTold = co_await lesson.Step({.says = "Tutorials/DodozTreasure/Tutorials/Start/Bellboy_3",
                                                  .at = {"DodozTreasuresPearlsPlayWidget"},
                                                  .who = TalkerPortrait::Riruzo,
                                                  .tap = LessonTap::Anywhere,
                                                  .window = windowType<PlayWindow>});
        // Without the flag, CheckCanBeShowed stays true inside the castle, so a lesson that was
        // broken off can come again.
        if (!isTold) co_return;
        event.Saved().wasPlayLessonGiven = true;
        StateChangedEvent::Fire();
        // No step here carries isLast, as the final one of the lobby lesson does, so the lesson is
        // ended by hand.
        lesson.End();
    }
    DodozTreasuresHotel& hotel = Inject();
    DodozTreasuresTournamentsModel& event = Inject();
};

/// What the castle's next level has to teach.
class DodozTreasuresShowTreeTutor : public ShowTutor {
    // The hotel is asked first, so outside the open castle the base's own condition is not even
    // evaluated.
    bool IsWanted() const override { return hotel->IsInside() && hotel->IsOpen() && ShowTutor::IsWanted(); }
    Lazy<DodozTreasuresHotel> hotel = Inject();
};

// Beginning and end

struct DodozTreasuresStartActivity : ActivityOf<DodozTreasuresTournamentsModel, AnnounceWindowActivity, DodozTreasuresEventWindow> {};

/// In the ordinary lobby: pays the prize of the place, and says which one it was.
class OpenDodozTreasuresLobbyActivity : public LobbyStep {
    // A new result waits while the player is still inside the castle or the optional features are
    // not ready; the step is wanted once both are settled.
    bool IsWanted() const override { return optionalFeatures.AreReady() && event->IsResultNew() && !hotel->IsInside(); }
    Task<> Show() override {
        // The order matters. The prize is kept in a variable because ReceiveAllRewards gives it
        // only once, and a second call would bring the window an empty one. Paying and marking the
        // result as shown both come before the window, so neither depends on how or when it is
        // closed.
        const int place = event->CompletedPlace();
        const CashData prize = event->ReceiveAllRewards();
        event->SetResultShown();
        // Places count from 0, so 0 is the winner and a negative number means no place. With place
        // -1 the window opens only for someone who has visited the castle; for others the result
        // is marked as shown without a word.
        if (place >= 0 || hotel->WasVisited()) co_await windows.ShowWindowCoroutine<DodozTreasuresEndWindow>("lobby", place, prize);
    }
    DependenciesOfOptionalFeatures& optionalFeatures = Inject();
    Lazy<DodozTreasuresTournamentsModel> event = Inject();
    Lazy<DodozTreasuresHotel> hotel = Inject();
};

// Around a level

/// Pearls that a won level has brought, or a lost one has taken.
struct DodozTreasuresPearlsWidget : LevelWidget {
    explicit DodozTreasuresPearlsWidget(DodozTreasuresHotel& hotel = Inject(), LevelInPlay& level = Inject())
        : LevelWidget("DodozTreasuresPearls", Rows(hotel, level)) {}
    // Static, because it runs as an argument of the base's constructor, before this object is
    // complete. The rows refer to the hotel and the level without owning them, so both must
    // outlive the widget.
    static std::vector<LevelWidgetRow> Rows(DodozTreasuresHotel& hotel, LevelInPlay& level) {
        // Outside a castle level this answers 0, whatever the level in play has counted.
        const auto earned = [&] { return hotel.IsPlayed() ? level.Earned(ObjectiveType::Pearls) : 0; };
        // The play row answers 1 or 0 for inside or not, and is no count of pearls. The win and
        // retry rows share one function: 30 pearls earned in the level give 30 in either, and the
        // row's place decides whether they are won or lost.
        return {{WidgetPlace::PlayWindow, "pearls/Play", [&hotel] { return int(hotel.IsInside()); }},
                {WidgetPlace::WinWindow, "pearls/Won", earned},
                {WidgetPlace::RetryLevelWindow, "pearls/Lost", earned}};
    }
};

class DodozTreasuresPearlsWinLabel : public ExternalWidgetView {
    void Describe(Fields& f) override { f(FIELDS(count)); }
    // Reads the level's pearls once, when the label appears: 10 are written as "+10".
    void OnEnable() override { count->SetText(Format("+{0}", level.Earned(ObjectiveType::Pearls))); }
    Ref<Text> count;
    LevelInPlay& level = Inject();
};

/// How many the player has, and which place that is.
class DodozTreasuresPearlsPlayLabel : public ExternalWidgetView {
    void Describe(Fields& f) override { f(FIELDS(count, place)); }
    void OnEnable() override {
        // One copy of the board serves all the lines below, so place and number of rows belong
        // together. PlaceOfMe counts from 0 and the text from 1: index 4 on a board of 20 reads as
        // place 5 of 20. While the board is empty the place stays hidden.
        const std::vector<Ranking::Row> board = event.Board();
        count->SetText(Format("{0}", event.Score()));
        place->SetActive(!board.empty());
        place->SetTerm("DodozTreasure/Board/Place", {{"PLACE", PlaceOfMe(board) + 1}, {"COUNT", int(board.size())}});
    }
    Ref<Text> count, place;
    DodozTreasuresTournamentsModel& event = Inject();
};

// Reminders and reports

struct DodozTreasuresNotificationScheduler : EventNotificationScheduler {
    explicit DodozTreasuresNotificationScheduler(DodozTreasuresTournamentsModel& event = Inject())
        : EventNotificationScheduler(
              event, {.startPushId = "DodozTreasureStart", .endPushId = "DodozTreasureEnd", .beforeEndOffsetInHours = 12}) {}
    /// Four mornings at most, none in the last hour.
    void AddCustomNotifications(const LiveopsConfigData& event, std::vector<NotificationTimeData>& out) override {
        // A day before the start, then passed through GetNotSilentTime like the other times here.
        AddNotification("DodozTreasureAnnounce", GetNotSilentTime(event.StartDateTimeUtc() - TimeSpan::FromDays(1)), out);
        const DateTime last = GetNotSilentTime(event.EndDateTimeUtc()) - TimeSpan::FromHours(1);
        for (int day = 1; day <= 4; ++day) {
            // Nine o'clock UTC, counted from midnight of the starting day, before GetNotSilentTime
            // has its say. A start on 10 May at 12:00 gives 11, 12, 13 and 14 May at 9:00. The
            // starting day itself gets no reminder, since day begins at 1.
            const DateTime morning = GetNotSilentTime(event.StartDateTimeUtc().Date() + TimeSpan::FromHours(24 * day + 9));
            if (morning <= last) AddNotification("DodozTreasureRemind", morning, out);
        }
    }
};

class DodozTreasuresAnalyticsController : public EventReports {
public:
    // The wallet controller is needed only to listen to its changes, so it is not kept. The event
    // is kept here as well as given to the base, because the reports below need its own type.
    explicit DodozTreasuresAnalyticsController(DodozTreasuresTournamentsModel& event = Inject(),
                                               DodozTreasuresPersonalRewardsModel& presents = Inject(),
                                               DodozTreasuresWalletController& pearls = Inject())
        : EventReports(event, "dodoz_treasure"), event(event), presents(presents) {
        Listen<&DodozTreasuresAnalyticsController::OnRoom>(event.OnRoomIdReceived);
        Listen<&DodozTreasuresAnalyticsController::OnFinished>(event.OnTournamentFinished);
        Listen<&DodozTreasuresAnalyticsController::OnMania>(presents.Mania().OnRewardManiaStatusChanged);
        Listen<&DodozTreasuresAnalyticsController::OnPack>(presents.OnRewardsIterationCompleted);
        Listen<&DodozTreasuresAnalyticsController::OnPearls>(pearls.OnInventoryItemChanged);
    }

private:
    // Winning means here that the main present was received; the place on the board plays no part.
    Result Ended() const override { return {presents.GetScore(), presents.IsMainRewardReceived() ? "win" : "lose"}; }
    // Empty while there is no leaderboard.
    std::string Group() const { return event.LeaderBoard() ? event.LeaderBoard()->GroupId() : ""; }
    void OnRoom() { analytics.SendEvent("tournament_start", {{"id", event.EventId()}, {"type", type}, {"room_id", Group()}}); }
    void OnFinished() {
        // Adds up the scores of all rows on the completed board, opponents too. An empty board
        // gives 0.
        int total = 0;
        for (const Ranking::Row& row : event.CompletedBoard()) total += row.score;
        analytics.SendEvent("tournament_finish", {{"id", event.CompletedId()},
                                                  {"type", type},
                                                  {"place", event.CompletedPlace()},
                                                  {"personal_points", event.Score()},
                                                  {"total_points", total},
                                                  {"room_id", Group()}});
    }
    void OnMania() {
        // The signal brings no state with it, so the new one is read from the mania: active now
        // means that it has just started. Switches outside the active event are not reported.
        if (event.IsActive())
            analytics.SendCustomEvent(
                "reward_mania", {{"type", type}, {"id", event.EventId()}, {"result", presents.Mania().IsActive() ? "start" : "finish"}});
    }
    // Iteration 0 is reported as milestone 1.
    void OnPack(int iteration) { analytics.SendEvent("event_milestone", {{"type", type}, {"milestone_id", iteration + 1}}); }
    void OnPearls(const ItemCountDiff& change) {
        helper.SendCurrencyFlowAnalyticsEvent("pearls", change.diff, change.newCount, change.flowMessage);
    }

    DodozTreasuresTournamentsModel& event;
    DodozTreasuresPersonalRewardsModel& presents;
    WalletEventsHelper& helper = Inject();
};

const Installer installer("DodozTreasuresLobbyInstaller", [](Container& c) {
    // A new lobby step has to be added to this list to be bound.
    LobbySteps<DodozTreasuresShowRoad, DodozTreasuresAddTableScore, DodozTreasuresTutorPartTwo, DodozTreasuresShowTreeTutor,
               DodozTreasuresStartActivity, OpenDodozTreasuresLobbyActivity>::Bind(c);
    c.Single<DodozTreasuresPearlsWidget>().As<IExternalWidget>();
    c.Single<DodozTreasuresNotificationScheduler>().As<IExternalNotificationScheduler>();
    c.Single<DodozTreasuresAnalyticsController>();
    // Its constructor does the listening, so it must exist from the start; whatever happened
    // before it was made would go unreported.
    AtStart<DodozTreasuresAnalyticsController>(c);
    // The lesson of the play window stands here with the views, and not among the lobby steps
    // above.
    ComponentTypes::Add<DodozTreasuresRewardedMilestonesProgressBarView, DodozTreasuresSmallBoard, DodozTreasuresPlayWindowTutor,
                        DodozTreasuresPearlsWinLabel, DodozTreasuresPearlsPlayLabel>();
});

}
}
