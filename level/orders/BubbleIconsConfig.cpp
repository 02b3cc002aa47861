/*
 * Looks up a look's pictures by its id, and treats a config that did not load like one without
 * that entry.
 */
#include "level/orders/BubbleIconsConfig.h"
#include "engine/Log.h"

namespace velmora {

std::string BubbleIconsConfig::GetBubbleIconsConfig(BubblesConfigId id) {
    DataFile<BubbleIconsConfig> config("BubbleIconsConfig");
    const std::string* found = config ? config->bubbleConfigs.Find(id) : nullptr;
    if (!found) Log::Error("Bubble config with BubblesConfigId: {0} not found.", id);
    return found ? *found : "";
}

}
