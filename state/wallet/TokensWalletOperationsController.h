/*
 * Declares the wallet controller for tokens, built on the base for counted items and keyed by
 * booster. The private overrides are the base's access to the token counts, while Payroll adds the
 * change into boosters.
 */
#pragma once
#include "engine/object/Inject.h"
#include "state/wallet/CountedItemsWalletController.h"

namespace velmora {

class BoostersController;
class TokensController;
class WalletController;

/// The wallet's way to the player's tokens. Enough of them become a booster at once.
class TokensWalletOperationsController : public CountedItemsWalletController<BoosterName> {
public:
    TokensWalletOperationsController();
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) override;

private:
    OrderedMap<BoosterName, int> Own(const CashData& record) const override;
    int Count(BoosterName booster) const override;
    void Change(BoosterName booster, int difference, const WalletFlowMessage& message) override;

    TokensController& tokens = Inject();
    BoostersController& boosters = Inject();
    // Used just for subscribing in the constructor, whose body runs after the members are
    // injected.
    WalletController& wallet = Inject();
};

}
