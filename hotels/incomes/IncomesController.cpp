/*
 * Keeps an income timer for hotels in the saved progress and pays their coins into the wallet. The
 * other methods rest on TimeLeft: none means no income here, zero means the coins wait, and more
 * means the hotel is still earning. TryGetIncome pays, starts the timer again and announces it,
 * and CollectAll does so for each waiting hotel. On the lobby's one-second tick Announce tells the
 * widgets how the timers stand. A reminder at the end turns the times left into notifications
 * while the map is off.
 */
#include "hotels/incomes/IncomesController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "core/events/WalletEvents.h"
#include "core/notifications/ExternalNotifications.h"
#include "core/time/OffTimerDataUtils.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "engine/Format.h"
#include "engine/object/Container.h"
#include "engine/time/Clock.h"
#include "hotels/coins/HotelsSoftFacade.h"
#include "hotels/map/HotelMapsFeatureController.h"
#include "messages/LocationState.h"
#include "messages/PlayerState.h"
#include "messages/ProgressState.h"
#include "messages/RegionState.h"
#include "state/configs/GeneralConfigs.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelsId.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

static const Installer incomesControllerInstaller("IncomesController",
                                                  [](Container& c) { c.Single<IncomesController>().As<IStateControllerInterface>(); });

static const TimeSpan cooldown = TimeSpan::FromSeconds(GeneralConfigs::HotelsIncomeCooldown);

IncomesController::IncomesController() { Listen<&IncomesController::Announce>(ticker.OnOneSecondTickOnlyLobby); }

// Without saved progress nothing is visited, and a hotel without an incomeTimer is passed over.
// FindTimer then gives null and TimeLeft none.
void IncomesController::ForEach(const std::function<void(const std::string&, Timer&)>& visit) const {
    if (!stateProvider.State().progress) return;
    for (auto [region, saved] : stateProvider.State().progress->regionsMap)
        for (LocationState& hotel : saved.locations)
            if (hotel.incomeTimer) visit(hotel.name, *hotel.incomeTimer);
}

IncomesController::Timer* IncomesController::FindTimer(std::string_view hotel) const {
    Timer* found = nullptr;
    ForEach([&](const std::string& name, Timer& timer) {
        if (name == hotel) found = &timer;
    });
    return found;
}

// A timer that is not active counts as run out, so its coins wait. Were the time left minus 5
// seconds, max would make it zero, and callers can therefore test for waiting coins by comparing
// with TimeSpan().
std::optional<TimeSpan> IncomesController::TimeLeft(std::string_view hotel) const {
    const Timer* timer = FindTimer(hotel);
    if (!timer || !coins->HasIncome(std::string(hotel))) return std::nullopt;
    return OffTimerDataUtils::IsActive(*timer) ? std::max(TimeSpan(), OffTimerDataUtils::GetTimeLeft(*timer, time.DateTimeNowUtc()))
                                               : TimeSpan();
}

void IncomesController::Announce() {
    const DateTime now = time.DateTimeNowUtc();
    // With a cooldown of 4 hours and a clock set back by 100 just after collecting, 104 hours
    // would be left. That is more than one round can last, so the timer starts again with 4.
    ForEach([&](const std::string& hotel, Timer& timer) {
        // A clock that was set back must not keep the player waiting until it gets there again.
        if (OffTimerDataUtils::GetTimeLeft(timer, now) > cooldown) OffTimerDataUtils::StartTimer(timer, now, cooldown);
        // Fired for hotels whose coins already wait as well, so a widget also hears of the moment
        // its countdown reaches zero.
        EventManager::Fire(Income_TimerChange{hotel, timer});
    });
}

int IncomesController::TryGetIncome(int region, int location) {
    const LocationInfoRef hotel = (*hotels)[HotelsId::CoreHotelId]->GetLocationInfo(region, location, true);
    // None differs from zero too, so this turns away both a hotel that is still earning and one
    // without a timer. Past this line FindTimer has a timer to give, which the dereference below
    // needs.
    if (!hotel || TimeLeft(hotel->Name) != TimeSpan()) return 0;
    const int income = hotel->Balance().Main.CoinsIncome;
    // Paid before the timer is started: if the wallet refuses, the timer stays as it was and the
    // coins go on waiting.
    if (!wallet.Payroll({{ItemIds::GetRegionCoinId(region), income}}, {"hotel_passive", Format("region{0}", region)})) return 0;
    OffTimerDataUtils::StartTimer(*FindTimer(hotel->Name), time.DateTimeNowUtc(), cooldown);
    StateChangedEvent::Fire();
    // Lets widgets change over at once instead of at the next tick.
    Announce();
    return income;
}

// A waiting hotel for which no location info is found is left out, so callers can use the entries
// without a null check.
std::vector<LocationInfoRef> IncomesController::WithWaitingCoins() const {
    std::vector<LocationInfoRef> found;
    ForEach([&](const std::string& name, Timer&) {
        const LocationInfoRef hotel =
            TimeLeft(name) == TimeSpan() ? (*hotels)[HotelsId::CoreHotelId]->GetLocationInfo(name, true) : nullptr;
        if (hotel) found.push_back(hotel);
    });
    return found;
}

// Sums by the coin of each region: 300 waiting in region 0 and 450 in region 1 give two entries,
// not 750 of one coin.
CashData IncomesController::Waiting() const {
    CashData sum;
    for (const LocationInfoRef& hotel : WithWaitingCoins())
        sum.Add(ItemIds::GetRegionCoinId(hotel->Main.RegionIndex), hotel->Balance().Main.CoinsIncome);
    return sum;
}

void IncomesController::CollectAll() {
    // The list is complete before the first payout, so no timer is restarted while ForEach is
    // still walking over them.
    for (const LocationInfoRef& hotel : WithWaitingCoins()) TryGetIncome(hotel->Main.RegionIndex, hotel->Main.LocationIndex);
}

std::vector<TimeSpan> IncomesController::TimesLeft() const {
    std::vector<TimeSpan> times;
    ForEach([&](const std::string& hotel, Timer&) {
        // Zero is left out, so the reminder plans nothing for coins that already wait.
        if (const std::optional<TimeSpan> left = TimeLeft(hotel); left && *left > TimeSpan()) times.push_back(*left);
    });
    return times;
}

bool IncomesController::IsNotificationOn() const { return !WithWaitingCoins().empty(); }

/// Says when a hotel has earned its coins, to who has no map that tells it.
class IncomeReminder : public Object, public IExternalNotificationScheduler {
public:
    // The map decides whether there are reminders at all, so a change of it must raise
    // OnNeedUpdate.
    IncomeReminder() { Listen<&IncomeReminder::OnMapChanged>(map.Changed); }
    void AddPushNotificationsData(std::vector<NotificationTimeData>& out) override {
        if (map.IsEnabled()) return;
        // One entry for each hotel still earning: 90 minutes left at 10:00 gives a notification
        // for 11:30.
        for (const TimeSpan left : incomes->TimesLeft()) out.push_back({"HotelIncome", Clock::UtcNow() + left});
    }

private:
    void OnMapChanged() { OnNeedUpdate(); }

    HotelMapsFeatureController& map = Inject();
    Lazy<IncomesController> incomes = Inject();
};
static const Installer incomeReminder("IncomeReminder",
                                      [](Container& c) { c.Single<IncomeReminder>().As<IExternalNotificationScheduler>(); });

}
