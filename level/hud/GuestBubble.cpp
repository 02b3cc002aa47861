/*
 * Dresses the order bubbles of guests: one kind shows a single icon in a big and a small look, the
 * other several icons in one look. OrderBubble holds the order and the common course; the
 * overrides here supply the pictures, the sprites of the current set, the lock and gold state, and
 * the effects to be paid out.
 */
#include "level/hud/GuestBubble.h"
#include "engine/animator/Animator.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "level/goals/HotelFeatureUnlockDataProvider.h"
#include "level/orders/MoveInOrder.h"
#include "level/orders/MultiOrder.h"
#include "level/people/Guest.h"

namespace velmora {

template struct Components<GuestBubble, DoubleGuestBubble>;

void GuestBubble::Describe(Fields& f) {
    OrderBubble::Describe(f);
    f(FIELDS(contentBig, contentSmall, icon));
}

void GuestBubble::ShowWish() { icon->SetSprite(order->Icon()); }

void GuestBubble::ApplySprites(const BubbleSpriteSet& set) {
    contentBig->SetSprites(set.bigBase, set.bigFill, set.bigGold);
    contentSmall->SetSprites(set.smallBase, set.smallFill, set.smallGold);
    // Both looks share the colours, while their sprites differ by size.
    for (const Ref<BubbleContent>& look : Looks()) look->SetColors(set.baseColor, set.fillColor);
}

void GuestBubble::ShowLock() {
    animator->SetBool("Locked", order->IsLocked());
    // Index 0 puts a locked bubble beneath its siblings, so it does not cover those that can be
    // served; once unlocked it comes to the front.
    if (order->IsLocked()) node->SetIndex(0);
    else node->BringToFront();
    for (const Ref<BubbleContent>& look : Looks()) look->SetGolden(order->IsGolden());
}

void GuestBubble::OnOrderUpdate(const Ref<IOrder>& updated) {
    // News of another order must not change this bubble.
    if (updated != order) return;
    ShowLock();
    OrderBubble::OnOrderUpdate(updated);
}

/// A guest who leaves his room smiles, when he never had to wait.
std::vector<ObjectiveType> GuestBubble::WantedEffects() const {
    std::vector<ObjectiveType> wanted = OrderBubble::WantedEffects();
    const auto* moveIn = dynamic_cast<const MoveInOrder*>(&*order);
    // The cast gives null for other kinds of order, so it is tested first. The smile also needs
    // its objective to be unlocked, and it is added to the common effects, not put in their place.
    if (moveIn && moveIn->IsMoveOut() && Customer()->isSmiling && unlocks.IsObjectiveUnlocked(ObjectiveType::Smile))
        wanted.push_back(ObjectiveType::Smile);
    return wanted;
}

void DoubleGuestBubble::Describe(Fields& f) {
    OrderBubble::Describe(f);
    f(FIELDS(content, images));
}

// ShowWish casts by reference, which throws for any other order, so those must be refused here.
bool DoubleGuestBubble::CanShow(IOrder& shown) const { return dynamic_cast<MultiOrder*>(&shown); }

void DoubleGuestBubble::ShowWish() {
    const std::vector<std::string> icons = dynamic_cast<MultiOrder&>(*order).Icons();
    // Images beyond the last icon are set as well, so that none keeps the picture of an earlier
    // order. Icons beyond the last image are not shown.
    for (std::size_t i = 0; i < images.size(); ++i) images[i]->SetSprite(i < icons.size() ? icons[i] : "");
}

void DoubleGuestBubble::ApplySprites(const BubbleSpriteSet& set) {
    content->SetSprites(set.bigBase, set.bigFill, set.bigGold);
    content->SetColors(set.baseColor, set.fillColor);
    // This kind has no golden state; the call makes sure that base and fill are on and the gold
    // image is off.
    content->SetGolden(false);
}

}
