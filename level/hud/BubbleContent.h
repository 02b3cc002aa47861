#pragma once
#include "engine/asset/DataFile.h"
#include "engine/object/Component.h"
#include <optional>

namespace velmora {

class Image;

/// How bubbles look in one stage of an order: a file of assets/bubbles/.
struct BubbleSpriteSet {
    static constexpr std::string_view folder = "bubbles";
    void Describe(Fields& f) { f(FIELDS(smallBase, smallFill, smallGold, bigBase, bigFill, bigGold, baseColor, fillColor)); }
    std::string smallBase, smallFill, smallGold, bigBase, bigFill, bigGold;
    Color baseColor, fillColor;
};

/// One look of a bubble: its ground, and the rim that drains as the guest loses patience.
class BubbleContent : public Component {
public:
    void Describe(Fields& f) override;

    void SetSprites(const std::string& base, const std::string& fill, const std::string& gold);
    void SetColors(Color base, Color fill);
    void SetGolden(bool isGolden);
    void SetFill(float share);
    /// How grey it has become; none: not at all.
    void SetGray(std::optional<float> opacity);

private:
    Ref<Image> Base, Fill, BaseGray, FillGray, GoldImage;
};

}
