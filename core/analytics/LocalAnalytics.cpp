#include "core/analytics/LocalAnalytics.h"
#include "engine/Log.h"

namespace velmora {

void LocalAnalytics::SendEvent(std::string_view name, const EventParameters& parameters) {
    Log::Info("[Analytics] {0} {1}", name, ToText(parameters));
}

}
