#pragma once
#include "core/utils/Milestones.h"
#include "engine/asset/DataFile.h"
#include "state/objectives/OrderReward.h"
#include "state/wallet/IExternalWalletController.h"

namespace velmora {

class BoostersController;
class GrandPrixHotel;
class GrandPrixServerDataModel;
class ProgressControllerFacade;
class UpgradeShop;
class UpgradesController;
struct Level_End;
struct Order_Finished;

struct GrandPrixStarProgressPointsChanged {
    float PreviousPoints = 0, CurrentPoints = 0;
    velmora::WalletFlowMessage WalletFlowMessage;
};
struct GrandPrixStarProgressMilestoneChanged {
    int PreviousMilestone = 0, CurrentMilestone = 0;
};
struct GrandPrix_GuestGivesScorePoints {
    Ref<IOrder> Order;
    float Points = 0;
};

/// How finely the house of the race is furnished.
struct GrandPrixProgressConfig {
    static constexpr std::string_view folder = "Configs/GrandPrix";
    std::vector<int> starThresholds;                      // from 0, one for each chapter
    std::vector<OrderedMap<std::string, int>> upgrades;   // of each star: all stations, and their tiers
    OrderRewardConfig starPointsReward;                   // for the order of a guest who brings such points
    void Describe(Fields& f);
    void Check() const;
    static const GrandPrixProgressConfig& Get();
};

/// The house gets a star with each chapter of its levels, and with each star finer stations. Won levels lead there. Within a level its
/// special guest brings points for what the level will bring when it is won.
class GrandPrixStarProgress : public Object {
public:
    GrandPrixStarProgress();

    /// As it is saved.
    velmora::Milestones Milestones() const;
    void SetPoints(int points);
    /// With what this level has brought so far.
    const velmora::Milestones& OfLevel() const { return ofLevel; }
    /// All stars are there: nobody collects any more.
    bool MaximalMilestoneReached() const { return Milestones().MaximalMilestoneReached(); }

private:
    int PointsAt(int level) const;
    void FollowProgress();
    void OnLevelPrepare();
    void OnLevelEnd(const Level_End& level);
    void OnOrderFinished(const Order_Finished& order);
    void Furnish();

    velmora::Milestones ofLevel{{}};
    GrandPrixServerDataModel& race = Inject();
    GrandPrixHotel& hotel = Inject();
    ProgressControllerFacade& progress = Inject();
    BoostersController& boosters = Inject();
    UpgradesController& upgrades = Inject();
    UpgradeShop& shop = Inject();
};

/// Tells who asks the wallet how many there are. Nobody pays with them.
class StarPointsWalletController : public IExternalWalletController {
public:
    StarPointsWalletController();
    bool Debit(const CashData& price, const WalletFlowMessage&, const WalletTarget& target) override { return CanAfford(price, target); }
    bool CanAfford(const CashData& price, const WalletTarget&) override;
    std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget&) override;

private:
    GrandPrixStarProgress& stars = Inject();
};

}
