/*
 * Registers both expeditions as live events and the classes around them as singletons.
 * ExpeditionCoreEnergy is also bound as ILiveFeature, and the stock and the two energy classes are
 * handed to AtStart as well.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "expedition/Expedition.h"
#include "expedition/ExpeditionCoreEnergy.h"
#include "expedition/ExpeditionEnergy.h"
#include "expedition/ExpeditionStock.h"
#include "expedition/scene/IslandScene.h"

namespace velmora {

static const Installer expeditionInstaller("ExpeditionModelInstaller", [](Container& c) {
    BindLiveEvent<MainExpedition>(c);
    BindLiveEvent<TemporaryExpedition>(c);
    c.Single<Expeditions>();
    c.Single<ExpeditionStock>();
    c.Single<IslandStage>();
    c.Single<ExpeditionEnergy>();
    c.Single<ExpeditionCoreEnergy>().As<ILiveFeature>();
    AtStart<ExpeditionStock, ExpeditionEnergy, ExpeditionCoreEnergy>(c);
});

}
