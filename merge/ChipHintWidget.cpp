/*
 * Describes the chip selected on the merge board and offers what can be done about it: end its
 * wait or burst its bubble for crystals or a film, throw it away, or read more. Init must hand
 * over the board view before a button is pressed, as the handlers read the selection from it.
 * Refresh rebuilds the whole panel from the board, on each change of selection and every half
 * second so that the timer runs. Price and Ad derive the offer from the chip's state at that
 * moment, so the label and the payment follow the same rule.
 */
#include "merge/ChipHintWidget.h"
#include "core/time/TimeSpanExtensions.h"
#include "engine/Format.h"
#include "engine/asset/Texts.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "merge/BoardViewController.h"
#include "merge/ChipPicture.h"
#include "merge/MergeModel.h"
#include "merge/MergeOrders.h"
#include "shop/ads/AdsController.h"
#include "ui/PayOrShowBank.h"

namespace velmora {

template struct Components<MergeChipHintWidget>;

static constexpr int fineTier = 4;          // from here on the bin asks first
static constexpr double timeToRead = 0.8;   // seconds in which no tap answers that

std::string DescribeDrops(const MergeBoard& board, std::string_view chipId, const Texts& texts) {
    const ChipConfig* chip = board.Data().FindChip(chipId);
    std::string all;
    std::vector<std::string> named;
    // An unknown chip, or one that gives nothing, yields an empty text.
    if (!chip || !chip->IsGenerator()) return all;
    for (const ChipDropConfig& drop : board.Data().GetPossibleDrop(chip->useActionParameter)) {
        // Drops are named by the first chip of their chain, so two tiers of one chain appear once
        // in the list.
        const std::string first = board.Data().GetFullOrderedChipChain(drop.chip).front();
        if (std::ranges::count(named, first)) continue;
        named.push_back(first);
        all += (all.empty() ? "" : ", ") + texts.Get(board.Data().FindChip(first)->nameTerm);
    }
    return all;
}

void MergeChipHintWidget::Describe(Fields& f) {
    f(FIELDS(frameHint, bottomGroup, textChipName, textChipInfo, textChipCharges, textBottom, timerText, chipImage, crystalButton,
             adButton));
    f(FIELDS(buttonTrash, infoButton, crystalButtonText, reallyText));
}

void MergeChipHintWidget::OnCreate() {
    Listen<&MergeChipHintWidget::Pay>(crystalButton->OnClick);
    Listen<&MergeChipHintWidget::Watch>(adButton->OnClick);
    Listen<&MergeChipHintWidget::ThrowAway>(buttonTrash->OnClick);
    Listen<&MergeChipHintWidget::ShowInfo>(infoButton->OnClick);
}

void MergeChipHintWidget::Init(BoardViewController& shown) {
    view = &shown;
    Listen<&MergeChipHintWidget::Refresh>(view->OnSelectionChanged);
    Refresh();
}

void MergeChipHintWidget::OnUpdate() {
    if (Clock::RealNow() - refreshedAt > 0.5) Refresh();
}

/// In crystals, for what the selected chip waits for; 0: it is free, or not for sale.
int MergeChipHintWidget::Price() const {
    const int cell = view->Selected();
    switch (board.StateOf(cell)) {
        case ChipState::Bubbled: return board.ConfigAt(cell).bubbleUnlockCrystalPrice;
        case ChipState::Reloading:
            // The first time a reload is hurried costs nothing; later ones are priced by the time
            // left, like a delay.
            if (!model.WasFirstFreeReloadSpeedUpUsed()) return 0;
            [[fallthrough]];
        case ChipState::Delayed: return model.GetSpeedUpCrystalCost(board.RemainingTime(cell));
        default: return 0;
    }
}

AdTypes MergeChipHintWidget::Ad() const {
    // Every state but the bubble falls to the reload film; Refresh shows the button for no other
    // state than these two.
    return board.StateOf(view->Selected()) == ChipState::Bubbled ? AdTypes::DizerUzuzaBubbleBurst : AdTypes::DizerUzuzaGeneratorReload;
}

void MergeChipHintWidget::Refresh() {
    refreshedAt = Clock::RealNow();
    const int cell = view ? view->Selected() : -1;
    frameHint->SetActive(cell >= 0);
    // Selecting something else withdraws the question, so coming back to the chip asks again.
    if (cell != askedToThrow) askedToThrow = -1;
    if (cell < 0) return;
    const ChipConfig& config = board.ConfigAt(cell);
    const ChipSaveData& chip = *board.ChipAt(cell);
    const ChipState state = board.StateOf(cell);
    const bool isWaiting = state == ChipState::Reloading || state == ChipState::Delayed, isBubbled = state == ChipState::Bubbled;
    const TimeSpan left = board.RemainingTime(cell);

    chipImage->SetSprite(PictureOf(config));
    textChipName->SetText(texts.Get(config.nameTerm) + (chip.amount > 1 ? Format(" x{0}", chip.amount) : ""));
    textChipInfo->SetTerm(state == ChipState::Locked    ? "Merge/MainWindow/Widget/Locked"
                          : isBubbled                   ? "Merge/MainWindow/Widget/Bubble"
                          : state == ChipState::Delayed ? "Merge/MainWindow/Widget/Timer"
                                                        : config.infoTerm,
                          {{"TIME", ToPrettyLocalizedSeconds(left, texts)}, {"CHIPS", DescribeDrops(board, chip.id, texts)}});
    // A chip for a single use shows no count; one with a limit of 10 and 3 used shows x7.
    textChipCharges->SetActive(config.useLimit > 1);
    textChipCharges->SetText(Format("x{0}", config.useLimit - chip.totalChargesUsed));
    timerText->SetActive(isWaiting);
    // Hours are counted as minutes: 75 minutes and 5 seconds read 75:05.
    timerText->SetText(Format("{0:D2}:{1:D2}", int(left.TotalMinutes()), left.Seconds()));

    // Any wait can be shortened with crystals, but a bubble only if its chip allows it.
    const bool isForSale = isWaiting || (isBubbled && config.bubbleCrystalUnlockable);
    const FeatureAdStatus ad = ads.GetAdStatus(Ad());
    // A locked film hides the button. One that is merely not available now leaves it in sight but
    // dead, through the line that sets it interactable.
    const bool hasAd = (state == ChipState::Reloading || (isBubbled && config.bubbleAdUnlockable)) && ad != FeatureAdStatus::Locked;
    bottomGroup->SetActive(isForSale || hasAd);
    textBottom->SetTerm(isBubbled ? "Merge/MainWindow/Widget/Get" : "Merge/MainWindow/Widget/SpeedUp");
    crystalButton->SetActive(isForSale);
    adButton->SetActive(hasAd);
    adButton->SetInteractable(ad == FeatureAdStatus::Available);
    // A price of 0 is shown as a word, without the crystal beside it.
    if (const int price = Price()) {
        crystalButtonText->SetText(Format("{0}", price));
        crystalButtonText->node->box.sprite = "pictures/icons/crystal";
    } else {
        crystalButtonText->SetTerm("Merge/MainWindow/Widget/Free");
        crystalButtonText->node->box.sprite = "";
    }
    buttonTrash->SetActive(board.CanBeThrownAway(cell) && !view->IsDragging());
    buttonTrash->SetSkin(askedToThrow == cell ? "red" : "blue");
    reallyText->SetActive(askedToThrow == cell);
}

void MergeChipHintWidget::Pay() {
    const int cell = view->Selected();
    if (cell < 0 || view->IsDragging()) return;
    const ChipState state = board.StateOf(cell);
    // An empty price passes by the wallet and goes straight to the chip.
    if (const CashData price{{ItemIds::Crystals, Price()}}; !price.IsEmpty()) {
        WalletFlowMessage message{"merge", state == ChipState::Bubbled   ? "bubble"
                                           : state == ChipState::Delayed ? "chip_boost"
                                                                         : "generator_boost"};
        message.parameters["time"] = int(board.RemainingTime(cell).TotalSeconds());
        // Nothing on the board changes unless the payment went through.
        if (!PayOrShowBank(price, message)) return;
    }
    if (state == ChipState::Bubbled) board.FreeFromBubble(cell);
    else {
        // The free turn is marked as used only after the price was taken, because Price depends on
        // that mark.
        if (state == ChipState::Reloading) model.SetFirstFreeReloadSpeedUpUsed();
        board.EndWait(cell);
    }
    Refresh();
}

/// For the chip that he asked for, wherever it lies when the film is over.
Task<> MergeChipHintWidget::Watch() {
    const int cell = view->Selected();
    if (cell < 0) co_return;
    // The kind of film is settled before the wait, as the selection may be another when it ends.
    const AdTypes type = Ad();
    const MergeBoard::Hold kept(board, cell);
    if (!co_await ads.Watch(type)) co_return;
    // The hold tells where the chip lies now; below zero it is gone, and there is nothing left to
    // free.
    const int now = kept.Cell();
    if (now < 0) co_return;
    if (type == AdTypes::DizerUzuzaBubbleBurst) board.FreeFromBubble(now);
    else board.EndWait(now);
}

void MergeChipHintWidget::ThrowAway() {
    const int cell = view->Selected();
    if (cell < 0 || view->IsDragging()) return;
    const ChipConfig& config = board.ConfigAt(cell);
    // Chips of the fourth tier and above, and all that do something when used, are worth a
    // question; so is one that an order wants.
    const bool isFine =
        board.Data().GetChipTierInChain(config.chipId) >= fineTier || config.useActionType != ChipUseActionType::NoAction;
    if (isFine || orders.IsWanted(config.chipId)) {
        // The first tap asks and starts the clock. Later taps leave the clock alone: asked at
        // 10.0, a tap at 10.5 does nothing and one at 10.9 throws the chip away.
        if (std::exchange(askedToThrow, cell) != cell) askedAt = Clock::RealNow();
        if (Clock::RealNow() - askedAt < timeToRead) return Refresh();
    }
    board.ThrowAway(cell);
}

void MergeChipHintWidget::ShowInfo() {
    if (view->Selected() >= 0 && !view->IsDragging()) OnInfo(board.ChipAt(view->Selected())->id);
}

}
