/*
 * Shows the player what a holiday asks of him outside its hall: that it has begun, what is paid
 * for the toys left after it, and what giving up a level would lose. Setup fills each window, and
 * OnEnable connects the buttons of the first two. The start window answers through a shared flag,
 * while the consolation is paid and saved by HolidaysManager. The installer binds the warning that
 * decides whether the third window is opened.
 */
#include "events/holidays/HolidayWindows.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "messages/HolidayCurrencyState.h"
#include "messages/HolidayState.h"
#include "meta/lessons/Talk.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/widgets/ItemPicture.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<HolidaysEventStartWindow> start;
static const WindowClass<HolidayConsolationWindow> consolation;
static const WindowClass<HolidayCurrencyLoseConfirmWindow> toysAtStake;

void HolidaysEventStartWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(title, message, picture, timer, StartButton));
}

void HolidaysEventStartWindow::Setup(const std::string& holidayId, TimeSpan left, std::shared_ptr<bool> wantsToTheHall) {
    // The flag is shared so that the click can be read outside the window. It must not be null, as
    // OnStartClick writes through it.
    answer = std::move(wantsToTheHall);
    dialogue = holidayId + "/StartDialogue/";
    title->SetTerm(holidayId + "/Title");
    message->SetTerm(holidayId + "/Start");
    picture->SetSprite("pictures/holidays/" + holidayId);
    timer->Set(left);
}

void HolidaysEventStartWindow::OnEnable() { Listen<&HolidaysEventStartWindow::OnStartClick>(StartButton->OnClick); }
// The talk begins only when the window is shown, and OnDisable stops it. Setup must have set the
// dialogue by then.
void HolidaysEventStartWindow::HandleWindowShown() { talk = Talk(dialogue); }

void HolidaysEventStartWindow::OnStartClick() {
    *answer = true;
    Hide();
}

void HolidayConsolationWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(SpeechLabel, toysLabel, toy, consolation, TakeConsolationButton));
}

void HolidayConsolationWindow::Setup(std::string endedHolidayId) {
    endedId = std::move(endedHolidayId);
    HolidayState* const state = holidays.FindState(endedId);
    const CashData* reward = state ? holidays.ConsolationOf(*state) : nullptr;
    // An empty currency list is refused too, because the next line reads its first entry.
    if (!reward || state->currencies.empty()) throw std::runtime_error("nothing is owed for " + endedId);
    const auto [name, purse] = *state->currencies.begin();
    SpeechLabel->SetTerm(holidays.HolidayOf(*state)->HolidayId + "/InTheEnd/BellboyNotFull");
    toy->SetSprite(ItemPicture(name));
    toysLabel->SetText(Format("{0}", purse.earnedValue));
    consolation->SetReward(*reward);
}

void HolidayConsolationWindow::OnEnable() { Listen<&HolidayConsolationWindow::OnTakeButtonClick>(TakeConsolationButton->OnClick); }

void HolidayConsolationWindow::OnTakeButtonClick() {
    // The state is looked up again by its id rather than kept as a pointer, so the window just
    // closes if the state has gone meanwhile.
    if (HolidayState* const state = holidays.FindState(endedId)) holidays.TakeConsolation(*state);
    Hide();
}

void HolidayCurrencyLoseConfirmWindow::Describe(Fields& f) {
    DontGiveUpWindow::Describe(f);
    f(FIELDS(currencyImage, currencyAmountLabel, loseCurrencyLabel));
}

void HolidayCurrencyLoseConfirmWindow::Setup() {
    const Holiday* holiday = holidays.CurrentHoliday();
    // With nothing at stake the fields stay as they are; begin below needs at least one entry.
    if (!holiday || holidays.EarnedHolidayCurrencyOnLevel.IsEmpty()) return;
    const auto& earned = *holidays.EarnedHolidayCurrencyOnLevel.begin();
    currencyImage->SetSprite(ItemPicture(earned.key));
    currencyAmountLabel->SetText(Format("{0}", earned.value));
    loseCurrencyLabel->SetTerm(holiday->HolidayId + "/DontGiveUpWindow/Notice");
}

namespace {

struct HolidayGiveUpWarning : IGiveUpWarning {
    bool Show() override {
        // False tells the caller that nothing would be lost and no window was opened.
        if (!holidays.CurrentHoliday() || holidays.EarnedHolidayCurrencyOnLevel.IsEmpty()) return false;
        windows.ShowWindow<HolidayCurrencyLoseConfirmWindow>("pause");
        return true;
    }
    HolidaysManager& holidays = Inject();
    WindowManager& windows = Inject();
};

const Installer giveUpWarning("HolidayGiveUpWarning", [](Container& c) { c.Single<HolidayGiveUpWarning>().As<IGiveUpWarning>(); });

}
}
