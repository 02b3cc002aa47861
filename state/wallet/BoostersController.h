#pragma once
#include "core/StateController.h"
#include "engine/record/OrderedMap.h"
#include "messages/BoosterName.h"
#include "messages/BuffName.h"
#include "state/wallet/IBoosterConditionProvider.h"
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace velmora {

class AnalyticsController;
class AvailabilityDataSet;
template <class T> class ApplicationConfig;
class BuffController;
class IStateProvider;
class ProgressControllerFacade;
struct Buff_HadSet;
namespace state::boosters {
struct BoosterState;
}

/// Helpers for a level. Instant ones are fired while it is played; continuous ones are switched on before it, and used up as it begins.
/// Who gives a booster its effect hears Booster_Spent, or asks IsBoosterActive.
class BoostersController : public StateControllerBase {
public:
    BoostersController();
    void PostLoad() override;

    state::boosters::BoosterState& FindBoosterState(BoosterName booster) const;
    int GetBoosterCount(BoosterName booster) const;
    void ChangeCount(BoosterName booster, int difference);   // the wallet tells of it
    void AnnounceCount(BoosterName booster) const;
    void AddFreeBooster(BoosterName booster);

    /// For the coming level. False when the player has none.
    bool ActivateBooster(BoosterName booster);
    void DeactivateBooster(BoosterName booster);
    void DeactivateAllBoosters();
    /// Those that a buff gives now last through the level, even if the buff ends.
    void PreserveActiveAutoBoosters();
    void SpendActiveBoosters();
    /// False when the player has none.
    bool TrySpendBooster(BoosterName booster);

    bool IsBoosterActive(BoosterName booster) const;
    /// How many times its gold an order pays, on which a guest's booster may have been used.
    int IncomeFactor(BoosterName usedOnGuest) const;
    bool IsBoosterInfinitive(BoosterName booster) const;   // a buff gives it
    static bool IsBoosterInstant(BoosterName booster);
    static std::optional<BuffName> AutoBuff(BoosterName booster);
    /// How many this level has used up, by name; 2 for one that a buff gave.
    const OrderedMap<std::string, int>& GetActivatedBoostersPerLevel() const { return spendedBoosters; }

    /// May be offered: the player knows it, and this hotel lets it in.
    bool IsBoosterAvailable(BoosterName booster) const;
    bool IsAvailableConditions(BoosterName booster, BoosterConditionSource source) const;
    void PassBoosterTutor(BoosterName booster);
    /// What the player owns needs no lesson.
    void TryUnlockBoosters();

private:
    bool IsAutoBuffActive(BoosterName booster) const;
    bool IsBoosterAvailableInCurrentLocation(BoosterName booster) const;
    void ForgetPreserved() { preservedAutoBoosters.clear(); }
    void OnBuffSet(const Buff_HadSet& event);
    void AnnounceUse(BoosterName booster);

    std::vector<BoosterName> activeBoosters;   // for the coming or running level; one that is there twice is spent twice
    std::set<BoosterName> preservedAutoBoosters;
    OrderedMap<std::string, int> spendedBoosters;
    bool isLevelPlayed = false;

    IStateProvider& stateProvider = Inject();
    AnalyticsController& analytics = Inject();
    ProgressControllerFacade& progress = Inject();
    Lazy<ApplicationConfig<AvailabilityDataSet>> availability = Inject();
    BuffController& buffs = Inject();
    Lazy<IBoosterConditionProvider> conditions = Inject();
};

}
