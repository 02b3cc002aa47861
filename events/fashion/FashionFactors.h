#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "state/wallet/EffectModifiers.h"

namespace velmora {

class BuffController;
class FashionFeverDailyQuestsModel;
class FashionFeverModel;
class TimeController;
class WalletController;
namespace state::quests {
struct QuestSlotProfileData;
}

/// What multiplies the wechsels of a task: a purchase, coins of the Fashion Weeks' hotels, a day on which all pay more, a costume. They
/// add up.
class FashionFactors : public Object {
public:
    explicit FashionFactors(FashionFeverDailyQuestsModel& tasks);
    using Slot = state::quests::QuestSlotProfileData;
    EffectModifier Of(const Slot& saved) const;
    std::string StatusOf(const Slot& saved) const;   // as reports call it

    // The coins that double a task by themselves
    int Coins() const;
    int CoinsToDouble() const;
    CallbackList<int, int> OnDoubled;   // hotel, slot

    /// A unit of the item that doubles the next reward in each slot. Between two events it waits.
    void AddHardBuff(int count);
    /// On the last day, when all tasks are done or pay more already, it would wait for none.
    bool HasUseForHardBuff() const;
    void UseHardBuffs();
    void Tick();

private:
    void Set(int hotel, int slot, const char* key, int multiplier);
    void DoubleForCoins();
    void OnCoinsChanged() { DoubleForCoins(); }
    void GiveFreeBuff();

    FashionFeverDailyQuestsModel& tasks;
    FashionFeverModel& event = Inject();
    BuffController& buffs = Inject();
    TimeController& time = Inject();
    WalletController& wallet = Inject();
};

}
