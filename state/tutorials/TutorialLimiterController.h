#pragma once
#include "core/StateController.h"
#include "engine/record/Enum.h"
#include "engine/task/Task.h"
#include "state/configs/ConfigDataSet.h"
#include <set>

namespace velmora {

class IStateProvider;
class PlayerSessionsInfoProvider;
class TimeController;
template <class T> class ApplicationConfig;

/// Lessons of events. They are saved by their numbers.
ENUM(TutorialId, TopGradeFeedbackCounter, TopGradeMultiplier, SkyVoyageFuel = 10, SkyVoyageMultiplierAndLeaguesTutor,
     SkyVoyageInLevelBonusFuelTutor, WorldCruiseFirstProgressTutorial = 20, BattlePassFirstTutorial = 30, WinStreakCakeStartTutorial = 40);
ENUM(TutorialState, FullTutorial, ShortTutorial);

/// The lessons of an event, and after how long an absence (in ticks) they are given in full again.
struct TutorialLimitationData {
    std::int64_t TimeOutOffGameLong = 0;
    std::vector<TutorialId> Tutorials;

    void Describe(Fields& f) { f(FIELDS(TimeOutOffGameLong, Tutorials)); }
};

struct TutorialLimiterDataSet : ConfigDataSet {
    OrderedMap<std::string, TutorialLimitationData> tutorialLimitationDataCollection;   // by event

    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(tutorialLimitationDataCollection));
    }
};

/// Whoever has had a lesson of an event gets a short one the next time, until he has been away for long. The event asks when it is about
/// to teach, and tells when it has.
class TutorialLimiterController : public StateControllerBase {
public:
    void Init() override { initialising = Load(); }
    Task<TutorialState> GetTutorialState(TutorialId id);
    bool IsKnown(TutorialId id) const { return shortOnes.contains(id); }   // once the game runs
    void SetTutorialCompleted(TutorialId id);

private:
    Task<> Load();

    ApplicationConfig<TutorialLimiterDataSet>& config = Inject();
    IStateProvider& state = Inject();
    PlayerSessionsInfoProvider& sessions = Inject();
    TimeController& time = Inject();
    Task<> initialising;
    std::set<TutorialId> shortOnes;
    bool isInited = false;
};

}
