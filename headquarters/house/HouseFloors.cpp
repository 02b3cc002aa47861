/*
 * Keeps shutters and dust sheets over the rooms that are not open yet, and takes them away when
 * they open. The rooms come from the child nodes, whose names are what the house is asked about. A
 * room that opens while it is shown stays covered until Open is run, and IsDirty reports just this
 * gap. Meanwhile LookOut moves a shutter now and then, and taps go through Knock to OnAnswer.
 */
#include "headquarters/house/HouseFloors.h"
#include "core/sound/Sound.h"
#include "engine/Random.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "headquarters/Headquarters.h"

namespace velmora {

template struct Components<HouseFloors>;

static constexpr const char* closed = "pictures/house/shutter";
static constexpr const char* ajar = "pictures/house/shutter-ajar";
static constexpr int knocksUntilSulking = 3;

namespace {

class HouseShutter : public Button {
    // The tap is passed on in Click and not by a listener, so the shutter has to say itself that
    // it answers.
    bool HasAnswer() const override { return true; }
    void Click() override {
        Button::Click();
        node->FindAbove<HouseFloors>()->Knock(node);
    }
};

}

void HouseFloors::OnCreate() {
    for (Node* room : node->Children()) {
        Room& each = rooms.emplace_back(Ref<Node>(room));
        for (Node* part : room->Children()) {
            // Whatever is not called "sheets" becomes a shutter, with a button, and flies off with
            // the others. Every room needs its sheets, as OpenRoom uses them unasked.
            if (part->name == "sheets") each.sheets = part;
            else each.shutters.emplace_back(part);
        }
        for (const Ref<Node>& shutter : each.shutters) shutter->Add<HouseShutter>();
    }
}

void HouseFloors::OnEnable() {
    // Rooms that are open by now vanish at once, without the show.
    for (const Room& room : rooms) room.node->SetActive(!house.IsOpen(room.node->name));
    Run(LookOut());
}

bool HouseFloors::IsDirty() const {
    return std::ranges::any_of(rooms, [this](const Room& room) { return room.node->IsActiveSelf() && house.IsOpen(room.node->name); });
}

Task<> HouseFloors::Open() {
    for (const Room& room : rooms) {
        if (!room.node->IsActiveSelf() || !house.IsOpen(room.node->name)) continue;
        // Not awaited, so the rooms overlap, each starting 0.35 seconds after the one before. The
        // wait at the end lasts until OpenRoom has switched their nodes off.
        Run(OpenRoom(room));
        co_await RealSeconds(0.35);
    }
    co_await Until([this] { return !IsDirty(); });
}

// Takes the room by value, so the coroutine has its own copy over all its waits.
Task<> HouseFloors::OpenRoom(Room room) {
    room.sheets->SetActive(true);
    for (const Ref<Node>& shutter : room.shutters) {
        // LookOut may have left this one ajar.
        shutter->box.sprite = closed;
        Tween::Move(shutter, {0, -shutter->rect.h}, 0.5f).Ease(Ease::InBack).Play();
        co_await RealSeconds(0.14);
    }
    // The last shutter started 0.14 seconds ago and flies for 0.5, so after 0.74 it is gone before
    // the sheets move.
    co_await RealSeconds(0.6);
    room.sheets->box.fillFrom = FillFrom::Right;
    co_await Tween::Fill(room.sheets, 0, 0.8f).Ease(Ease::InOutSine).Play().Ended();
    // Comes last, because it is what makes the room clean for IsDirty.
    room.node->SetActive(false);
}

/// Now and then one opens a finger wide.
Task<> HouseFloors::LookOut() {
    for (;;) {
        co_await RealSeconds(Random::Shared().Float(4, 10));
        std::vector<Ref<Node>> shutters;
        for (const Room& room : rooms)
            if (room.node->IsActiveSelf() && !house.IsOpen(room.node->name))
                shutters.insert(shutters.end(), room.shutters.begin(), room.shutters.end());
        // With no shut room left the loop ends, and only the next OnEnable starts it again.
        if (shutters.empty()) co_return;
        const Ref<Node> chosen = Random::Shared().ElementOf(shutters);
        chosen->box.sprite = ajar;
        co_await RealSeconds(Random::Shared().Float(2, 4));
        chosen->box.sprite = closed;
    }
}

void HouseFloors::Knock(const Ref<Node>& shutter) {
    // One counter serves all shutters: the third knock sulks, then the sixth, whichever they hit.
    const bool isSulking = ++knocks % knocksUntilSulking == 0;
    Sound::Play(isSulking ? AudioEvent::HouseNotIn : AudioEvent::CoonBuildWood);
    if (isSulking) return OnAnswer(shutter, "HQ/Life/Shutters");
    const FloorData *floor = house.data.FindFloor(shutter->Parent()->name), *last = house.LastAvailableFloor();
    // Only the floor right after the last available one is called locked: if that has index 2,
    // floor 3 is, and floor 4 is coming soon. If either floor is not found, it is coming soon as
    // well.
    const bool isNext = floor && last && floor->index == last->index + 1;
    OnAnswer(shutter, isNext ? "HQ/Floor/Locked" : "HQ/Floor/ComingSoon");
}

}
