#pragma once
#include "engine/ui/NodePlan.h"
#include "engine/ui/Parts.h"

namespace velmora {

/// Parts of one view that nobody has placed.
struct UnplacedParts {
    std::string_view view;
    std::vector<const PartSlot*> parts;
    const std::map<std::string, std::vector<std::string>>& lists;   // data for the items of parts that are lists
    const std::string& data;                                        // of the view itself
};

/// Lays parts out from their names: headers on top, pictures beside words, close in the corner, buttons at the foot.
/// What it gives is an ordinary template with slots.
NodePlan PlanFromNames(const UnplacedParts& unplaced);

}
