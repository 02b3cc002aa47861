/*
 * Tints the enabled suites dark one by one after a level that was not won, and tints them back at
 * Level_Prepare or when the main menu is enabled. Darken notes a room's colorizer in rooms before
 * it fades it, and LightUp empties that list, so it lights the rooms that darkening had reached.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "core/events/SceneEvents.h"
#include "engine/object/Container.h"
#include "engine/tween/Tween.h"
#include "level/stations/Suite.h"
#include "ui/widgets/SceneViews.h"

namespace velmora {

namespace {

constexpr Color dark{70, 78, 130, 255}, lit{255, 255, 255, 255};
constexpr double betweenRooms = 0.2;
constexpr float fade = 0.35f;

/// After a lost level the lights go out, one room after the other, until the hotel is in use again.
class LightsOut : public Object {
public:
    LightsOut() {
        Listen<&LightsOut::OnLevelEnd>();
        Listen<Level_Prepare, &LightsOut::LightUp>();
        Listen<Game_MainMenuControllerEnabled, &LightsOut::LightUp>();
    }

private:
    void OnLevelEnd(const Level_End& level) {
        if (!level.Win) darkening = Darken();
    }
    Task<> Darken() {
        // The nodes are noted before the first wait, since suites may change while the task
        // sleeps.
        std::vector<Ref<Node>> left;
        for (const Suite* suite : Suite::EnabledSuites()) left.push_back(suite->node);
        for (const Ref<Node>& room : left) {
            if (!room) continue;
            const Ref<SpriteColorizer> before = room->Get<SpriteColorizer>();
            const Ref<SpriteColorizer> light = before ? before : Ref<SpriteColorizer>(&room->Add<SpriteColorizer>());
            rooms.push_back(light);
            Tween::To(&*light, light->color, dark, fade).Play();
            // Shorter than a fade, so neighbours overlap: of five rooms the last begins at 0.8
            // seconds and is dark at 1.15.
            co_await RealSeconds(betweenRooms);
        }
    }
    void LightUp() {
        // Stopped first, or Darken would go on to darken further rooms after the list was emptied.
        darkening.Stop();
        // The list is taken out whole, so a second call finds nothing to light.
        for (const Ref<SpriteColorizer>& room : std::exchange(rooms, {}))
            if (room) Tween::To(&*room, room->color, lit, fade).Play();
    }

    std::vector<Ref<SpriteColorizer>> rooms;
    Task<> darkening;
};

const Installer lightsOut("LightsOut", [](Container& c) {
    c.Single<LightsOut>();
    AtStart<LightsOut>(c);
});

}

}
