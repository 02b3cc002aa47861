/*
 * Shows one pedestal for each outcome and hands out the prizes when the player leaves. Setup fills
 * the pedestals flat and holds the sum of the prizes back from the plates; the first showing
 * raises them in turn. The button and the window's command both end in Take, which releases the
 * held sum, lets the prizes fly and then hides the window. The flags hasRisen and isTaken let each
 * half run once for each Setup.
 */
#include "meta/prizegiving/PrizeGivingWindow.h"
#include "core/EventManager.h"
#include "core/events/TutorialEvents.h"
#include "core/sound/Sound.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/widgets/Variant.h"
#include "ui/windows/WindowClass.h"
#include <algorithm>

namespace velmora {

static const WindowClass<PrizeGivingWindow> prizeGivingWindow;
template struct Components<PrizePedestal>;

static constexpr int podium = 3;
static constexpr float riseTime = 0.3f;
static constexpr double betweenPedestals = 0.15, untilHidden = 0.4;

// A contest

void PrizePedestal::Describe(Fields& f) {
    f(FIELDS(look, picture, nameText, placeTexts, leagueText, league, arrowUp, arrowDown, noPrize, prize, finishButton));
}

void PrizePedestal::OnEnable() { Listen<&PrizePedestal::Tell>(finishButton->OnClick); }

void PrizePedestal::Show(const ContestOutcome& outcome) {
    won = outcome.prize;
    tell = outcome.tell;
    const std::string place = outcome.place < 0 ? "" : std::to_string(outcome.place + 1);
    // Place 0 shows the variant "1" and place 2 shows "3"; place 3 and beyond show "Other".
    // Without a place the name is empty.
    for (const Ref<Variant>& part : look) part->Show(outcome.place < podium ? place : "Other");
    picture->SetSprite("pictures/doors/" + outcome.door);
    nameText->SetTerm("Doors/" + outcome.door);
    for (const Ref<Text>& text : placeTexts) text->SetText(place);
    prize->SetReward(won);
    noPrize->SetActive(won.IsEmpty());
    league->Show(outcome.after);
    leagueText->SetTerm("Leagues/" + std::string(NameOf(outcome.after)));
    arrowUp->SetActive(outcome.after > outcome.before);
    arrowDown->SetActive(outcome.after < outcome.before);
    // Flat until Rise brings the scale back to 1.
    node->scale = {1, 0};
}

Task<> PrizePedestal::Rise() {
    Sound::Play(AudioEvent::BubbleAppear);
    co_await Tween::Scale(node, 1, riseTime).Ease(Ease::OutBack).Play().Ended();
}

void PrizePedestal::GiveAway() {
    if (won.IsEmpty()) return;
    EventManager::Fire(Game_PresentReceived{});
    flying.Collect(won, prize->node);
    prize->SetActive(false);
}

void PrizePedestal::Tell() {
    // The running task is kept, so a second tap starts nothing until the first telling is done.
    if (tell && telling.IsDone()) telling = tell();
}

// All of them

void PrizeGivingWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(pedestal, takeButton, takeText, confetti));
}

void PrizeGivingWindow::Setup(std::vector<ContestOutcome> outcomes) {
    CashData all;
    for (const ContestOutcome& outcome : outcomes) all.Add(outcome.prize);
    takeText->SetTerm(all.IsEmpty() ? "Captions/Continue" : "Captions/Take");
    prizes.Hold(std::move(all));
    // Both bounds are needed: -1 is below podium too, but means no place at all.
    isOnPodium = std::ranges::any_of(outcomes, [](const ContestOutcome& outcome) { return outcome.place >= 0 && outcome.place < podium; });
    hasRisen = isTaken = false;
    confetti->SetActive(false);
    const auto shown = pedestals.SetActiveObjectsCount(*pedestal, int(outcomes.size()));
    for (std::size_t i = 0; i < outcomes.size(); ++i) shown[i]->Show(outcomes[i]);
}

void PrizeGivingWindow::OnEnable() { Listen<&PrizeGivingWindow::Take>(takeButton->OnClick); }

/// Also when he comes back from a finish that he wanted to see.
void PrizeGivingWindow::HandleWindowShown() {
    if (!std::exchange(hasRisen, true)) Run(RiseInTurn());
}

Task<> PrizeGivingWindow::RiseInTurn() {
    for (const Ref<PrizePedestal>& each : pedestals.Active()) {
        // Not awaited, so the pedestals overlap: three of them start at about 0, 0.15 and 0.3
        // seconds, and the confetti comes at 0.45, while the last is still rising.
        Run(each->Rise());
        co_await RealSeconds(betweenPedestals);
    }
    confetti->SetActive(isOnPodium);
    if (isOnPodium) Sound::Play(AudioEvent::Confetti);
}

void PrizeGivingWindow::Take() {
    if (!std::exchange(isTaken, true)) Run(TakeAndLeave());
}

Task<> PrizeGivingWindow::TakeAndLeave() {
    prizes.Release();
    for (const Ref<PrizePedestal>& each : pedestals.Active()) each->GiveAway();
    co_await RealSeconds(untilHidden);
    Hide();
}

void PrizeGivingWindow::Hide(bool force) {
    // After Take nothing is held any more; a window that closes another way gives the prizes back
    // to the plates here.
    prizes.Release();
    WindowController::Hide(force);
}

std::function<void()> PrizeGivingWindow::CreateCommand() {
    return [this] { Take(); };
}

}
