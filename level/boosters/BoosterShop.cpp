/*
 * Sells boosters in the journal and explains them. The page copies one prototype row for each
 * configured item; a row draws its price once in Init and its count whenever events arrive, and
 * buys through the wallet. The row's tooltip gets the booster as a named parameter, which the
 * tooltip content reads back to show text and token progress. Whether the shop is open at all is
 * decided apart from this, by a remote setting.
 */
#include "level/boosters/BoosterShop.h"
#include "core/Installer.h"
#include "core/debug/IConcentratedDevelopment.h"
#include "core/events/WalletEvents.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/object/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "level/boosters/GuestBoosterController.h"
#include "state/configs/ApplicationConfig.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/TokensController.h"
#include "state/wallet/WalletController.h"
#include "ui/IBankUIProvider.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/widgets/ItemPicture.h"
#include "ui/widgets/PoppingResourceController.h"

namespace velmora {

static const Installer shop("BoosterShopEnabledDataProvider", [](Container& c) { c.Single<BoosterShopEnabledDataProvider>(); });
template struct Components<JournalWindowBoosterItem, JournalWindowBoostersPage, BoosterShopTooltipContent>;

struct BoosterShopRemoteData {
    bool Enabled = false;
    void Describe(Fields& f) { f(FIELDS(Enabled)); }
};

static std::string PictureOf(BoosterName booster) { return ItemPicture(ItemIds::BoosterItemIds().Get(booster)); }

// Until the answer arrives the shop counts as closed. DataChanged is fired afterwards even if the
// value stayed the same, so listeners should ask IsFeatureEnabled again.
Task<> BoosterShopEnabledDataProvider::InitRemoteSettings() {
    BoosterShopRemoteData remote;
    TryParse(co_await remoteSettings.GetStringAsync("BoosterShop"), remote);
    // Both the remote setting and the local check must agree.
    isEnabled = remote.Enabled && concentratedDevelopment.IsFeatureAllowed("BoosterShop");
    DataChanged();
}

void JournalWindowBoosterItem::Describe(Fields& f) {
    f(FIELDS(boosterName, openedCounterText, priceText, openIcon, closeState, plus, infoTooltip, purchaseButton));
}

// Must run before the row is enabled, because OnEnable draws from data. The price needs at least
// one item, and only its first is shown.
void JournalWindowBoosterItem::Init(const BoosterShopItemData& item) {
    data = item;
    openIcon->SetSprite(PictureOf(data.booster));
    boosterName->SetTerm(Format("Boosters/{0}/Name", data.booster));
    priceText->SetText(Format("{0}", data.price.Items().begin()->value));
    priceText->node->box.sprite = ItemPicture(data.price.Items().begin()->key);
    auto explained = std::make_shared<TooltipContentData_Prefab>();
    // Stored as a BoosterName, the exact type that the tooltip casts back to; any other type would
    // make std::any_cast throw.
    explained->parameters.emplace(BoosterShopTooltipContent::RequiredParameter, data.booster);
    infoTooltip->Init(std::move(explained));
}

void JournalWindowBoosterItem::OnEnable() {
    Listen<&JournalWindowBoosterItem::Buy>(purchaseButton->OnClick);
    Listen<&JournalWindowBoosterItem::Explain>(closeState->OnClick);
    Listen<&JournalWindowBoosterItem::OnCountChange>();
    Listen<Currency_CountChange, &JournalWindowBoosterItem::UpdateView>();
    UpdateView();
}

void JournalWindowBoosterItem::OnCountChange(const Booster_CountChange& event) {
    if (event.BoosterName == data.booster) UpdateView();
}

// Count and availability are asked anew each time, so it can serve any event. A count of 0 hides
// the number and shows the plus.
void JournalWindowBoosterItem::UpdateView() {
    const int count = boosters.GetBoosterCount(data.booster);
    closeState->SetActive(!boosters.IsBoosterAvailable(data.booster));
    openedCounterText->SetActive(count > 0);
    openedCounterText->SetText(Format("x{0}", count));
    plus->SetActive(count < 1);
}

void JournalWindowBoosterItem::Buy() {
    if (!wallet.Exchange(data.price, data.reward, {"boosterShop", data.price.CashId})) {
        // The bank is opened only for prices in crystals. For any other currency a failed purchase
        // simply ends.
        if (data.price.GetCrystals() > 0) IBankUIProvider::ShowBank("boosterShop");
        return;
    }
    // Refers into data.reward, which must hold at least one item. Only the first flies from the
    // icon.
    const auto& [item, count] = *data.reward.Items().begin();
    popping.LaunchAsync({{openIcon->node, item, count, {}}});
}

void JournalWindowBoosterItem::Explain() { infoTooltip->ShowTooltip(); }

void JournalWindowBoostersPage::Describe(Fields& f) { f(FIELDS(holder, prototypeItem)); }

void JournalWindowBoostersPage::OnCreate() {
    prototypeItem->SetActive(false);
    for (const BoosterShopItemData& item : config.DataSet().BoosterShopItemList()) {
        JournalWindowBoosterItem& row = Templates::Copy(*prototypeItem, *holder);
        row.Init(item);
        // Switched on last, once Init has filled the data that OnEnable reads.
        row.SetActive(true);
    }
}

// Opening the page counts as having seen the news about guest boosters.
void JournalWindowBoostersPage::OnEnable() { guests.SetActiveNotification(false); }

void BoosterShopTooltipContent::Describe(Fields& f) {
    f(FIELDS(titleText, descriptionText, progressText, boosterImage, progressBar, progressBarFill));
}

void BoosterShopTooltipContent::Init(const TooltipContentData& data) {
    // The cast is unchecked: this content must be given TooltipContentData_Prefab and nothing
    // else.
    const auto& parameters = static_cast<const TooltipContentData_Prefab&>(data).parameters;
    const auto found = parameters.find(RequiredParameter);
    // A missing parameter falls back to None instead of failing.
    const BoosterName booster = found == parameters.end() ? BoosterName::None : std::any_cast<BoosterName>(found->second);
    boosterImage->SetSprite(PictureOf(booster));
    titleText->SetTerm(Format("Boosters/{0}/Name", booster));
    descriptionText->SetTerm(Format("Boosters/{0}/Description", booster));
    progressBar->SetActive(tokens.IsActive() && tokens.ContainsToken(booster));
    const int have = tokens.GetTokensCount(booster), need = tokens.GetTokensToBooster(booster);
    progressText->SetText(Format("{0}/{1}", have, need));
    // Converted before dividing, since whole numbers would give 0 until the bar is full: 3 of 12
    // tokens fill 0.25.
    progressBarFill->box.fill = float(have) / float(need);
}

}
