/*
 * Connects the treasure race with the screens of the game: its tile and windows in the lobby, its
 * widget before a level, its tooltip on giving up a second chance, its reminders and its reports.
 * Many of the classes fit a general race class to TreasureRaceController, which holds the state
 * they read. The tile and the chart's activity also read what the player has already seen. The
 * installer at the end binds the parts and registers the components.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/Of.h"
#include "core/SceneSingleton.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "events/race/RaceLobby.h"
#include "events/race/RaceReports.h"
#include "events/treasurerace/TreasureRaceWindows.h"
#include "meta/levels/ISecondChanceCloseTooltipProvider.h"
#include "meta/schedule/LiveEventWidgetPreloader.h"
#include "ui/activities/LobbyStep.h"
#include "ui/external/LevelWidget.h"
#include "ui/tooltips/ShowableTooltipWidget.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

// In the lobby

class TreasureRaceLobbyWidget : public Of<TreasureRaceController, RaceLobbyWidget> {
public:
    void Describe(Fields& f) override {
        RaceLobbyWidget::Describe(f);
        f(FIELDS(ship, pendingRewardsCountText));
    }

private:
    // LastShown and NoteShown use one stored field, which the controller's PrepareSprint clears
    // for a new sprint.
    RaceSeen LastShown() override { return seen.Data().seen; }
    void NoteShown(RaceSeen now) override { seen.Set(&TreasureRacePersistentData::seen, std::move(now)); }
    std::string TermOf(RaceNews news) const override {
        const std::string terms = "Tooltips/TreasureRace/Icon/Tooltip/";
        // One and two levels to go share a text, and news without a case of its own falls to
        // BotGapGift.
        switch (news) {
            case RaceNews::WeReachedIntermediateReward: return terms + "GapGift";
            case RaceNews::TwoLevelsToFinish:
            case RaceNews::OneLevelToFinish: return terms + "Finish";
            case RaceNews::WeWereCaughtUp: return terms + "CatchUped";
            case RaceNews::WeWereOvertaken: return terms + "OverTaken";
            default: return terms + "BotGapGift";
        }
    }
    // Asking for a present also refreshes the tile: the number of rewards owed and the player's
    // ship. The answer itself stays that of the base class.
    bool HasPresent() override {
        const std::optional<Race> sprint = race.Sprint();
        // Without a sprint or with nothing owed the text is emptied, so no 0 is shown.
        pendingRewardsCountText->SetText(sprint && !sprint->Owed().empty() ? std::to_string(sprint->Owed().size()) : "");
        ship->SetPlayer();
        ship->node->scale = {0.65f, 0.65f};
        return RaceLobbyWidget::HasPresent();
    }
    // Opens the window for where the player stands: not entered, in a sprint, or between two.
    // Entry is asked first, since a player who has not entered would otherwise be sent to the next
    // sprint.
    Task<> Answer() override {
        if (!race.HasEntered()) return windows.ShowWindowCoroutine<TreasureRaceStartWindow>("lobby");
        if (race.Sprint()) return windows.ShowWindowCoroutine<TreasureRaceMapWindow>("lobby");
        return windows.ShowWindowCoroutine<TreasureRaceNextSprintWindow>("lobby");
    }

    Ref<TreasureRaceAvatar> ship;
    Ref<Text> pendingRewardsCountText;
    TreasureRaceController& race = Inject();
    TreasureRacePersistentDataProvider& seen = Inject();
    WindowManager& windows = Inject();
};

struct TreasureRaceWidgetPreloader : RaceWidgetPreloader<TreasureRaceController, TreasureRaceLobbyWidget> {};
struct ShowTreasureRaceLobbyWidgetAnimationSequence : ShowRaceLobbyWidget<TreasureRaceController, TreasureRaceLobbyWidget> {};

/// What the lobby does for the race.
class TreasureRaceActivity : public LiveEventActivity {
protected:
    LiveEvent& Event() const override { return *race; }
    Lazy<TreasureRaceController> race = Inject();
};

struct TreasureRaceOpenStartWindowActivity : ActivityOf<TreasureRaceController, AnnounceWindowActivity, TreasureRaceStartWindow> {};

/// The chart of a new sprint.
struct TreasureRaceOpenMapWindowActivity : TreasureRaceActivity {
    // Due while the chart's first showing is outstanding. PrepareSprint clears that flag for a new
    // sprint and the map window sets it; the visit flag keeps the step from coming twice if the
    // window did not get that far.
    bool IsDue() const override {
        return !visit.isOver && race->SprintState() == SprintState::InProcess && !race->IsTimeOver() && !seen.Data().isMapFirstAnimShowed;
    }
    Task<> Show() override {
        // Set before the window opens, so IsDue is already false while it is shown.
        visit.isOver = true;
        return windows.ShowWindowCoroutine<TreasureRaceMapWindow>("lobby");
    }
    TreasureRacePersistentDataProvider& seen = Inject();
    OnceAVisit visit;
};

struct TreasureRaceEndSprintActivity : RaceResultActivity {
    RaceEvent& Event() const override { return *race; }
    Task<> ShowWindow() override { return windows.ShowWindowCoroutine<TreasureRaceMapWindow>("lobby"); }
    Task<> ShowLoss() override { return windows.ShowWindowCoroutine<TreasureRaceSprintLossWindow>("lobby"); }
    Task<> ShowEnd() override { return windows.ShowWindowCoroutine<TreasureRaceEndWindow>("lobby"); }
    Lazy<TreasureRaceController> race = Inject();
};

// Around a level

/// How the player stands before a level. A tap tells how far it is to the next present and to the next ship.
class TreasureRacePlayWindowWidget : public ExternalWidgetView {
public:
    void Describe(Fields& f) override {
        f(FIELDS(ship, placeText, sprintText, sprintLevelsText, infoButton, tooltip, nextUnreachedRewardText, nextRivalText));
    }

protected:
    void OnEnable() override {
        // Connected before the check, so the button also answers without a sprint; the texts then
        // stay as they were.
        Listen<&TreasureRacePlayWindowWidget::OnInfo>(infoButton->OnClick);
        const std::optional<Race> sprint = race.Sprint();
        if (!sprint) return;
        const int level = sprint->Player().level;
        ship->SetPlayer();
        placeText->SetText(std::to_string(sprint->Place(sprint->Player())));
        sprintText->SetTerm("TreasureRace/Play/Sprint", {{"amount", race.SerialSprintNumber()}});
        sprintLevelsText->SetText(Format("{0}/{1}", level, sprint->Finish()));
        // Zero stands for nothing to tell, and Tell hides such a line.
        int present = 0, rival = 0;   // in points from here
        // The finish goes first as the farthest present, and drifting ones can shorten it. At
        // level 4 of 10 an open prize gives 6, and a present at 7 makes it 3.
        for (const RacePresent& prize : sprint->Prizes())
            if (!prize.isReached) present = sprint->Finish() - level;
        for (const RacePresent& drifting : sprint->PresentsOnTheWay())
            if (!drifting.isReached) present = std::min(present, drifting.at - level);
        // The nearest ship ahead counts, and those level with the player do not. From level 4,
        // ships at 9, 6 and 4 give 5, then 2.
        for (const Racer& racer : sprint->Racers())
            if (racer.level > level && (rival == 0 || racer.level - level < rival)) rival = racer.level - level;
        Tell(nextUnreachedRewardText, "TreasureRace/Play/Present", present);
        Tell(nextRivalText, "TreasureRace/Play/Rival", rival);
    }

private:
    void Tell(const Ref<Text>& line, std::string_view term, int points) {
        line->SetActive(points > 0);
        line->SetTerm(std::string(term), {{"amount", points}});
    }
    void OnInfo() { tooltip->Show(4); }

    Ref<TreasureRaceAvatar> ship;
    Ref<Text> placeText, sprintText, sprintLevelsText, nextUnreachedRewardText, nextRivalText;
    Ref<Button> infoButton;
    Ref<ShowableTooltipWidget> tooltip;
    TreasureRaceController& race = Inject();
};

// The number is 1 while the race is at stake and 0 otherwise. The function keeps a reference to
// the controller, which must outlive this widget.
struct TreasureRacePlayWindowWidgetController : LevelWidget {
    explicit TreasureRacePlayWindowWidgetController(TreasureRaceController& race = Inject())
        : LevelWidget("TreasureRace", {{WidgetPlace::PlayWindow, "treasurerace/PlayWidget", [&race] { return int(race.IsAtStake()); }}}) {}
};

/// Who gives up a second chance sees who sails on without him.
class TreasureRaceLoseProgressTooltipProvider : public Object, public ISecondChanceCloseTooltipProvider {
    std::string_view SettingsKey() const override { return "TreasureRaceLoseProgress"; }
    // The same condition as for the widget in the play window, so the two agree on when something
    // can be lost.
    bool IsCanShow() override { return race.IsAtStake(); }
    std::string Template() const override { return "widgets/treasurerace/LoseProgressTooltip"; }
    TreasureRaceController& race = Inject();
};

// The rest

struct TreasureRaceAnalyticsController : RaceAnalytics {
    explicit TreasureRaceAnalyticsController(TreasureRaceController& race = Inject()) : RaceAnalytics(race, "treasure_race") {}
};
struct TreasureRaceNotificationScheduler : Of<TreasureRaceController, RaceReminders, 48> {};
const Installer treasureRaceInstaller("TreasureRaceInstaller", [](Container& c) {
    BindLiveEvent<TreasureRaceController>(c);
    // Bound once, so that controller, tile and map window read and change the same data.
    c.Single<TreasureRacePersistentDataProvider>();
    LobbySteps<ShowTreasureRaceLobbyWidgetAnimationSequence, TreasureRaceOpenStartWindowActivity, TreasureRaceOpenMapWindowActivity,
               TreasureRaceEndSprintActivity>::Bind(c);
    c.Single<TreasureRacePlayWindowWidgetController>().As<IExternalWidget>();
    c.Single<TreasureRaceLoseProgressTooltipProvider>().As<ISecondChanceCloseTooltipProvider>();
    c.Single<TreasureRaceNotificationScheduler>().As<IExternalNotificationScheduler>();
    c.Single<TreasureRaceAnalyticsController>();
    ComponentTypes::Add<TreasureRaceLobbyWidget, TreasureRaceWidgetPreloader, TreasureRacePlayWindowWidget>();
    // Nothing here asks for the reports by injection, so they are named once more for the start.
    AtStart<TreasureRaceAnalyticsController>(c);
});
}

}
