/*
 * Fills the window with columns of lots and slides them on as lots are taken. Show has to come
 * first: it stores the offers, works out the layout and the first step, and makes the columns
 * through AddRow. After that two endless loops run side by side. Watch compares shownStep with the
 * step of the offers and lets GoOn animate the difference, while PulseArrows only reads the lots.
 * Between calls of AddRow, nextStep is the first step that no column has covered yet.
 */
#include "shop/row/ConsecutiveOfferWindowView.h"
#include "core/sound/Sound.h"
#include "engine/record/Fields.h"
#include "engine/task/TaskGroup.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "shop/SlidingColumns.h"
#include "shop/row/ConsecutiveOfferWindowLot.h"
#include "state/wallet/WalletController.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowController.h"
#include <algorithm>

namespace velmora {

template struct Components<ConsecutiveOfferWindowHeader, ConsecutiveOfferWindowView>;

static constexpr double arrowsDelay = 2, betweenArrows = 2.25, lastLotDelay = 2.5;   // seconds

void ConsecutiveOfferWindowHeader::Describe(Fields& f) { f(FIELDS(closeButton, prettyTimer, titleLabel)); }

void ConsecutiveOfferWindowView::Describe(Fields& f) {
    f(FIELDS(slotHeight, windowHeaderParent, windowBackgroundParent, windowCharacterParent, columns));
}

void ConsecutiveOfferWindowView::Show(ConsecutiveOffers& shownOffers, std::string shownSource) {
    offers = &shownOffers;
    source = std::move(shownSource);
    const ConsecutiveOfferContent content(offers->ContentInfo());
    Templates::Make(content.WindowBackground, *windowBackgroundParent);
    Templates::Make(content.WindowCharacter, *windowCharacterParent);
    header = Templates::Make(content.WindowHeader, *windowHeaderParent).Get<ConsecutiveOfferWindowHeader>();
    header->titleLabel->SetTerm(offers->HeaderTerm());

    const ConsecutiveOffers::Lots lots = offers->CurrentLotConfigs();
    // Counts the lots that come once. If the list holds more than these, some are cyclic: five
    // lots with one cyclic give 4, and 4 < 5 tells FirstStep that the row has no end.
    const int once = int(std::ranges::count(lots, false, &ConsecutiveOfferLotConfig::isCyclic));
    layout = ConsecutiveLayoutRowPresets(offers->CurrentLayout());
    shownStep = offers->CurrentStep();
    nextStep = layout.FirstStep(shownStep, once, once < int(lots.size()));
    columns->Begin(ConsecutiveLayoutRowPresets::VisibleRowsCount);
    for (int i = 0; i < ConsecutiveLayoutRowPresets::VisibleRowsCount; ++i) AddRow(content);
}

/// A ticket for the season is worth money, also where it is free.
static bool LooksPaid(const ConsecutiveOfferLotConfig& lot) {
    WalletController& wallet = Inject();
    return lot.type == ConsecutiveOfferLotGainType::Paid ||
           (lot.reward.GetItemAmount(ItemIds::BattlePassTicket) > 0 && wallet.GetItemCount(ItemIds::BattlePassTicket) == 0);
}

/// The next column. Where the lots have come to an end, it stays empty.
void ConsecutiveOfferWindowView::AddRow(const ConsecutiveOfferContent& content) {
    Row row;
    Node& column = columns->Add();
    const bool isVeryFirst = rows.empty();
    // RowOf is asked once, with the step the column begins at. nextStep then grows with each cell,
    // also where there is no lot, so it ends at the start of the next column.
    for (const ConsecutiveLayoutTemplateCell& cell : layout.RowOf(nextStep)) {
        const int step = nextStep++;
        if (!offers->LotAt(step)) continue;
        Node& slot = Templates::Make(cell.isBig ? content.BigSlot : content.SmallSlot, column);
        // cell.y counts in slot heights: at 384, a y of 0.5 puts the slot at 192.
        slot.position.y = cell.y * slotHeight;
        row.push_back(slot.Get<ConsecutiveOfferWindowLot>());
        row.back()->Set(*offers, step, content.BackgroundStyle(cell.isBig, LooksPaid(*offers->LotAt(step))), source);
        // Only the first lot of the first column goes without an arrow, as nothing is shown before
        // it.
        row.back()->SetArrow(cell, {columns->Width(), slotHeight}, !isVeryFirst || row.size() > 1);
    }
    rows.push_back(std::move(row));
}

void ConsecutiveOfferWindowView::OnEnable() {
    // Both loops read offers, so Show must have set it by the time either of them first looks.
    Run(Watch());
    Run(PulseArrows());
}

std::vector<Ref<ConsecutiveOfferWindowLot>> ConsecutiveOfferWindowView::Lots() const {
    std::vector<Ref<ConsecutiveOfferWindowLot>> lots;
    for (const Row& row : rows) lots.insert(lots.end(), row.begin(), row.end());
    return lots;
}

// Watch clears this flag when a step is taken and sets it again after GoOn, so it is also false
// while rewards are still being shown.
bool ConsecutiveOfferWindowView::CanInteractWithSlots() const { return columns->node->isInteractable; }

void ConsecutiveOfferWindowView::HighlightCurrentAvailableSlot(ConsecutiveOfferWindowLot& pressed) {
    pressed.Highlight();
    for (const Ref<ConsecutiveOfferWindowLot>& lot : Lots())
        if (lot->LotStep() == offers->CurrentStep()) lot->Highlight();
}

/// What was taken shows as soon as the player looks at the row again.
Task<> ConsecutiveOfferWindowView::Watch() {
    const Ref<WindowController> window = node->FindAbove<WindowController>();
    while (true) {
        co_await Until([this] { return shownStep != offers->CurrentStep(); });
        columns->node->isInteractable = false;
        co_await Until([=, this] { return window->IsShown() && !awards.IsShowingRewards(); });
        co_await GoOn();
        columns->node->isInteractable = true;
    }
}

Task<> ConsecutiveOfferWindowView::GoOn() {
    // Read again here, because more steps may have been taken while Watch was waiting; one pass
    // then shows them all.
    shownStep = offers->CurrentStep();
    Sound::Play(AudioEvent::StarGaining);
    std::vector<AnyTask> changes;
    for (const Ref<ConsecutiveOfferWindowLot>& lot : Lots()) changes.push_back(lot->ChangeState());
    co_await AllOf(std::move(changes));
    if (!offers->LotAt(shownStep)) co_await RealSeconds(lastLotDelay);   // the window closes after it
    // With columns 0 | 1 2 | 3 on view and lot 0 taken, 0 < 1 brings in the column 4 5 and drops
    // the first; then 2 < 1 fails and the row rests. Where nextStep has no lot, the last columns
    // stay.
    while (offers->LotAt(nextStep) && rows.front().back()->LotStep() < shownStep) {
        AddRow(ConsecutiveOfferContent(offers->ContentInfo()));
        rows.erase(rows.begin());
        rows.front().front()->HideArrow();
        co_await columns->MoveOn();
    }
}

/// One arrow after another, up to the last lot that can be seen.
Task<> ConsecutiveOfferWindowView::PulseArrows() {
    while (true) {
        co_await RealSeconds(arrowsDelay);
        // Lots gives a copy, so GoOn may change rows during the waits. A lot whose column has gone
        // meanwhile is passed over by the null check.
        for (const Ref<ConsecutiveOfferWindowLot>& lot : Lots()) {
            if (!lot || lot->LotStep() < std::max(1, offers->CurrentStep())) continue;
            lot->PulseArrow();
            co_await RealSeconds(betweenArrows);
        }
    }
}

}
