#pragma once
#include "core/Installer.h"
#include "engine/object/Inject.h"
#include "state/conditions/ConditionProvider.h"
#include "state/configs/ConfigFilter.h"
#include "state/configs/ScheduleDataSet.h"

namespace velmora {

class ProgressControllerFacade;
class TimeController;

/// A rule of all filters, in the folder of the feature that knows the answer:
/// `static const OfferFilter disabled("Disabled", [](const ConfigFilter& filter) { return !filter.FilterDisabled; });`
class OfferFilter : Named<bool (*)(const ConfigFilter&)> {
    friend class OffersFiltersController;

public:
    using Named::Named;
};

/// What a filter may ask by a name, in its `FilterCondition`. A name without a rule asks nothing.
class FilterCondition : Named<bool (*)()> {
public:
    using Named::Find;
    using Named::Named;
};

/// Judges whom an offer, an advertisement or a quest is for.
class OffersFiltersController : public Object, public IConfigFilterJudge {
public:
    bool Check(const ConfigFilter& filter, std::string_view source = {}, bool logReason = false) override;
    /// The same, and the conditions beside the filter.
    bool Fits(const ConfigFilter& filter, const ConditionContainers& conditions, std::string_view source = {});
    /// Whether its dates are now, and this player may have it.
    bool TakesPlace(const LiveopsConfigData& date) const;

private:
    ConditionProvider& conditionProvider = Inject();
    ProgressControllerFacade& progress = Inject();
    TimeController& time = Inject();
};
}
