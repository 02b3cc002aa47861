/*
 * Fades the island between day and evening and paints the light on top. OnUpdate moves one value,
 * dusk, from 0 to 1 or back, and switches the ambience when the target changes. OnDraw darkens the
 * picture, then collects the things that have a picture of their lights and draws glows,
 * brightened neighbours, flames and fireflies over it. The order matters, since what is drawn
 * before the dark layer would be dimmed by it.
 */
#include "expedition/scene/IslandEvening.h"
#include "core/sound/Sound.h"
#include "core/time/TimeController.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Pictures.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "expedition/scene/IslandPictureFiles.h"
#include "expedition/scene/IslandThings.h"
#include <algorithm>
#include <cmath>

namespace velmora {

template struct Components<IslandEvening>;

static constexpr int eveningHour = 20, morningHour = 6;
static constexpr float duskTime = 2, turnOfBeam = 8;   // seconds
static constexpr Vec2 fireLight{900, 680}, lampLight{380, 290};

void IslandEvening::Describe(Fields& f) { f(FIELDS(island, things, hasAurora)); }

bool IslandEvening::IsEvening() const {
    const int hour = time.DateTimeNowUtc().ToLocal().Hour();
    // A held value wins over the clock. The hours wrap around midnight, hence the or: 23 and 5 are
    // evening, 6 and 19 are not.
    return held.value_or(hour >= eveningHour || hour < morningHour);
}

void IslandEvening::OnUpdate() {
    const float wanted = IsEvening();
    // The sound is started only when the wanted state differs from the last one, not in each
    // frame.
    if (std::exchange(heard, wanted) != wanted) Sound::PlayAmbience(wanted > 0 ? AudioEvent::IslandNight : AudioEvent::ExpAmbience);
    const float step = float(Clock::UnscaledDelta()) / duskTime;
    // A negative dusk means that none was set yet, and the state is taken at once; later it
    // changes by at most half per second.
    dusk = dusk < 0 ? wanted : dusk + std::clamp(wanted - dusk, -step, step);
}

std::vector<IslandEvening::Light> IslandEvening::Burning() const {
    std::vector<Light> lights;
    for (const Node* thing : things->node->Children()) {
        if (!thing->IsActiveSelf() || !thing->box.sprite.starts_with("pictures/island/")) continue;
        // Cuts the 16 characters of the folder: "pictures/island/kiln" becomes "kiln", and
        // "kiln-lights" is looked up. Things without such a picture give no light.
        const std::string name = thing->box.sprite.substr(16), picture = IslandPicture(name + "-lights");
        if (!picture.empty()) lights.push_back({const_cast<Node*>(thing), picture, name == "campfire" || name == "kiln"});
    }
    return lights;
}

static float Flicker(const Node& thing) {
    // The place shifts the phase, so fires at different places don't flicker together. The
    // remainder keeps the number small enough for a precise float.
    const float now = float(std::fmod(Clock::RealNow(), 1000)) + thing.rect.x;
    return 1 + 0.025f * std::sin(now * 9) + 0.02f * std::sin(now * 23);
}

void IslandEvening::Shine(Canvas& canvas, const Light& light) const {
    const Rect place = light.thing->rect;
    const float flame = light.isFire ? Flicker(*light.thing) : 1;
    // Grows and shrinks around a point 50 above the middle of the lower edge, so the flame stays
    // in its place.
    canvas.Push({}, {flame, flame}, 0, {place.x + place.w / 2, place.y + place.h - 50}, 1);
    canvas.Sprite(place, light.picture);
    canvas.Pop();
    if (dusk <= 0 || !light.picture.ends_with("lighthouse-lights")) return;
    const Vec2 lamp{place.x + place.w / 2, place.y + place.h - 40 - 336};
    canvas.Push({}, {1, 1}, float(std::fmod(Clock::RealNow() / turnOfBeam, 1)) * 360, lamp, 1);
    // The beam's left edge lies on the lamp and its height is centred there, so the turn swings it
    // around the lamp once in eight seconds.
    canvas.Sprite({lamp.x, lamp.y - 130, 900, 260}, "pictures/island/lighthouse_beam", {255, 255, 255, std::uint8_t(200 * dusk)});
    canvas.Pop();
}

/// What stands near a light is drawn once more: the nearer, the clearer.
void IslandEvening::LightUp(Canvas& canvas, const std::vector<Light>& lights) const {
    for (Node* thing : things->node->Children()) {
        if (!thing->IsActiveSelf() || !canvas.Shows(thing->rect)) continue;
        float nearest = 1;
        for (const Light& light : lights) {
            const Vec2 reach = light.isFire ? fireLight : lampLight;
            const Vec2 away = thing->rect.Centre() - light.thing->rect.Centre();
            // Distance in halves of the glow's size: 95 to the side of a lamp, whose light is 380
            // wide, gives 0.5, and so a share of 0.375 at full dusk. A light counts as 0 away from
            // itself; from 1 on nothing is added.
            nearest = std::min(nearest, &*light.thing == thing ? 0 : std::hypot(away.x / reach.x * 2, away.y / reach.y * 2));
        }
        const float share = 0.75f * (1 - nearest) * dusk;
        if (share < 0.03f) continue;
        // A single picture can be painted directly with its own turn and scale; a thing with
        // children is drawn as a whole, with the share handed to Push.
        if (thing->Children().empty()) {
            canvas.Push(thing->position, thing->scale, thing->turn, thing->rect.Centre(), 1);
            canvas.Sprite(thing->rect, thing->box.sprite, {255, 255, 255, std::uint8_t(255 * share * thing->alpha)});
        } else {
            canvas.Push({}, {1, 1}, 0, {}, share);
            canvas.Draw(*thing);
        }
        canvas.Pop();
    }
}

/// Drifts to and fro over the upper half of the sky.
void IslandEvening::DrawAurora(Canvas& canvas) const {
    const float now = float(std::fmod(Clock::RealNow(), 3600));
    int number = 0;
    for (const char* veil : {"pictures/island/aurora", "pictures/island/aurora_2", "pictures/island/aurora_3"}) {
        const float drift = 90 * std::sin(now * (0.2f + 0.05f * float(number)) + float(number) * 2);
        // Glows between half and full, each veil at its own phase.
        const float glow = 0.75f + 0.25f * std::sin(now * 0.4f + float(number) * 1.7f);
        canvas.Sprite({node->rect.x + 40 + 90 * float(number) + drift, node->rect.y - 30 + 40 * float(number), 1700, 560}, veil,
                      {255, 255, 255, std::uint8_t(255 * dusk * glow)});
        ++number;
    }
}

void IslandEvening::DrawFireflies(Canvas& canvas) const {
    constexpr int count = 60;
    const float now = float(std::fmod(Clock::RealNow(), 3600));
    const Rect whole = island->rect;
    for (int i = 0; i < count; ++i) {
        // The remainders scatter the fireflies by their number alone, so they keep their places
        // from frame to frame without being stored. Number 1 gets 940 of 997 across and 674 of 991
        // down.
        const float x = float(i * 7919 % 997) / 997, y = float(i * 104729 % 991) / 991, pace = 0.3f + 0.05f * float(i % 7);
        const Vec2 at{whole.x + whole.w * (0.12f + 0.76f * x) + 60 * std::sin(now * pace + float(i)),
                      whole.y + whole.h * (0.12f + 0.76f * y) + 40 * std::sin(now * pace * 1.4f + float(i * 2))};
        // The negative half of the wave is cut off, so a firefly is dark about half of the time.
        const float glow = std::max(0.f, std::sin(now * pace * 2.2f + float(i * 5))) * dusk;
        canvas.Sprite({at.x - 20, at.y - 20, 40, 40}, "pictures/island/firefly", {255, 255, 255, std::uint8_t(255 * glow)});
    }
}

void IslandEvening::OnDraw(Canvas& canvas) {
    if (dusk > 0) canvas.Sprite(node->rect, "pictures/island/evening", {255, 255, 255, std::uint8_t(255 * dusk)});
    if (dusk > 0 && hasAurora) DrawAurora(canvas);
    const std::vector<Light> lights = Burning();
    // Lights are painted with the island's own shift and scale, so they stay on their things when
    // the view moves.
    canvas.Push(island->position, island->scale, 0, island->rect.Centre(), 1);
    if (dusk > 0) {
        for (const Light& light : lights) {
            const Vec2 middle = light.thing->rect.Centre(), size = (light.isFire ? fireLight : lampLight) * Flicker(*light.thing);
            canvas.Sprite({middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y}, "pictures/island/light",
                          {255, 255, 255, std::uint8_t(255 * dusk)});
        }
        LightUp(canvas, lights);
    }
    // Fires burn by day too; other lights need some dusk.
    for (const Light& light : lights)
        if (dusk > 0 || light.isFire) Shine(canvas, light);
    if (dusk > 0) DrawFireflies(canvas);
    canvas.Pop();
}

}
