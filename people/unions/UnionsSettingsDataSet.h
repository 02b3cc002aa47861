#pragma once
#include "state/configs/ConfigDataSet.h"
#include "state/progress/LevelId.h"
#include "state/wallet/CashData.h"

namespace velmora {

struct UnionsSettingsData {
    LevelId UnlockLevel;
    void Describe(Fields& f) { f("unlockLevel", UnlockLevel); }
};

struct UnionsSettingsDataSet : ConfigDataSet {
    std::vector<CashData> Prices, Rewards;   // by their CashId
    velmora::UnionsSettingsData UnionsSettings;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f("prices, rewards, unionsSettings", Prices, Rewards, UnionsSettings);
    }
    void Check() const;   // all that is paid for or given is there
};

}
