/*
 * Runs the shop for stamps, the shop for the ticket and the main page of information. Each asks
 * the controller for what is on sale or in play as it opens, and again where it needs it later, so
 * none holds on to a logbook. A lot buys for itself and tells its window through OnBought. The
 * ticket window hands its base the offer, the goods and the slots, reckoned from the config and
 * the marks of the road. Once the ticket is there, it gives out what else the offer held.
 */
#include "expedition/logbook/ExpeditionBattlePassShops.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/asset/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<ExpeditionBattlePassTokenShopWindow> tokenShop;
static const WindowClass<ExpeditionBattlePassTicketShopWindow> ticketShop;
static const WindowClass<ExpeditionBattlePassMainInfoWindow> mainInfo;
static const WindowClass<ExpeditionBattlePassChestInfoWindow> chestInfo;
template struct Components<ExpeditionBattlePassTokenShopLot>;

// For stamps

void ExpeditionBattlePassTokenShopLot::Describe(Fields& f) { f(FIELDS(itemWidget, buyButton, price)); }
void ExpeditionBattlePassTokenShopLot::OnCreate() { Listen<&ExpeditionBattlePassTokenShopLot::Buy>(buyButton->OnClick); }

void ExpeditionBattlePassTokenShopLot::Initialize(const ExpeditionBattlePassTokenShopLotData& data) {
    // Kept as a copy, because Buy runs on a later tap, when the list that OnEnable took this from
    // is gone.
    lotData = data;
    itemWidget->SetReward(data.reward);
    price->SetText(Format("{0}", data.price.GetItemAmount(ItemIds::ExpeditionBattlePassToken)));
}

void ExpeditionBattlePassTokenShopLot::Buy() {
    // A refused purchase ends here: nothing flies, nothing moves, and the window doesn't rest.
    if (!logbooks.TryBuyLot(lotData)) return;
    OnBought();
    flying.Collect(lotData.reward, itemWidget->node);
    Tween::Punch(node, 0.04f, 0.2f).Play();
}

void ExpeditionBattlePassTokenShopWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(shopLotViewSample));
}

void ExpeditionBattlePassTokenShopWindow::OnEnable() {
    const std::vector<ExpeditionBattlePassTokenShopLotData> lots = logbooks.CurrentLotDatas();
    // One view for each lot. The loop uses the same index for both lists, so they must stay in
    // step.
    const auto shown = shopItems.SetActiveObjectsCount(*shopLotViewSample, int(lots.size()));
    for (std::size_t i = 0; i < lots.size(); ++i) {
        shown[i]->Initialize(lots[i]);
        Listen<&ExpeditionBattlePassTokenShopWindow::Rest>(shown[i]->OnBought);
    }
}

// The ticket

void ExpeditionBattlePassTicketShopWindow::Describe(Fields& f) {
    TicketWindow::Describe(f);
    f(FIELDS(maxEnergyText, energyDiscountText, tokensText));
}

std::string ExpeditionBattlePassTicketShopWindow::OfferId() const {
    const ExpeditionBattlePassConfig* config = logbooks.InPlay().CurrentBattlePassConfig();
    return config ? config->GoldTicketOfferConfig.offerId : "";
}

/// With the ticket itself, and on the road.
int ExpeditionBattlePassTicketShopWindow::Brings(std::string_view item) const {
    const ExpeditionBattlePassModel& logbook = logbooks.InPlay();
    const ExpeditionBattlePassConfig* config = logbook.CurrentBattlePassConfig();
    int sum = config ? config->GoldTicketOfferConfig.reward.GetItemAmount(item) : 0;
    // Both rows of each mark before the chest count, taken or not. An offer with 20 of the item
    // and one mark with 5 free and 10 paid make 35. The chest is left out, as its rounds have no
    // end.
    for (int mark = 0; mark < logbook.LineCount(); ++mark)
        for (PassLine line : {PassLine::Free, PassLine::Paid}) sum += logbook.Mark(mark)[line].reward.GetItemAmount(item);
    return sum;
}

void ExpeditionBattlePassTicketShopWindow::OnEnable() {
    const ExpeditionBattlePassConfig* config = logbooks.InPlay().CurrentBattlePassConfig();
    // An amount of zero hides the text and leaves its term alone, so no line ever promises 0 of
    // something.
    const auto tell = [](Text& text, std::string_view term, int amount) {
        text.SetActive(amount > 0);
        if (amount > 0) text.SetTerm(std::string(term), {{"amount", amount}});
    };
    tell(*maxEnergyText, "ExpeditionBattlePass/Ticket/MaxEnergy", Brings(ItemIds::AdditionalExpeditionMaxEnergy));
    tell(*energyDiscountText, "ExpeditionBattlePass/Ticket/Discount", Brings(ItemIds::ExpeditionEnergyPriceDiscount));
    // Stamps are counted from the offer alone. Those lying on the road are not added, unlike in
    // the two lines above.
    tell(*tokensText, "ExpeditionBattlePass/Ticket/Tokens",
         config ? config->GoldTicketOfferConfig.reward.GetItemAmount(ItemIds::ExpeditionBattlePassToken) : 0);
    TicketWindow::OnEnable();
}

CashData ExpeditionBattlePassTicketShopWindow::Goods() const {
    const ExpeditionBattlePassModel& logbook = logbooks.InPlay();
    CashData goods;
    // Only the paid row, and only what still waits there: a mark taken before is no longer a
    // reason to buy. What the offer itself brings is not in here, so SpecialSlot adds it where it
    // matters.
    for (int mark = 0; mark < logbook.LineCount(); ++mark)
        if (!logbook.IsTaken(mark, PassLine::Paid)) goods.Add(logbook.Mark(mark).paid.reward);
    return goods;
}

std::vector<BattlePassGoldenTicketSlotsType> ExpeditionBattlePassTicketShopWindow::Slots() const {
    using enum BattlePassGoldenTicketSlotsType;
    return {Crystals, MultipleReward, Boosters, Buffs, Immortality, Coins, Tokens, SecondChance, Suit, LoopAccess};
}

/// Energy, the keys to other hotels, and the chest.
std::optional<ItemVisualData> ExpeditionBattlePassTicketShopWindow::SpecialSlot(BattlePassGoldenTicketSlotsType kind) const {
    UICashDataProvider& visuals = Inject();
    // Gives nothing when the amount is zero or no picture is found. Of several pictures the first
    // is used.
    const auto sumUp = [&](std::string_view item, int amount) -> std::optional<ItemVisualData> {
        const std::vector<ItemVisualData> found = visuals.GetItemsVisualData({{item, amount}});
        return amount > 0 && !found.empty() ? std::optional(found[0]) : std::nullopt;
    };
    const ExpeditionBattlePassConfig* config = logbooks.InPlay().CurrentBattlePassConfig();
    // The energy slot below reads the offer through this pointer, which is null without a logbook.
    if (!config) return {};
    switch (kind) {
        case BattlePassGoldenTicketSlotsType::MultipleReward:
            // With 30 energy in untaken paid marks and 20 in the offer, the slot says 50.
            return sumUp(ItemIds::ExpeditionEnergy, Goods().GetItemAmount(ItemIds::ExpeditionEnergy) +
                                                        config->GoldTicketOfferConfig.reward.GetItemAmount(ItemIds::ExpeditionEnergy));
        case BattlePassGoldenTicketSlotsType::Suit:
            return sumUp(ItemIds::AlternativeHotelBanknote, Goods().GetItemAmount(ItemIds::AlternativeHotelBanknote));
        case BattlePassGoldenTicketSlotsType::LoopAccess: return sumUp(ItemIds::ExpeditionBattlePassChestKey, 1);
        default: return {};
    }
}

void ExpeditionBattlePassTicketShopWindow::OnTicket() {
    Sound::Play(AudioEvent::EBPRewardCollection);
    Hide();
    const ExpeditionBattlePassConfig* config = logbooks.InPlay().CurrentBattlePassConfig();
    CashData besides = config ? config->GoldTicketOfferConfig.reward : CashData();
    // Works on a copy, so the config keeps its ticket. The ticket is struck out so that it isn't
    // handed over with the rest, and when nothing else is left no awards are shown.
    besides.SetItemAmount(ItemIds::ExpeditionBattlePassTicket, 0);
    if (!besides.IsEmpty()) awards.GivingOutAwardAsync({.CashData = besides, .AnalyticsSource = "expedition_battlepass_ticket"});
}

// Information

void ExpeditionBattlePassMainInfoWindow::Setup() {
    ExpeditionBattlePassController& logbooks = Inject();
    TournamentInfoWindow::Setup(logbooks.InPlay().HasChest() ? "ExpeditionBattlePass" : "ExpeditionBattlePassOnMap");
}

}
