/*
 * Works out how many points a level brings to the union and shows them in windows that belong to
 * other parts of the game. Score answers for each place, and both the rows given to LevelWidget
 * and the two components below take their numbers from it. The end of a level is heard as an event
 * and kept in lastLevel, because the retry window asks only when that level is over.
 */
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "core/events/LevelEvents.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "level/session/LevelController.h"
#include "tournaments/contest/UnionContests.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentScoresAggregator.h"
#include "ui/external/LevelWidget.h"

namespace velmora {

namespace {

/// What a level would bring to the union: the one that the player is about to leave, has lost, or would rather leave out.
class UnionsTournamentLevelWidget : public LevelWidget {
public:
    UnionsTournamentLevelWidget()
        : LevelWidget("UnionsTournament",
                      {Row(WidgetPlace::LevelExitWindow, "unioncup/ExitWidget"), Row(WidgetPlace::RetryLevelWindow, "unioncup/LostWidget"),
                       Row(WidgetPlace::SuperHardLevelDeclineWindow, "unioncup/DeclineWidget")}) {
        Listen<&UnionsTournamentLevelWidget::OnLevelEnd>();
    }

    // The result is 0 unless the contest is running, the player has taken part and his own
    // tournament doesn't tell the same already. Places without a branch of their own, PlayWindow
    // among them, get the approximate maximum.
    int Score(WidgetPlace place) const {
        if (cup->Phase() != ContestPhase::Running || !cup->HasPlayed() || IsToldAlready()) return 0;
        if (place == WidgetPlace::RetryLevelWindow) return lastLevel;
        // The level is still going on here, so its score is taken from what it would report if it
        // ended now; without a level in play it is 0.
        if (place == WidgetPlace::LevelExitWindow)
            return level && level->IsPlaying() ? ScoreOf(level->GetCurrentLevelEndParameters(false)) : 0;
        return cup->GetApproximateMaxScoreByGoal(cup->Goal());
    }

private:
    LevelWidgetRow Row(WidgetPlace place, const char* look) {
        return {place, look, [this, place] { return Score(place); }};
    }
    void OnLevelEnd(const Level_End& end) { lastLevel = ScoreOf(end); }
    // A level that ends before its last location is worth nothing, however much was collected in
    // it.
    int ScoreOf(const Level_End& end) const { return end.IsOnLastLocation ? cup->GetLevelEndScoreByGoal(cup->Goal(), end) : 0; }

    /// One number of each kind is enough: the player's own tournament comes first.
    bool IsToldAlready() const {
        if (!tournaments->TournamentIsOnUI()) return false;
        // Letter case is ignored, so "Likes" and "likes" are one goal. A tournament on the screen
        // that takes no more points also silences this widget.
        return !tournaments->IsScoreIncreaseAllowed() || ToLower(ToText(tournaments->TournamentTarget())) == ToLower(ToText(cup->Goal()));
    }

    // Each Level_End overwrites it, a won one too; 0 until the first.
    int lastLevel = 0;
    SceneSingleton<LevelController> level;
    Lazy<UnionsTournamentController> cup = Inject();
    Lazy<TournamentController> tournaments = Inject();
};

// Shows the points as a loss: a score of 30 reads "-30". The place comes from the described fields
// and is the retry window by default.
class LastLevelUnionsTournamentScoreWidget : public ExternalWidgetView {
    void Describe(Fields& f) override { f(FIELDS(place, goal, counter)); }
    void OnEnable() override {
        goal->SetSprite(GoalPicture(cup.Goal()));
        counter->SetText(Format("-{0}", widget.Score(place)));
    }

    WidgetPlace place = WidgetPlace::RetryLevelWindow;
    Ref<Image> goal;
    Ref<Text> counter;
    UnionsTournamentController& cup = Inject();
    UnionsTournamentLevelWidget& widget = Inject();
};

/// A super hard level doubles these points too.
class SuperHardWidgetX2TooltipUnionTournament : public Component {
    void Describe(Fields& f) override { f(FIELDS(image)); }
    void OnEnable() override {
        // Score is asked for PlayWindow, so this is the approximate maximum; at 0 the picture is
        // hidden.
        image->SetActive(widget.Score(WidgetPlace::PlayWindow) > 0);
        image->SetSprite(GoalPicture(cup.Goal()));
    }

    Ref<Image> image;
    UnionsTournamentController& cup = Inject();
    UnionsTournamentLevelWidget& widget = Inject();
};

const Installer unionsTournamentLevelWidgetInstaller("UnionsTournamentLevelWidget", [](Container& c) {
    // A single instance, so the components read the same lastLevel that the event has set.
    c.Single<UnionsTournamentLevelWidget>().As<IExternalWidget>();
    ComponentTypes::Add<LastLevelUnionsTournamentScoreWidget, SuperHardWidgetX2TooltipUnionTournament>();
});
}

}
