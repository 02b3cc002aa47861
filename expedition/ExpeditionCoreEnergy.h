#pragma once
#include "core/ILiveFeature.h"
#include "core/settings/RemoteSwitch.h"
#include "expedition/ExpeditionPersistentData.h"
#include "meta/levels/LevelInPlay.h"

namespace velmora {

class Expedition;
class Expeditions;
class Scenes;
class WalletController;
struct ExpeditionCoreEnergyDataSet;
struct Level_Started;
struct LevelInfo;

/// Won levels of the newest hotel bring energy for the expedition, from the player's first visit to the island on.
class ExpeditionCoreEnergy : public Object, public ILiveFeature {
public:
    ExpeditionCoreEnergy();

    bool IsActive() const;
    std::string_view FeatureName() const override { return "ExpeditionCoreEnergy"; }
    bool IsFeatureActive() const override { return IsActive(); }
    int NextLevelAmount() const;   // what the next level here would bring; 0: nothing
    /// What the level that is played will bring, or has brought: for whoever may lose it. 0: nothing.
    int LevelAmount() const { return saved.Data().lastLevelEnergyAmount; }
    /// What it has brought, after a won one.
    int LastEarned() const { return IsActive() ? LevelAmount() : 0; }
    bool WasLastHard() const { return saved.Data().wasLastLevelHard; }
    CallbackList<int> OnPutEnergy;

    /// What levels have brought since the lobby last showed it.
    int NewAmount() const { return saved.Data().addEnergyAmount; }
    void SetShown() { saved.Set(&ExpeditionPersistentData::addEnergyAmount, 0); }

private:
    int AmountFor(const LevelInfo& level) const;
    void OnLevelStarted(const Level_Started& level);
    void OnLevelEnded(bool isWon);
    void OnSceneLoaded(const std::string& scene);

    LevelInPlay& played = Inject();
    Expeditions& expeditions = Inject();
    ProgressControllerFacade& progress = Inject();
    SuperHardLevelController& superHard = Inject();
    WalletController& wallet = Inject();
    Scenes& scenes = Inject();
    const ExpeditionCoreEnergyDataSet& amounts;
    RemoteSwitch remote{"ExpeditionCoreEnergy", SwitchState::On};
    mutable ExpeditionPersistentDataProvider saved;
};

}
