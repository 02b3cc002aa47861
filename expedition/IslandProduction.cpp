/*
 * Runs what takes time on an island: generators that grow again and stations that work through
 * recipes. The save holds the moment at which each thing is done, and the time left is worked out
 * from it whenever somebody asks. Productions turns a station's saved rows into a list, and its
 * index is what Take, CancelProduction and Hurry expect. What changes a row first checks, then
 * pays or writes, and calls Follow last, so that everything that depends on it sees the finished
 * change.
 */
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeLeft.h"
#include "core/utils/EnumerableExtensions.h"
#include "expedition/CrystalPrices.h"
#include "expedition/ExpeditionStock.h"
#include "expedition/Island.h"
#include "expedition/IslandRows.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

using state::expedition::ConverterSaveData;
using state::expedition::ProductionSaveData;

// The ready flag goes before the clock: once it is set, nothing is left, whatever tiks says.
TimeSpan Island::UntilDone(const ProductionSaveData& row, double seconds) const {
    return row.ready ? TimeSpan() : LeftUntil(DateTime(row.tiks), TimeSpan::FromSeconds(seconds), time);
}

/// Nobody gets energy for energy.
std::optional<CashData> Island::PriceOfTime(TimeSpan left, const std::string& pool) const {
    // An empty price means free, while no value means that it can't be hurried. Both Hurry methods
    // rely on the difference and skip the debit only for the empty one.
    if (isHurryFree) return CashData();
    const CrystalPrices prices(data.priceConvertData);
    const bool bringsEnergy = data.Pool(pool).Get("energy") > 0;
    const int seconds = int(left.TotalSeconds());
    const std::optional<int> price = bringsEnergy ? prices.OfTime(seconds) : prices.EnergyOfTime(seconds);
    if (!price) return {};
    // At least 1, so that a remainder of less than a second, which is cut to 0 above, still costs
    // something.
    return CashData{{bringsEnergy ? ItemIds::Crystals : ItemIds::ExpeditionEnergy, std::max(1, *price)}};
}

// What grows again

bool Island::IsReady(const Thing& generator) const { return UntilReady(generator) <= TimeSpan(); }

// A thing without generator data answers TimeSpan::Max and so is never ready. Without a saved
// production it is ripe at once or has its full time ahead, and that time doesn't run down until
// Grow has written a row.
TimeSpan Island::UntilReady(const Thing& generator) const {
    const GeneratorData* grows = data.FindGenerator(generator.key);
    if (!grows) return TimeSpan::Max;
    const auto* saved = FindRow(MapRows(Saved()).generators, generator.id);
    if (saved && saved->production) return UntilDone(*saved->production, grows->GenerationTimer);
    return grows->FirstGenerationInstant ? TimeSpan() : TimeSpan::FromSeconds(grows->GenerationTimer);
}

/// What isn't ripe when one comes for the first time begins to grow.
void Island::Grow() {
    for (const Thing& thing : map.Things()) {
        const GeneratorData* grows = thing.Does(ThingType::generator) ? data.FindGenerator(thing.key) : nullptr;
        if (!grows || grows->FirstGenerationInstant || !open.contains(thing.zone)) continue;
        if (thing.kind->is == ThingType::building && !IsFinished(thing)) continue;
        auto& production = RowOf(MapRows(Saved()).generators, thing.id).production;
        // Only where nothing is saved yet, otherwise each call would start the growth anew.
        if (!production) production.OrNew().tiks = (time.DateTimeNowUtc() + TimeSpan::FromSeconds(grows->GenerationTimer)).Ticks();
    }
}

bool Island::Collect(const Thing& generator) {
    const GeneratorData* grows = data.FindGenerator(generator.key);
    if (!grows || DeedFor(generator) != Deed::Collect) return false;
    auto& saved = RowOf(MapRows(Saved()).generators, generator.id);
    // Harvests are counted only where they are limited; 0 means without end.
    if (generator.kind->harvests > 0) ++saved.currentCycle;
    saved.recipe.OrNew().key = saved.production.OrNew().recipeKey = grows->GenerationId;
    saved.recipe->craftedOnce = true;
    // Has to be cleared, or UntilDone would go on answering that it is ripe. The new time runs
    // from the moment of collecting, not from when it became ripe.
    saved.production->ready = false;
    saved.production->tiks = (time.DateTimeNowUtc() + TimeSpan::FromSeconds(grows->GenerationTimer)).Ticks();
    CashData harvest;
    for (const auto& [resource, amount] : data.Pool(grows->Resource))
        if (amount > 0) harvest.Add(ExpeditionStock::ItemOf(resource), amount);
    wallet.Payroll(harvest, {"generator"});
    Follow();
    return true;
}

std::optional<CashData> Island::HurryPrice(const Thing& generator) const {
    const GeneratorData* grows = data.FindGenerator(generator.key);
    if (!grows || !grows->CanBeBoosted || DeedFor(generator) != Deed::Wait) return {};
    return PriceOfTime(UntilReady(generator), grows->Resource);
}

bool Island::Hurry(const Thing& generator) {
    const std::optional<CashData> price = HurryPrice(generator);
    if (!price || !wallet.CanAfford(*price)) return false;
    if (!price->IsEmpty() && !wallet.Debit(*price, {"expedition", "generator_boost"})) return false;
    // Moves the end to now. The harvest isn't paid out here, it still has to be collected.
    RowOf(MapRows(Saved()).generators, generator.id).production.OrNew().tiks = time.DateTimeNowUtc().Ticks();
    Follow();
    return true;
}

// What is made

static const CraftData* FindRecipe(const Island& island, std::string_view id) {
    return FindBy(island.data.craftData, id, &CraftData::CraftId);
}

/// What was begun while the clock was ahead takes its whole time from now on, and no longer. What is done stays so when it is set back.
void Island::KeepPace() {
    // The end may only move forward to an earlier moment: with 600 seconds left and a saved end
    // two hours away, it becomes 600 seconds from now. An end that is already nearer stays.
    const auto note = [now = time.DateTimeNowUtc()](ProductionSaveData& row, TimeSpan left) {
        row.ready = left <= TimeSpan();
        row.tiks = std::min(row.tiks, (now + left).Ticks());
    };
    // Rows whose thing or generator data can't be found are left alone; without data UntilReady
    // would give TimeSpan::Max, which is no time to add to the clock.
    for (auto& row : MapRows(Saved()).generators)
        if (const Thing* thing = map.Find(row.id); thing && row.production && data.FindGenerator(thing->key))
            note(*row.production, UntilReady(*thing));
    for (ConverterSaveData& row : MapRows(Saved()).converters)
        if (const Thing* thing = map.Find(row.id))
            for (const Production& production : Productions(*thing)) note(row.productions[production.index], production.left);
}

// Remembered for each single station by its id, so two stations of the same key don't share it.
bool Island::WasMade(const Thing& station, const CraftData& recipe) const {
    const ConverterSaveData* saved = FindRow(MapRows(Saved()).converters, station.id);
    return saved && saved->recipes.FindIndex([&](const auto& row) { return row.key == recipe.CraftId && row.craftedOnce; }) >= 0;
}

static void SetMade(ConverterSaveData& saved, const CraftData& recipe, bool wasMade) {
    int index = saved.recipes.FindIndex([&](const auto& row) { return row.key == recipe.CraftId; });
    auto& row = index < 0 ? saved.recipes.Add() : saved.recipes[index];
    row.key = recipe.CraftId;
    row.craftedOnce = wasMade;
}

// A recipe without conditions is unlocked. An id of 0 or the type Free counts as met, and whatever
// isn't a quest is looked up as a dialog.
bool Island::IsUnlocked(const CraftData& recipe) const {
    return std::ranges::all_of(recipe.UnlockConditions, [this](const RecipeCondition& needed) {
        if (needed.id == 0 || needed.type == int(ConditionEnum::Free)) return true;
        return needed.type == int(ConditionEnum::Quest) ? story.IsQuestCompleted(needed.id) : story.IsDialogCompleted(needed.id);
    });
}

std::vector<const CraftData*> Island::Recipes(const Thing& station) const {
    std::vector<const CraftData*> recipes;
    for (const CraftData& recipe : data.craftData)
        if (recipe.StationKey == station.key && IsUnlocked(recipe) && !(recipe.OnceCraft && WasMade(station, recipe)))
            recipes.push_back(&recipe);
    return recipes;
}

/// Their ends add up.
std::vector<Production> Island::Productions(const Thing& station) const {
    // One recipe is made one after another, different recipes side by side. With a CraftTimer of
    // 60 seconds, three in a row are measured against 60, 120 and 180 seconds. Rows with an
    // unknown recipe are left out, but index still counts them, as it is the position in the save.
    std::vector<Production> all;
    const ConverterSaveData* saved = FindRow(MapRows(Saved()).converters, station.id);
    for (int i = 0; saved && i < int(saved->productions.size()); ++i) {
        const ProductionSaveData& row = saved->productions[i];
        const CraftData* recipe = FindRecipe(*this, row.recipeKey);
        const auto before = std::ranges::count(all, recipe, &Production::recipe);
        if (recipe) all.push_back({recipe, UntilDone(row, recipe->CraftTimer * double(before + 1)), i});
    }
    return all;
}

TimeSpan Island::TimeFor(const Thing& station, const CraftData& recipe) const {
    return TimeSpan::FromSeconds(recipe.FirstCraftInstant && !WasMade(station, recipe) ? 0 : recipe.CraftTimer);
}

bool Island::Start(const Thing& station, const CraftData& recipe) {
    // Recipes are compared by address, so the caller must pass one out of data.craftData; a copy
    // is refused.
    if (DeedFor(station) != Deed::Craft || !std::ranges::count(Recipes(station), &recipe)) return false;
    const std::vector<Production> before = Productions(station);
    // Finished ones that nobody has taken yet count as well.
    if (std::ranges::count(before, &recipe, &Production::recipe) >= MostOfOneRecipe) return false;
    const CashData price = PriceOf(recipe);
    if (!wallet.CanAfford(price) || !wallet.Debit(price, {"craft"})) return false;
    // Must be asked before SetMade below, which would take away the instant first craft.
    const TimeSpan wait = TimeFor(station, recipe);
    TimeSpan earlier;
    // The new one begins when the last of its recipe ends: with 20 and 80 seconds left and 60
    // seconds to make one, it is done in 140.
    for (const Production& production : before)
        if (production.recipe == &recipe) earlier = std::max(earlier, production.left);
    ConverterSaveData& saved = RowOf(MapRows(Saved()).converters, station.id);
    ProductionSaveData& production = saved.productions.Add();
    production.recipeKey = recipe.CraftId;
    production.tiks = (time.DateTimeNowUtc() + earlier + wait).Ticks();
    SetMade(saved, recipe, true);
    Follow();
    return true;
}

static const Production* FindProduction(const std::vector<Production>& all, int index) { return FindBy(all, index, &Production::index); }

bool Island::Take(const Thing& station, int index) {
    const std::vector<Production> all = Productions(station);
    const Production* production = FindProduction(all, index);
    if (!production || production->left > TimeSpan()) return false;
    // Those behind it move up by one, so indexes that a caller got earlier no longer fit. The
    // local list is a copy and can still be used for the reward.
    RowOf(MapRows(Saved()).converters, station.id).productions.RemoveAt(index);
    wallet.Payroll(RewardOf(*production->recipe), {"craft", production->recipe->CraftId});
    Follow();
    return true;
}

/// It takes no more time: those of its recipe that wait behind it come so much earlier.
void Island::Shift(const Thing& station, int index) {
    // The index must exist; both callers have looked it up before. What is taken off is the part
    // that belongs to this one alone: with 20, 80 and 140 seconds left, shifting index 1 takes off
    // 80 - 20 = 60, which leaves 20, 20 and 80.
    const std::vector<Production> all = Productions(station);
    const Production& gone = *FindProduction(all, index);
    TimeSpan before;
    for (const Production& each : all)
        if (each.recipe == gone.recipe && each.index < index) before = std::max(before, each.left);
    ConverterSaveData& saved = RowOf(MapRows(Saved()).converters, station.id);
    for (const Production& each : all)
        if (each.recipe == gone.recipe && each.index >= index)
            saved.productions[each.index].tiks = (time.DateTimeNowUtc() + each.left - (gone.left - before)).Ticks();
}

/// What can be made only once can be made again.
bool Island::CancelProduction(const Thing& station, int index) {
    const std::vector<Production> all = Productions(station);
    const Production* production = FindProduction(all, index);
    if (!production || production->left <= TimeSpan()) return false;
    // Before the row is removed, because Shift still looks it up by its index.
    Shift(station, index);
    ConverterSaveData& saved = RowOf(MapRows(Saved()).converters, station.id);
    saved.productions.RemoveAt(index);
    if (production->recipe->OnceCraft) SetMade(saved, *production->recipe, false);
    wallet.Payroll(PriceOf(*production->recipe), {"craft", ExpeditionStock::GivenBack});
    Follow();
    return true;
}

std::optional<CashData> Island::HurryPrice(const Thing& station, int index) const {
    const std::vector<Production> all = Productions(station);
    const Production* production = FindProduction(all, index);
    if (!production || !production->recipe->CanBeBoosted || production->left <= TimeSpan()) return {};
    // Only the first unfinished one of a recipe can be hurried, as the others haven't begun.
    const auto isBefore = [&](const Production& each) {
        return each.recipe == production->recipe && each.index < index && each.left > TimeSpan();
    };
    if (std::ranges::any_of(all, isBefore)) return {};
    return PriceOfTime(production->left, production->recipe->Resources);
}

void Island::SetSpeedUpState(bool isFree) {
    // Listeners hear of it only when the flag really changes, since prices change with it.
    if (std::exchange(isHurryFree, isFree) != isFree) OnChanged();
}

bool Island::Hurry(const Thing& station, int index) {
    const std::optional<CashData> price = HurryPrice(station, index);
    if (!price || !wallet.CanAfford(*price)) return false;
    if (!price->IsEmpty() && !wallet.Debit(*price, {"expedition", "contract_done"})) return false;
    // Those before it are done, so its whole time left is taken off: 20 and 80 seconds become 0
    // and 60. It stays in the list until it is taken.
    Shift(station, index);
    Follow();
    return true;
}

}
