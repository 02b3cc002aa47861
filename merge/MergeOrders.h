#pragma once
#include "core/StateController.h"
#include "merge/MergeModel.h"
#include "messages/DizerUzuzaData.h"

namespace velmora {

class MergeBoard;
class Texts;
struct BoardChange;

/// Somebody who may stand at the counter of the merge board.
struct MergeCustomerView {
    std::string look, nameTerm;
    void Describe(Fields& f) { f(FIELDS(look, nameTerm)); }
};
/// Who brings an order, and what he says.
struct MergeCustomerOrder {
    std::string characterId, textTerm;
    void Describe(Fields& f) { f(FIELDS(characterId, textTerm)); }
};
struct MergeCustomersDataSet : ConfigDataSet {
    OrderedMap<std::string, MergeCustomerView> views;     // by the guest's number
    OrderedMap<std::string, MergeCustomerOrder> orders;   // by the order's id
    void Describe(Fields& f);
};

/// Guests at the merge board, and what they want.
///
/// When somebody wants the presents to begin anew, nobody new comes until all are served and all presents taken.
class MergeOrders : public StateControllerBase {
public:
    explicit MergeOrders(ApplicationConfig<MergeCustomersDataSet>& customers = Inject());

    /// In the order in which they came. A guest keeps his place at the counter: `position`.
    const List<OrderSaveData>& ActiveOrders() const;
    const OrderSaveData* Find(int uniqueId) const;
    const MergeOrderConfig& ConfigOf(const OrderSaveData& order) const;   // without tasks where the data forgot it
    int SimultaneousOrdersCount() const;
    int TotalCompletedOrders() const;

    /// How many of what a task wants lie there for it. Tasks of one order share; orders don't.
    int CollectedFor(const OrderSaveData& order, int task) const;
    bool IsTaskReady(const OrderSaveData& order, int task) const;
    bool IsComplete(const OrderSaveData& order) const;
    int CompleteOrdersCount() const;
    /// Somebody at the counter has asked for it.
    bool IsWanted(std::string_view chipId) const;
    const MergeCustomerView* CustomerOf(const OrderSaveData& order) const;
    /// On later stairs of presents some have more to tell.
    std::string TextTermOf(const OrderSaveData& order) const;

    /// Takes the chips, pays, calls the next guest. False when something is missing.
    bool Serve(int uniqueId);
    CallbackList<OrderSaveData> NewOrderAdded;
    CallbackList<OrderSaveData> OrderCompleted;   // as it was
    CallbackList<> OnUpdateStatus;                // somebody came, or something more or less lies there

private:
    state::dizer_uzuza::DizerUzuzaEventModelSaveData& Saved() const;
    void OnBoardChange(const BoardChange& change);
    void OnModelChanged();
    IDizerUzuzaProgressResetTrigger* FindReadyTrigger();
    void TryFinalizeReset();
    void FillOrders();
    const MergeOrderConfig* TakeNext();
    std::string ChooseCharacter(const std::string& orderId) const;
    int FreePosition() const;

    const MergeCustomersDataSet& customers;
    IStateProvider& stateProvider = Inject();
    MergeModel& model = Inject();
    MergeBoard& board = Inject();
    WalletController& wallet = Inject();
    Texts& texts = Inject();
    All<IDizerUzuzaProgressResetTrigger> resetTriggers = Inject();
    bool isSettling = false;
};

}
