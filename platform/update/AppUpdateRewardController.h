#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "state/configs/ApplicationConfig.h"
#include "state/wallet/CashData.h"

namespace velmora {

class IStateProvider;
class ProgressControllerFacade;
class RegionAndHotelProgressInfo;
class WalletController;
struct BuildConfigsSettings;

/// The present for a step to a new version. Its CashId says for which: "Major", "Minor" or "Build".
struct AppUpdateRewardData {
    CashData cashData;
    std::string textLocalizationKey;   // empty: the usual words
    void Describe(Fields& f) { f(FIELDS(cashData, textLocalizationKey)); }
};

struct AppUpdateDataSet : ConfigDataSet {
    std::vector<AppUpdateRewardData> updateRewards;
    void Describe(Fields& f);
    const AppUpdateRewardData* GetUpdateReward(std::string_view key) const;
    void MergeWithOverriding(const ConfigDataSet& other) override;
};

/// Who has taken a new version finds a present in the lobby, once. The save keeps the version that was settled last.
class AppUpdateRewardController : public Object {
public:
    AppUpdateRewardController();

    /// Null when none is due, or the player is not in the hotel where his story goes on.
    const AppUpdateRewardData* GetAvailableReward();
    void ApplyCompensation();

private:
    void SettleNewcomer();
    std::string& LastCompensation();

    ApplicationConfig<AppUpdateDataSet>& config = Inject();
    BuildConfigsSettings& build = Inject();
    ProgressControllerFacade& progress = Inject();
    IStateProvider& state = Inject();
    RegionAndHotelProgressInfo& hotels = Inject();
    WalletController& wallet = Inject();
};

}
