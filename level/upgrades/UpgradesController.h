#pragma once
#include "core/StateController.h"
#include "engine/task/Task.h"
#include "level/upgrades/UpgradeShop.h"
#include "state/wallet/CashData.h"
#include "state/wallet/WalletTarget.h"
#include "ui/lobby/IAutoUnlocks.h"

namespace velmora {

class AdsController;
class AnalyticsController;
class BuffController;
class ExpressOffersController;
class Ticker;
class TimeController;
class WalletController;
struct Buff_HadSet;

/// Sells upgrades and has them delivered. What was bought is on its way, then packed, and in the hotel once it is unpacked.
class UpgradesController : public StateControllerBase, public IAutoUnlocks {
public:
    UpgradesController();

    /// Buys the next tier. False, and nothing is paid, when the player can't pay it or can't have it now.
    bool RaiseTier(const std::string& id);
    /// The same, with crystals for the coins that are missing.
    bool RaiseTierForHard(const std::string& id, int coins, int crystals);
    int Coins() const;   // what the player can spend on this hotel
    int Crystals() const;
    /// How long a tier is on its way.
    TimeSpan GetDeliveryTime(const UpgradeTierData& tier, bool forceCheckPlane = false) const;

    bool IsOnItsWay(const UpgradeState& upgrade) const;
    /// The player has bought it for money that may still come: nobody sells it for coins meanwhile.
    bool IsStillToBePaid(const std::string& id) const;
    TimeSpan GetTimeLeft(const UpgradeState& upgrade) const;
    /// Crystals for which it comes at once.
    int GetPayoffPrice(const UpgradeState& upgrade) const;
    bool PayoffTimer(const std::string& id);
    /// What a look at an ad would take off its way.
    TimeSpan GetSpeedupTime(const UpgradeState& upgrade);
    Task<> SpeedUpByAd(std::string id);
    /// As if so much more time had passed.
    void PlusTimeById(const std::string& id, float hours);

    struct FinishedUpgrade {
        std::string id;
        int oldTier = 0;
        int tier = 0;
    };
    bool HasFinishedUpgrades() const;
    /// Unpacks what has been delivered: from now on the hotel has it.
    std::vector<FinishedUpgrade> CleanFinishedUpgrades();

    /// Puts a tier into the hotel, whatever it costs or needs.
    void ForceUpgrade(const std::string& id, int tier);
    /// All that can be had arrives once more.
    void DebugDeliver();

    /// Gives the tiers that come with the level, and may take those back that come with a later one.
    void PushAutoUnlocks(bool forceDown = false, bool overwritePreview = false) override;

private:
    bool Buy(const UpgradeShop::Item& item, const CashData& price, std::string_view source);
    void StartDelivery(UpgradeState& upgrade, const UpgradeShop::Item& item);
    void Pack(UpgradeState& upgrade);
    void Deliver(UpgradeState& upgrade);
    void Install(UpgradeState& upgrade, int tier);
    void InstantUpgrade(UpgradeState& upgrade, const UpgradeShop::Item& item);
    void CheckInstantDeliveries();
    void OnBuffSet(const Buff_HadSet& event);
    void OnLobby();
    void OnStartMenu() { isHotelOpen = false; }
    void OnOneSecondTick();
    void SendEvent(std::string_view name, const std::string& id, int tier, int crystals = 0);

    bool isHotelOpen = false;   // what arrives in the start menu waits: quests count only from the lobby on
    UpgradeShop& shop = Inject();
    WalletController& wallet = Inject();
    Lazy<AdsController> ads = Inject();
    BuffController& buffs = Inject();
    Lazy<ExpressOffersController> express = Inject();
    ProgressControllerFacade& progress = Inject();
    TimeController& time = Inject();
    Ticker& ticker = Inject();
    AnalyticsController& analytics = Inject();
};

}
