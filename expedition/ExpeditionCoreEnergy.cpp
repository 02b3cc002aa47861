/*
 * Pays expedition energy for won levels while an expedition runs that the player has already
 * visited. OnLevelStarted saves the amount for the level, and OnLevelEnded pays LevelAmount after
 * a win and tells its listeners. A visit counts from the moment the island's scene loads, when
 * OnSceneLoaded sets the flag that IsActive asks for.
 */
#include "expedition/ExpeditionCoreEnergy.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "engine/Log.h"
#include "engine/object/Scenes.h"
#include "expedition/Expedition.h"
#include "state/configs/ApplicationConfig.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

static const ExpeditionCoreEnergyDataSet& CoreEnergyAmounts() {
    ApplicationConfig<ExpeditionCoreEnergyDataSet>& config = Inject();
    return config.DataSet();
}

ExpeditionCoreEnergy::ExpeditionCoreEnergy() : amounts(CoreEnergyAmounts()) {
    remote.Ask();
    Listen<&ExpeditionCoreEnergy::OnLevelStarted>();
    Listen<&ExpeditionCoreEnergy::OnLevelEnded>(played.OnEnd);
    Listen<&ExpeditionCoreEnergy::OnSceneLoaded>(scenes.OnLoaded);
    Listen<&ExpeditionCoreEnergy::SetShown>(expeditions.main.OnEventStarted);
}

bool ExpeditionCoreEnergy::IsActive() const {
    const auto wasSeen = [](const Expedition& expedition) { return expedition.Data() && expedition.HasTakenPart(); };
    // Any state other than On counts as off, so nothing is paid before the remote switch has been
    // answered.
    return remote.State() == SwitchState::On && (wasSeen(expeditions.main) || wasSeen(expeditions.temporary));
}

/// A hotel whose row says nothing at all has the usual amounts.
int ExpeditionCoreEnergy::AmountFor(const LevelInfo& level) const {
    const auto find = [this](std::string_view name) {
        return std::ranges::find_if(amounts.coreEnergyDataList, [&](const ExpeditionCoreEnergyData& row) {
            return row.locationName == name && (row.energyNormalLevel || row.energyHardLevelFirstTry || row.energyHardLevelNextTry);
        });
    };
    ProgressStrategy& here = progress.CurrentProgress();
    const LocationInfoRef hotel = here.CurrentLocation();
    auto row = find(hotel ? std::string_view(hotel->Name) : "");
    // The default row must pass the same test, so one with only zeros is treated as missing and
    // gives 0 with an error in the log.
    if (row == amounts.coreEnergyDataList.end()) row = find("Default");
    if (row == amounts.coreEnergyDataList.end()) return Log::Error("Nobody says what energy a level brings"), 0;
    // Earlier failures matter only on hard levels; a normal level has one amount for each try.
    const int amount = !level.IsHard          ? row->energyNormalLevel
                       : here.FailCount() > 0 ? row->energyHardLevelNextTry
                                              : row->energyHardLevelFirstTry;
    // The multiplier for super hard levels comes before the floor, so a negative configured amount
    // ends as 0 either way.
    return std::max(0, superHard.IsSuperHardLevelInfo(&level) ? SuperHardLevelController::MultiplyLevelReward(amount) : amount);
}

int ExpeditionCoreEnergy::NextLevelAmount() const {
    // The level is looked up only if energy could be paid for it; otherwise the amount is 0.
    const LevelInfo* next = IsActive() && played.IsNextIn(Hotels::NewestOfItsLine) ? superHard.FindCurrentLevelInfo() : nullptr;
    return next ? AmountFor(*next) : 0;
}

void ExpeditionCoreEnergy::OnLevelStarted(const Level_Started& level) {
    const bool counts = level.LevelInfo && IsActive() && played.IsIn(Hotels::NewestOfItsLine);
    saved.Data().wasLastLevelHard = counts && level.LevelInfo->IsHard;
    // A level that doesn't count saves 0, which overwrites the amount of the level before it.
    saved.Set(&ExpeditionPersistentData::lastLevelEnergyAmount, counts ? AmountFor(*level.LevelInfo) : 0);
}

void ExpeditionCoreEnergy::OnLevelEnded(bool isWon) {
    const int amount = LevelAmount();
    // Activity is asked again here, because the expedition may have ended while the level was
    // played.
    if (!isWon || amount < 1 || !IsActive()) return;
    wallet.Payroll({{ItemIds::ExpeditionEnergy, amount}}, {"lvl_complete", "level"});
    // Kept as a running sum beside the wallet: wins of 10 and 15 make 25.
    saved.Set(&ExpeditionPersistentData::addEnergyAmount, saved.Data().addEnergyAmount + amount);
    OnPutEnergy(amount);
}

void ExpeditionCoreEnergy::OnSceneLoaded(const std::string& scene) {
    // Both expeditions are checked, and one without a running event is passed over before its skin
    // is compared.
    for (Expedition* expedition : {static_cast<Expedition*>(&expeditions.main), static_cast<Expedition*>(&expeditions.temporary)})
        if (expedition->Data() && expedition->SkinId() == scene) expedition->SetFlag(Expedition::SceneViewedFlag);
}

}
