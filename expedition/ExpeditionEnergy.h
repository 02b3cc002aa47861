#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "engine/time/DateTime.h"

namespace velmora {

class Expeditions;
class TimeController;
class WalletController;
struct ExpEnergyParams;
struct ItemCountDiff;

/// The energy of expeditions comes back by itself, slowly, also while the game is closed.
class ExpeditionEnergy : public Object {
public:
    ExpeditionEnergy();

    int Count() const;
    int Max() const;              // by itself it never gets beyond this
    TimeSpan UntilNext() const;   // none: it is full
    /// Credits what has come back. Happens each second.
    void Refill();

private:
    const ExpEnergyParams* Params() const;
    std::int64_t* Since() const;   // what is coming back began to; 0: from now on. Null: no expedition runs
    void OnItemChanged(const ItemCountDiff& change);

    Expeditions& expeditions = Inject();
    TimeController& time = Inject();
    WalletController& wallet = Inject();
};

}
