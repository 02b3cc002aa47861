/*
 * Holds the rules of the merge board as records and answers questions about them: chips by id,
 * merge chains, drops, rewards and prices. A chip is found only if its eventId equals config.id,
 * so the chips of other events stay out of the answers. Chains are followed forwards by
 * mergeResult and backwards by GetMergeSource, and neither walk would end in a circle. Check goes
 * through the whole set and throws at the first fault, circles among them.
 */
#include "merge/DizerUzuzaDataSet.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "state/configs/SettingsEntry.h"
#include "state/progress/HotelsId.h"
#include <algorithm>
#include <set>

namespace velmora {

static const SettingsEntry<DizerUzuzaDataSet> dizerUzuzaSettings("DizerUzuzaSettings");

// Records

void ChipConfig::Describe(Fields& f) {
    f(FIELDS(eventId, chipId, nameTerm, infoTerm, viewKey, mergeResult, useLimit, maxUseCharges, reloadTime, useCost, useActionType,
             useActionParameter, delayTimeInSeconds, isDestructible, sourceGroup));
    f(FIELDS(bubbleChance, bubbleDuration, bubbleAdUnlockable, bubbleCrystalUnlockable, bubbleUnlockCrystalPrice, bubbleRemainingCoins));
}

// A weight below 1 is logged and raised to 1, while an amount of 0 quietly becomes 1.
void ChipDropConfig::Check() {
    if (weight < 1) Log::Error("ChipWeight. Weight:'{0}' should be greater than zero.", weight);
    weight = std::max(1, weight);
    if (!amount) amount = 1;
}

// The sort is stable, so drops of equal weight keep the order they have in the data.
void ChipDrop::Check() { std::ranges::stable_sort(chipDropConfigs, {}, &ChipDropConfig::weight); }

// The tables are joined one after another; a chip that stands in two of them comes twice.
std::vector<ChipDropConfig> ChipDropGroup::PossibleDrops() const {
    std::vector<ChipDropConfig> all;
    for (const ChipDrop& drop : chipDrops) all.insert(all.end(), drop.chipDropConfigs.begin(), drop.chipDropConfigs.end());
    return all;
}

CashData MergeOrderConfig::Reward() const {
    CashData reward{{ItemIds::Crystals, crystalReward}, {ItemIds::DizerUzuzaBanknote, banknotsReward}};
    // The reward bears the id of its order.
    reward.CashId = id;
    return reward;
}

CashData MergeStoreLotConfig::Price() const { return {{ItemIds::Crystals, crystalPrice}, {ItemIds::Coins, coinPrice}}; }

const MergeCloud* BoardData::FindCloud(int group) const { return FindBy(Clouds, group, &MergeCloud::group); }

void MergeIngredientsConfig::Describe(Fields& f) {
    f(FIELDS(winIngredients, hardLevelMultiplier, ingredientsForWatchingAd, ingredientsForPurchasingByCrystals,
             priceOfPurchasingIngredientsByCrystals));
}

int MergeIngredientsConfig::GetWinAmount(int level, std::string_view branch, bool isHard) const {
    // Both ends of a range belong to it, and the first that fits wins; a level outside them all
    // gives 0.
    auto range = std::ranges::find_if(winIngredients, [&](auto& each) { return each.minLevel <= level && level <= each.maxLevel; });
    if (range == winIngredients.end()) return 0;
    const int amount = branch == HotelsId::BonusHotelId         ? range->premium
                       : branch == HotelsId::AlternativeHotelId ? range->unique
                                                                : range->core;
    // With 5 for the line and a multiplier of 2, a hard level gives 10. A multiplier below 1
    // counts as 1, so a hard level never gives less than a plain one.
    return isHard ? amount * std::max(1, hardLevelMultiplier) : amount;
}

int MergeSimultaneousOrders::Count(int completedOrders) const {
    // Looks from the end for the last target reached, which needs the targets in rising order.
    // With 0, 5 and 20, seven completed orders reach the second, so the answer is 2. With no
    // target reached, or none given, it is 1.
    for (int i = int(targetTotalCompletedOrders.size()); i-- > 0;)
        if (completedOrders >= targetTotalCompletedOrders[i]) return i + 1;
    return 1;
}

void MergeConfig::Describe(Fields& f) {
    f(FIELDS(id, unlockConditions, milestones, cyclicMilestones, orders, storeConfig, startingBoardData, ingredientsConfig,
             simultaneousOrders, dropConfigs));
}

const MergeOrderConfig* MergeConfig::FindOrder(std::string_view id) const { return FindBy(orders, id, &MergeOrderConfig::id); }

void DizerUzuzaDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(config, chipConfigs, speedUpCrystalCostPerSecond));
}

// Chains and drops

const ChipConfig* DizerUzuzaDataSet::FindChip(std::string_view id) const {
    auto found = std::ranges::find_if(chipConfigs, [&](const ChipConfig& chip) { return chip.chipId == id && chip.eventId == config.id; });
    // An empty id finds nothing, so the end of a chain is never taken for a chip. The pointer
    // leads into chipConfigs and holds only as long as that list isn't changed.
    return found == chipConfigs.end() || id.empty() ? nullptr : &*found;
}

std::string DizerUzuzaDataSet::GetMergeSource(std::string_view id) const {
    if (!FindChip(id)) return "";
    // If several chips merge into the same one, the first in the data counts as its source.
    auto source =
        std::ranges::find_if(chipConfigs, [&](const ChipConfig& chip) { return chip.mergeResult == id && chip.eventId == config.id; });
    return source == chipConfigs.end() ? "" : source->chipId;
}

std::vector<std::string> DizerUzuzaDataSet::GetFullOrderedChipChain(std::string_view id) const {
    std::string first(id);
    // Goes back to the very beginning, then collects forwards. Where A becomes B and B becomes C,
    // asking for B steps back to A and gives A, B, C.
    for (std::string source; !(source = GetMergeSource(first)).empty();) first = source;
    std::vector<std::string> chain{first};
    for (const ChipConfig* chip = FindChip(first); chip && !chip->mergeResult.empty(); chip = FindChip(chip->mergeResult))
        chain.push_back(chip->mergeResult);
    return chain;
}

// In a chain A, B, C the tier of B is 2. An unknown id makes a chain of itself alone and gets tier
// 1.
int DizerUzuzaDataSet::GetChipTierInChain(std::string_view id) const {
    const std::vector<std::string> chain = GetFullOrderedChipChain(id);
    return int(std::ranges::find(chain, id) - chain.begin()) + 1;
}

bool DizerUzuzaDataSet::IsLastInChain(std::string_view id) const {
    const ChipConfig* chip = FindChip(id);
    // A chip that neither merges nor comes from a merge is alone, and so isn't the last of
    // anything.
    return chip && chip->mergeResult.empty() && !GetMergeSource(id).empty();
}

std::vector<ChipDropConfig> DizerUzuzaDataSet::GetPossibleDrop(std::string_view dropId) const {
    // Chips are looked up first, so a chip hides a drop group of the same name. It comes with the
    // default weight and amount of 1.
    if (FindChip(dropId)) return {{.chip = std::string(dropId)}};
    const ChipDropGroup* group = config.dropConfigs.Find(std::string(dropId));
    return group ? group->PossibleDrops() : std::vector<ChipDropConfig>();
}

// What is refused

static void Need(bool isRight, std::string_view fault, std::string_view name) {
    if (!isRight) throw std::runtime_error(Format("the merge board: {0} \"{1}\"", fault, name));
}

void DizerUzuzaDataSet::Check() const {
    // Without chips and without an id nothing below is looked at; with only one of the two
    // everything is.
    if (chipConfigs.empty() && config.id.empty()) return;   // there is no merge board

    for (const ChipConfig& chip : chipConfigs) {
        // Each chip starts its walk with a new set. If A becomes B and B becomes A, the third step
        // tries to insert A again and fails, which also ends a walk that would otherwise go on
        // forever.
        std::set<std::string_view> chain;
        for (const ChipConfig* next = &chip; next && !next->mergeResult.empty(); next = FindChip(next->mergeResult)) {
            Need(chain.insert(next->chipId).second, "a chain goes round in a circle from", chip.chipId);
            // FindChip knows this event's chips only, so a chip of another event may name a result
            // that isn't found.
            Need(FindChip(next->mergeResult) || next->eventId != config.id, "nobody knows what this merges into:", next->chipId);
        }
        if (chip.IsGenerator()) Need(!GetPossibleDrop(chip.useActionParameter).empty(), "nothing drops out of", chip.chipId);
        // A useLimit of 0 means without end, which is refused for whatever puts items into the
        // wallet.
        if (chip.useActionType == ChipUseActionType::GiveItem) Need(chip.useLimit > 0, "this gives without end:", chip.chipId);
    }
    for (auto& [id, group] : config.dropConfigs) {
        Need(!group.chipDrops.empty(), "an empty drop", id);
        for (const ChipDrop& drop : group.chipDrops) Need(!drop.chipDropConfigs.empty(), "an empty drop", id);
        for (const ChipDropConfig& drop : group.PossibleDrops()) Need(FindChip(drop.chip), "an unknown thing in a drop:", drop.chip);
    }
    for (const MergeOrderConfig& order : config.orders) {
        Need(int(order.taskConfigs.size()) <= MergeOrderConfig::mostTasks, "nobody sees all that is wanted by", order.id);
        for (const MergeOrderTaskConfig& task : order.taskConfigs) Need(FindChip(task.chipId), "an order wants the unknown", task.chipId);
    }
    // It is enough to look at the last order: if that is cyclic, the list has a part that can come
    // again.
    Need(config.orders.empty() || config.orders.back().isCyclic, "no order comes again after", config.id);
    Need(config.cyclicMilestones.empty() || config.cyclicMilestones.back().targetScore > 0, "a round of presents without length in",
         config.id);
    for (const auto* list : {&config.milestones, &config.cyclicMilestones}) {
        // Each list has its own set, so an index may stand once among the milestones and once
        // among the cyclic ones.
        std::set<int> indexes;
        for (const MergeMilestoneConfig& each : *list) Need(indexes.insert(each.index).second, "two presents are one:", each.reward.CashId);
    }
    const BoardData& board = config.startingBoardData;
    // The signs are tested first, so a negative width or height never gets into the unsigned
    // product.
    Need(board.LevelWidth > 0 && board.LevelHeight > 0 && board.CellInfo.size() == std::size_t(board.LevelWidth) * board.LevelHeight,
         "the cells don't fill the board of", config.id);
    for (const CellData& cell : board.CellInfo)
        Need(cell.ChipId.empty() || FindChip(cell.ChipId), "an unknown thing lies on the board:", cell.ChipId);
    for (auto& [id, layout] : config.storeConfig.inLayoutConfigs)
        for (const MergeStoreLotConfig& lot : layout.lots) {
            Need(FindChip(lot.chipId), "the market sells the unknown", lot.chipId);
            // Exactly one price must be above zero: a lot with neither is refused, and so is one
            // with both.
            Need((lot.crystalPrice > 0) != (lot.coinPrice > 0), "the market wants crystals or coins for", lot.chipId);
        }
}

}
