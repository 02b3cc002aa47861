/*
 * Builds the parameters that analytics events carry about the player. One set tells the branch,
 * level and kind of level, the other the coins, crystals, boosters and hotel. Both are read from
 * the branch being played at the moment of the call, and nothing is kept between calls.
 */
#include "state/progress/ProgressAnalytics.h"
#include "core/IStateProvider.h"
#include "messages/BoosterState.h"
#include "messages/PlayerState.h"
#include "messages/WalletState.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressBranchAnalyticsUtility.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"
#include "state/wallet/HotelActualCoinProvider.h"
#include "state/wallet/WalletCommon.h"

namespace velmora {

/// What a level's events call the boosters; the events of the wallet have other names for some.
static constexpr std::pair<const char*, BoosterName> ownedBoosters[] = {
    {"superstaff_current", BoosterName::SuperStaff},
    {"superstations_current", BoosterName::SuperStation},
    {"doubleincome_current", BoosterName::DoubleIncome},
    {"rocket_current", BoosterName::Rocket},
    {"djinn_current", BoosterName::DjinnTonic},
    {"guestdoubleicome_current", BoosterName::GuestDoubleIncome},
    {"guestgoldenorder_current", BoosterName::GuestGoldenOrder},
    {"guestjokersuite_current", BoosterName::GuestJokerSuite},
};

EventParameters ProgressAnalytics::ProgressParameters() {
    ProgressStrategy& current = progress.CurrentProgress();
    LevelId level = current.CurrentLevelId();
    // The super hard check comes first, so a super hard level within a cycled chapter is reported
    // as "super_hard" and not as "cyclic".
    return {{"branch", GetProgressBranchIndex(current.Id())},
            {"level", ComposeLevelParameter(level, current.Id())},
            {"level_type", superHard->IsOnSuperHardLevel() ? "super_hard" : current.IsCycledLevel(level) ? "cyclic" : "main"}};
}

EventParameters ProgressAnalytics::PurseParameters() {
    ProgressStrategy& current = progress.CurrentProgress();
    const LevelId level = current.CurrentLevelId();
    const LocationInfoRef hotel = locations->LocationInfosProvider().GetLocationInfo(level, true);
    // Coins are kept by branch and region. They are looked up only for a hotel that was found;
    // otherwise gold_current is 0 and the hotel's name is empty.
    HotelActualCoinStrategy* gold = hotel ? (*coins)[current.Id()] : nullptr;
    auto& wallet = stateProvider.State().wallet.OrNew();

    EventParameters purse{{"gold_current", gold ? gold->GetRegionCoins(level.region, false).amount : 0},
                          {"crystals_current", WalletCommon::GetCurrentCrystals(stateProvider.State())}};
    for (const auto& [name, booster] : ownedBoosters) {
        // A booster with no entry in the wallet is still reported, with 0, so the set of
        // parameters is the same for every player.
        const auto* owned = wallet.boosters.Find(int(booster));
        purse[name] = owned ? owned->count : 0;
    }
    purse["hotel"] = hotel ? hotel->Name : "";
    return purse;
}

}
