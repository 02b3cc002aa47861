/*
 * Paints one look of a bubble with a coloured base and fill, a gray copy of both, and a gold
 * image. The gray copies get the same sprites and the same fill as the coloured ones, so they
 * drain in step whatever their opacity.
 */
#include "level/hud/BubbleContent.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"

namespace velmora {

static constexpr Color gray{196, 190, 186}, darkGray{128, 122, 120};

template struct Components<BubbleContent>;

void BubbleContent::Describe(Fields& f) { f(FIELDS(Base, Fill, BaseGray, FillGray, GoldImage)); }

void BubbleContent::SetSprites(const std::string& base, const std::string& fill, const std::string& gold) {
    for (const Ref<Image>& image : {Base, BaseGray}) image->SetSprite(base);
    for (const Ref<Image>& image : {Fill, FillGray}) image->SetSprite(fill);
    GoldImage->SetSprite(gold);
}

void BubbleContent::SetColors(Color base, Color fill) {
    Base->SetInk(base);
    Fill->SetInk(fill);
}

// The gray images are not touched here; SetGray alone switches them.
void BubbleContent::SetGolden(bool isGolden) {
    Base->SetActive(!isGolden);
    Fill->SetActive(!isGolden);
    GoldImage->SetActive(isGolden);
}

void BubbleContent::SetFill(float share) {
    Fill->SetFill(share);
    FillGray->SetFill(share);
}

void BubbleContent::SetGray(std::optional<float> opacity) {
    for (auto [image, color] : {std::pair(BaseGray, gray), std::pair(FillGray, darkGray)}) {
        // No value turns the gray images off, while 0 leaves them active with an alpha of 0.
        image->SetActive(opacity.has_value());
        image->SetInk(color);
        image->node->alpha = opacity.value_or(0);
    }
}

}
