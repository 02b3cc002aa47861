/*
 * Offers the biscuit tin's two rewards, a free one and one that costs crystals. Setup takes the
 * numbers from the config, and each button hides the popup and leaves the exchange to the model,
 * which checks the price itself.
 */
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "events/cards/CardCollectionsWindow.h"
#include "ui/IBankUIProvider.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<CardCollectionsMoneyBoxPopup> moneyBoxPopup;

void CardCollectionsMoneyBoxPopup::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(freeButton, currencyButton, freeCards, paidCards, currencyButtonText, freeInfo, paidInfo));
}

void CardCollectionsMoneyBoxPopup::OnCreate() {
    WindowController::OnCreate();
    Listen<&CardCollectionsMoneyBoxPopup::OnFree>(freeButton->OnClick);
    Listen<&CardCollectionsMoneyBoxPopup::OnPaid>(currencyButton->OnClick);
}

void CardCollectionsMoneyBoxPopup::Setup() {
    const CardCollectionsDataSet& data = album.Data();
    freeCards->SetText(Format("x{0}", album.GetTotalCardsCount(data.moneyboxRewardDefault)));
    paidCards->SetText(Format("x{0}", album.GetTotalCardsCount(data.moneyboxRewardPaid)));
    currencyButtonText->SetText(Format("{0}", data.moneyboxRewardPaidCost.GetCrystals()));
    ExplainCards(*freeInfo, data.moneyboxRewardDefault);
    ExplainCards(*paidInfo, data.moneyboxRewardPaid);
}

void CardCollectionsMoneyBoxPopup::OnFree() {
    Hide();
    album.ReceiveMoneyboxRewardDefault();
}

void CardCollectionsMoneyBoxPopup::OnPaid() {
    // If the free reward could be had but not this one, crystals are what is lacking: the bank
    // opens and the popup stays. If neither can be had, the popup hides and the model refuses.
    if (!album.MoneyboxRewardPaidAvailable() && album.MoneyboxRewardDefaultAvailable()) return IBankUIProvider::ShowBank("moneybox");
    Hide();
    album.ReceiveMoneyboxRewardPaid();
}

std::function<void()> CardCollectionsMoneyBoxPopup::CreateCommand() {
    if (!IsInteractable()) return {};
    return [self = Ref(this)] {
        // The command takes the free reward, so it never spends crystals.
        if (self) self->OnFree();
    };
}

}
