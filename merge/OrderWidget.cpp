/*
 * Runs one guest at the counter through walking in, waiting and leaving. Show copies the order and
 * clears what an earlier guest left on the widget, Refresh brings the counts and the serve button
 * in line with MergeOrders, and Leave plays the way out. A press on the serve button only reports
 * the order's id. The flags isArrived and isServed gate taps, serving and idling, while OnUpdate
 * measures calmSince and standsSince against real time to decide when he fidgets or sits down.
 */
#include "merge/OrderWidget.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "merge/ChipPicture.h"
#include "merge/MergeBoard.h"
#include "ui/people/Person.h"

namespace velmora {

template struct Components<MergeOrderTaskWidget, MergeOrderWidget>;

// What he wants

void MergeOrderTaskWidget::Describe(Fields& f) { f(FIELDS(button, taskImage, quantityText, readyFrame)); }
void MergeOrderTaskWidget::OnCreate() { Listen<&MergeOrderTaskWidget::Click>(button->OnClick); }

void MergeOrderTaskWidget::Set(const ChipConfig& chip, int collected, int needed) {
    chipId = chip.chipId;
    taskImage->SetSprite(PictureOf(chip));
    // A single thing needs no count. With 5 collected and 3 needed the text stops at "3/3", though
    // the frame is judged by the real numbers.
    quantityText->SetActive(needed > 1);
    quantityText->SetText(Format("{0}/{1}", std::min(collected, needed), needed));
    readyFrame->SetActive(collected >= needed);
}

// A guest

static constexpr float doorway = 900;   // from where he comes
static constexpr float speechSeconds = 4;
// Seconds of real time: how long he stays calm before he fidgets, how long a fidget lasts, and how
// long he stands before he sits.
static constexpr double patience = 5, fidgeting = 1.2, standing = 20;

void MergeOrderWidget::Describe(Fields& f) {
    f(FIELDS(guest, person, trunk, plate, speech, speechText, rewardText, crystalText, rewardIcon, taskWidgets, serveButton));
}

void MergeOrderWidget::OnCreate() {
    Listen<&MergeOrderWidget::Serve>(serveButton->OnClick);
    Listen<&MergeOrderWidget::Tap>(guest->OnClick);
    for (const Ref<MergeOrderTaskWidget>& task : taskWidgets) Listen<&MergeOrderWidget::OnTaskTapped>(task->OnTaskClicked);
}

void MergeOrderWidget::Show(const OrderSaveData& shown, bool isNew) {
    order = shown;
    isServed = false;
    isArrived = !isNew;
    // Without a customer for the order the person keeps the look he had.
    if (const MergeCustomerView* customer = orders.CustomerOf(order)) person->SetLook(DataFile<PersonLook>(customer->look));
    const CashData reward = orders.ConfigOf(order).Reward();
    rewardText->SetText(Format("+{0}", reward.GetItemAmount(ItemIds::DizerUzuzaBanknote)));
    crystalText->SetActive(reward.GetCrystals() > 0);
    crystalText->SetText(Format("+{0}", reward.GetCrystals()));
    BeQuiet();
    plate->SetActive(isArrived);
    plate->scale = {1, 1};
    fidget.Kill();
    // A move still running on the node would go on changing the position that is reset next.
    Tweens::Kill(*guest->node);
    guest->node->position = {};
    person->ShowFace("");
    Sit(false);
    // This must follow Sit, which sets standsSince itself. The second sibling, at index 1, starts
    // 1.5 seconds in the future and so first fidgets after 6.5 seconds instead of 5. Arrive sets
    // both times again for a newcomer.
    calmSince = standsSince = Clock::RealNow() + node->Index() * 1.5;   // not all at once
    Refresh();
    if (isNew) Run(Arrive());
}

// The plate stays hidden until he stands at the counter. isArrived is set before OnArrived fires,
// so a listener that calls Refresh can already get the serve button.
Task<> MergeOrderWidget::Arrive() {
    guest->node->position = {doorway, 0};
    co_await Tween::Move(guest->node, {}, 0.9f).Ease(Ease::OutCubic).Play().Ended();
    isArrived = true;
    calmSince = standsSince = Clock::RealNow();
    plate->SetActive(true);
    plate->scale = {0.2f, 0.2f};
    Tween::Scale(plate, 1, 0.3f).Ease(Ease::OutBack).Play();
    OnArrived();
    Say();
}

void MergeOrderWidget::Refresh() {
    const std::vector<MergeOrderTaskConfig>& tasks = orders.ConfigOf(order).taskConfigs;
    for (int i = 0; i < int(taskWidgets.size()); ++i) {
        taskWidgets[i]->SetActive(i < int(tasks.size()));
        if (i >= int(tasks.size())) continue;
        // A chip that the board's data doesn't know leaves the task widget with its former
        // contents.
        if (const ChipConfig* chip = board.Data().FindChip(tasks[i].chipId))
            taskWidgets[i]->Set(*chip, orders.CollectedFor(order, i), tasks[i].amount);
    }
    // Find comes first, so that IsComplete is asked only about an order that MergeOrders still
    // has.
    const bool canServe = isArrived && !isServed && orders.Find(order.uniqueId) && orders.IsComplete(order);
    // Refresh may come often. Without this return a button that is already there would shrink and
    // pop up again each time.
    if (canServe == serveButton->node->IsActiveSelf()) return;
    serveButton->SetActive(canServe);
    if (!canServe) return;
    Sit(false);
    serveButton->node->scale = {};
    Tween::Scale(serveButton->node, 1, 0.3f).Ease(Ease::OutBack).Play();
}

// One point for each single thing, not for each task: amounts of 2 and 1 give three points, the
// first two of them the same. Tasks beyond the last task widget have no place.
std::vector<Vec2> MergeOrderWidget::PlatePlaces() const {
    std::vector<Vec2> places;
    const std::vector<MergeOrderTaskConfig>& tasks = orders.ConfigOf(order).taskConfigs;
    for (std::size_t i = 0; i < std::min(tasks.size(), taskWidgets.size()); ++i)
        places.insert(places.end(), std::size_t(tasks[i].amount), Layout::OnScreen(*taskWidgets[i]->node).Centre());
    return places;
}

// Nothing changes here. Leave sets isServed, and from then on the guard drops further presses.
void MergeOrderWidget::Serve() {
    if (!isArrived || isServed) return;
    OnServeClick(order.uniqueId);
}

// Attention restarts both clocks, calmSince directly and standsSince through Sit, so he stays on
// his feet for another 20 seconds.
void MergeOrderWidget::Tap() {
    if (!isArrived || isServed) return;
    calmSince = Clock::RealNow();
    person->ShowFace("");
    Sit(false);
    Tween::Punch(guest->node, 0.06f, 0.4f, 2).Play();
    Say();
}

void MergeOrderWidget::OnUpdate() {
    if (!isArrived || isServed) return;
    if (Clock::RealNow() - calmSince > patience) Fidget();
    // He doesn't sit while the serve button is active; Refresh has made him stand up for it.
    if (!isSitting && !serveButton->IsActive() && Clock::RealNow() - standsSince > standing) Sit(true);
}

/// On a trunk; there are enough of them up here.
void MergeOrderWidget::Sit(bool sits) {
    standsSince = Clock::RealNow();
    isSitting = sits;
    trunk->SetActive(sits);
    person->node->Get<Animator>()->SetBool("SitDown", sits);
}

/// Nobody has looked at him for a while.
void MergeOrderWidget::Fidget() {
    // The time is set ahead by the length of the fidget, so patience counts from its end: the next
    // one begins 5 + 1.2 = 6.2 seconds after this one.
    calmSince = Clock::RealNow() + fidgeting;
    person->ShowFace("waiting");
    auto calm = [who = person] {   // he may have gone
        if (who) who->ShowFace("");
    };
    // Seated, he only changes his face. The empty interval keeps it for as long as the shake
    // would.
    if (isSitting) return void(fidget.Replace(Sequence().Interval(float(fidgeting)).Call(calm)));
    fidget.Replace(Tween::Shake(guest->node, {5, 0}, float(fidgeting), 4).OnComplete(calm));
}

void MergeOrderWidget::BeQuiet() {
    talk.Kill();
    speech->SetActive(false);
}

/// One at a time: there is no room for two bubbles.
void MergeOrderWidget::Say() {
    const std::string term = orders.TextTermOf(order);
    if (term.empty()) return;
    // The search starts at the parent and so covers this widget too: its own earlier fade is
    // killed before the bubble is shown again.
    for (const Ref<MergeOrderWidget>& other : node->Parent()->FindAll<MergeOrderWidget>(false)) other->BeQuiet();
    speechText->SetTerm(term);
    speech->SetActive(true);
    // An earlier fade may have left it at 0.
    speech->alpha = 1;
    // The bubble stands for 4 seconds, fades for 0.3 and is then switched off.
    talk.Replace(
        Sequence().Interval(speechSeconds).Append(Tween::Fade(speech, 0, 0.3f)).Call([speech = speech] { speech->SetActive(false); }));
}

Task<> MergeOrderWidget::Leave() {
    // Set before the first wait, so that OnUpdate and taps leave him alone during the farewell.
    // Show clears it for the next guest.
    isServed = true;
    // This has to come before the glad face: a fidget left running would end by clearing it.
    fidget.Complete();
    BeQuiet();
    serveButton->SetActive(false);
    Sit(false);
    person->ShowFace("glad");
    co_await RealSeconds(0.45f);
    // The plate shrinks while he jumps; nobody waits for it. The whole exit takes about 0.45 + 0.5
    // + 0.8 = 1.75 seconds.
    Tween::Scale(plate, 0, 0.2f).Play();
    co_await Tween::Jump(guest->node, {0, 0}, 40, 2, 0.5f).Play().Ended();
    co_await Tween::Move(guest->node, {-doorway, 0}, 0.8f).Ease(Ease::InCubic).Play().Ended();
}

}
