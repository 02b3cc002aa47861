#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "engine/record/OrderedMap.h"
#include "state/wallet/CashData.h"
#include <string>

namespace velmora {

/// How much of an item no plate shall show yet. Each plate also holds back what is flying to it.
class BalanceWidgetRetainedStorage : public Object {
public:
    CallbackList<std::string, int> Changed;   // the item, and by how much it was to change

    void AddCount(std::string_view currencyId, int count);
    void RemoveCount(std::string_view currencyId, int count) { AddCount(currencyId, -count); }
    const OrderedMap<std::string, int>& Counts() const { return counts; }

private:
    OrderedMap<std::string, int> counts;
};

/// What the player has already, but the plates count only when it has flown there.
class HeldBack {
public:
    HeldBack() = default;
    HeldBack(const HeldBack&) = delete;
    ~HeldBack() { Release(); }
    void Hold(CashData present);
    void Release() { Hold({}); }

private:
    CashData held;
    BalanceWidgetRetainedStorage& plates = Inject();
};

}
