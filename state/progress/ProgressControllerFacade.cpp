/*
 * Holds a ProgressStrategy for each hotel branch and decides which one is being played. The first
 * branch is activated when the state and the configs are ready, and OnProgressInit follows. The
 * first load after that returns the player to the special branch remembered in the preferences.
 * Other branches are initialized when operator[] first hands them out, and each switch goes
 * through Activate.
 */
#include "state/progress/ProgressControllerFacade.h"
#include "core/events/ProgressEvents.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "engine/file/Preferences.h"
#include "state/configs/IConfigProvider.h"
#include "state/progress/HotelBranch.h"

namespace velmora {

static constexpr const char* branchKey = "LastProgressBranch";

ProgressControllerFacade::ProgressControllerFacade() {
    // The strategies live in a list, whose elements keep their address, so current and the
    // pointers from operator[] stay valid.
    for (const HotelBranch& branch : HotelBranches()) strategies.emplace_back(branch);
    current = &strategies.front();
    Listen<State_Init, &ProgressControllerFacade::Init>();
    Listen<State_Loaded, &ProgressControllerFacade::PostLoad>();
}

ProgressStrategy* ProgressControllerFacade::operator[](std::string_view branch) {
    for (ProgressStrategy& strategy : strategies) {
        if (strategy.Id() != branch) continue;
        // Before the facade is ready the strategy is returned as it is. Afterwards its first
        // lookup prepares it, which can add hotels to the save and fire events.
        if (IsReady() && !strategy.IsInitialized()) {
            strategy.Init();
            strategy.PostLoad();
        }
        return &strategy;
    }
    Log::Error("Strategy with id '{0}' not found.", branch);
    return nullptr;
}

bool ProgressControllerFacade::IsLevelReached(LevelId level, std::string_view branch) {
    ProgressStrategy* strategy = (*this)[branch];
    return strategy && strategy->IsLevelReached(level);
}

void ProgressControllerFacade::SwitchProgressStrategy(std::string_view branch) {
    ProgressStrategy* strategy = (*this)[branch];
    if (strategy && !strategy->IsLocked() && strategy->CurrentLocation() && strategy != current) Activate(*strategy);
}

void ProgressControllerFacade::Activate(ProgressStrategy& strategy) {
    std::string branch(strategy.Id());
    Log::Info("[ProgressControllerFacade]Init: {0}", branch);
    StartSwitchProgressStrategy();
    // Listeners of StartSwitchProgressStrategy still see the old branch, those of
    // OnSwitchProgressStrategy the new one with its hotel set.
    current = &strategy;
    strategy.Init();
    // The start in the first branch comes before Resume and must not overwrite the remembered
    // branch, which Resume has yet to read.
    if (isResumed && !strategy.Branch().isOfEvent) preferences->SetText(branchKey, branch);   // an event may be over by the next start
    OnSwitchProgressStrategy(branch);
    EventManager::Fire(OnProgressBranchSwitch{branch});
}

void ProgressControllerFacade::StrategyStateChanged(std::string_view branch, bool unlock) {
    if (IsCoreBranch(branch)) Log::Error("Can't block main progress");
    else if (ProgressStrategy* strategy = (*this)[branch]) strategy->SetUnlockState(unlock);
}

std::vector<std::string> ProgressControllerFacade::GetAllUnlockStrategiesId() {
    std::vector<std::string> ids;
    for (const ProgressStrategy& strategy : strategies)
        if (!strategy.IsLocked() && !strategy.Branch().isOfEvent) ids.emplace_back(strategy.Id());
    return ids;
}

/// Once, when the state has loaded and the hotels are known.
void ProgressControllerFacade::Init() {
    if (isInit || !configs->AllConfigsReady()) return;
    Activate(*current);
    // Set only after Activate, so whoever is called during the first activation still finds the
    // facade not ready.
    isInit = true;
    EventManager::Fire(OnProgressInit{});
}

/// Another save may have hotels in any branch.
void ProgressControllerFacade::PostLoad() {
    // Makes up for a State_Init that came before the configs were ready. If it was done already,
    // this does nothing.
    Init();
    if (!isInit) return;
    for (ProgressStrategy& strategy : strategies)
        if (strategy.IsInitialized()) strategy.PostLoad();
    // Only the first load resumes a branch; a later one leaves the player in the current branch.
    // The flag is set before Resume runs, so the switch made there is remembered.
    if (!std::exchange(isResumed, true)) Resume();
}

/// In the special hotel in which the game was left. Another save may not have it.
void ProgressControllerFacade::Resume() {
    const std::string branch = preferences->GetText(branchKey);
    if (!branch.empty()) SwitchProgressStrategy(branch);
}

}
