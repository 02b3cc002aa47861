/*
 * Looks up presents and prices in a logbook, computes the targets and amounts of its chests, and
 * refuses a road that the model could not walk. The provider goes through two lists of
 * expeditions, opens the data file behind each entry and keeps pointers to the configs inside. A
 * lookup answers null for what is not there, so callers have to ask before they use it.
 */
#include "expedition/logbook/ExpeditionBattlePassConfig.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>
#include <cmath>

namespace velmora {

static const SettingsEntry<ExpeditionBattlePassListDataSet> passList("ExpeditionBattlePassListSettings");
static const SettingsEntry<TemporaryExpeditionBattlePassListDataSet> temporaryPassList("TemporaryExpeditionBattlePassListSettings");

template <class List, class Id> static auto FindIn(const List& list, std::string_view id, Id idOf) {
    return id.empty() ? nullptr : FindBy(list, id, idOf);
}
const CashData* ExpeditionBattlePassConfig::FindReward(std::string_view id) const { return FindIn(Rewards, id, &CashData::CashId); }
const CashData* ExpeditionBattlePassConfig::FindPrice(std::string_view id) const { return FindIn(Prices, id, &CashData::CashId); }
const RandomRewardConfig* ExpeditionBattlePassConfig::FindRandomReward(std::string_view id) const {
    return FindIn(RandomRewards, id, &RandomRewardConfig::id);
}

// Rounds to whole tens. With FirstChestScore 100 and PowChestScore 150, n = 1 gives 2^1.5 * 100 =
// 283 points, which becomes 280.
int ExpeditionBattlePassConfig::ChestTarget(int n) const {
    const double points = std::pow(n + 1, float(Settings.PowChestScore) / 100) * Settings.FirstChestScore;
    return int(std::nearbyint(float(std::nearbyint(points)) / 10) * 10);
}

// Round 0 leaves the amount as it is. With PowAwards 50, an amount of 10 becomes 14 after one
// round.
int ExpeditionBattlePassConfig::GrownAmount(int amount, int rounds) const {
    return int(std::nearbyint(std::pow(rounds + 1, float(Settings.PowAwards) / 100) * amount));
}

void ExpeditionBattlePassConfig::Check() const {
    const auto refuse = [this](std::string_view why) { throw std::runtime_error(Format("the logbook of {0}: {1}", ExpeditionId, why)); };
    if (Milestones.empty()) refuse("it has no milestones");
    // The first target is compared with 0, so it has to be above that.
    for (int before = 0; const BattlePassMilestonesItem& mark : Milestones)
        if (std::exchange(before, mark.TargetScore) >= mark.TargetScore) refuse("its targets do not rise");
    // The model finds a mark's number by counting on from the first one, which a gap would break.
    for (std::size_t i = 1; i < Milestones.size(); ++i)
        if (Milestones[i].MilestoneNumber != Milestones[i - 1].MilestoneNumber + 1) refuse("its milestones have a gap");
    // A first score of 4 would round to a target of 0, and an exponent below 1 brings the chests
    // ever closer until two share a target.
    if (!CycledChestMilestones.empty() && (Settings.FirstChestScore < 10 || Settings.PowChestScore < 100))
        refuse("the targets of its chest do not rise");
}

// All of them

template <class Set> static const ExpeditionBattlePassListDataSet& PassList() {
    ApplicationConfig<Set>& config = Inject();
    return config.DataSet();
}

ExpeditionBattlePassConfigProvider::ExpeditionBattlePassConfigProvider()
    : main(Read(PassList<ExpeditionBattlePassListDataSet>())), temporary(Read(PassList<TemporaryExpeditionBattlePassListDataSet>())) {}

std::vector<const ExpeditionBattlePassConfig*> ExpeditionBattlePassConfigProvider::Read(const ExpeditionBattlePassListDataSet& list) {
    std::vector<const ExpeditionBattlePassConfig*> all;
    for (const ExpeditionBattlePassMainInfo& info : list.mainInfos) {
        // Keeps what follows the last slash. Without a slash, rfind gives npos, and adding 1 wraps
        // to 0, so the whole path is the name.
        const DataFile<ExpeditionBattlePassConfigDataSet> file(info.ConfigPath.substr(info.ConfigPath.rfind('/') + 1));
        if (file) all.push_back(&file->config);
        else Log::Error("[ExpeditionBattlePassConfigsProvider] expedition {0} not found", info.EventId);
    }
    return all;
}

const ExpeditionBattlePassConfig* ExpeditionBattlePassConfigProvider::FindById(std::string_view expeditionId) const {
    // An expedition that is in both lists gets its temporary logbook.
    for (const auto* all : {&temporary, &main})
        for (const ExpeditionBattlePassConfig* config : *all)
            if (config->ExpeditionId == expeditionId) return config;
    return nullptr;
}

}
