/*
 * Keeps the pictures of the house in step with the hour and with what the player has. On being
 * enabled it sets the light and the things once, then starts two endless tasks, one that blinks
 * and one that looks at the clock. SetLight notes in isEvening what is shown now, and the clock
 * task compares this with IsEvening to learn when the light must change.
 */
#include "headquarters/house/HouseMood.h"
#include "core/time/TimeController.h"
#include "engine/Format.h"
#include "engine/Random.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "headquarters/Headquarters.h"
#include "ui/widgets/SceneViews.h"
#include <cmath>
#include <numbers>

namespace velmora {

template struct Components<HouseMood>;

static constexpr int eveningHour = 20, morningHour = 6;
static constexpr Color white{255, 255, 255, 255}, lamplight{0xF6, 0xE6, 0xE2, 255}, pink{0xFF, 0xE4, 0xF0, 255};
static constexpr int fullJar = 4;
// The staircase's banister winds up through the house.
static constexpr float stairsX = 1485, stairsBottom = 1564, stairsTop = 562, turnHeight = 185, stairsWidth = 44;

void HouseMood::Describe(Fields& f) { f(FIELDS(house, blink, lights, jar, slide, compliment, lit)); }

void HouseMood::OnEnable() {
    SetLight();
    Refresh();
    Run(Blink());
    Run(WatchClock());
}

bool HouseMood::IsEvening() const {
    const int hour = time.DateTimeNowUtc().ToLocal().Hour();
    // Evening runs over midnight, hence the "or": 23 and 5 belong to it, 6 and 19 do not. A held
    // value goes before the clock.
    return held.value_or(hour >= eveningHour || hour < morningHour);
}

void HouseMood::Hold(std::optional<bool> evening) {
    held = evening;
    SetLight();
}

void HouseMood::SetLight() {
    isEvening = IsEvening();
    house->box.sprite = isEvening ? "pictures/house/house-evening" : "pictures/house/house";
    lights->SetActive(isEvening);
    for (const Ref<Node>& each : lit) {
        const Ref<SpriteColorizer> all = each->Get<SpriteColorizer>();
        (all ? *all : each->Add<SpriteColorizer>()).color = isEvening ? lamplight : white;
    }
}

Task<> HouseMood::WatchClock() {
    for (;; co_await RealSeconds(30))
        if (isEvening != IsEvening()) SetLight();
}

Task<> HouseMood::Blink() {
    for (;;) {
        co_await RealSeconds(Random::Shared().Float(3, 7));
        blink->SetActive(true);
        co_await RealSeconds(0.2);
        blink->SetActive(false);
    }
}

void HouseMood::Blush() {
    house->box.ink = white;
    Sequence().Append(Tween::Tint(house, pink, 0.4f)).Append(Tween::Tint(house, white, 0.6f)).Play();
}

/// Of everything that is built one screw is left over.
void HouseMood::Refresh() {
    int looks = 0, owned = 0;
    for (const DecorData& decor : owner.data.decors) {
        // The first look has index 0 and counts as nothing gained, so a thing with three looks
        // adds two.
        looks += int(decor.states.size()) - 1;
        owned += owner.Now(decor).index;
    }
    // Rounded down: 7 of 10 looks give 7 * 4 / 10, which is picture 2. Picture 4 needs all of
    // them.
    jar->box.sprite = Format("pictures/house/screws-{0}", looks > 0 ? owned * fullJar / looks : 0);
    const DecorData* way = owner.data.FindDecor(slide->name);
    slide->SetActive(way && owner.IsReachable(*way));   // else its hole is seen below the shutters
    PlaceCompliment();
}

/// The higher on the banister, the more people have said.
void HouseMood::PlaceCompliment() {
    const int most = owner.data.MaxPrestigeMilestoneTargetPoints();
    const float share = most > 0 ? std::min(1.f, float(owner.prestige.Score()) / float(most)) : 0;
    // Heights count downwards, so y falls from 1564 to 562 as the share grows; half the points
    // give 1063.
    const float y = stairsBottom + (stairsTop - stairsBottom) * share;
    // One whole turn for each 185 of height: x is 1441 at the bottom and 1529 half a turn further
    // up.
    const float angle = 2 * std::numbers::pi_v<float> * (stairsBottom - y) / turnHeight;
    const Vec2 place{stairsX - stairsWidth * std::cos(angle), y};
    Tween::Move(compliment, place, 0.8f).Play();
}

}
