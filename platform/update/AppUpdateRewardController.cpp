/*
 * Pays a reward once for a step to a higher version. When the save is loaded, SettleNewcomer fills
 * or corrects lastCompensation; GetAvailableReward compares it with the running build and picks
 * the reward. The OwedRewards entry at the end describes the window and calls ApplyCompensation,
 * which pays and moves lastCompensation up.
 */
#include "platform/update/AppUpdateRewardController.h"
#include "core/BuildConfigsSettings.h"
#include "core/IStateProvider.h"
#include "core/events/StateEvents.h"
#include "core/utils/EnumerableExtensions.h"
#include "messages/CompensationState.h"
#include "messages/PlayerState.h"
#include "meta/rewards/OwedRewards.h"
#include "platform/update/AppVersion.h"
#include "state/configs/MergeUtils.h"
#include "state/configs/SettingsEntry.h"
#include "state/progress/RegionAndHotelProgressInfo.h"
#include "state/wallet/WalletController.h"

namespace velmora {

static const SettingsEntry<AppUpdateDataSet> settings("AppUpdateSettings");

static const std::string& KeyOf(const AppUpdateRewardData& reward) { return reward.cashData.CashId; }

void AppUpdateDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(updateRewards));
}

const AppUpdateRewardData* AppUpdateDataSet::GetUpdateReward(std::string_view key) const { return FindBy(updateRewards, key, KeyOf); }

void AppUpdateDataSet::MergeWithOverriding(const ConfigDataSet& other) {
    if (auto* same = MergeUtils::CheckConfigType<AppUpdateDataSet>(other))
        MergeUtils::MergeWithOverriding(updateRewards, same->updateRewards, KeyOf);
}

AppUpdateRewardController::AppUpdateRewardController() { Listen<State_Loaded, &AppUpdateRewardController::SettleNewcomer>(); }

// Hands out a reference into the state, so writing through it changes the save; StateChangedEvent
// must follow.
std::string& AppUpdateRewardController::LastCompensation() { return state.State().compensation.OrNew().lastCompensation; }

/// Nobody gets a present for the version with which he begins. Who played before versions were noted comes from the first one.
void AppUpdateRewardController::SettleNewcomer() {
    std::string& settled = LastCompensation();
    const std::string before = settled;
    // Until the first level is reached the noted version follows the running build at each load,
    // so updates made before that earn nothing.
    if (!progress.IsLevelReached({0, 0, 1}, "Core")) settled = build.applicationVersion;
    else if (settled.empty()) settled = "1.0.0";
    else if (!AppVersion::Parse(settled)) settled = build.applicationVersion;
    if (settled != before) StateChangedEvent::Fire();
}

const AppUpdateRewardData* AppUpdateRewardController::GetAvailableReward() {
    const std::optional<AppVersion> last = AppVersion::Parse(LastCompensation()), current = AppVersion::Parse(build.applicationVersion);
    // An equal or older build earns nothing, so going back to an earlier version and up again does
    // not pay anew.
    if (!last || !current || *last >= *current || !hotels.CurrentHotelIsActualCoreHotel()) return nullptr;
    static constexpr std::string_view keys[] = {"Major", "Minor", "Build"};
    // Since current is higher, the first greater part is also the first that differs: 1.3.9 to
    // 1.4.0 gives "Minor". A change in the fourth part alone gives null.
    for (std::size_t part = 0; part < std::size(keys); ++part)
        if (current->parts[part] > last->parts[part]) return config.DataSet().GetUpdateReward(keys[part]);
    return nullptr;
}

void AppUpdateRewardController::ApplyCompensation() {
    const AppUpdateRewardData* reward = GetAvailableReward();
    // The version is noted only after Payroll succeeds; otherwise the reward stays due.
    if (!reward || !wallet.Payroll(reward->cashData, {"compensation", std::to_string(state.State().stateVersion)})) return;
    LastCompensation() = build.applicationVersion;
    StateChangedEvent::Fire();
}

static const OwedRewards owed("AppUpdate", []() -> std::optional<OwedReward> {
    // Injected when the function runs, not when the static entry is built.
    AppUpdateRewardController& updates = Inject();
    const AppUpdateRewardData* reward = updates.GetAvailableReward();
    if (!reward) return {};
    const std::string& words = reward->textLocalizationKey;
    return OwedReward{BonusesWindowModel{.Items = reward->cashData,
                                         .Title = "Bonuses/BonusesWindow/UpdateRewardTitle",
                                         .Body = words.empty() ? "Windows/ForceUpdate/Cash" : words},
                      [&updates] { updates.ApplyCompensation(); }};
});

}
