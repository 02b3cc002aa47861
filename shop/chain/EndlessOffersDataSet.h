#pragma once
#include "state/configs/ConfigFilter.h"
#include "state/configs/ScheduleDataSet.h"
#include "state/wallet/CashData.h"

namespace velmora {

struct EndlessOfferSettings {
    std::string SettingId;
    std::string AdditionalRewardsId;   // none: no badges
    std::string Window, Widget;
    int SlotsInWindow = 3;
    int WindowCooldownHours = 0;   // before it opens by itself again
    std::string OffersPrefix;      // its lots are those whose id begins with it
    void Describe(Fields& f) {
        f(FIELDS(SettingId, AdditionalRewardsId, Window, Widget, SlotsInWindow, WindowCooldownHours, OffersPrefix));
    }
};

/// One lot of the chain. Without a price it is a present.
struct EndlessOffer {
    std::string OfferId;
    CashData InApp, Reward;
    int Step = 0;
    bool IsCyclic = false;   // comes again and again when the others are taken
    ConfigFilter Filter;
    ConditionContainers Conditions;
    int Badges = 0;
    bool IsFree() const { return InApp.PricingTemplate == 0 && InApp.IsEmpty(); }
    void Describe(Fields& f) { f(FIELDS(OfferId, InApp, Reward, Step, IsCyclic, Filter, Conditions, Badges)); }
};

/// What so many badges bring.
struct EndlessAdditionalReward {
    CashData Reward;
    int TotalBadges = 0;
    bool IsCyclic = false;
    void Describe(Fields& f) { f(FIELDS(Reward, TotalBadges, IsCyclic)); }
};
struct AdditionalRewardInfo {
    std::string Id;
    std::vector<EndlessAdditionalReward> Rewards;
    void Describe(Fields& f) { f(FIELDS(Id, Rewards)); }
};

class EndlessOffersDataSet : public ConfigDataSet {
public:
    OrderedMap<std::string, EndlessOfferSettings> Settings;
    OrderedMap<std::string, EndlessOffer> EndlessOffers;
    OrderedMap<std::string, AdditionalRewardInfo> AdditionalRewards;

    void Describe(Fields& f);
    void Check();
};

struct EndlessOffersScheduleSet : ScheduleDataSet {};

}
