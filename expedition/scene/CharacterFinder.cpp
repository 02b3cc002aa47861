/*
 * Points the way to her by working out afresh, in each late update, where she is on the screen,
 * holding a plate inside the edges there and turning its arrow; a press moves the camera to her
 * walker.
 */
#include "expedition/scene/CharacterFinder.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "expedition/scene/IslandWalker.h"
#include <algorithm>
#include <cmath>

namespace velmora {

template struct Components<CharacterFinder>;

static constexpr Vec2 inside{270, 300};   // how far from the edges the plate stays: clear of all buttons there
static constexpr float outside = 60;      // how far she must be beyond them

void CharacterFinder::Describe(Fields& f) { f(FIELDS(moveCameraToCharacter, plate, arrow)); }
void CharacterFinder::OnEnable() { Listen<&CharacterFinder::MoveCameraToCharacter>(moveCameraToCharacter->OnClick); }

void CharacterFinder::OnLateUpdate() {
    const Ref<Node> character = stage.Scene() ? stage.Scene()->Character() : Ref<Node>();
    const Rect screen = node->rect;
    // Without a scene or character the centre stands in, which is inside the screen, so the plate
    // stays hidden.
    const Vec2 there = character ? Layout::OnScreen(*character).Centre() : screen.Centre();
    plate->SetActive(!screen.Grown(outside).Contains(there));
    if (!plate->IsActiveSelf()) return;
    // The bounds need a screen at least 540 wide and 600 high. At 1000 by 800, someone at (1200,
    // 400) puts the plate at (730, 400), 230 right of the centre, with the arrow at 0 degrees.
    const Vec2 at{std::clamp(there.x, screen.x + inside.x, screen.x + screen.w - inside.x),
                  std::clamp(there.y, screen.y + inside.y, screen.y + screen.h - inside.y)};
    plate->position = at - screen.Centre();
    arrow->turn = std::atan2(there.y - at.y, there.x - at.x) * 57.29578f;
}

void CharacterFinder::MoveCameraToCharacter() {
    const Ref<IslandScene> scene = stage.Scene();
    if (scene) scene->LookAt(scene->Character()->Get<IslandWalker>()->Place(), 0.7f);
}

}
