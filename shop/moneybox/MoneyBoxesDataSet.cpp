/*
 * Registers the settings and the dates of the money boxes, names their fields, and refuses boxes
 * whose marks are out of order.
 */
#include "shop/moneybox/MoneyBoxesDataSet.h"
#include "state/configs/SettingsEntry.h"

namespace velmora {

static const SettingsEntry<MoneyBoxesDataSet> boxes("MoneyBoxesSettings");
static const SettingsEntry<MoneyBoxesScheduleSet> schedule("MoneyBoxesScheduleSettings");

void MoneyBoxGroup::Describe(Fields& f) {
    f(FIELDS(groupId, inApp, reward, filter, conditions, fakeCrystWin, fakeCrystLose, fakeCrystBonusForHardLevel, milestone, limit));
}

void MoneyBoxesDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(MoneyBoxGroups, MoneyBoxSettings));
}

void MoneyBoxesDataSet::Check() const {
    // Equal marks are refused, too: with both at 50, a box would be full as soon as it could be
    // bought.
    for (const MoneyBoxGroup& box : MoneyBoxGroups)
        if (box.milestone <= 0 || box.limit <= box.milestone)
            throw std::runtime_error("the money box \"" + box.groupId + "\" needs 0 < milestone < limit");
}

}
