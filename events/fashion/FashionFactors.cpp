/*
 * Decides by how much the wechsels of a task are raised. Factors that were bought are kept in the
 * saved slot, while those of a free day or a costume are added when somebody asks, and are not
 * saved. Tick gives out the free buff, spreads waiting hard buffs over the slots and then spends
 * coins; the owner of the tasks calls it while the event runs. What is changed for a slot goes
 * through Set, which saves it and tells the tasks.
 */
#include "events/fashion/FashionFactors.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "events/fashion/FashionFeverDailyQuestsModel.h"
#include "messages/EffectModifiers.h"
#include "messages/FashionFeverProfileData.h"
#include "messages/QuestsModelProfileData.h"
#include "people/wardrobe/WardrobeDataSet.h"
#include "state/wallet/BuffController.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

// Each buff adds an entry for every slot, so an absurd number would blow up the list.
static constexpr int MostHardBuffs = 100;   // that wait for all slots, in a damaged save
// These names go into the save. Under a new name, factors that players already have would no
// longer be found.
static constexpr const char *Hard = "WechselsRewardBuffHard", *Soft = "WechselsRewardBuffSoft";

static EffectModifierId Id(const char* key) { return {EffectModifierType::FashionFeverWechselReward, key}; }

// A copy made from the save, empty if there is nothing. Changes to it are lost unless they are
// written back, as Set does.
static CommonEffectModifiersContainer Factors(const state::quests::QuestSlotProfileData& saved) {
    CommonEffectModifiersContainer factors;
    if (saved.modifiersContainer) factors.LoadFromProfileData(*saved.modifiersContainer);
    return factors;
}

// Looks at saved factors only; a free day or a costume doesn't keep a hard buff away.
static bool IsMultiplied(const state::quests::QuestSlotProfileData& saved) {
    return Factors(saved).GetTotalModifier(EffectModifierType::FashionFeverWechselReward) != EffectModifier();
}

FashionFactors::FashionFactors(FashionFeverDailyQuestsModel& tasks) : tasks(tasks) {
    Listen<&FashionFactors::OnCoinsChanged>(wallet.OnCoinsChanged);
}

/// None has the value of nothing: they are added up.
EffectModifier FashionFactors::Of(const Slot& saved) const {
    CommonEffectModifiersContainer factors = Factors(saved);
    // The free buff doesn't come on top of the one for coins, but it does on top of a hard one.
    if (buffs.IsBuffActive(BuffName::FashionFeverWechselMultFree) && factors.GetModifier(Id(Soft)) == EffectModifier())
        factors.SetModifier(Id("WechselsRewardBuffFree"), {float(event.Data().wechselsBuffFreeMult), 0});
    ApplicationConfig<WardrobeDataSet>& clothes = Inject();
    // Here the factor stays 1 and the gain is in the second number; the others multiply and add
    // nothing.
    if (buffs.IsBuffActive(BuffName::DailyQuestAdditionalVexels))
        factors.SetModifier(Id("WechselsRewardBuffCostume"), {1, float(clothes.DataSet().buffsSettings.dailyQuestAdditionalVexels)});
    return factors.GetTotalModifier(EffectModifierType::FashionFeverWechselReward);
}

std::string FashionFactors::StatusOf(const Slot& saved) const {
    const CommonEffectModifiersContainer factors = Factors(saved);
    // A free buff is ruled out by a soft one, so "double_buff" means free and hard together. Soft
    // and hard together are a plain "buff".
    const bool isFree = buffs.IsBuffActive(BuffName::FashionFeverWechselMultFree) && factors.GetModifier(Id(Soft)) == EffectModifier();
    const bool isPaid = factors.GetModifier(Id(Soft)) != EffectModifier() || factors.GetModifier(Id(Hard)) != EffectModifier();
    return isFree && isPaid ? "double_buff" : isFree || isPaid ? "buff" : "null";
}

// The order saves the player's coins: a free buff that begins now stops DoubleForCoins, and a slot
// that has just got a hard buff is no longer a candidate for it.
void FashionFactors::Tick() {
    GiveFreeBuff();
    UseHardBuffs();
    DoubleForCoins();
}

void FashionFactors::Set(int hotel, int slot, const char* key, int multiplier) {
    Slot& saved = tasks.SavedSlot(hotel, slot);
    CommonEffectModifiersContainer factors = Factors(saved);
    factors.SetModifier(Id(key), {float(multiplier), 0});
    // Saved before the tasks are told, because those who hear of the change read the slot from the
    // save.
    factors.WriteStateToProfileData(saved.modifiersContainer.OrNew());
    StateChangedEvent::Fire();
    tasks.OnChange(hotel, slot);
}

void FashionFactors::AddHardBuff(int count) {
    tasks.Saved().waitingWechselBuffsHard += count;
    StateChangedEvent::Fire();
    // Outside the event the number just stays in the save, and the first Tick of a running one
    // uses it.
    if (event.IsRunning()) UseHardBuffs();
}

bool FashionFactors::HasUseForHardBuff() const {
    // True at once if a midnight comes before the end, since new tasks come then. At 18:00 with
    // the end at 20:00 it doesn't, and one of the present slots has to be open and without a saved
    // factor.
    bool hasTasks = time.DateTimeNowUtc() + tasks.TimeToMidnight() < event.EndDateTimeUtc();
    tasks.ForEachSlot([&](int hotel, int slot) {
        const FashionTaskSlot now = tasks.At(hotel, slot);
        // A task is found only through its saved slot, so FindSlot isn't null behind now.task.
        hasTasks |= now.task && now.rest <= TimeSpan() && !IsMultiplied(*tasks.FindSlot(hotel, slot));
    });
    return hasTasks;
}

/// One is for each slot of all hotels that are open. Where a task pays more already, it waits for the next.
void FashionFactors::UseHardBuffs() {
    auto& waiting = tasks.Saved().slotsPendingWechelsBuffsHard;
    tasks.Saved().waitingWechselBuffsHard = std::min(tasks.Saved().waitingWechselBuffsHard, MostHardBuffs);
    // Turns each buff into one entry for each slot, hotel and slot in one number: hotel 2, slot 1
    // is 201. This needs fewer than 100 slots in a hotel. With two buffs 201 is there twice, and
    // the second waits until the first is used up.
    for (; tasks.Saved().waitingWechselBuffsHard > 0; --tasks.Saved().waitingWechselBuffsHard)
        tasks.ForEachSlot([&](int hotel, int slot) { waiting.Add(hotel * 100 + slot); });
    // Backwards, so that removing an entry doesn't shift those still to be visited.
    for (int i = int(waiting.size()) - 1; i >= 0; --i) {
        const int hotel = waiting[i] / 100, slot = waiting[i] % 100;
        const Slot* saved = tasks.FindSlot(hotel, slot);
        if (!saved || IsMultiplied(*saved)) continue;
        waiting.RemoveAt(i);
        Set(hotel, slot, Hard, event.Data().wechselsBuffMultHard);
    }
}

int FashionFactors::Coins() const { return wallet.GetItemCount(ItemIds::ActualRegionCoinId, {.branch = FashionFeverModel::Name}); }

int FashionFactors::CoinsToDouble() const { return event.Data().wechselsBuffPriceSoft; }

/// The hardest task that pays wechsels and nothing more yet.
void FashionFactors::DoubleForCoins() {
    // -1 also stands for an event that isn't running.
    const int hotel = event.IsRunning() ? event.CurrentHotel() : -1;
    if (hotel < 0 || buffs.IsBuffActive(BuffName::FashionFeverWechselMultFree) || Coins() < CoinsToDouble()) return;
    int best = -1;
    const auto difficulty = [this](int slot) { return event.Data().questSlotConfigs[slot].targetDifficulty; };
    for (int slot = 0; slot < tasks.SlotsCount(); ++slot) {
        const FashionTaskSlot now = tasks.At(hotel, slot);
        // The factor here is everything that Of adds up, so coins go only to a task that has no
        // gain at all.
        const bool hasUse = now.task && now.rest <= TimeSpan() && now.factor == EffectModifier() &&
                            now.task->reward.GetCurrency(CurrencyName::FashionFeverWechsel) > 0;
        // Among equals the later slot wins: with difficulties 1, 2, 2 it is the third.
        if (hasUse && (best < 0 || difficulty(slot) >= difficulty(best))) best = slot;
    }
    CashData price{{ItemIds::ActualRegionCoinId, CoinsToDouble()}};
    price.CashId = "wechsel_mult_price_soft";
    // Nothing is taken unless a task was found, and nothing is set unless the coins were really
    // taken.
    if (best < 0 || !wallet.Debit(price, {"fashion_fever_buff", price.CashId}, {.branch = FashionFeverModel::Name})) return;
    Set(hotel, best, Soft, event.Data().wechselsBuffMultSoft);
    OnDoubled(hotel, best);
}

/// Who missed several such days gets one.
void FashionFactors::GiveFreeBuff() {
    const TimeSpan now = time.DateTimeNowUtc() - event.StartDateTimeUtc();
    // A reference into the save: the assignments below are what is kept.
    std::int64_t& last = event.Saved().wechselBuffFreeActivationSpanTicks;
    if (last > now.Ticks()) last = 0;   // the clock was ahead
    // Due are the moments after the last gift and up to now. With moments on days 2, 4 and 6 and a
    // first visit on day 5, two are due but one buff is given, and the next comes on day 6. A
    // moment of 0 would not become due, as the last gift starts at 0.
    const auto isDue = [&](std::int64_t span) { return span > last && span <= now.Ticks(); };
    if (std::ranges::none_of(event.Data().wechselsBuffFreeActivationSpansTicksOrdered, isDue)) return;
    // If it can't be paid, the time of the last gift stays and the next Tick tries again.
    if (!wallet.Payroll(event.Data().wechselsBuffFreeContent, {"auto", "fashion_fever"})) return;
    last = now.Ticks();
    StateChangedEvent::Fire();
}

}
