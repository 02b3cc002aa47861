/*
 * Answers a SuiteClean event with a short-lived mark over the room, if the running union cup is
 * about cleaning and this level counts for it. The prototype stays hidden and is copied for each
 * mark, so several rooms can show theirs at once. The cup itself is asked what a room is worth, so
 * the number follows its scoring.
 */
#include "core/SceneSingleton.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "engine/AtEnd.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "level/session/LevelController.h"
#include "people/unions/UnionController.h"
#include "meta/levels/LevelInPlay.h"
#include "tournaments/contest/UnionContests.h"
#include "ui/widgets/CanvasPin.h"

namespace velmora {

/// Shows over each room that becomes clean that it counts for the union, in weeks in which it does.
class SuiteCleanScoreWidget : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(prototype)); }

protected:
    void OnEnable() override {
        prototype->SetActive(false);
        Listen<&SuiteCleanScoreWidget::OnSuiteClean>();
    }

private:
    bool IsSuiteCleanScoreEnabled() const {
        return cup.Phase() == ContestPhase::Running && cup.Goal() == TournamentGoalType::Cleaning && unions.Union() &&
               played.IsIn(Hotels::NewestOfItsLine);
    }
    void OnSuiteClean(const SuiteClean& event) {
        if (LevelController::IsPlayingToGame() && IsSuiteCleanScoreEnabled()) Run(Mark(event.CleanStationTransform));
    }
    /// More than one in a super hard level.
    int WorthOfARoom() const {
        // The level's end parameters are copied and set to one clean room, so the cup tells the
        // worth of that room and not of all cleaned so far.
        Level_End one = level->GetCurrentLevelEndParameters(false);
        one.SuiteCleanCount = 1;
        return cup.GetLevelEndScoreByGoal(TournamentGoalType::Cleaning, one);
    }
    Task<> Mark(Ref<Node> room) {
        const Ref<Node> point = Templates::Copy(*prototype, *node).node;
        // Runs however the coroutine ends, also when it is stopped half way, so no mark is left
        // behind. The node may already be gone by then, hence the test.
        AtEnd gone([point] {
            if (point) point->Destroy();
        });
        point->box.text = Format("+{0}", WorthOfARoom());
        point->SetActive(true);
        point->Get<CanvasPin>()->SetTarget(room);
        Tween::Punch(point, 0.4f, 0.5f).Play();
        co_await RealSeconds(1);
        co_await Tween::Fade(point, 0, 0.5f).Play().Ended();
    }

    Ref<CanvasPin> prototype;
    SceneSingleton<LevelController> level;
    UnionsTournamentController& cup = Inject();
    UnionController& unions = Inject();
    LevelInPlay& played = Inject();
};

template struct Components<SuiteCleanScoreWidget>;
}
