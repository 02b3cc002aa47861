#pragma once
#include "state/configs/ConfigFilter.h"
#include "state/configs/ScheduleDataSet.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// What a date of the sale brings: an item that begins it, and perhaps more.
struct BankCrystalSaleConfigData {
    std::string groupId;
    CashData reward;
    ConfigFilter filter;
    void Describe(Fields& f) { f(FIELDS(groupId, reward, filter)); }
};

/// The first that fits the player is his.
struct BankCrystalSaleScheduleSettingConfigData {
    std::string settingId;
    std::vector<BankCrystalSaleConfigData> settings;
    void Describe(Fields& f) { f(FIELDS(settingId, settings)); }
};

struct BankCrystalSaleDataSet : ConfigDataSet {
    std::vector<BankCrystalSaleScheduleSettingConfigData> scheduleSettings;
    void Describe(Fields& f);
};

struct BankCrystalSaleScheduleSet : ScheduleDataSet {};

}
