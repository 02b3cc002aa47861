/*
 * Draws a guest's order in two ways, on top of the order handling of the base. The first bubble
 * hands both its contents to the base through Looks, so rim and gray stay alike on the big and the
 * small one. The second has a single content with a list of images.
 */
#pragma once
#include "level/hud/OrderBubble.h"

namespace velmora {

class HotelFeatureUnlockDataProvider;

/// Shows one thing. While somebody else comes first it is small, and lies under the others.
class GuestBubble : public OrderBubble {
public:
    void Describe(Fields& f) override;

protected:
    void ShowWish() override;
    void ApplySprites(const BubbleSpriteSet& set) override;
    std::vector<Ref<BubbleContent>> Looks() const override { return {contentBig, contentSmall}; }
    // Runs late in Display, when order and guest are already set.
    void OnShown() override { ShowLock(); }
    void OnOrderUpdate(const Ref<IOrder>& updated) override;
    std::vector<ObjectiveType> WantedEffects() const override;

private:
    void ShowLock();

    Ref<BubbleContent> contentBig, contentSmall;
    Ref<Image> icon;
    HotelFeatureUnlockDataProvider& unlocks = Inject();
};

/// Shows several things beside each other.
class DoubleGuestBubble : public OrderBubble {
public:
    void Describe(Fields& f) override;
    // Goes through the whole wish again, so ShowWish must bear repeated calls.
    void UpdateIcons() override { ShowWish(); }

protected:
    bool CanShow(IOrder& shown) const override;
    void ShowWish() override;
    void ApplySprites(const BubbleSpriteSet& set) override;
    std::vector<Ref<BubbleContent>> Looks() const override { return {content}; }

private:
    Ref<BubbleContent> content;
    std::vector<Ref<Image>> images;
};

}
