#include "core/analytics/LocalAnalytics.h"
#include "core/debug/CheaterInfoProvider.h"
#include "engine/Log.h"

namespace velmora {

void LocalAnalytics::SendEvent(std::string_view name, const EventParameters& parameters) {
    if (CheaterInfoProvider::IsPossibleInBuild()) return;   // developers have read it already, with more
    Log::Info("[Analytics] {0} {1}", name, ToText(parameters));
}

}
