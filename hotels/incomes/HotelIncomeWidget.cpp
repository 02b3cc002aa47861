/*
 * Shows what one hotel has earned and pays it out on a tap. Refresh turns the answer of
 * IncomesController::TimeLeft into one of three looks: nothing, a running timer, or a button with
 * the amount. It runs when the widget is enabled, when a hotel is set, and when an
 * Income_TimerChange names the shown hotel. A payout fires that event too, so GetIncome does not
 * refresh by itself.
 */
#include "hotels/incomes/HotelIncomeWidget.h"
#include "core/events/WalletEvents.h"
#include "engine/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "hotels/incomes/IncomesController.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/ItemIds.h"
#include "ui/widgets/PoppingResourceController.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/widgets/RegionalCoinImage.h"
#include "ui/widgets/ResourceFlyingController.h"

namespace velmora {

template struct Components<HotelIncomeWidget>;

void HotelIncomeWidget::Describe(Fields& f) { f(FIELDS(incomeButton, incomeText, timerBack, timer)); }

bool HotelIncomeWidget::HasPresent() { return incomeButton->IsActive(); }

void HotelIncomeWidget::OnEnable() {
    Listen<&HotelIncomeWidget::GetIncome>(incomeButton->OnClick);
    Listen<&HotelIncomeWidget::OnIncomeTimer>();
    Refresh();
}

void HotelIncomeWidget::SetHotel(LevelId level) {
    chosen = level;
    for (const Ref<RegionalCoinImage>& coin : node->FindAll<RegionalCoinImage>()) coin->SetRegion(level.region);
    Refresh();
}

// A chosen hotel goes before the player's own place. Without one, a branch other than the core
// gives null, and Refresh then hides both button and timer.
LocationInfoRef HotelIncomeWidget::Hotel() const {
    if (chosen) return hotels[HotelsId::CoreHotelId]->GetLocationInfo(*chosen, true);
    return progress.TargetBranchIsCore() ? progress.CurrentProgress().CurrentLocation() : nullptr;
}

void HotelIncomeWidget::Refresh() {
    const LocationInfoRef hotel = Hotel();
    const std::optional<TimeSpan> left = hotel ? incomes.TimeLeft(hotel->Name) : std::nullopt;
    incomeButton->SetActive(left == TimeSpan());
    // An empty optional also differs from TimeSpan(), hence the first test. Two hours left show
    // the timer, zero shows the button, none shows neither.
    timerBack->SetActive(left && left != TimeSpan());
    if (!left) return;
    incomeText->SetText(Format("{0}", hotel->Balance().Main.CoinsIncome));
    timer->Set(*left);
}

void HotelIncomeWidget::OnIncomeTimer(const Income_TimerChange& event) {
    if (const LocationInfoRef hotel = Hotel(); hotel && hotel->Name == event.Name) Refresh();
}

void HotelIncomeWidget::GetIncome() {
    const LocationInfoRef hotel = Hotel();
    // Measured before the payout, because TryGetIncome fires the event on which Refresh hides the
    // button.
    const Vec2 from = Layout::OnScreen(*incomeButton->node).Centre();
    const int income = hotel ? incomes.TryGetIncome(hotel->Main.RegionIndex, hotel->Main.LocationIndex) : 0;
    if (income == 0) return;
    const std::string coins = ItemIds::GetRegionCoinId(hotel->Main.RegionIndex);
    if (chosen || !resources.Launch(coins, income, from)) popping.LaunchAsync({{node, coins, income, {}}});   // no plate counts those
}

}
