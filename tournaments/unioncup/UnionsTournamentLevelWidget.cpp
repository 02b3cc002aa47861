#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "tournaments/contest/UnionContests.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentScoresAggregator.h"
#include "ui/external/LevelWidget.h"
#include "ui/widgets/Variant.h"

namespace velmora {

namespace {

/// What a lost level would have brought to the union, and what one brings that the player would rather leave out.
class UnionsTournamentLevelWidget : public LevelWidget {
public:
    UnionsTournamentLevelWidget()
        : LevelWidget(ExternalWidgetType::UnionsTournament,
                      {{WidgetPlace::RetryLevelWindow, "unioncup/LostWidget", [this] { return Score(false); }},
                       {WidgetPlace::SuperHardLevelDeclineWindow, "unioncup/DeclineWidget", [this] { return Score(true); }}}) {
        Listen<&UnionsTournamentLevelWidget::OnLevelEnd>();
    }

    int Score(bool isNext) const {
        if (cup->Phase() != ContestPhase::Running || cup->Score() < 1 || IsToldAlready()) return 0;
        return isNext ? cup->GetApproximateMaxScoreByGoal(cup->Goal()) : lastLevel;
    }

private:
    void OnLevelEnd(const Level_End& level) { lastLevel = level.IsOnLastLocation ? cup->GetLevelEndScoreByGoal(cup->Goal(), level) : 0; }

    /// One number of each kind is enough: the player's own tournament comes first.
    bool IsToldAlready() const {
        if (!tournaments->TournamentIsOnUI()) return false;
        return !tournaments->IsScoreIncreaseAllowed() || ToLower(ToText(tournaments->TournamentTarget())) == ToLower(ToText(cup->Goal()));
    }

    int lastLevel = 0;
    Lazy<UnionsTournamentController> cup = Inject();
    Lazy<TournamentController> tournaments = Inject();
};

class LastLevelUnionsTournamentScoreWidget : public ExternalWidgetView {
    void Describe(Fields& f) override { f(FIELDS(isNext, goal, counter)); }
    void OnEnable() override {
        goal->Show(ToText(cup.Goal()));
        counter->SetText(Format("-{0}", widget.Score(isNext)));
    }

    bool isNext = false;
    Ref<Variant> goal;
    Ref<Text> counter;
    UnionsTournamentController& cup = Inject();
    UnionsTournamentLevelWidget& widget = Inject();
};

const Installer installer("UnionsTournamentLevelWidget", [](Container& c) {
    c.Single<UnionsTournamentLevelWidget>().As<IExternalWidget>();
    ComponentTypes::Add<LastLevelUnionsTournamentScoreWidget>();
});

}

}
