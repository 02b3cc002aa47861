#pragma once
#include "meta/quests/QuestRuntime.h"
#include "state/conditions/ConditionProvider.h"
#include "state/wallet/WalletController.h"
#include <memory>

namespace velmora {

class TimeController;

/// The engine that every kind of quest runs on. A feature derives from it, says where its quests are saved, gives it their data,
/// starts them and ticks it; everything else happens as the player's state changes.
class QuestFacade : public Object, public IConditionListener {
public:
    /// Those that are known by now are replaced; saved quests go on.
    void SetQuestConfigs(const std::vector<const QuestData*>& configs);
    const std::vector<const QuestData*>& QuestConfigs() const { return configs; }
    const QuestData* FindConfig(std::string_view questId) const;

    /// Also those that are over, in the order in which they began.
    std::vector<QuestRuntime*> GetAllQuests() const;
    std::vector<QuestRuntime*> GetQuestsByStatus(std::initializer_list<QuestStatus> status) const;
    QuestRuntime* TryGetQuest(std::string_view questId) const;
    bool IsQuestCompletedOrFailed(std::string_view questId) const;
    bool CanAddQuest(const QuestData& config);
    /// Whether it could begin now.
    bool AvailableQuestsConfig(const QuestData& config);
    TimeSpan GetQuestRemainingTime(const QuestRuntime& quest) const;
    /// The condition's index counts over all lists of the step.
    ConditionAmount GetQuestProgress(std::string_view questId, int step = 0, int conditionIndex = 0);

    void RunQuest(const QuestData& config, bool forceAdd = false, bool restartQuest = false);
    bool ChangeStepStatus(std::string_view questId, int step, bool completed);
    void CheckQuestCondition(std::string_view questId);
    void CheckAllQuestsCondition();
    void TickTimerUpdate();
    void FailQuest(std::string_view questId, QuestEndReason reason);
    bool ReceiveReward(std::string_view questId);
    void ResetQuest(std::string_view questId);   // it may begin again
    void PurgeQuest(std::string_view questId);   // it is gone for good, with its data
    /// What happened while these quests rested does not count.
    void SkipProgress();

    CallbackList<std::string, bool> QuestAddedSignal;   // whether it was started again
    CallbackList<std::string> QuestCompletedSignal, QuestRewardClaimedSignal, QuestResetSignal, QuestConditionChangedSignal;
    CallbackList<std::string, QuestEndReason> QuestFailedSignal;
    CallbackList<std::string, int, bool> QuestChangeStepStatusSignal;   // step, completed
    CallbackList<> OnTimerUpdateSignal;

protected:
    /// Where the quests are saved; asked each time, so it may change. None while there is nothing to save to.
    virtual QuestCoreData* Saved() const = 0;
    virtual CashData GetQuestReward(const QuestData& config) { return config.reward; }
    virtual WalletFlowMessage GetRewardFlowMessage(const CashData& reward) { return {"", reward.CashId}; }
    /// False for a quest that counts nothing yet.
    virtual bool CanProgressQuest(std::string_view questId) { return true; }
    /// All of them stay as they are for a while, also as the player sees them.
    virtual bool IsResting() const { return false; }
    virtual bool IsRewardTakenAtOnce() const { return false; }
    /// Forgets what was loaded: the save is another one.
    void Clear();

    ConditionProvider& conditions = Inject();
    WalletController& wallet = Inject();
    TimeController& time = Inject();

private:
    void OnConditionChanged(ConditionBase& condition, std::string_view argument) override;
    void CheckStep(QuestRuntime& quest, int step);
    bool IsTimeOver(const QuestRuntime& quest) const;
    void Add(std::unique_ptr<QuestRuntime> quest);
    void Save(QuestRuntime& quest);
    void RemoveSaved(std::string_view questId);
    void RefreshListener();
    std::vector<std::string> Ids() const;   // to walk while the quests change

    std::vector<const QuestData*> configs;
    std::vector<std::unique_ptr<QuestRuntime>> quests;
};

}
