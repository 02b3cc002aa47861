#pragma once
#include "core/StateController.h"
#include "level/secondchance/SecondChanceDataSet.h"

namespace velmora {

class BoostersController;
class EarlyLevelCompletionFacade;
class ILevelObjective;
class IStateProvider;
class LocksController;
class ObjectivesController;
class WalletController;
struct Level_Started;
template <class T> class ApplicationConfig;

/// When a level is about to be lost, the player may buy help and go on: more time or guests, a booster, a pardon.
class SecondChanceController : public StateControllerBase {
public:
    void Init() override;

    /// What ends the level now.
    const ILevelObjective* StoppingObjective() const;
    /// What would be done. Empty when nothing can be bought.
    std::vector<SheetOfferActionData> CurrentAvailableOffer() const;
    bool IsSecondChanceAvailable() const { return !CurrentAvailableOffer().empty(); }

    /// A coupon, for who has one; else crystals, more with each one bought in this level.
    CashData Price() const;
    bool CanAffordSecondChanceCoupon() const;
    bool CanPurchase() const;
    /// False when nothing was bought.
    bool UseSecondChance();

    int UsedChancesCount() const { return usedChancesCount; }   // in this level

private:
    void ResetLevel(const Level_Started& level);
    bool AreGuestsMissing() const;
    bool IsAvailable(const SheetOfferActionData& action) const;
    void Execute(const SheetOfferActionData& action);

    bool isGrandPrix = false;   // a level of a race has offers and prices of its own
    int usedChancesCount = 0;
    int offerIteration = 0;   // coupons in a row count once
    bool couponUsedLastTime = false;

    ApplicationConfig<SecondChanceDataSet>& config = Inject();
    ObjectivesController& objectives = Inject();
    BoostersController& boosters = Inject();
    Lazy<EarlyLevelCompletionFacade> early = Inject();
    WalletController& wallet = Inject();
    LocksController& locks = Inject();
    IStateProvider& state = Inject();
};

}
