#pragma once
#include "headquarters/HeadquartersConfigDataSet.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class Headquarters;
class HeadquartersShopDecorInfoPanelView;
class Image;
class Text;
class WalletController;

/// A thing in the catalogue, as it would be next.
class HeadquartersShopDecorLotView : public Component {
public:
    void Describe(Fields& f) override;
    void SetModel(const HQShopItem& lot);
    void SetSelected(bool isSelected);
    const HQShopItem& Model() const { return *lot; }
    CallbackList<Ref<HeadquartersShopDecorLotView>> Clicked;

protected:
    void OnEnable() override;

private:
    void Tell() { Clicked(this); }

    Ref<Button> button;
    Ref<Image> decorIcon;
    Ref<Text> reward;
    Ref<Node> purchasedIndicator, lockIndicator;
    const HQShopItem* lot = nullptr;
    Headquarters& house = Inject();
    WalletController& wallet = Inject();
};

/// All that the house could get next: a row to leaf through, and one of it in large.
class HeadquartersShopWindow : public WindowController {
public:
    void Setup(std::string decorId = "");   // none: the first that can be had
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnStartShowWindow() override { Run(ShowSelected()); }

private:
    Task<> ShowSelected();
    void RefreshLots();
    void SelectItem(const Ref<HeadquartersShopDecorLotView>& lot);
    void Purchase();
    void Buy(const HQShopItem& lot, bool mayExchange);

    Ref<Node> scrollRect;
    Ref<HeadquartersShopDecorLotView> lotViewPrototype;
    Ref<HeadquartersShopDecorInfoPanelView> infoPanelView;
    std::vector<Ref<HeadquartersShopDecorLotView>> lotViews;
    std::string selected;   // a thing
    Headquarters& house = Inject();
    WalletController& wallet = Inject();
    WindowManager& windows = Inject();
};

/// Offers crystals for the house coins that a price lacks.
class HeadquartersExchangeWindow : public WindowController {
public:
    void Setup(int missingCoins, CashData price, std::function<void()> onAccepted);
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Accept();

    Ref<Text> coinsLackLabel, fareHotelCoinsLabel, fareCoinsLabel, fareCrystLabel;
    Ref<Node> plusText;
    Ref<Button> buyBtn;
    CashData suggestedPrice;
    std::function<void()> onConvertAccept;
    WalletController& wallet = Inject();
};

}
