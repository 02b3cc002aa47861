#pragma once
#include "shop/sets/CompositeOffersDataSet.h"

namespace velmora {

/// What who buys lot after lot gets on top. With neither a reward nor a draw it is an empty place.
struct PurchaseBonuse {
    std::string BonusId;    // saved once it is paid
    int BonusNumber = 0;    // from 0: so many lots must have been bought before the one that earns it
    std::string RewardId;   // of CompositeRewards
    velmora::RandomRewardConfig RandomReward;
    void Describe(Fields& f);
};

/// The bonuses beside the lots of the group with that id.
struct PurchaseBonuseGroup {
    std::string GroupId;
    std::vector<PurchaseBonuse> PurchaseBonuses;   // by their numbers
    void Describe(Fields& f);
};

class OfferWithProgressionDataSet : public CompositeOffersDataSet {
public:
    std::vector<PurchaseBonuseGroup> purchaseBonusGroups;

    void Describe(Fields& f);
    void Check();   // also refuses a bonus that nobody can earn, and a group without any
};

struct OfferWithProgressionScheduleSet : ScheduleDataSet {};

}
