#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "level/upgrades/IUpgradeTiers.h"
#include "state/progress/ProgressStrategy.h"
#include "state/wallet/WalletTarget.h"

namespace velmora {

class HotelTourFacade;
class ProgressControllerFacade;

/// Whether the player has got a tier; on its way is also what is packed still.
ENUM(UpgradeTierState, Missing, OnItsWay, Owned);

/// What can be made better in the hotel that is played, and how far it is.
class UpgradeShop : public Object, public IUpgradeTiers {
public:
    /// One of its things, as it stands now: ask for it anew after a purchase, a delivery or a level.
    class Item {
    public:
        Item(LocationInfoRef hotel, const UpgradeItemData& data, int savedTier, int level);

        const std::string& Id() const { return data->ItemId; }
        const UpgradeItemData& Data() const { return *data; }

        int Tier() const { return tier; }   // what is installed and may be used; -1: nothing
        int LastTier() const { return int(data->Tiers.size()) - 1; }
        int NextTier() const;
        const UpgradeTierData& Next() const { return data->Tiers[NextTier()]; }
        const CashData& Price() const { return tourPrice ? *tourPrice : Next().Price; }   // of the next tier

        bool IsLocked() const;          // the next tier comes with a later level
        bool IsJournalLocked() const;   // nothing of it is for sale yet
        bool CanBuyNext() const { return tier < LastTier() && !IsLocked(); }
        /// Level at which its next tier is advised; 0: none.
        int RecommendLevel() const;

    private:
        friend class UpgradeShop;
        std::optional<CashData> tourPrice;
        LocationInfoRef hotel;   // keeps the data
        const UpgradeItemData* data;
        int tier;
        int level;
    };

    std::vector<Item> Items();
    std::optional<Item> GetItem(std::string_view id);
    int GetTier(std::string_view id) override;
    int GetTierCount(std::string_view id) override;
    UpgradeTierState GetTierState(std::string_view id, int tier);
    static UpgradeTierState GetTierState(const UpgradeState& saved, int tier);   // of any hotel
    /// What to buy next: the first step of the hotel's advice that has not been taken and can be. Empty when there is none.
    std::string RecommendedUpgrade();

    /// Whose coins pay here.
    WalletTarget Purse() const;

    /// As it is saved; begun when the player has none yet. Null, and an error in the log, for what the hotel does not have.
    UpgradeState* GetUpgradeData(std::string_view id);
    /// Of the hotel that is played. None in one that is not the player's.
    ProgressStrategy::Upgrades* SavedUpgrades();

private:
    const UpgradeItemData* Find(std::string_view id);
    UpgradeState* GetUpgradeData(const UpgradeItemData& item);
    Item MakeItem(const UpgradeItemData& item);
    LocationInfoRef Hotel();
    int Level();

    ProgressControllerFacade& progress = Inject();
    Lazy<HotelTourFacade> tours = Inject();
};

}
