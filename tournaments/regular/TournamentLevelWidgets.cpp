/*
 * Shows on the windows after a lost level, and before a super hard one, how many tournament points
 * are at stake. One widget is registered for both places, each with its own count, and the view
 * repeats that count beside a picture of what is collected. A second component adds the picture to
 * the super hard tooltip.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "tournaments/regular/TournamentWindows.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentScoresAggregator.h"
#include "ui/external/LevelWidget.h"

namespace velmora {

namespace {

// The tournament must be visible and still take points; otherwise nothing here has anything to
// count.
bool Counts() {
    TournamentController& tournaments = Inject();
    return tournaments.TournamentIsOnUI() && tournaments.IsScoreIncreaseAllowed();
}

/// Points of the tournament that were lost with the level, or may be won in the next one.
int Points(bool isNext) {
    TournamentController& tournaments = Inject();
    TournamentScoresAggregator& scores = Inject();
    if (!Counts()) return 0;
    // Lost points are those really collected in the level; for the next one there is only an
    // estimate of the most it could bring.
    return isNext ? scores.GetApproximateMaxScore(tournaments.TournamentTarget()) : scores.GetScore(tournaments.TournamentTarget());
}

struct TournamentLevelWidget : LevelWidget {
    TournamentLevelWidget()
        : LevelWidget("Tournament", {{WidgetPlace::RetryLevelWindow, "tournament/LostWidget", [] { return Points(false); }},
                                     {WidgetPlace::SuperHardLevelDeclineWindow, "tournament/DeclineWidget", [] { return Points(true); }}}) {
    }
};

/// Its look: what is counted, and how much of it is given up.
class LastLevelTournamentScoreView : public ExternalWidgetView {
    void Describe(Fields& f) override { f(FIELDS(isNext, goal, trnCounter)); }
    void OnEnable() override {
        goal->SetSprite(GoalPicture(tournaments.TournamentTarget()));
        // Written as a loss: 7 points appear as -7.
        trnCounter->SetText(Format("-{0}", Points(isNext)));
    }

    // Must agree with the place the view is made for: false on the retry window, true on the
    // decline window, or the number differs from the one the widget was asked about.
    bool isNext = false;
    Ref<Image> goal;
    Ref<Text> trnCounter;
    TournamentController& tournaments = Inject();
};

/// A super hard level doubles these points too.
class SuperHardWidgetX2TooltipTournament : public Component {
    void Describe(Fields& f) override { f(FIELDS(image)); }
    void OnEnable() override {
        // Hidden when no points count, though the picture is set either way.
        image->SetActive(Counts());
        image->SetSprite(GoalPicture(tournaments.TournamentTarget()));
    }

    Ref<Image> image;
    TournamentController& tournaments = Inject();
};

const Installer tournamentLevelWidgetsInstaller("TournamentLevelWidgets", [](Container& c) {
    c.Single<TournamentLevelWidget>().As<IExternalWidget>();
    ComponentTypes::Add<LastLevelTournamentScoreView, SuperHardWidgetX2TooltipTournament>();
});
}

}
