/*
 * Sets up the letters tournament on top of the general stake classes. Most types here only bind a
 * stake class to the letters model and its windows. Those with work of their own give smiles
 * another look while letters are earned, teach this before a level, report the smiles collected
 * and offer testers a way to add some. The installer registers them all, and two of them are made
 * at the start because nothing here asks for them.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/Of.h"
#include "core/events/ProgressEvents.h"
#include "core/time/Ticker.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"
#include "level/goals/ObjectivesRewardController.h"
#include "meta/lessons/Lesson.h"
#include "meta/lessons/PlayWindowExternalTutorial.h"
#include "meta/levels/ObjectiveSkinController.h"
#include "state/objectives/OrderReward.h"
#include "tournaments/stake/StakeLobby.h"
#include "tournaments/stake/StakeLobbyWidget.h"
#include "tournaments/stake/StakeReports.h"
#include "tournaments/stake/StakeViews.h"
#include "tournaments/state/TournamentScoresAggregator.h"
#include "tournaments/topgrade/TopGradeWindows.h"

namespace velmora {

class PlayWindow;

namespace {

using Letters = TopGradeActiveTournamentModel;

// Around a level

struct TopGradeMultiplierWidget : Of<Letters, StakeLadder> {};
struct TopGradeFeedbackWidget : Of<Letters, StakeCard> {};

struct TopGradeLevelWidget : StakeLevelWidget {
    explicit TopGradeLevelWidget(Letters& letters = Inject()) : StakeLevelWidget(letters, "TopGradeFeedback", "topgrade") {}
};

struct TopGradeTournamentsSuperHardX2RewardWidgetPreloader : Of<Letters, StakeSuperHardReward> {};

/// As long as smiles become letters they look so.
class TopGradeSmileReskinController : public Object, public IObjectiveReskin {
public:
    /// Looks of objectives are asked for before there is a game.
    void Begin(Letters& itsLetters) {
        // Until this is set IsActive() answers false, so a look asked for early is the usual one.
        // The model must outlive this object, which keeps a bare pointer to it.
        letters = &itsLetters;
        Listen<&TopGradeSmileReskinController::OnLettersChanged>(letters->DataUpdated);
        // Besides the model's own changes, these are the moments at which the look is read anew.
        // They go to Tell directly, without asking whether a level is played.
        Listen<HotelInitialized, &TopGradeSmileReskinController::Tell>();
        Listen<OnProgressBranchSwitch, &TopGradeSmileReskinController::Tell>();
        Listen<Level_Prepare, &TopGradeSmileReskinController::Tell>();
        Listen<Level_End, &TopGradeSmileReskinController::Tell>();
    }
    ObjectivesConfigType Skin() const override { return ObjectivesConfigType::TopGrade; }
    bool IsActive() const override { return letters && letters->IsEarning(); }

private:
    void Tell() { DataUpdated(); }
    /// Nothing changes its look while a level is played.
    void OnLettersChanged() {
        // A change that comes during a level isn't lost: Level_End tells of it afterwards, and
        // IsActive() reads the model afresh.
        if (!ticker->IsLevelPlayed()) Tell();
    }
    Letters* letters = nullptr;
    // Lazy, because this object is already needed for looks before there is a game; the ticker is
    // first asked for when the letters change.
    Lazy<Ticker> ticker = Inject();
};

/// Shows in the window before a level that smiles become letters, and says so the first time to who has heard of the tournament.
class TopGradeFirstOpenPlayWindowTutor : public PlayWindowExternalTutorialBase {
    void Describe(Fields& f) override { f(FIELDS(envelope)); }
    // The envelope follows the state of the tournament alone, so it goes on showing after the
    // lesson, until the player has qualified.
    void OnEnable() override { envelope->SetActive(letters.IsEarning() && !letters.IsQualified()); }
    // Wanted only from a player at the very beginning: earning, not qualified, with no score and
    // no letters yet. The qualification scene must have been shown for this same tournament, so
    // the lesson never comes before the news of it.
    bool CheckCanBeShowed() override {
        return letters.IsEarning() && !letters.IsQualified() && letters.Score() == 0 && letters.Count() == 0 && !IsGiven() &&
               letters.IsShown(StakeScene::Qualification, letters.ActiveTournament());
    }
    // The short telling is remembered by the lesson's id, whatever the tournament, so it comes
    // once. The other is remembered for each tournament and can come again with the next.
    bool IsGiven() const {
        return letters.IsToldShortly() ? letters.WasTaught(id) : letters.IsShown(StakeScene::PlayWindowTutor, letters.ActiveTournament());
    }
    Task<> Play() override {
        const bool isShort = letters.IsToldShortly();
        Lesson lesson(id);
        // A step that isn't completed leaves before anything is marked, so the lesson can be
        // offered again.
        if (!co_await lesson.Step(
                {.says = isShort ? "Tutorials/FtueTutorials/TopGrade/Tutorial1/Hostess/Step1" : "TopGrade/StartLevel/FeedbacksAim/Tooltip",
                 .at = {envelope},
                 .tap = LessonTap::Anywhere,
                 .window = windowType<PlayWindow>}))
            co_return;
        if (isShort) letters.SetTaught(id);
        // Set after a short telling too. If the letters stop being told shortly during this
        // tournament, IsGiven() looks here and still finds the lesson given.
        letters.SetShown(StakeScene::PlayWindowTutor, letters.ActiveTournament());
        lesson.End();
    }

    static constexpr const char* id = "top_grade_briefing_tutor";
    Ref<Node> envelope;
    Letters& letters = Inject();
};

// The lobby

class TopGradeWidget : public Of<Letters, StakeLobbyWidget> {
    Task<> ShowBoard() override { return windows.ShowWindowCoroutine<TopGradeLeaderboardWindow>("lobby"); }
    Task<> ShowQualification() override { return windows.ShowWindowCoroutine<TopGradeQualificationWindow>("lobby"); }
    WindowManager& windows = Inject();
};

// The base decides when the tile is there; this only says which view to make.
class TopGradeWidgetController : public Of<Letters, StakeWidgetController> {
    Node& CreateInstance() override { return *Templates::MakeView<TopGradeWidget>(*node).node; }
};

struct TopGradeShowStartCutSceneActivityGenerator : ShowStakeStart<Letters, TopGradeStartCutsceneWindow> {};
// Takes three windows, as this step gets the start scene and the board along with the
// qualification itself.
struct TopGradeShowQualificationActivityGenerator
    : ShowStakeQualification<Letters, TopGradeStartCutsceneWindow, TopGradeQualificationWindow, TopGradeLeaderboardWindow> {};
struct TopGradeShowLeaderboardAfterStartSessionActivityGenerator : ShowStakeBoardAfterStart<Letters, TopGradeLeaderboardWindow> {};
struct TopGradeShowLeaderboardAfterWinLevelActivityGenerator : ShowStakeBoardAfterWin<Letters, TopGradeLeaderboardWindow> {};
struct TopGradeShowLeaderboardBeforeEndActivityGenerator : ShowStakeLastCall<Letters, TopGradeLeaderboardWindow> {};
struct TopGradeEndLogicActivity : ShowStakeEnd<Letters, TopGradeEndCutsceneWindow, TopGradeLeaderboardWindow, TopGradeChangeLeagueWindow> {
    std::string_view Door() const override { return "letters"; }
};

// Reports, and the testers' page

class TopGradeAnalyticsController : public Of<Letters, StakeAnalytics> {
    /// Services want to know what the guests wrote, without what multiplies it.
    void UpdateLevelScoresParameter(EventParameters& sent) const override {
        // The score is that of the smiles, but it is sent under the name of the tournament's item.
        // Without an active tournament the parameter is left out, which differs from sending 0.
        if (letters.ActiveTournament()) sent[std::string(letters.kind.item)] = scores.GetScore(TournamentTargetType::Smiles);
    }
    Letters& letters = Inject();
    TournamentScoresAggregator& scores = Inject();
};
struct SmilesBecomeLetters {
    // The constructor is all there is to this type: once made, it has joined the model to the
    // look. The look's controller doesn't ask for the model itself, because it has to exist
    // earlier.
    SmilesBecomeLetters(Letters& letters = Inject(), TopGradeSmileReskinController& smiles = Inject()) { smiles.Begin(letters); }
};

class DebugTopGradePanel : public Of<Letters, StakeDebugPage> {
    void List(DebugRows& rows) override {
        StakeDebugPage::List(rows);
        rows.Ask<StakeAmount>("Smiles in the level", [](const StakeAmount& asked) {
            // Found when the tester sends the amount and not when the page is listed, so opening
            // the page doesn't need it.
            ObjectivesRewardController& objectives = Inject();
            OrderReward reward;
            // Goes through the ordinary reward of objectives, so the smiles added here take the
            // path of a reward instead of being written into the letters.
            reward.Set(ObjectiveType::Smile, asked.amount);
            objectives.ApplyReward(reward, BoosterName::None, RewardOrderCategory::Unknown, false);
        });
    }
};
const DebugPageEntry lettersPage("Letters", TypeOf<DebugTopGradePanel>());
}

// The interfaces named with As let general code find these objects without knowing of letters.
// Lobby steps are bound to the container, while components are registered by type, since views
// make them.
static const Installer topGradeInstaller("TopGradeInstaller", [](Container& c) {
    c.Single<TopGradePersistentDataProvider>();
    c.Single<Letters>().As<IStateControllerInterface>();
    c.Single<TopGradeLevelWidget>().As<IExternalWidget>();
    c.Single<TopGradeSmileReskinController>().As<IObjectiveReskin>();
    c.Single<TopGradeAnalyticsController>().As<ILevelScore>();
    c.Single<SmilesBecomeLetters>();
    LobbySteps<TopGradeShowStartCutSceneActivityGenerator, TopGradeShowQualificationActivityGenerator,
               TopGradeShowLeaderboardAfterStartSessionActivityGenerator, TopGradeShowLeaderboardAfterWinLevelActivityGenerator,
               TopGradeShowLeaderboardBeforeEndActivityGenerator, TopGradeEndLogicActivity>::Bind(c);
    ComponentTypes::Add<TopGradeMultiplierWidget, TopGradeFeedbackWidget, TopGradeFirstOpenPlayWindowTutor,
                        TopGradeTournamentsSuperHardX2RewardWidgetPreloader, TopGradeWidget, TopGradeWidgetController>();
    // SmilesBecomeLetters acts only by being constructed. If it were left out here, Begin would
    // not be called and smiles would keep their usual look.
    AtStart<TopGradeAnalyticsController, SmilesBecomeLetters>(c);
});
}
