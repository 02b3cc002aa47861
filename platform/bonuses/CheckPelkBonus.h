#pragma once
#include "engine/object/Inject.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

class BonusesController;
class BundleSceneManager;
class ChestItemsController;
class GivingOutAwardsController;
class ProgressControllerFacade;

/// Shows the gifts that wait, those of one window at a time.
class CheckPelkBonus : public LobbyStep {
public:
    bool IsWanted() const override;
    Task<> Show() override;

protected:
    explicit CheckPelkBonus(bool deferred) : deferred(deferred) {}

private:
    const bool deferred;
    Lazy<BonusesController> bonuses = Inject();
    BundleSceneManager& hotels = Inject();
    ChestItemsController& chests = Inject();
    GivingOutAwardsController& awards = Inject();
    ProgressControllerFacade& progress = Inject();
};

/// The player takes them.
class CheckDirectPelkBonus : public CheckPelkBonus {
public:
    CheckDirectPelkBonus() : CheckPelkBonus(false) {}
};

/// They are announced, and open later.
class CheckDeferredPelkBonus : public CheckPelkBonus {
public:
    CheckDeferredPelkBonus() : CheckPelkBonus(true) {}
};

}
