/*
 * Closes a window by flying it into its lobby tile while it shrinks and fades. Hide looks the tile
 * up anew and closes plainly when there is none to fly to. FlyInto ends with a forced Hide of the
 * base class.
 */
#include "shop/OfferWindowBase.h"
#include "engine/AtEnd.h"
#include "engine/ui/Layout.h"
#include "shop/OfferTiles.h"

namespace velmora {

static constexpr float closeAnimationDuration = 0.35f, sizeInTile = 0.05f, alphaInTile = 0.1f;

void OfferWindowBase::ClosesInto(OfferType type, std::string id) {
    offerType = type;
    offerId = std::move(id);
    isFlying = false;
}

Ref<Node> OfferWindowBase::FindTile() const {
    const Ref<OffersWidgetViewScript> tile = lobby ? lobby->TryGetOffersWidget(offerType, offerId) : nullptr;
    return tile ? tile->node : Ref<Node>();
}

void OfferWindowBase::Hide(bool force) {
    // A second plain Hide would start another flight; a forced one goes through at once.
    if (isFlying && !force) return;
    const Ref<Node> tile = FindTile();
    if (force || !CanHide() || !tile || !tile->IsActive()) return WindowController::Hide(force);
    Run(FlyInto(tile));
}

Task<> OfferWindowBase::FlyInto(Ref<Node> tile) {
    isFlying = true;
    node->isInteractable = false;
    const Vec2 way = Layout::OnScreen(*tile).Centre() - Layout::OnScreen(*node).Centre();
    Sequence flight;
    flight.Append(Tween::Move(node, way, closeAnimationDuration).Ease(Ease::InOutQuad))
        .Join(Tween::Scale(node, sizeInTile, closeAnimationDuration).Ease(Ease::InOutQuad))
        .Join(Tween::Fade(node, alphaInTile, closeAnimationDuration).Ease(Ease::InOutQuad));
    // Kill comes before the resets, so that no tween moves the node again after it is back in
    // place.
    AtEnd landed([this, flight]() mutable {   // also when something else closes it on its way
        flight.Kill();
        node->position = {};
        node->scale = {1, 1};
        node->alpha = 1;
        isFlying = false;
    });
    co_await flight.Play().Ended();
    // The tile may have gone during the flight.
    if (tile) Tween::Punch(tile, 0.25f, 0.5f, 3).Play();
    WindowController::Hide(true);
}

}
