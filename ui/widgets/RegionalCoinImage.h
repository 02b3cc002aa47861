#pragma once
#include "engine/ui/Image.h"
#include "ui/items/CoinsResourcesAsset.h"

namespace velmora {

class ActualCoinIconProvider;
class ProgressControllerFacade;

/// The coin as it looks in the region where the player is. Beside a text, the text's picture.
class RegionalCoinImage : public Image {
public:
    void Describe(Fields& f) override;
    /// Another one than that where the player is.
    void SetRegion(int newRegion);

protected:
    void OnEnable() override;

private:
    void UpdateResource();

    CoinSpriteResource type = CoinSpriteResource::BalanceCoinsWidget;
    std::optional<int> region;
    ActualCoinIconProvider& coins = Inject();
    ProgressControllerFacade& progress = Inject();
};

}
