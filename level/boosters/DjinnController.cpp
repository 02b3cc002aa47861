/*
 * Sends the djinn to everything in the scene that it can affect. A spent DjinnTonic calls Play,
 * which merely switches the booster node on; DjinnState then hands the things one by one to
 * DjinnIt. That places a pooled effect on each and invokes its operation. The list of affected
 * things links the steps: it prevents double effects, blocks a new start and tells CleanUp what to
 * return.
 */
#include "level/boosters/DjinnController.h"
#include "core/events/WalletEvents.h"
#include "core/utils/ObjectPool.h"
#include "engine/Random.h"
#include "engine/animator/Animator.h"
#include "engine/animator/StateHook.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/value/Operations.h"
#include "level/Enlisted.h"
#include "level/boosters/Djinnable.h"
#include "level/stations/Interactable.h"
#include <algorithm>

namespace velmora {

/// While it lasts, the djinn reaches one thing after the other, in the order that chance gives.
class DjinnState : public StateHook {
public:
    void Describe(Fields& f) override { f(FIELDS(time)); }

    void OnEnter(Animator&) override {
        targets.assign(Djinnable::All().begin(), Djinnable::All().end());
        // Written as i + 1 so that an empty list does not wrap around below zero.
        for (std::size_t i = 0; i + 1 < targets.size(); ++i)
            std::swap(targets[i], targets[std::size_t(Random::Shared().Int(int(i) + 1, int(targets.size())))]);
        launched = 0;
        t = 0;
    }

    void OnUpdate(Animator& animator) override {
        t += Clock::Delta();
        SceneSingleton<DjinnController> djinn;   // of today's scene: this is part of data that outlives it
        // The first goes at once, the next after each further interval. A long frame catches up:
        // at 0.6 seconds with 0.25 between them, three have been launched. Things that are gone
        // are skipped but still counted.
        for (; launched < targets.size() && t > time * float(launched); ++launched)
            if (targets[launched] && djinn) djinn->DjinnIt(*targets[launched]);
        if (launched == targets.size()) animator.SetTrigger("Hide");
    }

private:
    float time = 0.25f;   // seconds between two
    std::vector<Ref<Djinnable>> targets;
    std::size_t launched = 0;
    float t = 0;
};

static const bool djinnControllerAreKnown =
    (ComponentTypes::Add<DjinnController, Djinnable>(), StateHooks::Add<DjinnState>(), Operations::Add<&DjinnController::Play>(), true);

void Djinnable::Describe(Fields& f) { f(FIELDS(onDjinn)); }
const std::vector<Djinnable*>& Djinnable::All() { return Enlisted<Djinnable>::All(); }

void Djinnable::OnCreate() {
    if (djinn) djinn->node->Get<ObjectPool>()->InstantiateSample(1);
}

void Djinnable::OnEnable() { Enlisted<Djinnable>::Join(*this); }
void Djinnable::OnDisable() { Enlisted<Djinnable>::Leave(*this); }

void DjinnController::Describe(Fields& f) { f(FIELDS(booster, fxTime)); }
void DjinnController::OnEnable() { Listen<&DjinnController::OnBoosterSpent>(); }
// Not while the booster is on, nor while effects of the last run are still out.
bool DjinnController::CanPlay() const { return !booster->IsActiveSelf() && affected.empty(); }
void DjinnController::Play() { booster->SetActive(true); }

void DjinnController::OnBoosterSpent(const Booster_Spent& event) {
    if (event.BoosterName == BoosterName::DjinnTonic && CanPlay()) Play();
}

void DjinnController::DjinnIt(Djinnable& thing) {
    const Ref<Djinnable> reached(&thing);
    // A thing reached twice keeps its one effect, but its operation below is invoked again.
    if (std::ranges::find(affected, reached) == affected.end()) {
        const Ref<Interactable> station = Interactable::At(thing.node);
        const Node& place = station && station->markerTransform ? *station->markerTransform : *thing.node;
        Node& effect = node->Get<ObjectPool>()->Get();
        // The centre on screen is brought back into this node's own space, measured from the
        // middle of its rectangle.
        effect.position = Layout::ToScreen(*node).Back(Layout::OnScreen(place).Centre()) - node->rect.Centre();
        effect.SetActive(true);
        thing.fx = &effect;
        affected.push_back(reached);
        // Only the first effect starts the timer, and its end clears all of them. Anything reached
        // later starts a new one.
        if (affected.size() == 1) Run(EndEffects());
    }
    Invoke(thing.onDjinn, *thing.node);
}

Task<> DjinnController::EndEffects() {
    co_await RealSeconds(fxTime);
    CleanUp();
}

void DjinnController::CleanUp() {
    // The list is emptied before the loop, and each fx is cleared as it is returned, so no effect
    // goes back twice.
    for (const Ref<Djinnable>& thing : std::exchange(affected, {}))
        if (thing && thing->fx) ReturnToPool(*std::exchange(thing->fx, {}));
}

}
