#pragma once
#include "engine/object/Callbacks.h"
#include "state/progress/IProgressStrategy.h"

namespace velmora {

/// How far the player is in each hotel branch: "Core", "Bonus", "Alternative", "Renovation". One of them is being played.
class IProgressControllerFacade {
public:
    virtual ~IProgressControllerFacade() = default;

    /// From OnProgressInit on.
    virtual bool IsReady() = 0;
    virtual IProgressStrategy& CurrentProgress() = 0;
    /// Null and an error in the log for a branch that does not exist.
    virtual IProgressStrategy* operator[](std::string_view branch) = 0;
    /// False in a branch that does not exist.
    virtual bool IsLevelReached(LevelId level, std::string_view branch) = 0;

    virtual void SwitchProgressStrategy(std::string_view branch) = 0;
    CallbackList<> StartSwitchProgressStrategy;
    CallbackList<std::string> OnSwitchProgressStrategy;

    virtual void StrategyStateChanged(std::string_view branch, bool unlock) = 0;
    virtual std::vector<std::string> GetAllUnlockStrategiesId() = 0;

    static bool IsCoreBranch(std::string_view branch) { return branch == "Core"; }
    bool TargetBranchIsCore() { return IsCoreBranch(CurrentProgress().Id()); }
};

}
