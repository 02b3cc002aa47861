/*
 * Sells a booster pack, a heart, or a life of the kind that IOwnLives provides. Setup picks the
 * case and has to run before OnEnable, which fills the window from booster and own. A click on the
 * button pays through the wallet or the own lives, and the window closes on success. When the
 * money is short the bank opens instead.
 */
#include "ui/lobby/AdditionalWindow.h"
#include "core/events/PurchaseEvents.h"
#include "core/events/WalletEvents.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/GeneralConfigs.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/BoostersDataSet.h"
#include "state/wallet/ItemIds.h"
#include "state/wallet/LivesController.h"
#include "state/wallet/WalletController.h"
#include "ui/IBankUIProvider.h"
#include "ui/lobby/ILevelSession.h"
#include "ui/lobby/IOwnLives.h"
#include "ui/widgets/ItemPicture.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<AdditionalWindow> additional;

void AdditionalWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(title, description, livePlace, boostersPlace, adPlace, ticketPlace, boosterIcon, packAmount, amountText, buyBtn));
}

void AdditionalWindow::Setup(BoosterName wanted) {
    booster = wanted;
    // Stays null for a booster, so a set own always means that a life of its kind is sold.
    own = booster == BoosterName::None ? IOwnLives::Here() : nullptr;
    // The level is absent in some scenes, hence the test before asking it.
    PauseEnabled = level && level->IsPlaying();
}

CashData AdditionalWindow::Price() const {
    if (own) return own->Price();
    if (booster == BoosterName::None) return {{ItemIds::Crystals, GeneralConfigs::LivePrice * GeneralConfigs::LiveRestoreAmount}};
    return packs.DataSet().Boosters().Get(booster).Price;
}

void AdditionalWindow::OnEnable() {
    const bool sellsLife = booster == BoosterName::None;
    livePlace->SetActive(sellsLife && !own);
    // Own lives borrow the boosters' layout with its picture and amount; the place for lives is
    // for hearts alone.
    boostersPlace->SetActive(!sellsLife || own);
    ticketPlace->SetActive(!own);   // its lives are hearts
    title->SetTerm(own ? own->ShopTitle() : sellsLife ? "Windows/Additional/LivesTitle" : Format("Boosters/{0}/Name", booster));
    description->SetTerm(own ? own->ShopText() : sellsLife ? "Lives/MakeToCont" : Format("Boosters/{0}/Description", booster));
    boosterIcon->SetSprite(own ? own->Picture() : ItemPicture(ItemIds::BoosterItemIds().Get(booster)));
    packAmount->SetText(Format("x{0}", own ? own->SoldAtOnce() : packs.DataSet().Boosters().Get(booster).PackAmount));
    amountText->SetText(Format("{0}", Price().GetItemAmount(ItemIds::Crystals)));
    // An empty price means that nothing is on offer, so the button can't be pressed.
    buyBtn->SetInteractable(!Price().IsEmpty());
    Listen<&AdditionalWindow::OnBuyButtonClick>(buyBtn->OnClick);
    RefreshAd();
    // Hearts may fill up while the window is open, and the ad then has to go.
    Listen<Lives_CountChange, &AdditionalWindow::RefreshAd>();
    Listen<&AdditionalWindow::OnRewarded>();
}

bool AdditionalWindow::IsFull() const { return own ? own->IsMaxLives() : lives.IsMaxLives(); }

/// Once all hearts are back an ad would pay nothing.
void AdditionalWindow::RefreshAd() { adPlace->SetActive(booster == BoosterName::None && !own && !lives.IsMaxLives()); }

void AdditionalWindow::OnRewarded(const Ads_RewardedEvent& event) {
    // Rewards of other ad types leave the window as it is.
    if (event.Type == AdTypes::RestoreLive) ForceHide();
}

void AdditionalWindow::OnBuyButtonClick() {
    const bool sellsLife = booster == BoosterName::None;
    // With full lives the purchase is free, so a lack of crystals must not lead to the bank:
    // BuyLife returns true and the window just closes. Boosters have no such exception.
    if (!wallet.CanAfford(Price()) && !(sellsLife && IsFull())) return IBankUIProvider::ShowBank(sellsLife ? "out_of_lives" : "boosters");
    // A failed purchase leaves the window open for another try.
    if (sellsLife ? BuyLife() : BuyBoosters()) ForceHide();
}

/// One may have come back by itself in the meantime: a full heart costs nothing.
bool AdditionalWindow::BuyLife() {
    if (IsFull()) return true;
    if (own) return own->Buy();
    // The debit comes first, so a refused payment gives no life.
    if (!wallet.Debit(Price(), {"buy_life", "live"})) return false;
    lives.AddLive();
    return true;
}

/// One that is switched on before a level is then on.
bool AdditionalWindow::BuyBoosters() {
    // The lowercase name labels both the pack and the purchase: a booster printed as Abc gives abc
    // and abc_level_shop_reward.
    std::string name = Format("{0}", booster);
    for (char& c : name) c = char(std::tolower(c));
    CashData pack{{ItemIds::BoosterItemIds().Get(booster), packs.DataSet().Boosters().Get(booster).PackAmount}};
    pack.CashId = name + "_level_shop_reward";
    // Price and pack change hands in one call, and the booster is activated only once that has
    // succeeded.
    if (!wallet.Exchange(Price(), pack, {"buy_booster", name})) return false;
    boosters.ActivateBooster(booster);
    return true;
}

}
