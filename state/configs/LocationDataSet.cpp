/*
 * Describes, checks and merges the data of one location, which must have at least one balance.
 */
#include "state/configs/LocationDataSet.h"
#include "state/configs/MergeUtils.h"
#include <stdexcept>

namespace velmora {

void LocationDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(locationInfo));
}

void LocationDataSet::Check() const {
    if (locationInfo.BalanceDictionary.IsEmpty()) throw std::runtime_error("the location has no balance");
}

void LocationDataSet::MergeWithOverriding(const ConfigDataSet& other) {
    auto* variant = MergeUtils::CheckConfigType<LocationDataSet>(other);
    if (!variant) return;
    // Merging only adds: with A here and A and B in the other set, the own A stays and B is copied
    // over.
    for (const auto& [id, balance] : variant->locationInfo.BalanceDictionary)
        if (!locationInfo.BalanceDictionary.Has(id)) locationInfo.BalanceDictionary[id] = balance;
}

}
