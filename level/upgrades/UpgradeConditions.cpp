/*
 * Registers the conditions that count upgrades, in two manners. Some listen to events: a delivery,
 * a changed tier or a shown animation is turned into an amount as it happens. The two of
 * StandingKind read the saved tiers of the core hotels between two levels instead, and can also
 * raise them. UpgradesBetween gathers the upgrades for these, and HotelUpgrade joins what the
 * hotel sells with what the player has saved.
 */
#include "core/events/ProgressEvents.h"
#include "core/events/StateEvents.h"
#include "engine/Format.h"
#include "level/upgrades/UpgradeShop.h"
#include "messages/OffTimerData.h"
#include "state/conditions/StandingCount.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/RegionAndHotelProgressInfo.h"
#include <algorithm>

namespace velmora {

namespace {

/// Tiers that the level brings by itself are no deliveries. One that can only be bought gives -1: its first tier is one.
int GetAutoUnlockStartTier(const LocationInfo& location, const std::string& upgradeId, int level) {
    const UpgradeItemData* upgrade = location.Balance().FindUpgrade(upgradeId);
    if (!upgrade) return 0;
    // Stops at the first tier that must be bought or is still locked. Say tiers 0 and 1 come by
    // themselves at levels 1 and 5, and tier 2 is bought: at level 3 tier 1 is locked and the
    // result is 0, at level 7 the loop reaches tier 2 and the result is 1.
    for (int tier = 0; tier < int(upgrade->Tiers.size()); ++tier) {
        const UpgradeTierData& data = upgrade->Tiers[tier];
        if (!data.AutoUnlockAtLevel()) return tier - 1;
        // If even the first tier is still locked, this gives 0 and not -1, which is kept for
        // things that can only be bought.
        if (data.IsLockedAt(level)) return std::max(0, tier - 1);
    }
    return int(upgrade->Tiers.size()) - 1;
}

int CountDeliveries(ProgressStrategy& progress, const LocationInfo& location) {
    const auto [region, place] = std::pair(location.Main.RegionIndex, location.Main.LocationIndex);
    ProgressStrategy::Upgrades* upgrades = progress.GetUpgrades(region, place);
    int count = 0;
    // Each tier above the start is one delivery, and the packed ones are added. A thing that can
    // only be bought, at tier 1 with 1 packed, gives 1 - (-1) + 1 = 3. A tier below the start adds
    // 0 and takes nothing from the others.
    for (auto [id, upgrade] : upgrades ? *upgrades : ProgressStrategy::Upgrades())
        count +=
            std::max(0, upgrade.tier - GetAutoUnlockStartTier(location, id, progress.GetLocationLevel(region, place))) + upgrade.packed;
    return count;
}

/// Upgrades that were delivered to the newest hotel while the player works there.
class UpgradeInTargetHotel : public AccumulatingConditionBase {
public:
    UpgradeInTargetHotel() { Listen<Upgrades_UpgradeDelivered, &UpgradeInTargetHotel::OnUpgradeDelivered>(); }
    bool IsMet(const ConditionData& condition, ConditionProgressReference step) override {
        return ConditionComparer::Compare(condition, GetTargetAndCurrentAmount(condition, step).current);
    }
    ConditionAmount GetTargetAndCurrentAmount(const ConditionData& condition, ConditionProgressReference step) override {
        // A Local step goes by what the base class has recorded. Otherwise the amount is counted
        // anew from the saved upgrades, so that earlier deliveries are included.
        if (step && condition.valueScopeType == ValueScopeType::Local)
            return AccumulatingConditionBase::GetTargetAndCurrentAmount(condition, step);
        return {ConditionComparer::GetTargetAmount(condition), double(progress.IsReady() ? CountDelivered() : 0)};
    }

protected:
    // This and CountDelivered are what a derived kind replaces; the recording and comparing stay
    // shared.
    virtual bool CountsHere() { return true; }
    virtual int CountDelivered() {
        // The frontier test also makes sure that there is a current location, so it must come
        // before the dereference.
        return IsCurrentHotelFrontier() ? CountDeliveries(progress.CurrentProgress(), *progress.CurrentProgress().CurrentLocation()) : 0;
    }

    ProgressControllerFacade& progress = Inject();
    Lazy<RegionAndHotelProgressInfo> hotels = Inject();

private:
    bool Counts(const ConditionData&, std::string_view) const override { return true; }
    bool IsCurrentHotelFrontier() {
        ProgressStrategy& now = progress.CurrentProgress();
        // The hotel must be the last one reached in Core. Once its levels repeat it no longer
        // counts, except in the last hotel of all, where no newer one follows.
        return now.Id() == "Core" && now.CurrentLocation() && now.CurrentLocation()->Name == now.LastLocationName() &&
               (hotels->IsLastHotelInCore() || !now.IsCycledLevel(now.CurrentLevelId()));
    }
    void OnUpgradeDelivered() {
        // For a derived kind both tests must hold: its own CountsHere does not replace the
        // frontier test when a delivery is recorded.
        if (CountsHere() && IsCurrentHotelFrontier()) RecordAmount(1);
    }
};
const ConditionKind inTarget("Hotel_UpgradeInTargetHotel", &ConditionKind::Make<UpgradeInTargetHotel>);

/// All that were ever delivered to the core hotels, as long as the player goes on with their story.
class UpgradeInCurrentHotel : public UpgradeInTargetHotel {
    bool CountsHere() override { return hotels->CurrentHotelIsActualCoreHotel(); }
    int CountDelivered() override {
        int count = 0;
        if (!CountsHere()) return count;
        // Reads the Core progress by name and goes through every hotel there, not only the one
        // being played.
        for (const auto& [name, location] : (*locations)["Core"]->GetAllInfos()) count += CountDeliveries(*progress["Core"], *location);
        return count;
    }

    Lazy<HotelLocationInfosFacade> locations = Inject();
};
const ConditionKind inCurrent("Hotel_UpgradeInCurrentHotel", &ConditionKind::Make<UpgradeInCurrentHotel>);

/// All that this hotel sells has reached its last tier.
const Counting wholeHotel("MaxHotelUpgrade", [](const Upgrades_UpgradeTierChange&) {
    UpgradeShop& shop = Inject();
    // Hidden items are passed over, so that they cannot hold back the whole.
    return std::ranges::all_of(shop.Items(),
                               [](const UpgradeShop::Item& item) { return item.Data().Hidden || item.Tier() >= item.LastTier(); })
               ? 1
               : Counting::Moved;
});

/// "bed|sofa;TargetLevel:2": all of these have reached that tier.
struct WantedTiers {
    explicit WantedTiers(const CountingFilter& filter) : items(filter.Names("")), tier(int(filter.Number("TargetLevel", 1))) {}
    int Count(const UpgradeState& changed) const {
        // A change to something that is not named gives 0, even when all the named ones are there
        // already.
        if (!std::ranges::count(items, changed.name)) return 0;
        const bool areAll = std::ranges::all_of(items, [this](const std::string& item) { return shop.GetTier(item) >= tier; });
        // While something is lacking, a change up to the wanted tier is a move and one beyond it
        // is nothing. For bed and sofa at tier 2: bed reaching 2 while sofa is at 1 gives Moved,
        // bed reaching 3 gives 0, and sofa reaching 2 then gives 1.
        return areAll ? 1 : changed.tier <= tier ? Counting::Moved : 0;
    }
    std::vector<std::string> items;
    int tier;
    UpgradeShop& shop = Inject();
};
const Counting upgradeAll("UpgradeAllItemsToTargetLevel",
                          [](const Upgrades_UpgradeTierChange& e, const WantedTiers& wanted) { return e.Upg ? wanted.Count(*e.Upg) : 0; });

/// "juice|coffee;ExcludedKeys:old": new things whose names have one of these in them, as the player sees them come. With "MinMatches:2"
/// so many at once, and with "MinItems" and "MaxItems" among so many.
struct UnpackedFilter {
    explicit UnpackedFilter(const CountingFilter& filter)
        : tracked(filter.Names("")),
          excluded(filter.Names("ExcludedKeys")),
          minMatches(filter.Number("MinMatches", 0)),
          minItems(filter.Number("MinItems", 1)),
          maxItems(filter.Number("MaxItems", 1e9)) {}
    int Count(const std::vector<std::string>& keys) const {
        // The keys come one for each object that was shown, so an upgrade with three objects
        // counts as three towards both limits, which are themselves allowed.
        if (double(keys.size()) < minItems || double(keys.size()) > maxItems) return 0;
        const auto isMeant = [this](const std::string& key) { return HasAny(key, tracked) && !HasAny(key, excluded); };
        return minMatches == 0 || double(std::ranges::count_if(keys, isMeant)) >= minMatches;
    }
    static bool HasAny(const std::string& key, const std::vector<std::string>& parts) {
        // A part of the name is enough and case does not matter: "juice" is found in "JuiceBar".
        // An empty list matches nothing.
        return std::ranges::any_of(parts, [&](const std::string& part) { return ToLower(key).find(ToLower(part)) != key.npos; });
    }
    std::vector<std::string> tracked, excluded;
    double minMatches, minItems, maxItems;
};
const Counting unpacked("UpgradeAnimShown", [](const UpgradeAnimationManager_UpgradeAnimShown& e, const UnpackedFilter& wanted) {
    return e.UpgradeKeys ? wanted.Count(*e.UpgradeKeys) : 0;
});

/// Something that a core hotel sells, and how good the player's is.
struct HotelUpgrade {
    int Tier() const {
        // A hotel without saved upgrades, an upgrade that is not saved and a negative tier all
        // read as 0, so sums and comparisons need no special case.
        const UpgradeState* upgrade = saved ? saved->Find(item->ItemId) : nullptr;
        return upgrade ? std::max(upgrade->tier, 0) : 0;
    }
    /// In a hotel where he has been.
    bool Raise(int tier) const {
        // There is nothing to write into; the false lets the callers' any_of try the next upgrade.
        if (!saved) return false;
        UpgradeState& upgrade = saved->OrNew(item->ItemId);
        // The entry may have just been made, so it gets its name and a timer before anyone is told
        // of it.
        upgrade.name = item->ItemId;
        upgrade.timer.OrNew();
        // Both tiers are set together, so that the upgrade does not count as unshown and no
        // animation is played for it.
        upgrade.tier = upgrade.shownTier = tier;
        // The event conditions above listen to this too, so a raised tier reaches them like a
        // bought one.
        EventManager::Fire(Upgrades_UpgradeTierChange{upgrade});
        StateChangedEvent::Fire();
        return true;
    }
    const UpgradeItemData* item;
    int lastTier;
    ProgressStrategy::Upgrades* saved;   // none in a hotel where he has not been
};

std::vector<HotelUpgrade> UpgradesBetween(LevelId from, LevelId to) {
    ProgressControllerFacade& progress = Inject();
    HotelLocationInfosFacade& hotels = Inject();
    std::vector<HotelUpgrade> found;
    for (const auto& [name, main] : hotels["Core"]->GetLocationsMainInfos()) {
        const LevelId first{main.RegionIndex, main.LocationIndex, 0};
        const LocationInfoRef hotel = hotels["Core"]->GetLocationInfo(first, true);
        // The start is cut down to level 0 of its hotel, so a hotel entered halfway counts in
        // full. From region 1, location 2, level 15 to region 1, location 4, level 0 takes
        // locations 2, 3 and 4.
        if (!hotel || first < LevelId{from.region, from.location, 0} || first > to) continue;
        ProgressStrategy::Upgrades* saved = progress["Core"]->GetUpgrades(first.region, first.location);
        for (const UpgradeItemData& item : hotel->Balance().UpgradesList)
            if (!item.Hidden && !item.Tiers.empty()) found.push_back({&item, int(item.Tiers.size()) - 1, saved});
    }
    return found;
}

const StandingKind allTiers("MaxHotelUpgrade", {[](const CountingFilter&, LevelId from, LevelId to) {
                                                    StandingCount tiers;
                                                    // Tier 0 asks for nothing, so an upgrade adds the
                                                    // index of its last tier to the target. With last
                                                    // tiers 2 and 3, and the player at 1 and 3, this
                                                    // gives 4 of 5.
                                                    for (const HotelUpgrade& upgrade : UpgradesBetween(from, to)) {
                                                        // A saved tier beyond the last one is cut, or it
                                                        // would make up for another upgrade that lags
                                                        // behind.
                                                        tiers.count += std::min(upgrade.Tier(), upgrade.lastTier);
                                                        tiers.wanted = tiers.target += upgrade.lastTier;
                                                    }
                                                    return tiers;
                                                },
                                                [](const CountingFilter&, LevelId from, LevelId to) {
                                                    // Stops at the first success, so one call raises one
                                                    // upgrade by a single tier. False means that each
                                                    // one is at its end or lies in a hotel without saved
                                                    // upgrades.
                                                    return std::ranges::any_of(UpgradesBetween(from, to), [](const HotelUpgrade& upgrade) {
                                                        return upgrade.Tier() < upgrade.lastTier && upgrade.Raise(upgrade.Tier() + 1);
                                                    });
                                                }});

/// Each of them in the first hotel that has one.
std::vector<HotelUpgrade> WantedBetween(const WantedTiers& wanted, LevelId from, LevelId to) {
    std::vector<HotelUpgrade> found;
    const std::vector<HotelUpgrade> all = UpgradesBetween(from, to);
    for (const std::string& id : wanted.items) {
        auto first = std::ranges::find(all, id, [](const HotelUpgrade& upgrade) { return upgrade.item->ItemId; });
        // A name that nothing in the range has is left out of the result.
        if (first != all.end()) found.push_back(*first);
    }
    return found;
}

const StandingKind wantedTiers("UpgradeAllItemsToTargetLevel",
                               {[](const CountingFilter& filter, LevelId from, LevelId to) {
                                    const WantedTiers wanted(filter);
                                    const int reached =
                                        int(std::ranges::count_if(WantedBetween(wanted, from, to), [&](const HotelUpgrade& upgrade) {
                                            return upgrade.Tier() >= wanted.tier;
                                        }));
                                    // The second number is how many names are wanted, not how many
                                    // were found, so a name missing from the range keeps the count
                                    // below it.
                                    return StandingCount{reached, int(wanted.items.size()), wanted.tier};
                                },
                                [](const CountingFilter& filter, LevelId from, LevelId to) {
                                    const WantedTiers wanted(filter);
                                    return std::ranges::any_of(WantedBetween(wanted, from, to), [&](const HotelUpgrade& upgrade) {
                                        // Goes to the wanted tier in one go, not step by step as
                                        // MaxHotelUpgrade does, but still for one upgrade at each
                                        // call.
                                        return upgrade.Tier() < wanted.tier && upgrade.Raise(wanted.tier);
                                    });
                                }});

}

}
