/*
 * Keeps the line of guests in the saved attic data: it fills free places from the configured
 * orders, tells what the board holds for each order, and serves them. Changes of the model lead
 * first to a possible reset of the presents and then to new guests; changes of the board only
 * announce a new status. While Serve or a reset is under way, isSettling silences both handlers,
 * so that listeners don't see a half-done state. Serve then catches up by calling OnModelChanged
 * itself.
 */
#include "merge/MergeOrders.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "engine/AtEnd.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/asset/Texts.h"
#include "engine/object/Container.h"
#include "merge/MergeBoard.h"
#include "merge/SavedAttic.h"
#include "state/configs/SettingsEntry.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<MergeCustomersDataSet> mergeCustomersSettings("MergeCustomersSettings");

// The ids tried are "0" to "28".
static constexpr int NumberOfPossibleCharacterViews = 29;

void MergeCustomersDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(views, orders));
}

// Only listens; the first guests come with the first change of the model, not here.
MergeOrders::MergeOrders(ApplicationConfig<MergeCustomersDataSet>& customers) : customers(customers.DataSet()) {
    Listen<&MergeOrders::OnBoardChange>(board.OnChange);
    Listen<&MergeOrders::OnModelChanged>(model.OnDataUpdated);
    Listen<&MergeOrders::OnModelChanged>(model.OnRewardStatusChanged);   // the last present may be what new stairs have waited for
}

DizerUzuzaEventModelSaveData& MergeOrders::Saved() const { return SavedAttic(stateProvider); }

// Who stands there

const List<OrderSaveData>& MergeOrders::ActiveOrders() const { return Saved().activeOrders; }
int MergeOrders::TotalCompletedOrders() const { return Saved().totalCompletedOrders; }
int MergeOrders::SimultaneousOrdersCount() const { return model.EventConfig().simultaneousOrders.Count(TotalCompletedOrders()); }

// The pointer leads into the saved list, so don't hold it across a removal; Serve copies the order
// first.
const OrderSaveData* MergeOrders::Find(int uniqueId) const {
    const int index = ActiveOrders().FindIndex([&](const OrderSaveData& order) { return order.uniqueId == uniqueId; });
    return index < 0 ? nullptr : &ActiveOrders()[index];
}

// An order missing from the config gets the shared empty one. With no tasks to fail, IsComplete is
// true for it.
const MergeOrderConfig& MergeOrders::ConfigOf(const OrderSaveData& order) const {
    static const MergeOrderConfig forgotten;
    const MergeOrderConfig* config = model.EventConfig().FindOrder(order.id);
    return config ? *config : forgotten;
}

// `task` must be a valid index. Earlier tasks for the same chip take their share first, but only
// if they can be filled. With 5 chips and two tasks of 3, the first sees 5 and the second 2; with
// 2 chips and tasks of 3 and 2, the first takes nothing and the second is ready.
int MergeOrders::CollectedFor(const OrderSaveData& order, int task) const {
    const std::vector<MergeOrderTaskConfig>& tasks = ConfigOf(order).taskConfigs;
    int left = int(board.FindUsable(tasks[task].chipId).size());
    for (int earlier = 0; earlier < task; ++earlier)
        if (tasks[earlier].chipId == tasks[task].chipId && left >= tasks[earlier].amount) left -= tasks[earlier].amount;
    return left;
}

bool MergeOrders::IsTaskReady(const OrderSaveData& order, int task) const {
    return CollectedFor(order, task) >= ConfigOf(order).taskConfigs[task].amount;
}

bool MergeOrders::IsComplete(const OrderSaveData& order) const {
    for (int task = 0; task < int(ConfigOf(order).taskConfigs.size()); ++task)
        if (!IsTaskReady(order, task)) return false;
    return true;
}

// Each order is measured against the whole board: 3 chips and two orders for those 3 count as two
// complete orders.
int MergeOrders::CompleteOrdersCount() const {
    return int(std::ranges::count_if(ActiveOrders(), [this](const OrderSaveData& order) { return IsComplete(order); }));
}

bool MergeOrders::IsWanted(std::string_view chipId) const {
    return std::ranges::any_of(ActiveOrders(), [&](const OrderSaveData& order) {
        return std::ranges::count(ConfigOf(order).taskConfigs, chipId, &MergeOrderTaskConfig::chipId) > 0;
    });
}

// An unknown guest looks like guest "0"; the result is null if the data lacks that one too.
const MergeCustomerView* MergeOrders::CustomerOf(const OrderSaveData& order) const {
    const MergeCustomerView* customer = customers.views.Find(order.characterId);
    return customer ? customer : customers.views.Find("0");
}

std::string MergeOrders::TextTermOf(const OrderSaveData& order) const {
    const MergeCustomerOrder* row = customers.orders.Find(order.id);
    if (!row) return "";
    // Goes from the highest line down to the first text that exists: index 2 or more tries "/3",
    // then "/2", then the plain term.
    for (int line = std::min(model.RewardLineIndex(), 2); line > 0; --line)
        if (std::string term = Format("{0}/{1}", row->textTerm, line + 1); texts.Has(term)) return term;
    return row->textTerm;
}

// Who comes

void MergeOrders::OnBoardChange(const BoardChange&) {
    if (!isSettling) OnUpdateStatus();
}

void MergeOrders::OnModelChanged() {
    if (isSettling || !model.IsEventActive()) return;
    // The reset goes first, because a ready trigger keeps FillOrders from calling anybody. If
    // OnReset leaves none ready, new guests come in this same call.
    TryFinalizeReset();
    FillOrders();
}

IDizerUzuzaProgressResetTrigger* MergeOrders::FindReadyTrigger() {
    for (IDizerUzuzaProgressResetTrigger& trigger : resetTriggers)
        if (trigger.IsReady()) return &trigger;
    return nullptr;
}

void MergeOrders::TryFinalizeReset() {
    const bool hasDefaultOrders =
        std::ranges::any_of(ActiveOrders(), [](const OrderSaveData& order) { return order.type == DizerUzuzaOrderType::Default; });
    IDizerUzuzaProgressResetTrigger* trigger = FindReadyTrigger();
    // Orders of another type than Default don't hold up the reset; untaken presents do.
    if (hasDefaultOrders || !trigger || !model.GetAllPendingRewards().empty()) return;
    isSettling = true;
    const AtEnd settled([this] { isSettling = false; });
    model.ResetMilestoneProgress();
    trigger->OnReset();
}

void MergeOrders::FillOrders() {
    if (FindReadyTrigger()) return;
    List<OrderSaveData>& orders = Saved().activeOrders;
    const std::size_t before = orders.size();
    // The limit is read anew on each pass. Guest and position are chosen before the order joins
    // the list, so it doesn't block itself, and NewOrderAdded comes after, so listeners find it
    // there.
    while (int(orders.size()) < SimultaneousOrdersCount()) {
        const MergeOrderConfig* next = TakeNext();
        if (!next) break;
        Shared<OrderSaveData> order = New<OrderSaveData>();
        order->id = next->id;
        order->characterId = ChooseCharacter(next->id);
        order->uniqueId = ++Saved().uniqueOrderId;
        order->position = FreePosition();
        orders.Add(order);
        Log::Info("DizerUzuza. OrderController. OrderAdded. Order:'{0}', UniqueId:'{1}'", order->id, order->uniqueId);
        NewOrderAdded(*order);
    }
    // Saving and status are announced once for the whole batch, and not when nobody came.
    if (orders.size() == before) return;
    StateChangedEvent::Fire();
    OnUpdateStatus();
}

/// The list is played once; then those that are cyclic come again and again.
const MergeOrderConfig* MergeOrders::TakeNext() {
    const std::vector<MergeOrderConfig>& all = model.EventConfig().orders;
    DizerUzuzaEventModelSaveData& saved = Saved();
    saved.lastOrderIndex = std::max(0, saved.lastOrderIndex);
    // lastOrderIndex is the order to play next. Past the end it returns to the first cyclic one
    // and walks on from there: with five orders, 3 and 4 being cyclic, it goes 0 to 4, then 3, 4,
    // 3, 4. What stands behind the first cyclic order is repeated whatever its own flag. Without a
    // cyclic one the index stays at the end and nobody comes.
    if (saved.lastOrderIndex >= int(all.size()))
        saved.lastOrderIndex = int(std::ranges::find(all, true, &MergeOrderConfig::isCyclic) - all.begin());
    if (saved.lastOrderIndex >= int(all.size())) return nullptr;
    const MergeOrderConfig& next = all[saved.lastOrderIndex++];
    if (next.isCyclic) saved.isCyclicOrder = true;
    return &next;
}

/// The one whose order it is; when he still stands there, somebody who doesn't.
std::string MergeOrders::ChooseCharacter(const std::string& orderId) const {
    auto isThere = [this](const std::string& id) {
        return std::ranges::any_of(ActiveOrders(), [&](const OrderSaveData& order) { return order.characterId == id; });
    };
    if (const MergeCustomerOrder* row = customers.orders.Find(orderId); row && !isThere(row->characterId)) return row->characterId;
    // A random start, then once around: from 27 it tries 27, 28, 0, 1 and so on. "0" is doubled
    // only when all 29 are there.
    const int first = Random::Shared().Int(0, NumberOfPossibleCharacterViews);
    for (int i = 0; i < NumberOfPossibleCharacterViews; ++i)
        if (std::string id = std::to_string((first + i) % NumberOfPossibleCharacterViews); !isThere(id)) return id;
    return "0";
}

// The lowest gap: with 0 and 2 taken, the next guest stands at 1.
int MergeOrders::FreePosition() const {
    int position = 0;
    while (std::ranges::any_of(ActiveOrders(), [&](const OrderSaveData& order) { return order.position == position; })) ++position;
    return position;
}

bool MergeOrders::Serve(int uniqueId) {
    const OrderSaveData* found = Find(uniqueId);
    if (!found || found->type == DizerUzuzaOrderType::Offer) return false;
    // A copy, because RemoveAll below drops the saved one while the log and OrderCompleted still
    // need it.
    const OrderSaveData order = *found;
    const MergeOrderConfig& config = ConfigOf(order);
    {
        isSettling = true;
        const AtEnd settled([this] { isSettling = false; });
        // Taken before anything else changes, so a failure leaves the order, the count and the
        // wallet as they were.
        if (!board.Take(config.taskConfigs)) return false;
        Saved().activeOrders.RemoveAll([&](const OrderSaveData& each) { return each.uniqueId == uniqueId; });
        // Counted before OpenCloudsFor, which is given the new total.
        ++Saved().totalCompletedOrders;
        wallet.Payroll(config.Reward(), {"merge", config.isCyclic ? "order_complete_cyc" : "order_complete"});
        board.OpenCloudsFor(TotalCompletedOrders());
        StateChangedEvent::Fire();
        Log::Info("DizerUzuza. OrderController. OrderCompleted. Order:'{0}', UniqueId:'{1}'", order.id, order.uniqueId);
    }
    // Told after isSettling is cleared and before the next guest is called.
    OrderCompleted(order);
    OnModelChanged();
    // FillOrders has announced this already if somebody came; this covers the case when nobody
    // did.
    OnUpdateStatus();
    return true;
}

}
