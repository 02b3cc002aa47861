/*
 * Works out which upgrade the player should buy next, and drives the icon, the button and the
 * counting condition that depend on it. An overdue upgrade comes first, found by walking back from
 * the current level through the levels that the shop's tiers name; without one, the shop's own
 * next upgrade is taken. A launch or a delivery is passed on as a single event, on which the icons
 * ask again.
 */
#include "level/upgrades/RecommendationController.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/debug/IConcentratedDevelopment.h"
#include "core/events/ProgressEvents.h"
#include "core/events/SceneEvents.h"
#include "core/settings/FtueService.h"
#include "engine/animator/Animator.h"
#include "engine/file/Preferences.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"
#include "state/conditions/Counting.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

template struct Components<RecommendationIconWidget, RecommendationRetryWindowUpgradeButtonController>;
static const Installer recommendationControllerInstaller("RecommendationController", [](Container& c) {
    c.Single<RecommendationController>().As<IStateControllerInterface>();
});
static constexpr int LastAdvisedLevel = 1000;   // in any hotel; a damaged save may be beyond all levels
static constexpr std::string_view windowShownKey = "RecommendationSaveDataProvider_IsCriticalRecommendationWindowShown";

std::optional<CriticalRecommendationLevelInfo> FindCriticalRecommendation(
    int level, UpgradeTierState state, const std::function<std::optional<CriticalRecommendationLevelInfo>(int)>& adviceFor) {
    using Kind = RecommendationUpgradeType;
    // Walks down from the given level to 0 and takes the first advice in the wanted state, of one
    // kind or, when none is given, of either.
    auto findBefore = [&](int from, std::optional<Kind> kind) -> std::optional<CriticalRecommendationLevelInfo> {
        for (; from >= 0; --from)
            if (const auto advice = adviceFor(from); advice && advice->State == state && (!kind || advice->Type == *kind)) return advice;
        return {};
    };
    const auto own = adviceFor(level);
    // The search begins at the level itself here, so its own Default advice still comes first if
    // its state fits.
    if (!own || own->Type == Kind::Default) return findBefore(level, {});
    if (own->State == state) return own;
    // The kind goes before nearness. Say level 9 advises a Coin upgrade that is no longer missing,
    // and Missing is wanted: a missing Coin upgrade of level 3 is taken before a missing Time
    // upgrade of level 7.
    if (const auto alike = findBefore(level - 1, own->Type)) return alike;
    // Default has returned above, so the kind is Coin or Time and the other one is what remains.
    return findBefore(level - 1, own->Type == Kind::Coin ? Kind::Time : Kind::Coin);
}

void RecommendationController::Init() {
    Listen<Upgrades_UpgradeDelivered, &RecommendationController::Tell>();
    Listen<Upgrades_DeliveryLaunched, &RecommendationController::Tell>();
}

void RecommendationController::Tell() { EventManager::Fire(Upgrades_RecommendationUpdated()); }

static RecommendationUpgradeType KindOf(const UpgradeItemData& item) {
    // A single tier with coins or score points makes the whole item a Coin one, whichever of its
    // tiers is advised.
    const bool paysMore = std::ranges::any_of(item.Tiers, [](const UpgradeTierData& tier) { return tier.CoinsIncome || tier.ScorePoints; });
    return paysMore ? RecommendationUpgradeType::Coin : RecommendationUpgradeType::Time;
}

std::optional<CriticalRecommendationLevelInfo> RecommendationController::AdviceFor(int level) {
    // When several tiers name the same level, the first item in the shop's order wins, and within
    // it the lowest tier. Level 0 has no advice, so tiers whose RecommendLevel is 0 are not taken
    // for it.
    for (const UpgradeShop::Item& item : shop.Items())
        for (int tier = 0; level > 0 && tier <= item.LastTier(); ++tier)
            if (item.Data().Tiers[tier].RecommendLevel == level)
                return {{item.Id(), tier, KindOf(item.Data()), shop.GetTierState(item.Id(), tier)}};
    return {};
}

std::optional<RecommendationInfo> RecommendationController::FindCritical(UpgradeTierState state) {
    if (!progress.IsReady()) return {};
    // Each step of the walk back goes through the shop's items again, so the cap also bounds the
    // work.
    const int level = std::min(progress.CurrentProgress().CurrentLevelId().level, LastAdvisedLevel);
    const auto found = FindCriticalRecommendation(level, state, [this](int level) { return AdviceFor(level); });
    if (!found) return {};
    return {{found->UpgradeId, found->Type, RecommendationType::Critical}};
}

std::optional<RecommendationInfo> RecommendationController::RecommendationInfo() {
    if (const auto critical = FindCritical(UpgradeTierState::Missing)) return critical;
    const std::vector<UpgradeShop::Item> items = shop.Items();
    // While ftue is enabled, one item that is locked in the journal holds back the linear advice.
    // A critical one is not held back, as it has returned above.
    if (ftue.IsEnabled() && std::ranges::any_of(items, &UpgradeShop::Item::IsJournalLocked)) return {};
    const std::string next = shop.RecommendedUpgrade();
    if (next.empty()) return {};
    return {{next, RecommendationUpgradeType::Default, RecommendationType::Linear}};
}

std::optional<RecommendationInfo> RecommendationController::CriticalRecommendationInDeliveryInfo() {
    return ftue.IsEnabled() ? FindCritical(UpgradeTierState::OnItsWay) : std::nullopt;
}

std::string RecommendationController::RecommendedUpgradeId() {
    const auto advice = RecommendationInfo();
    return advice ? advice->UpgradeId : "";
}

bool RecommendationController::CanAffordRecommendedUpgrade() {
    const std::optional<UpgradeShop::Item> item = shop.GetItem(RecommendedUpgradeId());
    // The order matters: the item must exist before it is asked anything, and its price is read
    // only once a next tier can be bought.
    return item && !item->IsJournalLocked() && item->CanBuyNext() && wallet.CanAfford(item->Price(), shop.Purse());
}

bool RecommendationController::IsShowRecommendationCommentAvailable(MainMenuType menu) {
    const auto advice = RecommendationInfo();
    return advice && advice->RecommendationType == RecommendationType::Critical && menu == MainMenuType::Main &&
           development.IsFeatureAllowed("ShowRecommendationComment");
}

bool RecommendationController::HasAnyUncompletedCriticalRecommendation() {
    const LocationInfoRef hotel = progress.CurrentProgress().CurrentLocation();
    // Covers the levels before the first cycled one: if that is 31, it goes from 30 down to 0.
    // Without a hotel it starts at -1, so the loop is skipped and the answer is false.
    for (int level = hotel ? hotel->FirstCycledLevel().level - 1 : -1; level >= 0; --level)
        if (const auto advice = AdviceFor(level); advice && advice->State == UpgradeTierState::Missing) return true;
    return false;
}

/// The last upgrade has come that the hotel's levels ask for.
static const Counting allAdvised("AllRecommendedUpgrades", [](const Upgrades_UpgradeDelivered&) {
    RecommendationController& recommendations = Inject();
    return recommendations.HasAnyUncompletedCriticalRecommendation() ? Counting::Moved : 1;
});

bool RecommendationController::IsCriticalRecommendationWindowShown() const { return preferences.GetInt(windowShownKey, 0) == 1; }

void RecommendationController::SetCriticalRecommendationWindowShown() {
    // Written out at once, so that the mark does not wait for some later save.
    preferences.SetInt(windowShownKey, 1);
    preferences.Save();
}

void RecommendationIconWidget::Describe(Fields& f) { f(FIELDS(linear, criticalCoin, criticalTime)); }

void RecommendationIconWidget::OnEnable() {
    Listen<MainMenuController_ActiveChanged, &RecommendationIconWidget::Refresh>();
    Listen<Upgrades_RecommendationUpdated, &RecommendationIconWidget::Refresh>();
    // Events may have passed while the widget was off, so it looks once by itself.
    Refresh();
}

void RecommendationIconWidget::Refresh() {
    // No advice becomes an empty one of type None, which turns all three pictures off.
    const auto advice = recommendations.RecommendationInfo().value_or(RecommendationInfo());
    const bool isCritical = advice.RecommendationType == RecommendationType::Critical;
    const bool isCoin = advice.UpgradeType == RecommendationUpgradeType::Coin;
    linear->SetActive(advice.RecommendationType == RecommendationType::Linear);
    criticalCoin->SetActive(isCritical && isCoin);
    // Critical advice gets its kind from KindOf, which gives Coin or Time, so not being Coin is
    // enough here.
    criticalTime->SetActive(isCritical && !isCoin);
}

void RecommendationRetryWindowUpgradeButtonController::OnEnable() {
    const auto advice = recommendations.RecommendationInfo();
    const bool isCritical = advice && advice->RecommendationType == RecommendationType::Critical;
    if (const Ref<Animator> animator = node->Get<Animator>()) animator->Play(isCritical ? "CriticalRecommendation" : "Default");
}

}
