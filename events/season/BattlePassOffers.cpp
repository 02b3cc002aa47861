/*
 * Ties shop offers to the sale of the season's ticket, through two opposite filters and a
 * condition. The filters work out their answer when called, while the condition also notifies its
 * listeners when the pass or the event data changes.
 */
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "events/season/BattlePassModel.h"
#include "shop/Audience.h"
#include "state/conditions/ConditionBase.h"

namespace velmora {

/// Without its content and before the player knows of it, a season sells nothing.
static bool IsTicketWanted() {
    DependenciesOfOptionalFeatures& needed = Inject();
    if (!needed.AreReady()) return false;
    // Asked for only after the content is ready, so the check above never touches the season.
    BattlePassModel& season = Inject();
    return season.IsTicketOnSale();
}

static const FilterCondition battlePass("BattlePass", &IsTicketWanted);
// As a plain negation this also holds while the content is not ready.
static const FilterCondition notBattlePass("NotBattlePass", [] { return !IsTicketWanted(); });

namespace {

class AvailableBattlePassOfferCondition : public ConditionBase {
public:
    AvailableBattlePassOfferCondition() {
        Listen<&AvailableBattlePassOfferCondition::OnChanged>(season.OnPassChanged);
        Listen<&AvailableBattlePassOfferCondition::OnChanged>(season.OnDataUpdated);
    }

private:
    void OnChanged() { NotifyConditionStatusChanged(); }
    bool IsMet(const ConditionData&, ConditionProgressReference) override { return season.IsTicketOnSale(); }
    BattlePassModel& season = Inject();
};
const ConditionKind available("Offer_HasBattlePassOffer", &ConditionKind::Make<AvailableBattlePassOfferCondition>);

}

}
