#pragma once
#include "engine/object/Inject.h"
#include "state/conditions/ConditionProvider.h"
#include "state/configs/ConfigFilter.h"

namespace velmora {

/// A rule that a filter may name, in the folder of the feature that knows the answer:
/// `static const FilterRule disabled("Disabled", [](const ConfigFilter& f) { return !f.FilterDisabled; });` or a bound IOfferFilter.
class IOfferFilter {
public:
    virtual ~IOfferFilter() = default;
    virtual std::string_view FilterName() const = 0;
    virtual bool Check(const ConfigFilter& filter) = 0;
};

/// Judges whom an offer, an advertisement or a quest is for.
class OffersFiltersController : public Object {
public:
    bool Check(const ConfigFilter& filter, std::string_view source = {}, bool logReason = false);
    /// The same, and the conditions beside the filter.
    bool Fits(const ConfigFilter& filter, const std::vector<ConditionContainer>& conditions, std::string_view source = {});

private:
    All<IOfferFilter> offersFilters = Inject();
    ConditionProvider& conditionProvider = Inject();
};

}
