#pragma once
#include "core/SceneSingleton.h"
#include "core/kinds/OfferType.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class LobbyRightWidgetScript;

/// The window of something that has a tile in the lobby. It closes into it.
class OfferWindowBase : public WindowController {
public:
    using WindowController::Hide;
    void Hide(bool force = false) override;

protected:
    /// In Setup. Without an id it is the first tile of the type.
    void ClosesInto(OfferType type, std::string id = "");
    /// That tile, as long as it shows. None: it only closes.
    virtual Ref<Node> FindTile() const;

private:
    Task<> FlyInto(Ref<Node> tile);

    SceneSingleton<LobbyRightWidgetScript> lobby;
    OfferType offerType{};
    std::string offerId;
    bool isFlying = false;
};

}
