/*
 * Declares the link through which the wallet counts and changes boosters, as one kind of counted
 * item.
 */
#pragma once
#include "engine/object/Inject.h"
#include "state/wallet/CountedItemsWalletController.h"

namespace velmora {

class BoostersController;
class WalletController;

/// The wallet's way to the player's boosters.
class BoostersWalletOperationsController : public CountedItemsWalletController<BoosterName> {
public:
    // Subscribes to the wallet, so creating the object is enough to connect it.
    BoostersWalletOperationsController();

private:
    // Narrows a record to its boosters.
    OrderedMap<BoosterName, int> Own(const CashData& record) const override { return record.Boosters(); }
    int Count(BoosterName booster) const override;
    void Change(BoosterName booster, int difference, const WalletFlowMessage& message) override;

    BoostersController& boosters = Inject();
    WalletController& wallet = Inject();
};

}
