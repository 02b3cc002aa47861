/*
 * Sets up the combo and connects it with the level. One listener turns quickly served orders into
 * points, and another pays the earned rewards into the wallet when the level is won. Between them
 * stands ComboLevelController, which collects rewards as the meter climbs.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "engine/object/Container.h"
#include "level/combo/ComboHotelController.h"
#include "level/combo/ComboLevelController.h"
#include "level/combo/ComboMeter.h"
#include "level/orders/IOrder.h"
#include "state/wallet/WalletController.h"

namespace velmora {

namespace {

/// An order that is served while its clock is green raises the meter.
class ComboPointsFromGuestsGiver : public Object {
public:
    ComboPointsFromGuestsGiver() { Listen<&ComboPointsFromGuestsGiver::OnOrderFinished>(); }

private:
    void OnOrderFinished(const Order_Finished& e) {
        const ComboMainData rates = comboHotelController.CurrentComboMainData();
        // The event may come without an order. The speed is read when the order finishes, so one
        // that has slowed down before then gives nothing.
        if (rates.enabled && e.Order && e.Order->Speed() == Order_Speed::FAST) comboMeter.Milestones.AddPoints(rates.pointsPerGreenOrder);
    }

    ComboMeter& comboMeter = Inject();
    ComboHotelController& comboHotelController = Inject();
};

/// A won level pays what its meter has earned.
class ComboLevelRewardApplier : public Object {
public:
    ComboLevelRewardApplier() { Listen<&ComboLevelRewardApplier::OnLevelEnd>(); }

private:
    void OnLevelEnd(const Level_End& e) {
        // A lost level pays nothing, though its rewards stay listed until the next level is
        // prepared.
        if (!e.Win || !comboHotelController.ComboEnabled()) return;
        for (const CashData& reward : std::vector(comboLevelController.EarnedRewardsInLevel()))
            walletController.Payroll(reward, {"win", "combo"}, {"Core"});
    }

    ComboLevelController& comboLevelController = Inject();
    WalletController& walletController = Inject();
    ComboHotelController& comboHotelController = Inject();
};

}

/// They hear of the same events, the decay before the level's rewards.
static const Installer comboInstaller("ComboInstaller", [](Container& c) {
    c.Single<ComboHotelController>();
    c.Single<ComboMeter>();
    c.Single<ComboMeterDecay>();
    c.Single<ComboLevelController>();
    c.Single<ComboPointsFromGuestsGiver>();
    c.Single<ComboLevelRewardApplier>();
    // The two left out, ComboHotelController and ComboMeter, listen to no events themselves; the
    // others reach them by injection.
    AtStart<ComboMeterDecay, ComboLevelController, ComboPointsFromGuestsGiver, ComboLevelRewardApplier>(c);
});
}
