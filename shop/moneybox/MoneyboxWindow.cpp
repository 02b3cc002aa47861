/*
 * Shows the money box filling up and sells it. Setup draws bar, marks and number as the player
 * last saw them, while the words and buttons already follow the real amount. Once the window is
 * visible, PlayIncome fills the difference in, stopping at the milestone to tick it, and then
 * stores the new amount as seen. A purchase closes the window.
 */
#include "shop/moneybox/MoneyboxWindow.h"
#include "core/EventManager.h"
#include "core/events/PurchaseEvents.h"
#include "core/sound/Sound.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "shop/moneybox/MoneyboxController.h"
#include "shop/purchases/PurchaseButton.h"
#include "ui/widgets/AnimatedProgressBar.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/TournamentInfoWindow.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

static const WindowClass<MoneyboxWindow> window;
template struct Components<BarChecks>;

static constexpr float SecondsToMark = 0.7f;
static constexpr const char* Words = "PiggyBox/PiggyBox/Window/info/Milestone_{0}/Text";

void BarChecks::Describe(Fields& f) { f(FIELDS(check, text)); }

// A mark shows either its number or its tick, so both are switched together.
void BarChecks::Set(int threshold, bool isReached) {
    text->SetText(std::to_string(threshold));
    text->SetActive(!isReached);
    check->SetActive(isReached);
}

void BarChecks::PlayReached() {
    text->SetActive(false);
    check->SetActive(true);
    Tween::Punch(node, 0.5f, 0.6f, 3).Play();
    Sound::Play(AudioEvent::StarGaining);
}

void MoneyboxWindow::Describe(Fields& f) {
    TimedOfferWindow::Describe(f);
    f(FIELDS(timer, box, falling, amount, windowText, purchaseButton, purchaseButtonGrey, infoButton, bar, barChecks));
}

float MoneyboxWindow::CalculateFillAmount(const MoneyBoxGroup& group, int crystals) {
    // Each half of the bar has its own scale. With a milestone of 20 and a limit of 30, 10
    // crystals give 10 / 40 = 0.25 and 25 give 0.5 + 0.5 * 5 / 10 = 0.75. The milestone is a
    // divisor and must be above zero.
    if (crystals <= group.milestone) return float(crystals) / float(2 * group.milestone);
    return std::min(1.f, 0.5f + 0.5f * float(crystals - group.milestone) / float(group.limit - group.milestone));
}

void MoneyboxWindow::Setup(std::string source) {
    const MoneyBoxGroup* group = moneybox.GetGroup();
    const OfferPtr offer = group ? moneybox.Find(group->groupId) : nullptr;
    // A box without an offer, or no box at all, ends here before the window has been touched.
    if (!offer) throw std::runtime_error("there is no money box");
    const int collected = moneybox.Current().collectedCrystals;
    if (!offer->Image.empty()) box->box.sprite = offer->Image;
    falling->SetActive(false);
    bar->Init(CalculateFillAmount(*group, moneybox.PrevCrysts), 1);
    barChecks.at(0)->Set(group->milestone, moneybox.PrevCrysts >= group->milestone);
    barChecks.at(1)->Set(group->limit, moneybox.PrevCrysts >= group->limit);
    ShowCrystals(moneybox.PrevCrysts);

    // Each comparison counts as 0 or 1. With marks at 20 and 30, 12 crystals give 0, 27 give 1 and
    // 30 give 2, which picks the text.
    const int reached = (collected >= group->milestone) + (collected >= group->limit);
    windowText->SetTerm(Format(Words, reached), {{"amount", group->milestone - collected}});
    // Both buttons get the offer, and CanBeBought decides which of them is seen.
    for (const Ref<PurchaseButton>& button : {purchaseButton, purchaseButtonGrey}) button->SetOffer({.offer = offer, .source = "moneybox"});
    purchaseButton->SetActive(moneybox.CanBeBought());
    purchaseButtonGrey->SetActive(!moneybox.CanBeBought());

    CountsDown(moneybox, timer);
    moneybox.OnWindowShown();
    TellShown(*offer, source,
              {{"offer_id", moneybox.Current().moneyboxId}, {"type", Format("moneybox_milestone_{0}_{1}", reached, collected)}});
}

void MoneyboxWindow::OnEnable() {
    TimedOfferWindow::OnEnable();
    Listen<MoneyboxOfferPurchased, &MoneyboxWindow::OnPurchased>();
    Listen<&MoneyboxWindow::OnInfoButton>(infoButton->OnClick);
    Run(PlayIncome());
}

void MoneyboxWindow::ShowCrystals(int crystals) {
    shown = crystals;
    amount->SetText(std::to_string(crystals));
}

/// Who closes it meanwhile sees the same again next time.
Task<> MoneyboxWindow::PlayIncome() {
    if (!moneybox.GetGroup()) co_return;
    // A copy, because the animation lasts several frames and the box may end meanwhile.
    const MoneyBoxGroup group = *moneybox.GetGroup();
    const int before = moneybox.PrevCrysts, collected = moneybox.Current().collectedCrystals;
    if (before == collected) co_return;
    co_await Until([this] { return IsShown(); });
    // From 12 to 27 with a milestone of 20, the bar first runs to 20, ticks the mark, then goes on
    // to 27. The limit needs no such stop, being the end of the bar.
    if (before < group.milestone && collected >= group.milestone) {
        co_await FillTo(group, group.milestone);
        barChecks[0]->PlayReached();
    }
    co_await FillTo(group, collected);
    if (before < group.limit && collected >= group.limit) barChecks[1]->PlayReached();
    moneybox.PrevCrysts = collected;
}

Task<> MoneyboxWindow::FillTo(MoneyBoxGroup group, int crystals) {
    // When the milestone was hit exactly, the second call has nothing left to fill and stays
    // silent.
    if (crystals == shown) co_return;
    falling->SetActive(true);
    Sound::Play(AudioEvent::ChestLootCounter);
    // Runs beside the bar for the same time. Each step also updates `shown`, from which the next
    // fill starts; adding 0.5 rounds to the nearest whole crystal.
    Tween::Value(float(shown), float(crystals), SecondsToMark, [this](float value) { ShowCrystals(int(value + 0.5f)); }).For(this).Play();
    Tween::Punch(box, 0.1f, SecondsToMark, 3).Play();
    co_await bar->InitAsync(CalculateFillAmount(group, crystals), 1, SecondsToMark);
    falling->SetActive(false);
}

void MoneyboxWindow::OnInfoButton() {
    const MoneyBoxGroup* group = moneybox.GetGroup();
    // The box may have ended while its window was still open.
    if (!group) return;
    windows.ShowWindow<TournamentInfoWindow>("moneybox", "Moneybox",
                                             TextParameters{{"amount1", group->milestone}, {"amount2", group->limit}});
}

}
