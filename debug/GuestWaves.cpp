/*
 * Numbers the guests of a level by wave and reads from the behavior tree how long its waits still
 * last. When a level is prepared, the repeat counts of the spawning repeaters become a queue with
 * one wave number for each expected guest, and each pre-spawned guest then takes the number at the
 * front. The observer keeps nothing itself: it searches the tree anew at each question and falls
 * back to zero or none when there is no director or no fitting wait.
 */
#include "debug/GuestWaves.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "engine/Format.h"
#include "engine/object/ClassName.h"
#include "engine/tree/ReadyTasks.h"
#include "level/people/CharacterMarker.h"
#include "level/people/Guest.h"
#include "level/session/LevelDirector.h"
#include <algorithm>

namespace velmora {

using tasks::Repeater;

// A repeater counts as a spawner if a task of the class SpawnGuest stands anywhere in what Whole()
// returns for it. The match is by class name, so renaming that task would empty this list, and
// with it the wave queue.
static std::vector<Ref<Repeater>> Spawners() {
    const Ref<LevelDirector> director = LevelDirector::Instance();
    if (!director) return {};
    std::vector<Ref<Repeater>> spawners = director->Behavior()->Tasks<Repeater>();
    std::erase_if(spawners, [](const Ref<Repeater>& each) {
        return std::ranges::none_of(each->Whole(), [](const TreeTask* task) { return ClassName(*task) == "SpawnGuest"; });
    });
    return spawners;
}

GuestWaveController::GuestWaveController() {
    Listen<Level_Prepare, &GuestWaveController::OnPrepare>();
    Listen<&GuestWaveController::OnSpawn>();
}

std::vector<int> GuestWaveController::GuestWaveQueue(const std::vector<int>& spawned, int directedGuests) {
    std::vector<int> queue{0};
    // A negative count, as of a repeater without end, adds nobody here; the filling below then
    // gives its wave the guests who are left.
    for (std::size_t wave = 0; wave < spawned.size(); ++wave) queue.insert(queue.end(), std::max(0, spawned[wave]), int(wave) + 1);
    // Counts {2, 3} give 0, 1, 1, 2, 2, 2; with 8 planned guests two more 2s follow. A queue
    // already longer than the plan is not cut.
    if (int(queue.size()) < directedGuests) queue.resize(directedGuests, int(spawned.size()));
    return queue;
}

void GuestWaveController::OnPrepare() {
    std::vector<int> spawned;
    for (const Ref<Repeater>& spawner : Spawners()) spawned.push_back(*spawner->count);
    // Cleared first, so that a level without spawners doesn't go on with numbers left from the
    // level before.
    guestWaveQueue.clear();
    if (const Ref<LevelDirector> director = LevelDirector::Instance(); director && !spawned.empty())
        guestWaveQueue = GuestWaveQueue(spawned, director->PlannedGuests());
}

void GuestWaveController::OnSpawn(const Game_SpawnGuest& e) {
    if (!e.IsPreSpawned || !e.Guest || guestWaveQueue.empty()) return;
    // A special guest leaves before the queue is touched, so he uses up no number and the guests
    // after him keep theirs.
    if (CharacterMarker::HasAnyMark(*e.Guest->node, {CharacterMark::SpecialGuest})) return;
    e.Guest->WaveNumber = guestWaveQueue.front();
    guestWaveQueue.erase(guestWaveQueue.begin());
}

/// The one that runs between two guests.
static Ref<tasks::Wait> RunningWait() {
    for (const Ref<Repeater>& spawner : Spawners())
        for (const Ref<tasks::Wait>& wait : spawner->Find<tasks::Wait>())
            if (wait->IsActive()) return wait;
    return {};
}

int GuestWaiterObserver::DirectedGuestLeftTime() const {
    const Ref<tasks::Wait> wait = RunningWait();
    // Fractions are cut off: 2.9 seconds show as 2, and 0 may also mean that nothing is waiting.
    return wait ? int(wait->SecondsLeft()) : 0;
}

/// Its number stands in the name of the variable that says how long it waits at least.
std::string GuestWaiterObserver::DirectedGuestWaveNumber() const {
    const Ref<tasks::Wait> wait = RunningWait();
    const std::string name = wait && wait->randomWaitMin.IsNamed() ? wait->randomWaitMin.Name() : "";
    const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    // Takes the first run of digits: a name like "Wave12Min3" would give "12". Without a running
    // wait, a named variable or a digit the answer is "0".
    const auto first = std::ranges::find_if(name, isDigit);
    const std::string digits(first, std::find_if_not(first, name.end(), isDigit));
    return digits.empty() ? "0" : digits;
}

// The names are compared without regard to case, "Logic" before "Routine". The first wait with
// that name decides: 0 if it isn't running, while an empty result means that no such wait was
// found.
std::optional<int> GuestWaiterObserver::LeftTimeOf(std::string_view variable) const {
    const Ref<LevelDirector> director = LevelDirector::Instance();
    if (!director) return {};
    for (const char* tree : {"Logic", "Routine"})
        if (const Ref<BehaviorTree> found = BehaviorTree::Find(*director->node, tree))
            for (const Ref<tasks::Wait>& wait : found->Tasks<tasks::Wait>())
                if (wait->waitTime.IsNamed() && ToLower(wait->waitTime.Name()) == ToLower(variable))
                    return wait->IsActive() ? int(wait->SecondsLeft()) : 0;
    return {};
}

}
