#pragma once
#include "engine/object/Object.h"
#include "engine/time/DateTime.h"
#include "messages/AchievementProfileData.h"
#include "meta/rewards/RewardTrack.h"
#include "people/achievements/AchievementsDataSet.h"

namespace velmora {

class AchievementsProgressController;
class EventTrigger;
class EventTriggerProvider;
class IStateProvider;

struct AchievementProgress {
    int Count = 0, Target = 0;
    int DescriptionAmount = 0;   // of which its words speak
    bool IsReached() const { return Target > 0 && Count >= Target; }
    float Share() const { return Target > 0 ? std::min(float(Count) / float(Target), 1.0f) : 0; }
};

/// Something to be proud of. It is reached in stages; each counts its own kind of happening, and has a present that waits to be taken.
class Achievement : public Object, public RewardTrack {
public:
    Achievement(AchievementsProgressController& all, const AchievementMetaData& data);

    const AchievementMetaData MetaData;
    int StageCount() const { return int(MetaData.Stages.size()); }
    int Stage() const { return Saved().stage; }
    bool IsCompleted() const { return Stage() >= StageCount(); }
    const AchievementStageData& StageData() const { return StageData(Stage()); }
    const AchievementStageData& StageData(int stage) const;   // beyond the last is the last
    AchievementProgress Progress() const { return Progress(Stage()); }
    AchievementProgress Progress(int stage) const;

    int Score() const override { return Saved().counter; }
    bool IsReached(int mark) const override { return mark < Stage() || !IsReceived(mark); }
    bool IsReceived(int mark) const override { return !Saved().pendingStageRewards.Contains(mark); }

    /// After the save has loaded.
    void Start();
    /// For somebody who has come further without it, or without playing. What he has reached then brings no presents.
    void CatchUp();
    /// So many more, as if the player had done it: a gift, a tester's wish.
    void Advance(int amount);
    /// What is left to the last stage.
    int Room() const;
    /// A stage that has a time limit begins anew.
    void CheckTime(DateTime now);
    void DebugReset();

private:
    AchievementProfileData& Saved() const;
    void SetReceived(int mark) override { Saved().pendingStageRewards.Remove(mark); }
    WalletFlowMessage RewardSource(int) const override { return {"achievement", MetaData.Id}; }

    void Count(int amount);
    void Add(int amount);
    void BeginStageAnew();
    void ListenToTrigger();
    void CompleteReachedStages(bool isPaid = true);
    void CompleteStage(bool isPaid);
    void ChangedByPlayer();
    DateTime Today() const;

    AchievementsProgressController& all;
    Ref<EventTrigger> trigger;   // of the current stage
    IStateProvider& state = Inject();
    EventTriggerProvider& triggers = Inject();
};

}
