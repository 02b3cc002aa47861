#pragma once
#include "engine/object/Owned.h"
#include "events/holidays/HolidaysDataSet.h"
#include "level/orders/SpecialOrderAssigner.h"
#include "meta/schedule/LiveEvent.h"
#include "state/configs/ApplicationConfig.h"

namespace velmora {

class AnalyticsController;
class LevelInPlay;
class OneItemWallet;
class WalletController;
struct Level_Started;
namespace state::holidays {
struct HolidayState;
}
using state::holidays::HolidayState;

/// Easter, Halloween and the winter holidays. While one runs, some orders bring a toy, which the player keeps when he wins the level. With
/// those he decorates the holiday's hall, and buys in its market. An ended one still owes what was reached, and something for the toys
/// that are left.
class HolidaysManager : public LiveEvent, public ISpecialOrders {
public:
    HolidaysManager();

    const Holiday* CurrentHoliday() const;   // none between two
    HolidayState* CurrentHolidayState() const;
    HolidayState* FindState(const std::string& eventId) const;
    bool IsStartWindowShown() const { return CurrentHoliday() && IsOpen(); }
    const Holiday* HolidayOf(const HolidayState& state) const;

    // In a level
    int LeftFor(const IOrder& order) const override;
    void Mark(IOrder& order) override;
    void AddCurrentLevelReward(const std::string& currency);
    OrderedMap<std::string, int> EarnedHolidayCurrencyOnLevel;

    // The hall
    static bool IsUpgradePurchased(const HolidayRoomUpgrade& upgrade, const HolidayState& state);
    static bool IsUpgradeUnlocked(const HolidayRoomUpgrade& upgrade, const HolidayState& state);
    static int CalculateUpgradePoints(const Holiday& holiday, const HolidayState& state);
    bool CanAfford(const HolidayRoomUpgrade& upgrade) const;
    /// Something there can be done at once.
    bool HasAffordableUpgrade() const;
    /// Pays it. False when the player can't, or has it.
    bool SetUpgradePurchased(const HolidayRoomUpgrade& upgrade, const std::string& variantId);
    /// The market opens when the hall is finished, or in the last two days.
    bool IsMarketOpen() const;

    /// The first present that was reached and not taken, of any holiday. Its points; 0: none.
    int FindPresent(const HolidayState& state) const;
    const CashData* PresentFor(const HolidayState& state, int upgradePoints) const;
    void TakeUpgradeRoomReward(const std::string& eventId, int upgradePoints);

    // Those that are over
    std::vector<HolidayState*> GetUsersPastHolidays() const;
    /// One that still owes something for the toys that are left.
    HolidayState* FindConsolation() const;
    const CashData* ConsolationOf(const HolidayState& state) const;
    bool TakeConsolation(HolidayState& state);

    /// So many of a toy, in the holiday that counts now: the one that runs, else the last one.
    int ToysLeft(const std::string& currency) const;

private:
    class Purse;

    HolidayState* PayingState() const;
    void FillState();
    void TellChange();
    void OnStart();
    void OnLevelStarted(const Level_Started& level);
    void OnLevelEnd(bool isWon);

    EventSchedulerProfile SavedScheduler(state::PlayerState& state) const override;
    bool IsAnnounced(const std::string& eventId) const override;
    void SetAnnounced(const std::string& eventId) override;
    void Refreshed() override { FillState(); }
    void TimeOver() override;
    void ForgetEvents() override;

    const HolidaysDataSet& data;
    std::vector<Owned<OneItemWallet>> purses;
    int HolidaysOfferLeft = 0;    // orders that may still bring a toy
    std::string levelHolidayId;   // of the level that is played
    AnalyticsController& analytics = Inject();
    LevelInPlay& played = Inject();
    WalletController& wallet = Inject();
};

}
