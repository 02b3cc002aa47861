/*
 * Draws the cruise's chart, the window that sells a sea's ticket, and the farewells at the end of
 * a sea. The chart keeps a view for each sea and one for the main present, refreshes them every
 * second and when a ticket changes, and lets Play show in turn the ship's passage, newly bought
 * tickets and the main present. The passage and the tickets already shown are saved by cruise id,
 * so they are not played again. Seas are numbered from zero, and a click on a sea passes its
 * number to the ticket window.
 */
#include "events/cruise/WorldCruiseWindows.h"
#include "core/sound/Sound.h"
#include "core/time/Ticker.h"
#include "core/time/TimeSpanExtensions.h"
#include "engine/Format.h"
#include "engine/animator/Animator.h"
#include "engine/asset/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "events/cruise/WorldCruiseFacade.h"
#include "events/cruise/WorldCruisePersistentData.h"
#include "events/cruise/WorldCruiseTickets.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "shop/OffersController.h"
#include "ui/items/TooltipUtils.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<WorldCruiseMainWindow> chart;
static const WindowClass<WorldCruisePurchaseTicketWindow> ticket;
static const WindowClass<WorldCruiseRulesWindow> rules;
static const WindowClass<WorldCruiseWinWindow> win;
static const WindowClass<WorldCruiseLoseWindow> lose;
// Explicit instantiation: it makes the compiler emit this template here for the two views, though
// nothing else in the file refers to it.
template struct Components<WorldCruiseCommonBlockView, WorldCruisePremiumBlockView>;

// No offer counts as no discount, which hides the badge; an offer with 30 shows -30%.
static void ShowDiscount(Node& sale, Text& text, const OfferPtr& offer) {
    const int discount = offer ? offer->Discount : 0;
    sale.SetActive(discount > 0);
    text.SetText(Format("-{0}%", discount));
}

// A sea on the chart

void WorldCruiseCommonBlockView::Describe(Fields& f) {
    f(FIELDS(picture, nameText, progressText, descriptionText, saleText, activityIndicator, harbour, boughtTicketButton,
             inactiveTicketButton, saleObject, timerText, purchaseTicketButton));
}

void WorldCruiseCommonBlockView::OnCreate() { Listen<&WorldCruiseCommonBlockView::OnPurchaseTicket>(purchaseTicketButton->OnClick); }
// The number goes along because the ticket window, left at -1, would sell the ticket of the active
// sea.
void WorldCruiseCommonBlockView::OnPurchaseTicket() { windows.ShowWindow<WorldCruisePurchaseTicketWindow>("world_cruise_map", number); }

void WorldCruiseCommonBlockView::Show(int itsNumber) {
    number = itsNumber;
    const WorldCruiseBlock& block = cruise.Block(number);
    const WorldCruisePort port = cruise.Port(number);
    const int active = cruise.ActiveBlockNumber();
    const bool isReached = number <= active;
    picture->SetSprite(port.ticket);
    nameText->SetTerm(port.name);
    activityIndicator->SetActive(number == active);
    progressText->SetActive(isReached);
    progressText->SetText(Format("{0}/{1}", block.ReceivedFreeCount(), block.MarksCount()));
    timerText->SetActive(number == active);
    timerText->Set(std::max(cruise.GetEndBlockTime(number), TimeSpan()));
    descriptionText->SetText(Description());
    // Exactly one of the three buttons shows: bought if there is a ticket, otherwise for sale if
    // the sea is reached, otherwise inactive.
    purchaseTicketButton->SetActive(isReached && !block.HasTicket());
    inactiveTicketButton->SetActive(!isReached && !block.HasTicket());
    boughtTicketButton->SetActive(block.HasTicket());
    ShowDiscount(*saleObject, *saleText, block.HasTicket() ? nullptr : tickets.OfferOf(number));
}

std::string WorldCruiseCommonBlockView::Description() const {
    const WorldCruiseBlock& block = cruise.Block(number);
    Texts& texts = Inject();
    const auto says = [&](std::string_view term) { return texts.Get(Format("WorldCruise/WorldCruise/PopUp/{0}", term)); };
    // A sea ahead gets the time until its start below the text, and it moves on because the chart
    // calls Show every second.
    if (number > cruise.ActiveBlockNumber())
        return says("FutureBlockDescription") + "\n" + ToPrettyLocalizedSeconds(cruise.GetStartBlockTime(number), texts);
    if (number == cruise.ActiveBlockNumber()) return says(block.HasTicket() ? "ActiveBlockDescription" : "ActiveBlockBuyTicketDescription");
    // A sea that is over says that all was claimed when the free rewards received equal its marks,
    // as 10 of 10; the golden row is not looked at.
    return says(block.ReceivedFreeCount() == block.MarksCount() ? "AllRewardsClaimed" : "RewardsClaimed");
}

// The present for all of them

void WorldCruisePremiumBlockView::Describe(Fields& f) {
    f(FIELDS(activeGift, inactiveGift, descriptionText, ticketsProgressText, ticketsSlots, rewardsTooltip));
}

void WorldCruisePremiumBlockView::UpdateView() {
    const bool isClaimed = cruise.IsReceivedEventReward(cruise.EventId());
    activeGift->SetActive(!isClaimed);
    inactiveGift->SetActive(isClaimed);
    descriptionText->SetTerm(isClaimed ? "WorldCruise/WorldCruise/PopUp/AllRewardsClaimed"
                                       : "WorldCruise/WorldCruise/PopUp/PastBlockDescription");
    ticketsProgressText->SetTerm("WorldCruise/WorldCruise/PopUp/Ticket", {{"amount", cruise.TicketsCount()}});
    rewardsTooltip->Set(isClaimed ? CashData() : cruise.MainReward(cruise.EventId()));
    // Slots are copies of the first one, one for each sea. The number goes up in its last use
    // within the body, so the sprite and the ticket belong to the same sea.
    for (int number = 0; const Ref<Image>& slot : slots.SetActiveObjectsCount(*ticketsSlots[0], cruise.BlocksCount())) {
        slot->SetSprite(cruise.Port(number).ticket);
        slot->node->alpha = cruise.Block(number++).HasTicket() ? 1 : 0.25f;
    }
}

// The slot is looked up among those that UpdateView has laid out, so that has to run before.
Task<> WorldCruisePremiumBlockView::PlayChangeProgressBarAnim(int number) {
    const Ref<Image> slot = slots.Active()[std::size_t(number)];
    slot->node->alpha = 1;
    Sound::Play(AudioEvent::WCUnlockRewards);
    co_await Tween::Punch(slot->node, 0.7f, 1).Play().Ended();
}

Task<> WorldCruisePremiumBlockView::PlayReceivedMainRewardAnim() {
    Sound::Play(AudioEvent::WCRecieveMainRewards);
    co_await Tween::Shake(activeGift, {18, 0}, 1).Play().Ended();
}

// The chart

void WorldCruiseMainWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(ship, commonBlocksViewData, premiumBlockView));
}

void WorldCruiseMainWindow::OnEnable() {
    if (!cruise.IsActive()) return Hide();
    Ticker& ticker = Inject();
    Listen<&WorldCruiseMainWindow::Refresh>(ticker.OnOneSecondTickUnscaled);
    Listen<&WorldCruiseMainWindow::Refresh>(cruise.OnTicketChanged);
    Listen<&WorldCruiseMainWindow::OnCruiseEnded>(cruise.OnEventEnded);
    // The ship starts where the player last saw it, but no further than the active sea. This is
    // read before Play saves the new place, or there would be no passage to show.
    shipAt = float(std::min(seen.GetLastShownBlockNumber(cruise.EventId()), cruise.ActiveBlockNumber()));
    Refresh();
    Run(Play());
}

void WorldCruiseMainWindow::Refresh() {
    if (!cruise.IsActive()) return;
    for (int number = 0;
         const Ref<WorldCruiseCommonBlockView>& block : blocks.SetActiveObjectsCount(*commonBlocksViewData[0], cruise.BlocksCount()))
        block->Show(number++);
    premiumBlockView->UpdateView();
}

void WorldCruiseMainWindow::OnLateUpdate() {
    if (blocks.Active().empty()) return;
    const auto placeOf = [this](float at) { return blocks.Active()[std::size_t(at)]->Harbour()->rect.Centre(); };
    // The whole part of shipAt picks the sea and the fraction the way to the next: 1.25 lies a
    // quarter of the way from sea 1 to sea 2. On the last sea both ends are the same harbour.
    const Vec2 from = placeOf(shipAt), to = placeOf(std::min(shipAt + 1, float(blocks.Active().size() - 1)));
    ship->position = from + (to - from) * (shipAt - std::floor(shipAt)) - ship->rect.Centre();
}

/// Whatever has changed since the player last saw it: the ship's place, new tickets, and then what they bring.
Task<> WorldCruiseMainWindow::Play() {
    co_await Until([this] { return IsShown(); });
    const std::string id = cruise.EventId();
    const int active = cruise.ActiveBlockNumber();
    // Saved before the ship moves, so a window closed on the way does not sail the same passage
    // again.
    seen.SetLastShownBlockNumber(id, active);
    if (shipAt != float(active)) {
        auto sailing = Sound::Loop(AudioEvent::WCAddLobbyScore, this);
        co_await Tween::To(this, shipAt, float(active), 1.6f).Ease(Ease::InOutSine).Play().Ended();
    }
    for (;; co_await NextFrame()) {
        // Another window, such as the one that sells tickets, may lie on top; the loop goes on
        // when the chart is the current one, and so sees a ticket bought there.
        co_await Until([this] { return IsShown() && &*windows.CurrentWindow() == this; });
        for (int number = 0; number < cruise.BlocksCount(); ++number) {
            if (!cruise.Block(number).HasTicket() || seen.GetIsShownChangeStateTicketAnim(id, number)) continue;
            seen.SetShownChangeStateTicketAnim(id, number);
            co_await premiumBlockView->PlayChangeProgressBarAnim(number);
        }
        if (cruise.IsReceivedEventReward(id) || !cruise.HasAllTickets(id)) continue;
        co_await premiumBlockView->PlayReceivedMainRewardAnim();
        // The callback holds the facade and a copy of the id and not this window, so it does not
        // need the chart to be still there.
        co_return co_await awards.GivingOutAwardAsync({.CashData = cruise.MainReward(id), .ChestPicture = "pictures/cruise/chest"},
                                                      [&cruise = cruise, id] { cruise.ReceiveEventReward(id); });
    }
}

// A ticket

void WorldCruisePurchaseTicketWindow::Describe(Fields& f) {
    TicketWindow::Describe(f);
    f(FIELDS(ticketImage, portName, descriptionText, saleText, saleObject));
}

Pass& WorldCruisePurchaseTicketWindow::Road() const { return cruise.Block(number); }
bool WorldCruisePurchaseTicketWindow::IsOver() const { return !cruise.IsActive() || !tickets.OfferOf(number); }

std::string WorldCruisePurchaseTicketWindow::OfferId() const {
    const OfferPtr offer = tickets.OfferOf(number);
    return offer ? offer->OfferId : "";
}

void WorldCruisePurchaseTicketWindow::OnEnable() {
    if (!cruise.IsActive()) return Hide();
    if (number < 0) number = cruise.ActiveBlockNumber();   // also when the ship sails on meanwhile
    // Needs the number settled above, and comes before the base class's OnEnable, because Goods
    // reads what is kept here.
    besides = Besides();
    const WorldCruisePort port = cruise.Port(number);
    ticketImage->SetSprite(port.ticket);
    portName->SetTerm(port.name);
    descriptionText->SetTerm(number == cruise.ActiveBlockNumber() ? "WorldCruise/WorldCruise/BuyTicketWindow/Description"
                                                                  : "WorldCruise/WorldCruise/ClaimReward/Description");
    ShowDiscount(*saleObject, *saleText, tickets.OfferOf(number));
    TicketWindow::OnEnable();
}

/// Of a sea that is over only what the player reached there, and what comes besides.
CashData WorldCruisePurchaseTicketWindow::Goods() const {
    const WorldCruiseBlock& block = cruise.Block(number);
    CashData goods;
    // While the ship is there, everything in the golden row that is not taken yet is listed,
    // reached or not.
    if (number == cruise.ActiveBlockNumber()) {
        for (int mark = 0; mark < block.MarksCount(); ++mark)
            if (!block.IsTaken(mark, PassLine::Paid)) goods.Add(block.Mark(mark).paid.reward);
        return goods;
    }
    goods.Add(besides);
    goods.Add(block.Sum(PassState::NeedsTicket));
    return goods;
}

CashData WorldCruisePurchaseTicketWindow::Besides() const {
    OffersController& offers = Inject();
    const OfferPtr offer = tickets.OfferOf(number);
    CashData goods;
    // The ticket itself is left out. The reward has a name in the loop's head so that it outlives
    // the walk through its items.
    for (const CashData reward = offer ? offers.Reward(*offer) : CashData(); const auto& [item, amount] : reward.Items())
        if (!cruise.IsWorldCruiseTicket(item)) goods.Add(item, amount);
    return goods;
}

void WorldCruisePurchaseTicketWindow::OnTicket() {
    Hide();
    // Uses what OnEnable stored and does not ask for the offer again, since OnDisable sets the
    // number back to -1.
    if (!besides.IsEmpty()) awards.GivingOutAwardAsync({.CashData = besides, .AnalyticsSource = "world_cruise_ticket"});
}

// The end of a sea

void WorldCruiseEndBlockWindow::Describe(Fields& f) {
    AgreeWindowBase::Describe(f);
    f(FIELDS(portName, hasTicketText, noTicketText, farewellText));
}

/// A ticket is praised only where it can still be had, and would bring something.
void WorldCruiseEndBlockWindow::Setup(int number, bool hasTicket) {
    portName->SetTerm(cruise.Port(number).name);
    // Exactly one of the three texts shows. Without a ticket, three golden rewards waiting for one
    // bring up the second; none waiting, or a cruise that is over, brings up the farewell.
    const bool isOver = cruise.IsTimeOver(), isTicketOfUse = !isOver && cruise.Block(number).Count(PassState::NeedsTicket) > 0;
    hasTicketText->SetActive(hasTicket);
    noTicketText->SetActive(!hasTicket && isTicketOfUse);
    farewellText->node->SetActive(!hasTicket && !isTicketOfUse);
    farewellText->SetTerm(isOver ? "WorldCruise/End/Over" : "WorldCruise/End/NextSea");
}

}
