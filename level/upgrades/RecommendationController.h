#pragma once
#include "core/StateController.h"
#include "core/kinds/MainMenuType.h"
#include "engine/object/Component.h"
#include "level/upgrades/UpgradeShop.h"
#include <functional>

namespace velmora {

class Animator;
class FtueService;
class IConcentratedDevelopment;
class Preferences;
class WalletController;

ENUM(RecommendationType, None, Linear, Critical);
ENUM(RecommendationUpgradeType, Default, Coin, Time);   // what it brings

/// The upgrade that the player should buy next. A critical one is overdue: levels like this one are made for who has it.
struct RecommendationInfo {
    std::string UpgradeId;
    RecommendationUpgradeType UpgradeType = RecommendationUpgradeType::Default;
    velmora::RecommendationType RecommendationType = velmora::RecommendationType::None;
};

/// What should be there at a level.
struct CriticalRecommendationLevelInfo {
    std::string UpgradeId;
    int Tier = 0;
    RecommendationUpgradeType Type = RecommendationUpgradeType::Default;
    UpgradeTierState State = UpgradeTierState::Missing;
};

/// The level's own advice that is in that state; else the nearest earlier one, of its own kind first.
std::optional<CriticalRecommendationLevelInfo> FindCriticalRecommendation(
    int level, UpgradeTierState state, const std::function<std::optional<CriticalRecommendationLevelInfo>(int)>& adviceFor);

/// Tells which upgrade comes next in the hotel that is played. It keeps nothing: a purchase or another hotel counts at once.
class RecommendationController : public StateControllerBase {
public:
    void Init() override;

    std::optional<velmora::RecommendationInfo> RecommendationInfo();
    /// One that is overdue, and on its way. Only in a short first time is the player told.
    std::optional<velmora::RecommendationInfo> CriticalRecommendationInDeliveryInfo();
    bool CanAffordRecommendedUpgrade();
    std::string RecommendedUpgradeId();   // empty: none

    /// Somebody of the staff may tell in this lobby that an upgrade is overdue.
    bool IsShowRecommendationCommentAvailable(MainMenuType menu);
    /// Something that this hotel's levels are made for is neither there nor on its way.
    bool HasAnyUncompletedCriticalRecommendation();

    /// The journal has explained once what critical means.
    bool IsCriticalRecommendationWindowShown() const;
    void SetCriticalRecommendationWindowShown();

private:
    std::optional<CriticalRecommendationLevelInfo> AdviceFor(int level);
    std::optional<velmora::RecommendationInfo> FindCritical(UpgradeTierState state);
    void Tell();

    UpgradeShop& shop = Inject();
    ProgressControllerFacade& progress = Inject();
    FtueService& ftue = Inject();
    WalletController& wallet = Inject();
    Preferences& preferences = Inject();
    IConcentratedDevelopment& development = Inject();
};

/// Shows of its pictures the one for the advice of today; "Default" stands for none.
class RecommendationIconWidget : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Refresh();

    Ref<Node> linear, criticalCoin, criticalTime;
    RecommendationController& recommendations = Inject();
};

/// A button that leads to the journal, and calls for the player when an upgrade is overdue.
class RecommendationRetryWindowUpgradeButtonController : public Component {
protected:
    void OnEnable() override;

private:
    RecommendationController& recommendations = Inject();
};

}
