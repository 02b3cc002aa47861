#pragma once
#include "state/progress/HotelsId.h"
#include "state/progress/IProgressControllerFacade.h"
#include "state/progress/ProgressStrategy.h"
#include <list>

namespace velmora {

class IConfigProvider;
class Preferences;

class ProgressControllerFacade : public Object, public IProgressControllerFacade {
public:
    ProgressControllerFacade();

    bool IsReady() override { return isInit && current->CurrentLocation(); }
    IProgressStrategy& CurrentProgress() override { return *current; }
    IProgressStrategy* operator[](std::string_view branch) override;
    bool IsLevelReached(LevelId level, std::string_view branch) override;

    void SwitchProgressStrategy(std::string_view branch) override;
    void StrategyStateChanged(std::string_view branch, bool unlock) override;
    std::vector<std::string> GetAllUnlockStrategiesId() override;

private:
    void Init();
    void PostLoad();
    void Resume();
    void Activate(IProgressStrategy& strategy);

    std::list<ProgressStrategy> strategies;
    IProgressStrategy* current = nullptr;
    bool isInit = false, isResumed = false;
    Lazy<Preferences> preferences = Inject();
    Lazy<IConfigProvider> configs = Inject();
};

}
