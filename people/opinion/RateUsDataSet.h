#pragma once
#include "core/files/PersistentDataProvider.h"
#include "state/configs/ConfigDataSet.h"
#include "state/progress/LevelId.h"

namespace velmora {

/// For how long nobody is asked again, in seconds. The ids are those of CooldownRateUsController.
struct CooldownConfig {
    std::string Id;
    int Cooldown = 0;
    void Describe(Fields& f) { f(FIELDS(Id, Cooldown)); }
};

/// After what the player is asked; its id is that of a custom trigger.
struct DisplayRateUsTriggerConfig {
    std::string TriggerId;
    bool ResetDisplayTriggerAfterShowWindow = false;   // waits until he was asked, else only for this visit of the lobby
    void Describe(Fields& f) { f(FIELDS(TriggerId, ResetDisplayTriggerAfterShowWindow)); }
};

struct TriggerConfig {
    std::vector<DisplayRateUsTriggerConfig> DisplayRateUsTriggers;   // the first that has fired counts
    std::vector<std::string> ResetCooldownTriggers;                  // after these he may be asked again at once
    void Describe(Fields& f) { f(FIELDS(DisplayRateUsTriggers, ResetCooldownTriggers)); }
};

struct RateUsConfig {
    std::string UnlockLevel;
    std::vector<CooldownConfig> CooldownConfigs;
    velmora::TriggerConfig TriggerConfig;
    void Describe(Fields& f) { f(FIELDS(UnlockLevel, CooldownConfigs, TriggerConfig)); }

    LevelId UnlockLevelId() const { return LevelId::TryLoadFromString(UnlockLevel); }
};

/// When the player is asked what he thinks of the game.
struct RateUsDataSet : ConfigDataSet {
    RateUsConfig rateUsConfig;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(rateUsConfig));
    }
};

struct RateUsCooldownPersistentData : PersistentDataBase {
    static constexpr std::string_view File = "RateUsCooldown";
    static constexpr int LocalVersion = 1;

    std::int64_t endCooldownTicks = 0;   // in the device's own time
    int cooldown = 0;                    // its whole length in seconds
    void Describe(Fields& f) { f(FIELDS(endCooldownTicks, cooldown)); }
};

}
