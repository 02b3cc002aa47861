#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Owned.h"
#include "state/configs/ConfigDataSet.h"
#include "state/progress/LevelId.h"

namespace velmora {

template <class T> class ApplicationConfig;

/// Fires once when something happens that its configuration names, and then rests until it is reset. It forgets all at the end of the game.
class ITrigger : public Object {
public:
    std::string TriggerId;
    bool IsResetOnExecute = false;   // ready again at once
    CallbackList<> TriggerExecuteEvent, TriggerResetEvent;

    bool IsCompleted() const { return isCompleted; }
    bool IsActive() const { return isActive; }
    void SetActive(bool active);
    virtual void ResetTriggerState();

protected:
    virtual void OnActivate() = 0;
    void Execute();

private:
    bool isActive = false, isCompleted = false;
};

struct UpdateAppTriggersConfig {
    std::string TriggerId;
    std::vector<std::string> ExcludeAppVersion;   // updates to these are none
    void Describe(Fields& f) { f(FIELDS(TriggerId, ExcludeAppVersion)); }
};
struct WinLevelTriggersConfig {
    std::string TriggerId;
    std::vector<LevelId> Levels;
    void Describe(Fields& f) { f(FIELDS(TriggerId, Levels)); }
};
struct GiveOutRewardByIdTriggerConfig {
    std::string TriggerId;
    std::vector<std::string> RewardIds;   // items, in large or small letters
    void Describe(Fields& f) { f(FIELDS(TriggerId, RewardIds)); }
};

struct ExpeditionQuestTriggerConfig {
    struct Island {
        std::string ExpeditionId;
        std::vector<std::uint64_t> QuestIds;
        void Describe(Fields& f) { f(FIELDS(ExpeditionId, QuestIds)); }
    };
    std::string TriggerId;
    std::vector<Island> ExpeditionQuestIdConfigs;
    void Describe(Fields& f) { f(FIELDS(TriggerId, ExpeditionQuestIdConfigs)); }
};

struct CustomTriggersDataSet : ConfigDataSet {
    std::vector<UpdateAppTriggersConfig> UpdateAppTriggersConfigs;
    std::vector<WinLevelTriggersConfig> WinLevelTriggersConfigs;
    std::vector<GiveOutRewardByIdTriggerConfig> GiveOutRewardByIdTriggerConfigs;
    std::vector<ExpeditionQuestTriggerConfig> ExpeditionQuestTriggerConfigs;
    std::vector<std::string> WithoutParamsTriggerIds;   // "PurchaseComplete"
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(UpdateAppTriggersConfigs, WinLevelTriggersConfigs, GiveOutRewardByIdTriggerConfigs, ExpeditionQuestTriggerConfigs,
                 WithoutParamsTriggerIds));
    }
};

/// `trigger = triggers.TryCreateTrigger("rate_levels"); Listen<&RateUs::Ask>(trigger->TriggerExecuteEvent); trigger->SetActive(true);`
class CustomTriggerFactory {
public:
    /// None for an id that nobody has configured.
    Owned<ITrigger> TryCreateTrigger(std::string_view id, bool isResetOnExecute = false) const;

private:
    ApplicationConfig<CustomTriggersDataSet>& config = Inject();
};

}
