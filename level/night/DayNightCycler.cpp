/*
 * Moves one value between day and night and spreads it at every update over tinted nodes and over
 * the pictures laid above those of the day. OnStart gathers the nodes by name and by picture, so
 * nodes added later are not picked up. OnUpdate then asks Wanted for the target, goes towards it
 * and samples the groups and the enlisted blocks. NightTime replaces that target through Hold
 * while it is enabled. The static prevDelta carries the light over to a later cycler in
 * ManualGlobal mode.
 */
#include "level/night/DayNightCycler.h"
#include "engine/Random.h"
#include "engine/draw/Painter.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "level/Enlisted.h"
#include "level/goals/ObjectivesController.h"
#include "ui/widgets/SceneViews.h"
#include <algorithm>

namespace velmora {

static constexpr float changeTime = 1.5f;   // seconds from night to day, when it does not follow the level's clock

template struct Components<DayNightCycler, SpriteSwapperBlock, NightTime>;

void SpriteSwapperBlock::Describe(Fields& f) { f(FIELDS(sprite)); }
void SpriteSwapperBlock::OnEnable() { Enlisted<SpriteSwapperBlock>::Join(*this); }
void SpriteSwapperBlock::OnDisable() { Enlisted<SpriteSwapperBlock>::Leave(*this); }

void SpriteSwapperBlock::OnDraw(Canvas& canvas) {
    const Rect place = BoxContent(node->box, node->content).sprite;
    // Capped at 1 before scaling, so that the byte cannot overflow; a share of 0.5 gives 127.
    if (swapAlpha > 0) canvas.Sprite(place, sprite, {255, 255, 255, std::uint8_t(std::min(swapAlpha, 1.f) * 255)});
}

void DayNightCycler::TintGroup::Describe(Fields& f) { f(FIELDS(tag, sprites, day, night, tintCurve, randomOffsetRange)); }

// The alpha goes to the node and is then set to full in the colour, so that it does not count
// twice.
static void Colour(Node& thing, Color color) {
    thing.alpha = float(color.a) / 255;
    color.a = 255;
    if (!thing.box.sprite.empty()) thing.box.ink = color;
    else if (Ref<SpriteColorizer> all = thing.Get<SpriteColorizer>()) all->color = color;
    else thing.Add<SpriteColorizer>().color = color;
}

void DayNightCycler::TintGroup::Sample(float dayNight) const {
    for (std::size_t i = 0; i < sprites.size(); ++i) {
        // A node that is gone is skipped but keeps its place, because randomator is matched by
        // index.
        if (!sprites[i]) continue;
        const float offset = i < randomator.size() ? randomator[i] : 0;
        // An offset of 0.1 turns a curve value of 0.45 into 0.55; the clamp keeps the sum within
        // the two colours.
        Colour(*sprites[i], Mix(day, night, std::clamp(tintCurve(dayNight) + offset, 0.f, 1.f)));
    }
}

void DayNightCycler::Describe(Fields& f) { f(FIELDS(mode, dayNight, tintGroups, spriteSwaps, spriteSwapRoot)); }

template <class Act> static void ForAllBelow(Node& root, const Act& act) {
    act(root);
    for (Node* child : root.Children()) ForAllBelow(*child, act);
}

void DayNightCycler::OnStart() {
    ForAllBelow(spriteSwapRoot ? *spriteSwapRoot : *node, [this](Node& thing) {
        for (TintGroup& group : tintGroups)
            if (!group.tag.empty() && group.tag == thing.name) group.sprites.push_back(&thing);
        const std::string* night = spriteSwaps.Find(thing.box.sprite);
        // A block that is already there keeps the sprite it was given.
        if (night && !thing.Get<SpriteSwapperBlock>()) thing.Add<SpriteSwapperBlock>().sprite = *night;
    });
    // Drawn after the walk, since the walk still adds to the sprites. A range of 0 draws nothing,
    // and Sample then uses an offset of 0.
    for (TintGroup& group : tintGroups)
        for (std::size_t i = 0; group.randomOffsetRange > 0 && i < group.sprites.size(); ++i)
            group.randomator.push_back(Random::Shared().Float(-group.randomOffsetRange, group.randomOffsetRange));
    if (mode == ControlMode::ManualGlobal) dayNight = std::exchange(prevDelta, -1.f);
    own = dayNight;
    // A hold made before the start shows at once, without a fade.
    if (held) dayNight = *held;
}

float DayNightCycler::Wanted() const {
    if (held) return *held;
    if (mode != ControlMode::LevelTimer) return own;
    const ITimeObjective& clock = objectives.TimeObjective;
    const float start = clock.MaxTime() * NightStart, end = clock.MaxTime() * NightEnd;
    // With a maximum of 100 seconds, evening lasts from 63 to 80, and 71.5 gives 8.5 / 17 = 0.5. A
    // maximum of 0 or infinity makes start and end equal and means day.
    return start == end ? 0 : std::clamp((clock.Time() - start) / (end - start), 0.f, 1.f);
}

/// Evening falls with the clock. Day breaks softly, when the level is over.
void DayNightCycler::OnUpdate() {
    const float wanted = Wanted(), step = Clock::UnscaledDelta() / changeTime;
    // Towards day the value goes in steps, at 60 frames a second about 0.011 each. Towards night
    // it steps when held and otherwise takes the wanted value directly, which moves along with the
    // clock by itself.
    if (wanted < dayNight) dayNight = std::max(wanted, dayNight - step);
    else dayNight = held ? std::min(wanted, dayNight + step) : wanted;
    prevDelta = dayNight;
    for (const TintGroup& group : tintGroups) group.Sample(dayNight);
    for (SpriteSwapperBlock* block : Enlisted<SpriteSwapperBlock>::All()) block->Sample(dayNight);
}

void NightTime::Describe(Fields& f) { f(FIELDS(dayNight)); }

// The cycler keeps one held value, so a later Hold replaces an earlier one.
void NightTime::OnEnable() {
    if (cycler) cycler->Hold(dayNight);
}

void NightTime::OnDisable() {
    if (cycler) cycler->LetGo();
}

}
