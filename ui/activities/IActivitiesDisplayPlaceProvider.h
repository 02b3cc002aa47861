#pragma once
#include "core/kinds/MainMenuType.h"
#include <string>

namespace velmora {

/// A lobby that has a list of activities for each of its events. Where there is none of that name, the lobby's own counts.
class IActivitiesDisplayPlaceProvider {
public:
    virtual ~IActivitiesDisplayPlaceProvider() = default;
    virtual bool IsSupportMenu(MainMenuType menu) const = 0;
    virtual std::string GetDisplayPlace() const = 0;
};

}
