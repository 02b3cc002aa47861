#pragma once
#include "engine/asset/DataFile.h"
#include "level/orders/IGuestBubble.h"

namespace velmora {

ENUM(BubblesConfigId, None, BlueCircle, BlueDouble, BlueRomby, GreenCircle, GreenDouble, GreenRomby, PinkCircle, PinkRomby, RedCircle,
     RedDouble, RedRomby, YellowCircle, YellowDouble, YellowRomby);

/// How a bubble looks in one stage of its order.
struct BubblesIconsInfo {
    Order_Speed Speed = Order_Speed::FAST;
    velmora::BubblesConfigId BubblesConfigId = velmora::BubblesConfigId::None;
    void Describe(Fields& f) { f(FIELDS(Speed, BubblesConfigId)); }
};

/// The pictures of each look: assets/bubbles/BubbleIconsConfig.json.
class BubbleIconsConfig {
public:
    static constexpr std::string_view folder = "bubbles";
    void Describe(Fields& f) { f(FIELDS(bubbleConfigs)); }

    /// Blank, and a line in the log, for a look that has none.
    static std::string GetBubbleIconsConfig(BubblesConfigId id);

private:
    OrderedMap<BubblesConfigId, std::string> bubbleConfigs;
};

}
