#pragma once
#include "engine/object/Callbacks.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressStrategy.h"
#include <list>

namespace velmora {

class IConfigProvider;
class Preferences;

/// How far the player is in each hotel branch. One of them is being played.
class ProgressControllerFacade : public Object {
public:
    ProgressControllerFacade();

    /// From OnProgressInit on.
    bool IsReady() { return isInit && current->CurrentLocation(); }
    ProgressStrategy& CurrentProgress() { return *current; }
    /// Null and an error in the log for a branch that does not exist.
    ProgressStrategy* operator[](std::string_view branch);
    /// False in a branch that does not exist.
    bool IsLevelReached(LevelId level, std::string_view branch);

    void SwitchProgressStrategy(std::string_view branch);
    CallbackList<> StartSwitchProgressStrategy;
    CallbackList<std::string> OnSwitchProgressStrategy;

    void StrategyStateChanged(std::string_view branch, bool unlock);
    std::vector<std::string> GetAllUnlockStrategiesId();   // without those of events

    static bool IsCoreBranch(std::string_view branch) { return branch == HotelsId::CoreHotelId; }
    bool TargetBranchIsCore() { return IsCoreBranch(CurrentProgress().Id()); }

private:
    void Init();
    void PostLoad();
    void Resume();
    void Activate(ProgressStrategy& strategy);

    std::list<ProgressStrategy> strategies;
    ProgressStrategy* current = nullptr;
    bool isInit = false, isResumed = false;
    Lazy<Preferences> preferences = Inject();
    Lazy<IConfigProvider> configs = Inject();
};

}
