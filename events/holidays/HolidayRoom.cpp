/*
 * Runs the holiday's hall, where the player spends toys on upgrades and collects presents for the
 * points they bring. HolidayHall translates the configured upgrades and the saved state into
 * things that the room's view can show and sell. The scene manager prepares the pictures and the
 * bar, and PlayNext then plays one thing per call: first leftover presents and the tutorial, later
 * progress on the bar or a dialogue. A holiday can end during any wait, so the state is asked for
 * again after waiting.
 */
#include "events/holidays/HolidayRoom.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/events/FeatureEvents.h"
#include "core/events/StateEvents.h"
#include "core/sound/Sound.h"
#include "engine/object/Container.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "messages/HolidayState.h"
#include "messages/HolidayUpgradeState.h"
#include "meta/lessons/Lesson.h"
#include "meta/lessons/Talk.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "meta/rewards/RewardedMilestonesProgressBarView.h"
#include "shop/OffersController.h"
#include "shop/book/MultiOfferWindow.h"
#include "ui/tooltips/ShowableTooltipWidget.h"
#include "ui/widgets/ItemPicture.h"
#include "ui/windows/BackButtonController.h"
#include "ui/windows/TournamentInfoWindow.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

template struct Components<HolidaysCurrencyWidget, HolidayRoomSceneManager>;
static const Installer holidayRoomInstaller("HolidayRoom", [](Container& c) { c.Single<HolidayHall>(); });

// Toys

std::string HolidaysCurrencyWidget::CurrencyName() const {
    const Holiday* holiday = holidays.CurrentHoliday();
    // Only the first currency of the holiday has a balance here. Without a holiday, or without
    // currencies, the name is empty.
    return holiday && !holiday->currenciesList.empty() ? holiday->currenciesList.front().Name : "";
}

void HolidaysCurrencyWidget::OnEnable() {
    BalanceWidget::OnEnable();
    icon->box.sprite = ItemPicture(CurrencyName());
    Listen<Holiday_StateChanged, &HolidaysCurrencyWidget::UpdateBalance>();
    Listen<HammerButton_NotEnoughtCurrency, &HolidaysCurrencyWidget::ShowLack>();
}

// Answers the event that OnCannotPay fires, so the balance shakes while the room shows its own
// notice.
void HolidaysCurrencyWidget::ShowLack() { Tween::Shake(node, {15, 0}, 0.5f).Play(); }

// Things

HolidayHall::HolidayHall() { Listen<Holiday_StateChanged, &HolidayHall::Tell>(); }

// Lists what stands in the hall. A bought thing has the look that was chosen, a locked one its
// default look. Only a thing that is unlocked and not yet bought also gets looks to choose from, a
// price and an icon. Without a holiday the list is empty.
std::vector<PlacedThing> HolidayHall::Things() const {
    static constexpr std::pair<HolidayUpgradeActionType, const char*> icons[] = {
        {HolidayUpgradeActionType::Trash, "pictures/things/broom"},
        {HolidayUpgradeActionType::Plus, "pictures/things/sparkles"},
        {HolidayUpgradeActionType::Fire, "pictures/icons/flame"},
        {HolidayUpgradeActionType::Roller, "pictures/things/palette"}};
    std::vector<PlacedThing> things;
    HolidayState* const state = holidays.CurrentHolidayState();
    if (!state) return things;
    for (const HolidayRoomUpgrade& upgrade : holidays.CurrentHoliday()->upgradesList) {
        // Dialogues are upgrades as well, but they have no place in the hall; PlayNext plays them
        // and marks them as purchased.
        if (upgrade.UpgradeType == HolidayUpgradeType::Dialogue) continue;
        const bool isDone = HolidaysManager::IsUpgradePurchased(upgrade, *state);
        PlacedThing& thing = things.emplace_back();
        thing.id = upgrade.UpgradeId;
        // The chosen look is read from the saved upgrades, so a purchased upgrade must have its
        // entry there.
        thing.look = isDone ? state->upgrades.At(upgrade.UpgradeId).variant : upgrade.DefaultVariant;
        if (isDone || !HolidaysManager::IsUpgradeUnlocked(upgrade, *state)) continue;
        thing.next = upgrade.Variants;
        thing.price = CashData{{upgrade.CurrencyId, upgrade.CurrencyPrice}};
        for (const auto& [action, icon] : icons)
            if (action == upgrade.ActionType) thing.icon = icon;
    }
    return things;
}

std::string HolidayHall::Picture(const std::string& thing, const std::string& look) const {
    const Holiday* holiday = holidays.CurrentHoliday();
    return holiday ? Format("pictures/holidays/{0}/{1}-{2}", holiday->HolidayId, thing, look) : "";
}

// False when no holiday runs, when the holiday has no such thing, or when the manager does not
// accept the purchase.
bool HolidayHall::Buy(const std::string& thing, const std::string& look) {
    const Holiday* holiday = holidays.CurrentHoliday();
    const HolidayRoomUpgrade* upgrade = holiday ? holiday->GetRoomUpgrade(thing) : nullptr;
    return upgrade && holidays.SetUpgradePurchased(*upgrade, look);
}

// The hall

void HolidayRoomSceneManager::Describe(Fields& f) {
    EventRoom::Describe(f);
    f(FIELDS(hall, FutureCard, future, infoButton, marketButton, notEnough, bar));
}

void HolidayRoomSceneManager::OnEnable() {
    Listen<&HolidayRoomSceneManager::OnInfoButtonClick>(infoButton->OnClick);
    Listen<&HolidayRoomSceneManager::OpenMarket>(marketButton->OnClick);
    Listen<&HolidayRoomSceneManager::OnBought>(view->OnBought);
    Listen<&HolidayRoomSceneManager::OnCannotPay>(view->OnCannotPay);
    Listen<Holiday_StateChanged, &HolidayRoomSceneManager::RefreshMarket>();
}

// Reads the holiday and its state without null tests, here and in SetupProgress, so a holiday must
// be running when the hall is prepared.
void HolidayRoomSceneManager::Prepare() {
    Sound::PlayMusic(AudioEvent::Music_Menu);
    notEnough->FastHide();
    hall->SetSprite("pictures/holidays/" + holidays.CurrentHoliday()->HolidayId + "/hall");
    future->SetSprite("pictures/holidays/" + holidays.CurrentHoliday()->HolidayId + "/future");
    SetupProgress();
    RefreshMarket();
}

void HolidayRoomSceneManager::SetupProgress() {
    HolidayState* const state = holidays.CurrentHolidayState();
    const Holiday& holiday = *holidays.CurrentHoliday();
    const int points = HolidaysManager::CalculateUpgradePoints(holiday, *state);
    std::vector<RewardMilestone> presents;
    // With 12 points and presents at 10 and 20, the first is reached and has no text, and the
    // second says that 8 are still missing.
    for (const UpgradeRoomReward& each : holiday.upgradeRoomRewards) {
        const CashData* const present = holidays.PresentFor(*state, each.UpgradePoints);
        presents.push_back({float(each.UpgradePoints),
                            each.UpgradePoints <= points,
                            each.UpgradePoints <= points ? "" : "Holidays/Present",
                            {{"COUNT", std::max(each.UpgradePoints - points, 0)}},
                            present ? *present : CashData()});
    }
    // The last present sets the length of the bar, so the presents must be configured in rising
    // order. Without any, the length is 1 rather than 0.
    const float total = presents.empty() ? 1 : presents.back().targetScore;
    bar->RefreshView(std::move(presents), total, float(points));
}

void HolidayRoomSceneManager::RefreshMarket() { marketButton->SetActive(holidays.IsMarketOpen()); }

/// One after another: what was reached, what somebody has to say, and then the player's next step.
Task<bool> HolidayRoomSceneManager::PlayNext() {
    HolidayState* const state = holidays.CurrentHolidayState();
    if (!state) co_return false;
    // True only for the first call on this object. That call always answers true, even if there
    // was nothing to give or teach.
    if (!std::exchange(isTaught, true)) {
        co_await GivePresents();
        // Giving presents can take long enough for the holiday to end or change. The pointer is
        // compared before it is read, so an old state is not touched.
        if (holidays.CurrentHolidayState() == state && !state->roomTutorShown) co_await Teach();
        co_return true;
    }
    // Set below when a dialogue was purchased. The flag is cleared before the wait, so progress
    // made meanwhile is kept for the next call.
    if (std::exchange(hasProgress, false)) {
        co_await ShowProgress();
        co_return true;
    }
    const HolidayRoomUpgrade* const dialogue = NextDialogue();
    if (!dialogue) co_return false;
    const std::string lines = holidays.CurrentHoliday()->HolidayId + "/" + dialogue->UpgradeId + "/";
    co_await Talk({{lines + "Bellboy/", TalkerPortrait::Riruzo, TalkerAnchor::BottomRight},
                   {lines + "Hostess/", TalkerPortrait::Elizabeth}});   // beside what they admire
    // A dialogue is marked as purchased after it was spoken, with its own id in place of a
    // variant. That sets hasProgress, so the next call moves the bar. If the purchase is refused,
    // the answer is false.
    co_return hasProgress = holidays.SetUpgradePurchased(*dialogue, dialogue->UpgradeId);
}

// The first in configured order that is unlocked and not yet purchased, or null. Each purchase may
// unlock the next, so it is looked up anew every time.
const HolidayRoomUpgrade* HolidayRoomSceneManager::NextDialogue() const {
    HolidayState* const state = holidays.CurrentHolidayState();
    if (state)
        for (const HolidayRoomUpgrade& each : holidays.CurrentHoliday()->upgradesList)
            if (each.UpgradeType == HolidayUpgradeType::Dialogue && !HolidaysManager::IsUpgradePurchased(each, *state) &&
                HolidaysManager::IsUpgradeUnlocked(each, *state))
                return &each;
    return nullptr;
}

Task<> HolidayRoomSceneManager::ShowProgress() {
    HolidayState* const state = holidays.CurrentHolidayState();
    if (!state) co_return;
    const int points = HolidaysManager::CalculateUpgradePoints(*holidays.CurrentHoliday(), *state);
    // The number passed to the callback is not needed: GivePresents finds out by itself which
    // presents are due.
    co_await bar->ShowProgressChange(float(points), [this](int) { return GivePresents(); });
    // SetupProgress dereferences the state, and the holiday may have ended while the bar moved.
    if (holidays.CurrentHolidayState()) SetupProgress();   // the presents tell what is still to do
}

/// Also those that he had reached and not taken when the game ended.
Task<> HolidayRoomSceneManager::GivePresents() {
    // Fetches the state anew in each round, since handing out a present takes time. If FindPresent
    // answers 10, then 20, then 0, two presents are given. The same points twice in a row mean
    // that the last one was not marked as taken, and the loop stops instead of giving it for ever.
    for (int last = 0; const HolidayState* state = holidays.CurrentHolidayState();) {
        const int points = holidays.FindPresent(*state);
        if (points == 0 || points == last) co_return;
        last = points;
        co_await awards.GivingOutAwardAsync(
            {.CashData = *holidays.PresentFor(*state, points), .AnalyticsSource = "holiday_milestone_present"},
            [&holidays = holidays, id = state->id, points] { holidays.TakeUpgradeRoomReward(id, points); });
    }
}

// Teaches the hall in two parts: buying the first upgrade, then what the bar is for. Each step
// that is broken off leaves at once, before roomTutorShown is set, so the lesson is still due on a
// later visit. The holiday needs at least one upgrade, because the first is taken without a test.
Task<> HolidayRoomSceneManager::Teach() {
    const Holiday& holiday = *holidays.CurrentHoliday();
    const HolidayRoomUpgrade& first = holiday.upgradesList.front();
    const auto say = [id = holiday.HolidayId](int line, std::vector<LessonPlace> at = {}, LessonTap tap = LessonTap::OnIt) {
        return LessonStep{.says = Format("{0}/Tutor1/Text_{1}", id, line),
                          .at = std::move(at),
                          .who = TalkerPortrait::Rez,
                          .stands = TalkerAnchor::BottomRight,
                          .tap = tap,
                          .isDark = line < 4 || line > 6};   // there he looks at what he has done
    };
    Lesson lesson(holiday.HolidayId + "_room_tutor");
    if (!HolidaysManager::IsUpgradePurchased(first, *holidays.CurrentHolidayState())) {
        if (!co_await lesson.Play({say(1), say(2)})) co_return;
        // Made transparent before it is switched on, so that it fades in and does not flash up in
        // full.
        FutureCard->alpha = 0;
        FutureCard->SetActive(true);
        co_await Tween::Fade(FutureCard, 1, 0.5f).Play().Ended();
        if (!co_await lesson.Step({.at = {FutureCard}, .tap = LessonTap::Anywhere})) co_return;
        co_await Tween::Fade(FutureCard, 0, 0.5f).Play().Ended();
        FutureCard->SetActive(false);
        const Ref<PlaceBubble> bubble = view->BubbleOf(first.UpgradeId);
        if (bubble && holidays.CanAfford(first)) {
            if (!co_await lesson.Step(say(3, {bubble->button->node}))) co_return;
            if (!co_await lesson.Step(say(4, {view->choice->Accept->node}))) co_return;
            co_await view->ShowChanges();
        }
    }
    if (!co_await lesson.Play({say(5), say(6), say(7, {Ref(bar->node->Parent())}, LessonTap::Anywhere)})) co_return;
    // The state is asked for once more, as the holiday may have ended during the last lines; then
    // there is nothing to mark.
    if (HolidayState* const state = holidays.CurrentHolidayState()) state->roomTutorShown = true;
    StateChangedEvent::Fire();
    lesson.End();
}

void HolidayRoomSceneManager::OnCannotPay(const std::string& thing) {
    // The thing must be an upgrade of the current holiday, as those from Things are, because the
    // result of the search is dereferenced. Without a holiday no event is fired, and just the
    // notice appears.
    if (const Holiday* holiday = holidays.CurrentHoliday())
        EventManager::Fire(HammerButton_NotEnoughtCurrency{*holiday->GetRoomUpgrade(thing)});
    notEnough->Show();
}

void HolidayRoomSceneManager::OnInfoButtonClick() { windows.ShowWindow<TournamentInfoWindow>("holiday", "HolidayXmas2022"); }

void HolidayRoomSceneManager::OpenMarket() {
    OffersController& offers = Inject();
    std::vector<OfferPtr> running;
    for (const RunningOffer& each : offers.Running(OfferType::HolidayOffer)) running.push_back(each.offer);
    // The button may still be there when the last offer has gone, so an empty list opens no
    // window.
    if (!running.empty()) windows.ShowWindow<MultiOfferWindow>("holiday", running, std::string("offer_widget"));
}
}
