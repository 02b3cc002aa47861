#pragma once
#include "core/kinds/MainMenuType.h"
#include "core/kinds/OfferType.h"
#include "meta/rewards/ChestItems.h"
#include "state/configs/ConfigFilter.h"
#include "state/configs/ScheduleDataSet.h"

namespace velmora {

/// For whom a set is at some dates.
struct CompositeOfferSettings {
    std::string SettingId;
    std::string OverrideRewardId;   // instead of the group's
    ConfigFilter Filter;
    std::string GroupPrefix;                   // the groups whose id begins with it
    bool IsBoxReward = false;                  // the gift is in a box
    std::vector<MainMenuType> mainMenuTypes;   // lobbies that show it; none: all
    void Describe(Fields& f);
};

/// Offers that are sold together. Who buys all gets a gift.
struct CompositeGroup {
    std::string GroupId;
    ConfigFilter Filter;
    std::string RewardId;
    velmora::RandomRewardConfig RandomReward;   // is added to the gift
    std::string OfferPrefix;
    void Describe(Fields& f);
};

struct CompositeOffer {
    std::string OfferId;
    CashData InApp, Reward;
    velmora::RandomRewardConfig RandomReward;
    std::string BlockedBy;   // the offer that must be bought first
    int Discount = 0;
    std::string GiftRewardId;   // is shown as a present beside it
    std::string Image;
    ConditionContainers Conditions;
    void Describe(Fields& f);
};

class CompositeOffersDataSet : public ConfigDataSet {
public:
    OrderedMap<std::string, CompositeOfferSettings> CompositeSettings;
    OrderedMap<std::string, CompositeGroup> CompositeGroups;
    OrderedMap<std::string, CompositeOffer> CompositeOffers;
    OrderedMap<std::string, CashData> CompositeRewards;
    OrderedMap<std::string, ChestItemConfig> chestItemsConfig;   // chests in those rewards

    void Describe(Fields& f);
    void Check();   // refuses gifts that are not there, and an offer that blocks itself

    std::vector<const CompositeGroup*> GetGroupsByPrefix(std::string_view prefix) const;
    std::vector<const CompositeOffer*> GetOffersByPrefix(std::string_view prefix) const;
};

struct CompositeOffersScheduleSet : ScheduleDataSet {};

}
