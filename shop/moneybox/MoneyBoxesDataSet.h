#pragma once
#include "state/configs/ConfigFilter.h"
#include "state/configs/ScheduleDataSet.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// A money box for some players: how fast it fills, how much it holds, and for how much it opens.
struct MoneyBoxGroup {
    std::string groupId;
    CashData inApp;
    CashData reward;   // besides what is in it
    ConfigFilter filter;
    ConditionContainers conditions;
    int fakeCrystWin = 0, fakeCrystLose = 0, fakeCrystBonusForHardLevel = 0;
    int milestone = 0;   // from so many crystals on it can be bought
    int limit = 0;       // it never holds more
    void Describe(Fields& f);
};

/// How it looks at some dates.
struct MoneyBoxSetting {
    std::string settingId, image, window, widget;
    void Describe(Fields& f) { f(FIELDS(settingId, image, window, widget)); }
};

struct MoneyBoxesDataSet : ConfigDataSet {
    std::vector<MoneyBoxGroup> MoneyBoxGroups;
    std::vector<MoneyBoxSetting> MoneyBoxSettings;
    void Describe(Fields& f);
    void Check() const;   // refuses a box that can't be filled
};

struct MoneyBoxesScheduleSet : ScheduleDataSet {};

}
