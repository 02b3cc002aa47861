/*
 * Runs the cruise's lobby: it draws the active sea with its road of presents, sells its ticket and
 * plays the ship's drive. Refresh runs each second and on ticket changes, and rebuilds the view
 * when the active sea is no longer the one in block. HasNews tells whether a drive is due;
 * PlayMoveShipAnim then claims what is ready, moves the ship and shows the gains. Block is null
 * until the first Refresh during an active cruise, and the drive needs it set.
 */
#include "events/cruise/WorldCruiseLobbyWindow.h"
#include "core/analytics/AnalyticsController.h"
#include "core/sound/Sound.h"
#include "core/time/Ticker.h"
#include "engine/AtEnd.h"
#include "engine/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "events/cruise/WorldCruiseFacade.h"
#include "events/cruise/WorldCruiseTickets.h"
#include "events/cruise/WorldCruiseWindows.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "meta/rewards/PassRoadView.h"
#include "ui/lobby/EventLobby.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

template struct Components<WorldCruiseLobbyWindow>;

void WorldCruiseLobbyWindow::Describe(Fields& f) {
    f(FIELDS(background, portName, timer, road, ship, mapButton, purchaseTicketButton, exitButton, ticketSlotRoot, saleObject, saleText,
             ticketImage));
}

void WorldCruiseLobbyWindow::OnCreate() {
    Listen<&WorldCruiseLobbyWindow::OnShipPressed>(ship->OnClick);
    Listen<&WorldCruiseLobbyWindow::OnShipPressed>(mapButton->OnClick);
    Listen<&WorldCruiseLobbyWindow::OnTicketPressed>(purchaseTicketButton->OnClick);
    Listen<&WorldCruiseLobbyWindow::OnExitPressed>(exitButton->OnClick);
    Listen<&WorldCruiseLobbyWindow::OnAdWanted>(road->OnAdWanted);
}

// Refreshes at once too, or the window would stay unfilled until the first tick.
void WorldCruiseLobbyWindow::OnEnable() {
    Ticker& ticker = Inject();
    Listen<&WorldCruiseLobbyWindow::Refresh>(ticker.OnOneSecondTickUnscaled);
    Listen<&WorldCruiseLobbyWindow::Refresh>(cruise.OnTicketChanged);
    Refresh();
}

/// The ship may come to another sea while somebody looks.
void WorldCruiseLobbyWindow::Refresh() {
    if (!cruise.IsActive()) return;
    // The facade keeps its seas, so comparing addresses is enough to notice a new one. While the
    // ship still drives the change waits for a later tick, since Show would replace the road under
    // the animation.
    if (block != &cruise.ActiveBlock() && !road->IsAdvancing()) InitView();
    // The last sea stays active after its end, when its remaining time falls below zero; the timer
    // then stands at 0.
    timer->Set(std::max(cruise.GetEndBlockTime(cruise.ActiveBlockNumber()), TimeSpan()));
    InitTicketSlot();
}

void WorldCruiseLobbyWindow::InitView() {
    block = &cruise.ActiveBlock();
    const WorldCruisePort port = cruise.Port(block->Number());
    // Goes through a copy of the list, as destroying nodes may change the children themselves.
    for (Node* old : std::vector(background->Children())) old->Destroy();
    Templates::Make(port.view, *background);
    portName->SetTerm(port.name);
    ticketImage->SetSprite(port.ticket);
    road->Show(*block, block->MarksCount());
    // The flag belongs to the sea, not to the window, so the start of each sea is reported once,
    // however often the view is rebuilt.
    if (block->Flag(WorldCruiseBlock::BlockShown)) return;
    analytics.SendEvent("event_start", {{"id", block->ReportId()}, {"type", "world_cruise"}});
    block->SetFlag(WorldCruiseBlock::BlockShown);
}

// Runs on every refresh, because a discount can begin while the window is open. Without an offer
// the sale mark is hidden and its old text stays unseen.
void WorldCruiseLobbyWindow::InitTicketSlot() {
    const OfferPtr offer = tickets.OfferOf(block->Number());
    ticketSlotRoot->SetActive(!block->HasTicket());
    saleObject->SetActive(offer && offer->Discount > 0);
    if (offer) saleText->SetText(Format("-{0}%", offer->Discount));
}

// The ship drives on

bool WorldCruiseLobbyWindow::HasNews() const {
    // Also false when the active sea has changed but the view hasn't followed yet: news of a sea
    // that isn't on screen would have no road to play on.
    return block && block == &cruise.ActiveBlock() && (block->Shown() != block->Now() || block->Count(PassState::Ready) > 0);
}

// Both ends of the drive are taken before anything is claimed. Claiming comes before the first
// wait, so closing the window during the animation costs the player no present; only successful
// claims are shown.
Task<> WorldCruiseLobbyWindow::PlayMoveShipAnim() {
    std::vector<Gain> gained;
    const PassSeen seen = block->Shown(), now = block->Now();
    for (int mark = 0; mark < block->ReachedMarks(); ++mark)
        for (PassLine line : {PassLine::Free, PassLine::Paid, PassLine::Bonus}) {
            const CashData reward = block->Mark(mark)[line].reward;
            if (block->State(mark, line) == PassState::Ready && block->Claim(mark, line)) gained.push_back({mark, line, reward});
        }
    {
        // This scope ends before the gains are shown, so the loop is silent by then, and it also
        // stops if the task is cut short. The loop plays only when the score has moved; the road
        // advances in any case.
        AtEnd still([this] { Sound::StopLoop(this); });
        if (seen.score != now.score) Sound::StartLoop(AudioEvent::WCAddLobbyScore, this);
        co_await road->Advance(seen, now);
    }
    if (!gained.empty()) co_await ShowGained(gained);
}

/// Without the ticket he also sees what it would bring at once, as soon as he knows what it is.
Task<> WorldCruiseLobbyWindow::ShowGained(std::vector<Gain> gained) {
    Sound::Play(AudioEvent::WCRecieveRewards);
    const CashData missed = block->Sum(PassState::NeedsTicket);
    // With nothing missed, or before that lesson was shown, the presents simply rise from their
    // places on the road. Otherwise a window shows the missed ones as paid, beside those gained.
    if (missed.IsEmpty() || !cruise.GetGlobalScenarioState(WorldCruiseFacade::FirstProgressTutorial)) {
        for (const Gain& gain : gained)
            if (const PassRewardView* present = road->RewardAt(gain.mark, gain.line)) road->ShowComing(*present, gain.reward);
        co_return co_await RealSeconds(2);
    }
    FreeOrPaidRewardDisplayingModel shown{.Rewards = {{missed, FreeOrPaidRewardType::Paid}}, .PaidRewardPreview = true};
    for (const Gain& gain : gained) shown.Rewards.push_back({gain.reward, FreeOrPaidRewardType::Free});
    // The window may call back after this view is gone, hence the checked reference.
    co_await awards.GivingOutFreeOrPaidRewardAsync(std::move(shown), {}, [view = Ref(this)] {
        if (view) view->OnTicketPressed();
    });
}

/// It is the player's before it shows.
Task<> WorldCruiseLobbyWindow::Watch(int mark, PassLine line) {
    const CashData reward = block->Mark(mark)[line].reward;
    const bool isSeen = co_await cruise.ShowRewardedAd(block->EventId(), block->Number(), mark);
    const PassRewardView* present = isSeen ? road->RewardAt(mark, line) : nullptr;
    if (present) road->ShowComing(*present, reward);
}

void WorldCruiseLobbyWindow::OnShipPressed() { windows.ShowWindow<WorldCruiseMainWindow>("world_cruise"); }
void WorldCruiseLobbyWindow::OnExitPressed() { eventLobby.ExitToCore(); }
// Also reached from the window of missed presents, so the ticket is checked again here.
void WorldCruiseLobbyWindow::OnTicketPressed() {
    if (block && !block->HasTicket()) windows.ShowWindow<WorldCruisePurchaseTicketWindow>("world_cruise", block->Number());
}

}
