/*
 * Binds the settings of the return welcome to their fields, checks the rows and finds a kind of
 * player or a reward by its text id.
 */
#include "events/welcome/PlayerReturnDataSet.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<PlayerReturnDataSet> settings("PlayerReturnSettings");

void PlayerReturnDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(mainData, players, rewardsList));
}

void PlayerReturnDataSet::Check() const {
    for (const SheetReturnedPlayerData& row : players) {
        ReturnedPlayerType type{};
        // A bad name is only logged and the check goes on, while a MissingTime below 1 throws.
        if (!FromText(row.Name, type)) Log::Error("Failed to parse returned player type! Input: {0}", row.Name);
        if (row.MissingTime < 1) throw std::runtime_error("nobody is missed before he has been away for a day");
    }
}

const SheetReturnedPlayerData* PlayerReturnDataSet::Find(ReturnedPlayerType type) const {
    return FindBy(players, ToText(type), &SheetReturnedPlayerData::Name);
}

// An unknown id gives a default CashData instead of an error.
CashData PlayerReturnDataSet::FindReward(const std::string& id) const {
    const auto* found = FindBy(rewardsList, id, &CashData::CashId);
    return found ? *found : CashData();
}

}
