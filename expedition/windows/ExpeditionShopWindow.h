/*
 * Declares the shop window and its two kinds of plates. Pack plates are pooled and get their
 * content from the window through Show, while the single ad plate has no Show and asks the ad
 * controller itself.
 */
#pragma once
#include "messages/AdTypes.h"
#include "ui/widgets/PooledObjectsCollection.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class ExpeditionCoreEnergy;
class ExpeditionExternalAdController;
class ExpeditionReturnHotelCommand;
class ExpeditionShop;
class Image;
class ResourceFlyingController;
class Text;
struct ExpeditionShopItem;

/// Energy for crystals.
class ShopItemView : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const ExpeditionShopItem& pack);

protected:
    void OnCreate() override;

private:
    void Buy();

    // Names the pack to the shop and also forms its text and picture: key "a" gives
    // "Expedition/Shop/a" and "pictures/island/shop/a".
    std::string key;
    // Kept from Show, so that Buy knows how much to let fly without asking for the pack again.
    int energy = 0;
    Ref<Button> buyButton;
    Ref<Image> picture;
    Ref<Text> packName, price, reward;
    ExpeditionShop& shop = Inject();
    ResourceFlyingController& flying = Inject();
};

/// Energy for a film.
class AdsShopItemView : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void Refresh();
    void OnChanged(AdTypes type);
    // Nobody waits for the task here; WatchAds checks for itself, after the film, whether the
    // plate is still active.
    void Watch() { WatchAds(); }
    Task<> WatchAds();

    // Decides which ad is offered, watched and listened to.
    AdTypes adType = AdTypes::ExpShopOffer;
    Ref<Button> buyButton;
    Ref<Text> reward, notAvailableText;
    Ref<Node> takeForAdsText, picture;
    ExpeditionExternalAdController& adController = Inject();
    ResourceFlyingController& flying = Inject();
};

/// Energy for the island: in packs, for a film, or from levels at home.
class ExpeditionShopWindow : public WindowController {
public:
    void Setup();
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;

private:
    void GoHome();

    // The pattern for the pooled packs in shopItems.
    Ref<ShopItemView> shopItemView;
    Ref<AdsShopItemView> adsShopItemView;
    Ref<Node> coreEnergyShopItem;   // what a level at home would bring
    Ref<Text> coreEnergyAmount;
    Ref<Button> homeButton;
    PooledObjectsCollection<ShopItemView> shopItems;
    ExpeditionShop& shop = Inject();
    ExpeditionCoreEnergy& coreEnergy = Inject();
    ExpeditionExternalAdController& adController = Inject();
    ExpeditionReturnHotelCommand& way = Inject();
};

}
