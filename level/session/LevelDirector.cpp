/*
 * Makes the guests of a level ahead of time and hands them out one by one. SetBehaviorVariables
 * has to run before Prepare, since it stores the counts from which guests, orders and suites are
 * worked out. Prepare fills two queues, one of guests who get a suite at once and one of guests
 * who come later, and then starts the tree. Both queues draw on the same list of order counts, the
 * initial guests first.
 */
#include "level/session/LevelDirector.h"
#include "core/utils/ObjectPool.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/value/GlobalVariables.h"
#include "level/people/Guest.h"
#include "level/people/GuestDeckController.h"
#include "level/session/OrderCountDistribution.h"
#include "level/stations/Suite.h"
#include <charconv>
#include <numeric>

namespace velmora {

template struct Components<LevelDirector>;

void LevelDirector::Describe(Fields& f) { f(FIELDS(guests, initialGuestBehavior, pool)); }

Ref<BehaviorTree> LevelDirector::Behavior() { return node->Get<BehaviorTree>(); }

void LevelDirector::OnEnable() {
    // The new director is entered before the old one is switched off, so an OnDisable of the old
    // one no longer matches `instance` and cannot clear it.
    if (Ref<LevelDirector> before = std::exchange(instance, Ref<LevelDirector>(this)); before && before != instance)
        before->SetActive(false);
    GlobalVariables::Set("LevelDirector", *node);
}

void LevelDirector::OnDisable() {
    // A director that has already been replaced leaves its successor entered.
    if (instance == Ref<LevelDirector>(this)) instance = {};
    SendAway();
}

void LevelDirector::SendAway() {
    // Pop takes each guest out of its list before StayAway is called, so both lists are empty
    // afterwards and can be filled anew.
    for (Guests* all : {&initialPreloads, &directedPreloads})
        while (Ref<Node> guest = Pop(*all)) guest->Get<Guest>()->StayAway();
}

static int WholeNumber(const OrderedMap<std::string, std::string>& variables, const std::string& name) {
    const std::string text = variables.Get(name, "");
    int value = 0;
    // The number must fill the whole text: "12" gives 12, while "12a" stops at the "a", is logged
    // and gives 0, as does a number too big for an int. A missing or empty text gives 0 without an
    // error.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (text.empty() || (error == std::errc() && end == text.data() + text.size())) return value;
    Log::Error("Invalid variableValue format. Name: {0}, Value: {1}", name, text);
    return 0;
}

void LevelDirector::SetBehaviorVariables(const OrderedMap<std::string, std::string>& variables, const LevelInfo& info,
                                         const std::string& tree) {
    level = info;
    Ref<BehaviorTree> behavior = Behavior();
    if (!tree.empty()) behavior->SetExternalBehavior(tree);
    // Goes through the variables of the tree and not through the given ones, so a given name the
    // tree lacks is passed over without a message.
    for (const std::string& name : behavior->Variables()) {
        const std::string* text = variables.Find(name);
        if (!text || text->empty()) continue;
        // A percentage becomes a fraction: "25" is written as "0.250000". The divisor has to be a
        // float, as 25 / 100 in whole numbers would be 0.
        const bool isPercent = name == "critChance" || name == "CritChance";
        const std::string value = isPercent ? std::to_string(WholeNumber(variables, name) / 100.f) : *text;
        if (!behavior->Share(name)->ReadText(value)) Log::Error("Invalid variableValue format. Name: {0}, Value: {1}", name, *text);
    }
    // Written after the texts, so the numbers of `level` win over a text of the same name.
    behavior->SetIfPresent("directedGuestCount", level.directedGuestCount);
    behavior->SetIfPresent("orders", level.orders);
    behavior->SetIfPresent("doubleOrders", level.doubleOrders);
    fastGuestCount = WholeNumber(variables, "fast-guest-count");
    normalGuestCount = WholeNumber(variables, "normal-guest-count");
    slowGuestCount = WholeNumber(variables, "slow-guest-count");
    initialGuestCount = WholeNumber(variables, "initialGuest-count");
    initialGuestOrderWaitMin = WholeNumber(variables, "initialGuest-orderWait-min");
    initialGuestOrderWaitMax = WholeNumber(variables, "initialGuest-orderWait-max");
}

void LevelDirector::Prepare() {
    PrepareGuests();
    Behavior()->Start();
}

void LevelDirector::PrepareGuests() {
    SendAway();
    const int rooms = int(Suite::GetAppropriateAvailableSuites({Suite::Couch}).size());
    // Guests without a room move to the later ones, and the total stays the same: 6 initial and 2
    // directed guests with 4 free rooms become 4 and 4. This has to come before the orders and
    // decks are worked out, because both use the two counts. The tree is told again, since it was
    // given the old number.
    if (initialGuestCount > rooms) {
        Log::Error("{0} guests shall be in their rooms when the level begins, but only {1} rooms are free. The others come later",
                   initialGuestCount, rooms);
        level.directedGuestCount += initialGuestCount - rooms;
        Behavior()->SetIfPresent("directedGuestCount", level.directedGuestCount);
        initialGuestCount = rooms;
    }
    orderCounts = OrderCountDistribution::Distribute(level.directedGuestCount + initialGuestCount, level.orders + level.doubleOrders,
                                                     level.fixedOrderCounts, level.minCountOrders, level.maxCountOrders);
    // Runs parallel to orderCounts: the same index means the same guest.
    forgetfulOrderCounts = OrderCountDistribution::DistributeForgetfulOrders(level.forgetfulOrdersCount, orderCounts);
    // Summed from the result, because fixed and least counts can exceed the orders asked for. It
    // has to be taken now, as making the guests uses orderCounts up.
    plannedOrders = std::accumulate(orderCounts.begin(), orderCounts.end(), 0);
    if (Ref<GuestAssetBase> all = guestAssets.Get(guests))
        guestDecks.BuildGuestDecks(*all, {.initial = initialGuestCount,
                                          .directed = level.directedGuestCount,
                                          .luggage = level.luggageOrders,
                                          .fast = fastGuestCount,
                                          .normal = normalGuestCount,
                                          .slow = slowGuestCount});
    // Initial guests come first and so take the front of orderCounts, where the fixed numbers
    // stand.
    PrepareInitialGuests();
    PrepareDirectedGuests();
    // Either method stops at the first guest it cannot make, so the lists may be shorter than
    // planned.
    const int lacking = initialGuestCount + level.directedGuestCount - int(initialPreloads.size() + directedPreloads.size());
    if (lacking > 0) Log::Error("{0} guests of the level could not be made: it ends when its time is over", lacking);
}

Ref<Node> LevelDirector::Spawn(Ref<GuestAssetBase> chosen, bool hasLuggage) {
    // When the deck gives nobody, the guest is determined from the whole list. Without that list
    // the result is empty, and the callers stop.
    if (!chosen)
        if (Ref<GuestAssetBase> all = guestAssets.Get(guests)) chosen = &*all->Determine(hasLuggage);
    return chosen ? chosen->SpawnGuest({}, *pool) : Ref<Node>();
}

static int PopFirst(std::vector<int>& counts) {
    if (counts.empty()) return 0;
    const int count = counts.front();
    counts.erase(counts.begin());
    return count;
}

void LevelDirector::GiveOrderCounts(BehaviorTree& guest) {
    // Both lists lose their front together, once for each guest. Taking from only one would give
    // later guests the forgetful count of somebody else.
    guest.Set("orders", PopFirst(orderCounts));
    guest.SetIfPresent("forgetfulOrders", PopFirst(forgetfulOrderCounts));
}

ForgottenOrderTimeData LevelDirector::ForgetfulOrderTimes(bool isDouble) const {
    if (isDouble) return {float(level.visibleDoubleForgetfulOrderTime), float(level.hiddenDoubleForgetfulOrderTime)};
    return {float(level.visibleSingleForgetfulOrderTime), float(level.hiddenSingleForgetfulOrderTime)};
}

void LevelDirector::PrepareInitialGuests() {
    std::vector<Suite*> free = Suite::GetAppropriateAvailableSuites({Suite::Couch});
    for (int i = 0; i < initialGuestCount; ++i) {
        Ref<GuestAsset> chosen = guestDecks.TryGetNextInitialGuest();
        Ref<Node> guest = Spawn(chosen ? &*chosen : nullptr, false);
        if (!guest) return;
        // There is a suite left in each round, since PrepareGuests has cut initialGuestCount down
        // to the free ones. The chosen suite is erased below, so no two guests share one.
        const int room = Random::Shared().Int(0, int(free.size()));
        guest->Get<Guest>()->SetSuite(free[room]);
        Ref<BehaviorTree> logic = BehaviorTree::Find(*guest, "Logic");
        logic->SetExternalBehavior(initialGuestBehavior);
        GiveOrderCounts(*logic);
        logic->Set("suite", free[room]->node);
        logic->SetIfPresent("orderWaitMin", float(initialGuestOrderWaitMin));
        logic->SetIfPresent("orderWaitMax", float(initialGuestOrderWaitMax));
        free.erase(free.begin() + room);
        initialPreloads.push_back(guest);
    }
}

void LevelDirector::PrepareDirectedGuests() {
    // There is one flag for each directed guest, so the flags also set how many are made. A
    // guest's flag steers the deck, the fallback in Spawn and the tree alike.
    for (bool hasLuggage : OrderCountDistribution::DistributeLuggage(level.directedGuestCount, level.luggageOrders)) {
        Ref<GuestAsset> chosen = guestDecks.TryGetNextDirectedGuest(hasLuggage);
        Ref<Node> guest = Spawn(chosen ? &*chosen : nullptr, hasLuggage);
        if (!guest) return;
        Ref<BehaviorTree> logic = BehaviorTree::Find(*guest, "Logic");
        GiveOrderCounts(*logic);
        logic->SetIfPresent("hasLuggage", hasLuggage);
        directedPreloads.push_back(guest);
    }
}

// Reads the numbers back from the trees, because orderCounts was used up when the guests were
// made. Only directedPreloads is looked at. A guest without "orders" counts as 0, and one who no
// longer exists is skipped.
std::vector<int> LevelDirector::GetRemainingOrderCounts() const {
    std::vector<int> counts;
    for (const Ref<Node>& guest : directedPreloads) {
        const Ref<BehaviorTree> logic = guest ? BehaviorTree::Find(*guest, "Logic") : Ref<BehaviorTree>();
        if (logic) counts.push_back(logic->Has("orders") ? logic->Value<int>("orders") : 0);
    }
    return counts;
}

Ref<Node> LevelDirector::Pop(Guests& guests) {
    // Empty references go first, so an empty result means that nobody is left. Otherwise the loops
    // that pop until nothing comes would end too early.
    std::erase_if(guests, [](const Ref<Node>& each) { return !each; });
    if (guests.empty()) return {};
    Ref<Node> next = guests.front();
    guests.erase(guests.begin());
    return next;
}

}
