/*
 * Plays the music of the house and the sounds of its things. PlayMusic decides anew every half
 * second: silence while a long piece plays on the house's own voice, the evening sounds after
 * dark, else the house tune with the instrument of the room in sight. Answer uses the same voice
 * for a tapped thing, which is how a long piece started there silences the music.
 */
#include "headquarters/house/HouseSounds.h"
#include "core/sound/Sound.h"
#include "engine/audio/AudioSource.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "headquarters/Headquarters.h"
#include "headquarters/house/HouseMood.h"
#include "headquarters/shop/HeadquartersShopWindow.h"
#include "ui/camera/BoundedCamera.h"
#include "ui/place/FurnishedPlaceView.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

template struct Components<HouseSounds>;

static constexpr double longestTone = 3;   // seconds; what plays on is a piece of its own
static constexpr float nearShare = 0.7f;   // of the house's height: who sees more looks at no room

void HouseSounds::Describe(Fields& f) { f(FIELDS(view, camera, mood)); }

void HouseSounds::OnStart() {
    // The voice has to exist before the music task starts, which asks it at once whether it is
    // playing.
    voice = &node->Add<AudioSource>();
    Run(PlayMusic());
}

Task<> HouseSounds::PlayMusic() {
    for (;; co_await RealSeconds(0.5)) {
        // The continue still goes through the wait in the loop's head, so the task rests half a
        // second here too. The shop is the one window under which the house's music goes on being
        // chosen.
        if (!windows.IsFree() && !windows.IsWindowOpened<HeadquartersShopWindow>()) continue;   // the attic has music of its own
        const bool isRecord = voice->IsPlaying() && voice->clip->Seconds() > longestTone;
        if (isRecord) Sound::StopMusic();
        else if (mood->IsEvening()) Sound::PlayMusic(AudioEvent::HouseEvening, 2, 2);
        else Sound::PlayMusicStep(AudioEvent::Music_House, Instrument());
    }
}

/// Where the middle of the view is.
const RoomData* HouseSounds::RoomInSight() const {
    const Vec2 middle = Layout::OnScreen(*node).Centre();
    const DecorData* nearest = nullptr;
    float least = 0;
    for (const DecorData& decor : house.data.decors) {
        const Ref<Node> thing = view->NodeOf(decor.id);
        const float distance = thing ? Distance(Layout::OnScreen(*thing).Centre(), middle) : 0;
        // A thing without a node is passed over; the first one with a node is taken whatever its
        // distance.
        if (!thing || (nearest && distance >= least)) continue;
        nearest = &decor;
        least = distance;
    }
    return nearest ? house.data.FindRoomOf(nearest->id) : nullptr;
}

/// The music room's tune is for black keys until the piano has others.
int HouseSounds::Instrument() const {
    // Instrument 0 is the general one. With a house 1000 high, a view of more than 700 gets it, as
    // does a room that is still closed.
    if (camera->CameraBounds().h > camera->OuterBounds().h * nearShare) return 0;
    const RoomData* room = RoomInSight();
    if (!room || !house.IsOpen(room->id)) return 0;
    const DecorData* piano = house.data.FindDecor("HQ_Decor_Piano");
    // The piano counts only in the room that holds it, and only beyond its first look.
    const bool hasWhiteKeys = piano && std::ranges::count(room->decorIds, piano->id) && house.Now(*piano).index > 0;
    return room->instrument + (hasWhiteKeys ? 1 : 0);
}

Task<> HouseSounds::Answer(std::string thing) {
    const DecorData* decor = house.data.FindDecor(thing);
    const Ref<Node> there = view->NodeOf(thing);
    if (!decor || !there) co_return;
    const std::vector<std::string>& tones = house.Now(*decor).sounds;
    if (tones.empty()) co_return;
    const Rect seen = Layout::OnScreen(*there);
    const float place = seen.w > 0 ? (pointer.Place().x - seen.x) / seen.w : 0;
    // Six tones and a finger at 0.95 of the width give int(5.7), the last one. The clamp catches a
    // finger beside the thing, and the right edge itself, which would give 6.
    const int tone = std::clamp(int(place * float(tones.size())), 0, int(tones.size()) - 1);
    voice->clip = co_await audio.Load(tones[std::size_t(tone)]);
    voice->Play();
}

}
