#pragma once
#include "core/StateController.h"
#include "engine/task/Task.h"
#include "engine/time/DateTime.h"
#include "events/calendar/DailyReward.h"

namespace velmora {

class AdsController;
class DailyRewardFacade;
class IRemoteSettingsProvider;
class IStateProvider;
class OffersController;
class Ticker;
class TimeController;
class WalletController;
template <class T> class ApplicationConfig;
namespace state::daily_bonus {
struct DailyBonusState;
}

/// Players of one platform, from a tier of payers on, and what each of the five days brings them.
struct DailyBonusUserGroup {
    std::string UserGroupId, Platform;   // no platform: desktops
    int MinPayerTier = 0;
    bool AdsEnable = false;
    std::string Reward_1, Reward_2, Reward_3, Reward_4, Reward_5;   // by their CashId

    void Describe(Fields& f) {
        f(FIELDS(UserGroupId, Platform, MinPayerTier, AdsEnable, Reward_1, Reward_2, Reward_3, Reward_4, Reward_5));
    }
    std::vector<std::string> RewardIds() const { return {Reward_1, Reward_2, Reward_3, Reward_4, Reward_5}; }
};

struct DailyBonusDataSet : ConfigDataSet {
    std::vector<DailyBonusUserGroup> usersGroups;
    std::vector<CashData> rewards;

    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(usersGroups, rewards));
    }
    void Check() const;   // refuses a day whose reward is not there
    const CashData* FindReward(std::string_view id) const;
};

/// One of the five days, as it is now.
struct DailyBonusDayModel {
    int DayIndex = 0;
    CashData Reward;   // with what an ad has added
    DailyRewardState RewardState{};
    bool IsLastDay = false;
    int DayNumber() const { return DayIndex + 1; }
};

/// A present for each day on which the player comes, where there is no calendar: the fifth one comes again and again, and who misses a day
/// begins anew. An ad doubles today's.
class DailyBonusController : public StateControllerBase {
public:
    static constexpr int DaysCount = 5;

    bool IsBonusAvailable() const;
    std::vector<DailyBonusDayModel> GetRewards() const;
    /// False when it is not due.
    bool GainReward(int dayIndex);

    bool IsAdsButtonEnable() const;   // today's may still be doubled
    Task<> ShowRewardedAdForMultiplyCurrentReward();
    CallbackList<DailyBonusDayModel> OnDayModelRewardMultiplied;

    void PostLoad() override;

private:
    state::daily_bonus::DailyBonusState& Saved() const;
    DateTime Today() const;
    DateTime NextTierAvailable() const;
    void SetNextTierAvailable(DateTime day);
    bool DailyBonusExpired() const { return NextTierAvailable() < Today(); }   // a day was missed
    void ForgetMissedDays();
    void CheckClock();
    const DailyBonusUserGroup* FindCurrentUserGroup() const;
    Task<> ReadRemoteSettings();

    ApplicationConfig<DailyBonusDataSet>& dailyBonusConfig = Inject();
    IStateProvider& state = Inject();
    IRemoteSettingsProvider& remoteSettings = Inject();
    WalletController& wallet = Inject();
    AdsController& ads = Inject();
    OffersController& offers = Inject();
    TimeController& time = Inject();
    Ticker& ticker = Inject();
    Lazy<DailyRewardFacade> calendar = Inject();
    bool isAdsButtonEnabled = false;   // until the remote setting has come
};

}
