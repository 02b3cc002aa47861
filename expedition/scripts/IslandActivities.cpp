#include "core/ILiveFeature.h"
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "expedition/Expedition.h"
#include "expedition/Island.h"
#include "expedition/logbook/ExpeditionBattlePassController.h"
#include "expedition/scene/IslandScene.h"
#include "expedition/scripts/ExpeditionTutorialController.h"
#include "expedition/windows/ExpeditionCompendiumWindow.h"
#include "ui/activities/IActivitiesDisplayPlaceProvider.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

namespace {

/// Each expedition may have a list of its own.
struct ExpeditionActivitiesDisplayPlaceProvider : IActivitiesDisplayPlaceProvider {
    bool IsSupportMenu(MainMenuType menu) const override { return menu == MainMenuType::Expedition; }
    std::string GetDisplayPlace() const override { return expeditions->InPlay().EventId(); }
    Lazy<Expeditions> expeditions = Inject();
};

/// Where there is no logbook, the list of tasks opens when it has a present to give. Once a visit: the player may have closed it.
struct ExpeditionCompendiumRewardingActivityGenerator : LobbyStep {
    bool IsWanted() const override {
        const Ref<Island> island = expeditions.InPlay().TheIsland();
        return !wasShown && island && stage.Scene() && !logbook->IsActive() && !island->presents.AvailableRewards().IsEmpty();
    }
    Task<> Show() override {
        wasShown = true;
        return windows.ShowWindowCoroutine<ExpeditionCompendiumWindow>("expedition");
    }
    void OnEnter() override { wasShown = false; }

    bool wasShown = false;
    Expeditions& expeditions = Inject();
    IslandStage& stage = Inject();
    Lazy<ExpeditionBattlePassController> logbook = Inject();
};
/// How one gets to an island, as soon as the player has heard of it.
struct ShowExpeditionLobbyTutorial : LobbyStep {
    bool IsWanted() const override { return expeditions.main.IsActive() && expeditions.main.IsFeatureAnnounced() && lesson && lesson->IsWanted(); }
    Task<> Show() override { return lesson->Play(); }
    Expeditions& expeditions = Inject();
    SceneSingleton<ExpeditionMainLobbyTutorial> lesson;
};
const LobbySteps<ExpeditionCompendiumRewardingActivityGenerator, ShowExpeditionLobbyTutorial> islandSteps;

/// Its goods are shown only while there is one.
struct LogbookFeature : ILiveFeature {
    std::string_view FeatureName() const override { return "ExpeditionBattlePass"; }
    bool IsFeatureActive() const override { return logbook->IsActive(); }
    Lazy<ExpeditionBattlePassController> logbook = Inject();
};

const Installer islandPlaceInstaller("ExpeditionActivitiesInstaller", [](Container& c) {
    c.Single<ExpeditionActivitiesDisplayPlaceProvider>().As<IActivitiesDisplayPlaceProvider>();
    c.Single<LogbookFeature>().As<ILiveFeature>();
});

}

}
