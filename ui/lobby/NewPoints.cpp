/*
 * Shows a gain of points as a short flight of pictures onto a tile, followed by a label with the
 * sum. Fly first looks for a closed drawer around the tile and, if there is one, hands the flight
 * to the NewPoints of the drawer's own tile. It runs over several seconds as a task, so it checks
 * after its waits whether the component still runs.
 */
#include "ui/lobby/NewPoints.h"
#include "core/SceneSingleton.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "ui/lobby/PlayButtonWidget.h"
#include "ui/widgets/TileDrawer.h"

namespace velmora {

template struct Components<NewPoints>;

static constexpr int mostThatFly = 8;

void NewPoints::Describe(Fields& f) { f(FIELDS(sample, scoreText)); }

Ref<NewPoints> NewPoints::OfDrawer(const Node& tile) {
    const Ref<TileDrawer> drawer = tile.FindAbove<TileDrawer>();
    return drawer && !drawer->IsOpen() ? drawer->Tile()->node->Find<NewPoints>() : Ref<NewPoints>();
}

// With 20 points, 8 pictures start 0.07 s apart and the label says "+20". It appears about 1.11 s
// after the start, just before the last picture lands at about 1.19 s. With 0 points nothing
// flies, but the label still shows.
Task<> NewPoints::Fly(int gained, std::string picture) {
    if (const Ref<NewPoints> drawer = OfDrawer(*node)) co_return co_await drawer->Fly(gained, picture);
    const SceneSingleton<PlayButtonWidget> play;
    const Rect here = Layout::OnScreen(*node);
    // The way is the offset from the tile to the Play button. A copy starts there and moves to
    // zero, which is the tile; without a Play button in the scene a fixed offset serves as the
    // start.
    const Vec2 way = play ? Layout::OnScreen(*play->node).Centre() - here.Centre() : Vec2{-600, 300};
    Sound::Play(AudioEvent::WinStarCounter);
    for (int i = 0; i < std::min(gained, mostThatFly); ++i) {
        const Ref<Node> one = Templates::Copy(*sample, *sample->node->Parent()).node;
        one->box.sprite = picture;
        one->position = way;
        one->SetActive(true);
        Tween::Move(one, {}, 0.7f).Ease(Ease::InOutQuad).OnComplete([one] { one->Destroy(); }).Play();
        co_await RealSeconds(0.07);
        if (!IsRunning()) co_return;
    }
    co_await RealSeconds(0.55);
    if (!IsRunning()) co_return;
    scoreText->SetText(Format("+{0}", gained));
    scoreText->SetActive(true);
    Tween::Punch(node->Parent(), 0.15f, 0.5f).Play();
    co_await RealSeconds(1.2);
    if (scoreText) scoreText->SetActive(false);
}

}
