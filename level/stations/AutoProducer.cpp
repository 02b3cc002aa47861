/*
 * Runs stations that work on their own over time, and one where staff refuel a tank. TryStart is
 * the hub: it gives up a run if the heap is full, begins one if CanStart agrees, and updates the
 * animator. Run waits out the production time and adds to the heap; producers that listen to the
 * heap are thereby asked to try again. Derived producers alter single steps, such as burning fuel
 * at the start or leaving the heap alone. Refueller is separate: its task ends only after the
 * player has picked a tank.
 */
#include "level/stations/AutoProducer.h"
#include "core/SceneSingleton.h"
#include "core/events/LevelEvents.h"
#include "engine/animator/Animator.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/value/Operations.h"
#include "level/boosters/CostumeBuffs.h"
#include "level/help/HintController.h"
#include "level/people/Servant.h"
#include "level/stations/FuelTank.h"
#include "level/stations/Selector.h"
#include "state/configs/GeneralConfigs.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/BuffController.h"
#include "ui/lobby/ILevelSession.h"
#include "ui/widgets/Timer.h"

namespace velmora {

static const bool autoProducerAreKnown =
    (ComponentTypes::Add<AutoProducer, FueledAutoProducer, LimitedAutoProducer, FuelAutoConsumerStation, Refueller>(),
     Operations::Add<&AutoProducer::TryStart>(), true);

void AutoProducer::Describe(Fields& f) { f(FIELDS(targetHeap, animator, timerPos, productionTime)); }

// The costume's share comes off first and the rest stops at 0; only then does the booster work on
// it. With 2 usual and 3 off, SSProductionTime gets 0, not -1.
float AutoProducer::ProductionTime() const {
    float usual = productionTime.Value();
    if (buffs->IsBuffEffective(BuffName::ProductionTimeSubtraction)) usual -= CostumeBuffSettings().autoProductionTimeSubtraction;
    usual = std::max(0.f, usual);
    return boosters->IsBoosterActive(BoosterName::SuperStation) ? GeneralConfigs::SSProductionTime(usual) : usual;
}

void AutoProducer::OnEnable() {
    if (targetHeap && HearsItsHeap()) Listen<&AutoProducer::TryStart>(targetHeap->onCountChanged);
    Listen<Level_Started, &AutoProducer::TryStart>();
    Listen<Level_Reset, &AutoProducer::Reset>();
    isRunning = false;
    // If the level is already being played, Level_Started may be past, so the first try is made at
    // once.
    TryStart();
}

bool AutoProducer::MayRun() const {
    SceneSingleton<ILevelSession> level;
    return level && level->IsPlaying() && !isRunning;
}

void AutoProducer::TryStart() {
    // The heap may have been filled by someone else during a run. What is being made would no
    // longer fit, so the run ends before its time.
    if (IsFullTargetHeap()) Reset();
    if (CanStart()) StartProducing();
    ShowState();
}

void AutoProducer::ShowState() {
    if (!animator) return;
    animator->SetInt("ItemCount", targetHeap ? targetHeap->Count() : 0);
    animator->SetBool("IsProducing", isRunning);
    animator->SetBool("Running", isRunning);
}

void AutoProducer::StartProducing() {
    isRunning = true;
    production.Stop();
    production = Run();
}

/// The heap's own news begins the next one.
Task<> AutoProducer::Run() {
    const float time = ProductionTime();
    SceneSingleton<HintController> above;
    // The bar is made when first needed and used again by later runs. A time of 0 shows none.
    if (timerPos && above && time > 0) {
        if (!timer) timer = &Templates::MakeView<Timer>(*above->node);
        timer->Show(timerPos, time);
    }
    co_await Seconds(time);
    // Cleared before the heap grows: the count change can lead to TryStart, and MayRun refuses as
    // long as this is set.
    isRunning = false;
    if (timer) timer->SetActive(false);
    TargetHeapAfterProduceHandle();
    ShowState();
    if (animator) animator->SetTrigger("ItemProduced");
    onProduced();
}

void AutoProducer::Reset() {
    if (!isRunning) return;
    isRunning = false;
    production.Stop();
    if (timer) timer->SetActive(false);
    ShowState();
}

void FueledAutoProducer::Describe(Fields& f) {
    AutoProducer::Describe(f);
    f(FIELDS(fuelSources, subscribeToItemHeapCountChanged));
}

// A missing source counts as no fuel, which lets StartProducing use each source unchecked. An
// empty list passes, and any rest above 0 is enough, as the amount is not compared.
static bool HasFuel(const std::vector<FuelSource>& sources) {
    return std::all_of(sources.begin(), sources.end(), [](const FuelSource& each) { return each.source && each.source->Value() > 0; });
}

bool FueledAutoProducer::CanStart() const { return AutoProducer::CanStart() && HasFuel(fuelSources); }

// Fuel is burnt when a run begins, so one given up by Reset has used it all the same.
void FueledAutoProducer::StartProducing() {
    AutoProducer::StartProducing();
    for (const FuelSource& each : fuelSources) each.source->Consume(each.amount);
}

// Leaves out the heap test of AutoProducer::CanStart, since this station puts nothing into a heap.
bool FuelAutoConsumerStation::CanStart() const { return MayRun() && HasFuel(FuelSources()); }

void LimitedAutoProducer::Describe(Fields& f) {
    AutoProducer::Describe(f);
    f(FIELDS(produceCount));
}

void LimitedAutoProducer::TryStart() {
    if (produceCount < 1) return;
    AutoProducer::TryStart();
    if (IsRunning()) --produceCount;
}

void Refueller::StartBy(Servant& servant) {
    // Forgets the choice made for an earlier job; otherwise UpdateBy could end this one before the
    // player has picked.
    selectionEnabled = false;
    selected = {};
    TimedInteractable::StartBy(servant);
}

/// After his work the player says which tank it was for.
TaskStatus Refueller::UpdateBy(Servant& servant) {
    // The Success of the work is held back: from then on the task stays Running until a tank is
    // selected. If no tank has a selector it fails, as it would otherwise wait for a choice that
    // cannot come.
    if (!selectionEnabled) {
        const TaskStatus work = TimedInteractable::UpdateBy(servant);
        if (work != TaskStatus::Success) return work;
        if (!EnableSelection()) return TaskStatus::Failure;
        selectionEnabled = true;
    }
    return selected ? TaskStatus::Success : TaskStatus::Running;
}

bool Refueller::EnableSelection() {
    bool isAny = false;
    for (FuelTank* tank : Enlisted<FuelTank>::All()) {
        Ref<Selector> selector = tank->node->Find<Selector>();
        if (!selector) continue;
        selector->SetSelectable(true);
        // The callback stays with the selector after the task has ended, so it checks that this
        // station still exists before writing to it.
        selector->onSelected = [this, mine = Ref<Refueller>(this), chosen = Ref<FuelTank>(tank)] {
            if (mine) selected = chosen;
        };
        selector->SetActive(true);
        isAny = true;
    }
    return isAny;
}

void Refueller::EndBy(Servant& servant, TaskStatus status) {
    if (status == TaskStatus::Success && selected) selected->SetValue(1);
    // Done for every status, so that a job broken off leaves no selector showing.
    for (FuelTank* tank : Enlisted<FuelTank>::All())
        if (Ref<Selector> selector = tank->node->Find<Selector>()) selector->SetActive(false);
    TimedInteractable::EndBy(servant, status);
}

}
