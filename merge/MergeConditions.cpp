/*
 * Counts what the player does in the attic towards conditions: merges, orders served, ingredients
 * and banknotes. Each condition listens to one controller's event and hands an amount to
 * RecordAmount(), while the constants at the end tie a condition name to the class made for it.
 */
#include "merge/MergeBoard.h"
#include "merge/MergeOrders.h"
#include "state/conditions/ConditionBase.h"
#include "state/wallet/WalletController.h"

namespace velmora {

namespace {

struct CountedInAttic : AccumulatingConditionBase {
    bool Counts(const ConditionData&, std::string_view) const override { return true; }
};

class MergeChipsCondition : public CountedInAttic {
public:
    // The member below is injected before this body runs, so board can be listened to here.
    MergeChipsCondition() { Listen<&MergeChipsCondition::OnChange>(board.OnChange); }

private:
    // The comparison becomes 1 for a merge and 0 for other changes.
    void OnChange(const BoardChange& change) { RecordAmount(change.kind == BoardChange::Merged); }
    MergeBoard& board = Inject();
};

class CompleteDizerUzuzaOrderCondition : public CountedInAttic {
public:
    CompleteDizerUzuzaOrderCondition() { Listen<&CompleteDizerUzuzaOrderCondition::OnCompleted>(orders.OrderCompleted); }

private:
    void OnCompleted() { RecordAmount(1); }
    MergeOrders& orders = Inject();
};

/// What was earned, whatever was spent meanwhile.
template <const ItemIds::Id& item> class EarnCondition : public CountedInAttic {
public:
    EarnCondition() { Listen<&EarnCondition::OnItemChanged>(wallet.OnInventoryItemChanged); }

private:
    // The event tells of all items, so others are passed over; the amount is the change, not the
    // new total.
    void OnItemChanged(const ItemCountDiff& change) {
        if (change.itemName == item) RecordAmount(change.diff);
    }
    WalletController& wallet = Inject();
};

const ConditionKind merge("DizerUzuza_MergeChips", &ConditionKind::Make<MergeChipsCondition>),
    serve("DizerUzuza_CompleteOrder", &ConditionKind::Make<CompleteDizerUzuzaOrderCondition>),
    earnIngredients("DizerUzuza_EarnIngredients", &ConditionKind::Make<EarnCondition<ItemIds::HeadquartersMergeEnergy>>),
    earnBanknotes("DizerUzuza_EarnBanknotes", &ConditionKind::Make<EarnCondition<ItemIds::HeadquartersMergeBanknote>>);
}

}
