#pragma once
#include "engine/object/Inject.h"
#include "state/conditions/ConditionData.h"

namespace velmora {

class ProgressControllerFacade;

/// The tags by which a condition holds only somewhere: "HotelBranch", "HotelStatus", "HotelId", "ExpeditionStatus".
class ConditionTagManager {
public:
    /// All of them must fit; a tag that nobody knows never does.
    bool Validate(const std::vector<ConditionData::TagsItem>& tags);

private:
    ProgressControllerFacade& progress = Inject();
};

}
