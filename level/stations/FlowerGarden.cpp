/*
 * Leads each bed from Emptied through Planted and Growing to Matured, and back. FlowerGarden picks
 * the bed for each step by its state and progress, and Flower does the work and raises the events.
 * FlowerWater listens to both: the garden's pouring events move the bellboy, and a bed's
 * onStartGrowing calls the callbacks at the same index. Starting a flower's growth and telling
 * that pouring started are separate calls on the garden.
 */
#include "level/stations/FlowerGarden.h"
#include "core/events/LevelEvents.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/animator/Animator.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/value/Operations.h"
#include "level/people/Servant.h"
#include "level/upgrades/IUpgradeTiers.h"
#include "ui/widgets/SceneViews.h"
#include <algorithm>

namespace velmora {

static const bool flowerGardenAreKnown =
    (ComponentTypes::Add<Flower, FlowerGarden, FlowerWater>(),
     Operations::Add<&FlowerGarden::PlantFlower, &FlowerGarden::EmptyFlower, &FlowerGarden::StartPouringFlower,
                     &FlowerGarden::PouringStarted, &FlowerGarden::PouringStopped, &FlowerGarden::FirstEmptyFLowerObject,
                     &FlowerGarden::MostGrownFlowerObject, &FlowerGarden::MostGrownFlowerTimer, &FlowerGarden::MostGrownFlowerProgress,
                     &FlowerWater::PlayBellboyAnimation, &FlowerWater::EnableOneObject, &FlowerWater::HideAllChilds>(),
     true);

void Flower::Describe(Fields& f) {
    f(FIELDS(onEmptied, onPlanted, onStartGrowing, onMatured, timerPosition, skins, skinCountKey, skinCounts));
}

// The tier is clamped to the list, so a higher one uses the last entry: with counts 1, 2, 3, tier
// 5 gives 3 and tier 0 gives 1. An empty list, or an entry below 1, still gives 1.
int Flower::CurrentSkinCount() const {
    if (skinCounts.empty()) return 1;
    const int tier = skinCountKey.empty() ? 0 : upgrades->GetTier(skinCountKey);
    return std::max(1, skinCounts[std::size_t(std::clamp(tier, 0, int(skinCounts.size()) - 1))]);
}

// Leaves progress alone and relies on its being 0, as it is at first and after Empty.
void Flower::Plant() {
    state = FlowerState::Planted;
    const auto& kinds = skins->Children();
    // There may be fewer kinds than the tier allows: a count of 3 with two children becomes 2.
    const int count = std::min(CurrentSkinCount(), int(kinds.size()));
    Node& chosen = *kinds.at(std::size_t(Random::Shared().Int(0, count)));
    currentFlowerSkin = chosen.Get<FlowerSkin>();
    chosen.SetActive(true);   // its first stage shows with it
    onPlanted.Raise(*node);
}

void Flower::BeginPouring(float duration, float additionalProgress) {
    // An earlier pouring is brought to its end first, so that the sum below starts from its full
    // growth. This can ripen the flower, which is why the state is checked only afterwards.
    if (pouring.IsActive()) pouring.Complete();
    if (state == FlowerState::Matured) return;
    state = FlowerState::Growing;
    onStartGrowing.Raise(*node);
    // The goal is fixed now and handed to EndPouring: from 0.25 with 0.5 more it is 0.75, whatever
    // the last step of the tween wrote.
    const float grown = progress + additionalProgress;
    pouring.Replace(Tween::To(this, progress, grown, duration).Scaled().OnComplete([this, grown] { EndPouring(grown); }));
}

void Flower::EndPouring(float grown) {
    progress = grown;
    // Growth may overshoot: 0.75 and 0.5 make 1.25, and Mature sets progress back to 1.
    if (grown >= 1) Mature();
    // Checked because Empty clears the skin, which a listener of onMatured could have called just
    // before.
    if (currentFlowerSkin) currentFlowerSkin->IncreaseStage();
}

void Flower::Mature() {
    state = FlowerState::Matured;
    progress = 1;
    onMatured.Raise(*node);
}

void Flower::Empty() {
    // Stopped first, or a running tween could go on writing progress into the emptied bed.
    pouring.Kill();
    state = FlowerState::Emptied;
    progress = 0;
    currentFlowerSkin = {};
    for (Node* kind : skins->Children()) kind->SetActive(false);
    onEmptied.Raise(*node);
}

void FlowerGarden::Describe(Fields& f) { f(FIELDS(flowers, onPouringStarted, onPouringStopped)); }

void FlowerGarden::OnEnable() { Listen<Level_Reset, &FlowerGarden::Reset>(); }

void FlowerGarden::Reset() {
    // Beds that are empty already are emptied too, so their onEmptied is raised again.
    for (const Ref<Flower>& flower : flowers) flower->Empty();
}

// The order of the list decides between several beds in the same state; the result is null when
// there is none.
Ref<Flower> FlowerGarden::First(FlowerState state) const {
    for (const Ref<Flower>& flower : flowers)
        if (flower->State() == state) return flower;
    return {};
}

Ref<Flower> FlowerGarden::MostGrownFlower() const {
    Ref<Flower> most;
    for (const Ref<Flower>& flower : flowers) {
        const bool isGrowing = flower->State() == FlowerState::Planted || flower->State() == FlowerState::Growing;
        // A planted bed counts with progress 0, so it can get its first water. With equal progress
        // the earlier bed stays chosen, because only a greater value replaces it.
        if (isGrowing && (!most || flower->NormalizedProgress() > most->NormalizedProgress())) most = flower;
    }
    return most;
}

// Also true for a garden without beds, as all_of is for an empty range.
bool FlowerGarden::AllFlowersMatured() const {
    return std::ranges::all_of(flowers, [](const Ref<Flower>& flower) { return flower->State() == FlowerState::Matured; });
}

Ref<Node> FlowerGarden::MostGrownFlowerTimer() const {
    const Ref<Flower> most = MostGrownFlower();
    return most ? most->TimerPosition() : Ref<Node>();
}

float FlowerGarden::MostGrownFlowerProgress() const {
    const Ref<Flower> most = MostGrownFlower();
    return most ? most->NormalizedProgress() : 0;
}

// False when no bed is empty; nothing has changed then.
bool FlowerGarden::PlantFlower() {
    const Ref<Flower> empty = FirstEmptyFlower();
    if (empty) empty->Plant();
    return bool(empty);
}

bool FlowerGarden::EmptyFlower() {
    const Ref<Flower> ripe = FirstMaturedFlower();
    if (ripe) ripe->Empty();
    return bool(ripe);
}

// Does nothing when no bed is planted or growing.
void FlowerGarden::StartPouringFlower(float duration, float progress) {
    if (const Ref<Flower> most = MostGrownFlower()) most->BeginPouring(duration, progress);
}

void FlowerWater::Describe(Fields& f) { f(FIELDS(pouringEvents, onStopPouring, onStartPouring)); }

// The handler takes no arguments, so each relay remembers the index of its bed. It keeps a plain
// reference to the FlowerWater, which owns it through listeners.
FlowerWater::Relay::Relay(FlowerWater& water, Flower& flower, std::size_t index) : water(water), index(index) {
    Listen<&Relay::Raise>(flower.onStartGrowing);
}

void FlowerWater::Relay::Raise() { Invoke(water.pouringEvents[index], *water.node); }

void FlowerWater::OnStart() {
    // Comes before the check for a garden, so the bellboy's animation is ended with the level even
    // without one.
    Listen<Level_End, &FlowerWater::StopPouring>();
    if (!flowerGarden) return;
    Listen<&FlowerWater::StartPouring>(flowerGarden->onPouringStarted);
    Listen<&FlowerWater::StopPouring>(flowerGarden->onPouringStopped);
    const auto& flowers = flowerGarden->Flowers();
    if (pouringEvents.size() != flowers.size())
        Log::Error("Listeners count not equals flowers count : {0} != {1}", pouringEvents.size(), flowers.size());
    // Goes only as far as the shorter list: three callbacks and two beds make two relays, and the
    // third callback is not used.
    for (std::size_t i = 0; i < std::min(flowers.size(), pouringEvents.size()); ++i)
        listeners.push_back(Make<Relay>(*this, *flowers[i], i));
}

void FlowerWater::ShowPouring(bool isPouring) {
    const Ref<Servant> bellboy = Servant::GetServant(ServantRole::Bellboy);
    if (const Ref<Animator> animator = bellboy ? bellboy->Animator() : nullptr) animator->SetBool("CustomAnimation", isPouring);
}

void FlowerWater::StartPouring() {
    ShowPouring(true);
    Invoke(onStartPouring, *node);
}

void FlowerWater::StopPouring() {
    ShowPouring(false);
    Invoke(onStopPouring, *node);
}

void FlowerWater::PlayBellboyAnimation(const std::string& state) {
    const Ref<Servant> bellboy = Servant::GetServant(ServantRole::Bellboy);
    if (const Ref<Animator> animator = bellboy ? bellboy->Animator() : nullptr) animator->Play(state);
}

void FlowerWater::EnableOneObject(const std::string& child) {
    // Compares every child, so a name that none of them has leaves them all hidden.
    for (Node* one : node->Children()) one->SetActive(one->name == child);
}

void FlowerWater::HideAllChilds() { EnableOneObject(""); }

}
