#pragma once
#include "state/conditions/ConditionData.h"
#include "state/configs/ConfigDataSet.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// A pack that is sold on the maker's website.
struct TopUpOfferIdsItem {
    std::string offerId;
    CashData reward, inApp;
    void Describe(Fields& f) { f(FIELDS(offerId, reward, inApp)); }
};

struct TopUpDataSet : ConfigDataSet {
    std::vector<TopUpOfferIdsItem> offers;
    ConditionContainers unlockFeatureCondition;   // for whom there is a way to that page
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(offers, unlockFeatureCondition));
    }
};

}
