#pragma once
#include "core/SceneSingleton.h"
#include "meta/lessons/PlayWindowExternalTutorial.h"
#include "ui/external/ExternalWidgets.h"

namespace velmora {

class ExpeditionCoreEnergy;
class Expeditions;
class ProgressControllerFacade;
class SuperHardLevelController;
class Text;
class TooltipSummoner;
class WindowManager;

/// The island's energy in the windows around a level: what it brings, has brought, or would have. Before a level its tooltip tells what
/// later attempts bring.
class ExpeditionCoreEnergyWidget : public ExternalWidgetView {
public:
    void Describe(Fields& f) override;
    void ShowTooltip();
    Task<> PlayShowAnim() override;

protected:
    void OnEnable() override;

private:
    bool isNext = false;   // of the level that comes
    std::string format = "+{0}";
    Ref<Text> counter;
    Ref<Node> hardLevelRoot;
    Ref<TooltipSummoner> tooltip;
    ExpeditionCoreEnergy& energy = Inject();
    ProgressControllerFacade& progress = Inject();
    SuperHardLevelController& superHard = Inject();
};

/// Rez tells once on each island that levels bring energy.
class ExpeditionCoreEnergyPlayWindowTutorial : public PlayWindowExternalTutorialBase {
public:
    bool CheckCanBeShowed() override;
    Task<> Play() override;

private:
    ExpeditionCoreEnergy& energy = Inject();
    Expeditions& expeditions = Inject();
    WindowManager& windows = Inject();
    SceneSingleton<ExpeditionCoreEnergyWidget> widget;
};

}
