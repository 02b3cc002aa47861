#pragma once
#include "engine/object/Inject.h"
#include "messages/BonusState.h"
#include "state/progress/LevelId.h"
#include "state/wallet/CashData.h"
#include "ui/items/ItemVisualData.h"

namespace velmora {

template <class T> class ApplicationConfig;
class HotelLocationInfosFacade;
class OffersController;
struct BonusesData;
struct BonusesDataSet;

/// A gift that waits for the player.
struct RewardingBonus {
    std::string BonusId;   // as the giver names it
    std::string Code;
    int ObjectId = 0;
    int Count = 0;
    std::string Window = "silent";
    std::string Title = "Bonuses/BonusesWindow/TitleCompensation", Body = "Bonuses/BonusesWindow/TextBodyCompensation";
    LevelId SetNotLessLevel = LevelId::Unknown;   // who has not come so far yet is brought there
    bool OfferRestored = false;   // it makes up for a purchase
    CashData Cash;
    std::vector<ItemVisualData> ExtraItems;   // what it brings besides

    bool IsBlogger() const { return Code == "blogger"; }
};

/// Knows what one kind of code stands for.
class IBonusProvider {
public:
    virtual ~IBonusProvider() = default;
    virtual bool IsBonusValid(const std::string& code, int objectId) const = 0;
    virtual LevelId LockedUntilLevelId(const std::string& code, int objectId) const { return LevelId::Start; }
    virtual RewardingBonus GetRewardingBonus(const BonusState& bonus) const = 0;
    /// What it does besides its reward.
    virtual void Gain(const RewardingBonus&) {}
};

/// Codes that the configuration names: "blogger".
class CommonBonusProvider : public IBonusProvider {
public:
    bool IsBonusValid(const std::string& code, int objectId) const override { return GetBonusesData(code, objectId); }
    LevelId LockedUntilLevelId(const std::string& code, int objectId) const override;
    RewardingBonus GetRewardingBonus(const BonusState& bonus) const override;

private:
    const BonusesData* GetBonusesData(const std::string& code, int objectId) const;
    void AddCoins(RewardingBonus& bonus, const BonusesData& data, int coins) const;

    ApplicationConfig<BonusesDataSet>& config = Inject();
    Lazy<HotelLocationInfosFacade> hotels = Inject();
    Lazy<OffersController> offers = Inject();
};

/// "I=Crystal": so many of that item.
class ItemBonusProvider : public IBonusProvider {
public:
    bool IsBonusValid(const std::string& code, int objectId) const override;
    RewardingBonus GetRewardingBonus(const BonusState& bonus) const override;
};

/// The first provider that knows a code answers for it.
class BonusProviderAggregator {
public:
    bool IsBonusValid(const BonusState& bonus) const { return Find(bonus); }
    LevelId LockedUntilLevelId(const BonusState& bonus) const;
    RewardingBonus GetRewardingBonus(const BonusState& bonus) const;
    void Gain(const RewardingBonus& bonus) const;

private:
    IBonusProvider* Find(const std::string& code, int objectId) const;
    IBonusProvider* Find(const BonusState& bonus) const { return Find(bonus.code, bonus.objectId); }
    All<IBonusProvider> providers = Inject();
};

}
