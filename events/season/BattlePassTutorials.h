#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"

namespace velmora {

class BattlePassModel;
class FtueService;
class IStateProvider;
class PassRoadView;
class TimeController;
class TutorialLimiterController;
namespace state::battle_pass {
struct BattlePassProfileData;
}

/// Explains the season's road when it is open for the first time, and again after some time, with fewer words. Who is new to the game is
/// shown the ticket.
class BattlePassFirstShowMainWindowTutorial : public Object {
public:
    static constexpr const char *Id = "battle_pass_first_show_main_window_tutor",
                                *IdShort = "battle_pass_first_show_main_window_tutor_short",
                                *IdFtue = "ftue_battle_pass_first_show_main_window_tutor";
    /// Who is here for the first time, and is to learn it quickly.
    bool IsForNewPlayer() const;
    bool IsDue() const;
    Task<> Play(Ref<PassRoadView> road);

private:
    void SetCompletedBaseTutorial(bool isNewPlayer);
    state::battle_pass::BattlePassProfileData& Saved() const;

    IStateProvider& stateProvider = Inject();
    BattlePassModel& season = Inject();
    TimeController& time = Inject();
    TutorialLimiterController& limiter = Inject();
    FtueService& ftue = Inject();
};

/// Points at the last present, once in each season, when that is the next one.
class BattlePassCycledRewardTutorial : public Object {
public:
    static constexpr const char* Id = "battle_pass_cycled_reward_tutor";
    BattlePassCycledRewardTutorial();
    bool IsDue() const;
    Task<> Play(Ref<PassRoadView> road);

private:
    void OnSeasonStarted() { SetSeen(false); }
    void SetSeen(bool isSeen);

    IStateProvider& stateProvider = Inject();
    BattlePassModel& season = Inject();
};

}
