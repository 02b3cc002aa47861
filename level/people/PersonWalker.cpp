/*
 * Walks a person's node through the hotel. SetDestination only notes the wanted spots; the next
 * OnUpdate picks the shortest path to one of them and hands it to PathMovement, which then gives
 * the place for each update. The sender hears OnDestinationReached on arrival, or
 * OnDestinationChanged when the destination is replaced or no path is found. Stop and
 * ResetMovementState drop him without a call.
 */
#include "level/people/PersonWalker.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "level/boosters/CostumeBuffs.h"
#include "level/people/HotelMap.h"
#include "level/people/Places.h"
#include "level/people/Servant.h"

namespace velmora {

template struct Components<PersonWalker>;

void PersonWalker::Describe(Fields& f) { f(FIELDS(speed, ignoreLift)); }

void PersonWalker::OnCreate() {
    character = node->Get<Character>();
    isServant = bool(node->Get<Servant>());
    animator = node->Find<Animator>();
}

Vec2 PersonWalker::Spot() const { return map ? map->SpotOf(*node) : node->position; }

static Vec2 SpotOf(const SceneSingleton<HotelMap>& map, const Node& place) { return map ? map->SpotOf(place) : place.position; }

void PersonWalker::SetDestination(Ref<Node> target, Ref<IMovementSource> source) {
    // Without a target he is sent to where he stands, so the source still hears of an arrival once
    // a path is found.
    if (!target) return SetDestination(Spot(), source);
    std::vector<Vec2> wanted;
    if (Ref<PersonalSpace> space = target->Get<PersonalSpace>())
        for (const Ref<Node>& point : space->ServantPoints()) wanted.push_back(SpotOf(map, *point));
    if (wanted.empty()) wanted.push_back(SpotOf(map, *target));
    if (Ref<LoiterRoom> room = target->Get<LoiterRoom>()) {
        const Vec2 size{target->rect.w, target->rect.h};
        // The spot is the middle of the lower edge, so x varies by half the width either way and y
        // only upwards. In a room of 200 by 100 that is up to 100 sideways and up to 100 up.
        wanted[0] += {Random::Shared().Float(-size.x / 2, size.x / 2), -Random::Shared().Float(0, size.y)};
    }
    ReplaceDestination(source, target->Get<IMovementDestination>());
    // This must follow ReplaceDestination, which empties the targets.
    targets = std::move(wanted);
}

void PersonWalker::SetDestination(Vec2 spot, Ref<IMovementSource> source, Ref<IMovementDestination> destination) {
    ReplaceDestination(source, destination);
    targets = {spot};
}

void PersonWalker::ReplaceDestination(Ref<IMovementSource> source, Ref<IMovementDestination> destination) {
    isWalking = false;
    targets.clear();
    movementDestination = destination;
    // The new source is already in place when the old one is told.
    if (Ref<IMovementSource> before = std::exchange(movementSource, source)) before->OnDestinationChanged();
}

void PersonWalker::Stop(const Ref<IMovementSource>& source) {
    // A source that has since been replaced cannot stop a walk it no longer owns; without a
    // current source, anyone can.
    if (!(source == movementSource) && movementSource) return;
    isWalking = false;
    targets.clear();
    movementSource = {};
    movementDestination = {};
}

void PersonWalker::WarpTo(const Node& place) { WarpTo(SpotOf(map, place)); }

void PersonWalker::WarpTo(Vec2 spot) {
    // A floor must lie within one second's walk: at speed 2 that is 300 units. This is only a
    // test; he lands on the spot itself, not on the floor's nearest one.
    if (map && !map->SamplePosition(spot, MaxVelocity() * hotelUnit, isServant))
        return Log::Error("Failed to warp {0} to ({1}, {2}): too far from any floor!", node->name, int(spot.x), int(spot.y));
    // Spots are told from the map's corner but the node's position is not, so only the difference
    // is added.
    MoveBy(spot - Spot());
}

void PersonWalker::MoveBy(Vec2 way) { node->position += way; }

/// Nobody is seen while he rides.
void PersonWalker::SetOnLift(bool on) {
    // Walk calls this on each step, so the fade starts only when the state changes.
    if (std::exchange(onLift, on) != on) Tween::Fade(node, on ? 0 : 1, 0.15f).Scaled().Play();
}

void PersonWalker::SetPaused(bool paused) {
    // Remembered even while he stands, because FindPath starts the next walk paused if this is
    // set.
    isPaused = paused;
    if (isWalking) pathMovement.Pause(paused);
}

void PersonWalker::SetSpeed(float newSpeed) {
    speed = newSpeed;
    if (isWalking) pathMovement.SetMaxVelocity(speed * hotelUnit);
}

float PersonWalker::MaxVelocity() const {
    const Ref<Servant> servant = node->Get<Servant>();
    return servant ? GetBuffedSpeed(servant->role, speed) : speed;
}

void PersonWalker::ResetMovementState() {
    // Breaking off a ride must end its fade and make him visible again, or he would stay hidden.
    if (std::exchange(onLift, false)) Tweens::Kill(*node), node->alpha = 1;
    isWalking = isPaused = false;
    targets.clear();
    movementSource = {};
    movementDestination = {};
    // A fresh PathMovement also forgets the old speed, which FindPath would otherwise carry into
    // the next walk.
    pathMovement = {};
    roomList.clear();
    currentRoom = {};
    ShowSpeed(0);
}

void PersonWalker::OnUpdate() {
    // Searching comes first, so he sets out in the same update.
    if (!targets.empty()) FindPath();
    if (isWalking) Walk();
    else ShowSpeed(0);
}

void PersonWalker::FindPath() {
    const Vec2 from = Spot();
    std::optional<HotelMap::Path> shortest;
    // The exchange empties the targets, so each destination is searched for once and not on every
    // update.
    for (Vec2 target : std::exchange(targets, {})) {
        // Without a map the paths all have length 0, and since only a shorter one replaces the
        // first, the first target wins.
        std::optional<HotelMap::Path> path = map ? map->FindPath(from, target, isServant) : HotelMap::Path{{from, target}, 0};
        if (path && (!shortest || path->length < shortest->length)) shortest = std::move(path);
    }
    if (!shortest) return ReplaceDestination({}, {});
    const float most = MaxVelocity() * hotelUnit;
    // Five times the top speed as acceleration brings him from a stand to full speed in 0.2
    // seconds: 300 at 1500. The present speed is passed on, so a new destination midway does not
    // make him start from rest.
    pathMovement.Start(std::move(shortest->corners), most, 5 * most, pathMovement.Velocity(),
                       isPaused ? PathMovement::State::Paused : PathMovement::State::Acceleration);
    isWalking = true;
}

void PersonWalker::Walk() {
    // The step is measured from where the node really is, which brings him back to the path if
    // something else has moved him.
    const Vec2 before = Spot();
    Vec2 now = pathMovement.Update(Clock::Delta());
    const bool hasArrived = pathMovement.CurrentState() == PathMovement::State::Stopped;
    if (hasArrived) now = pathMovement.End();
    MoveBy(now - before);
    // Arriving always ends the ride, so he is visible even if the path ends in a shaft.
    SetOnLift(map && !hasArrived && map->IsOnLift(now));
    // Steps with hardly any sideways part, such as a ride straight up, keep the way he faces.
    if (const float way = now.x - before.x; std::abs(way) > 0.01f) Face(way < 0);
    // During a ride the animator gets 0 and he stands still, unless ignoreLift is set.
    ShowSpeed(onLift && !ignoreLift ? 0 : pathMovement.Velocity() / hotelUnit);
    if (hasArrived) Arrive();
}

void PersonWalker::Arrive() {
    isWalking = false;
    ShowSpeed(0);
    // Both are taken out before the calls, so that a callback can set a new destination without
    // having it wiped, and without the old source hearing of a change.
    Ref<IMovementSource> source = std::exchange(movementSource, {});
    Ref<IMovementDestination> destination = std::exchange(movementDestination, {});
    if (source) source->OnDestinationReached();
    if (destination) destination->OnDestinationReached(*this);
}

void PersonWalker::ShowSpeed(float shown) {
    // The animator is told only when the number changes.
    if (std::exchange(shownSpeed, shown) != shown && animator) animator->SetFloat("Speed", shown);
}

void PersonWalker::Face(const Node& target) { Face(SpotOf(map, target).x < Spot().x); }
// A positive scale faces left; taking the absolute value first keeps his size and makes repeated
// calls harmless.
void PersonWalker::Face(bool left) { node->scale.x = left ? std::abs(node->scale.x) : -std::abs(node->scale.x); }

bool PersonWalker::IsInsideRoom(const RoomBase& room) const {
    return std::ranges::any_of(roomList, [&](const Ref<RoomBase>& each) { return each && &*each == &room; });
}

void PersonWalker::OnRoomEnter(RoomBase& room) {
    // Entering the same room twice neither lists it again nor sends the event again.
    if (IsInsideRoom(room)) return;
    roomList.push_back(&room);
    currentRoom = &room;
    for (const Ref<BehaviorTree>& tree : node->FindAll<BehaviorTree>()) tree->Send("entered-room", room.node);
}

void PersonWalker::OnRoomExit(RoomBase& room) {
    if (!IsInsideRoom(room)) return;
    // References that have become empty are cleared out along with the room he leaves.
    std::erase_if(roomList, [&](const Ref<RoomBase>& each) { return !each || &*each == &room; });
    // Rooms are listed in the order he entered them: after A and then B, leaving B makes A current
    // again.
    if (!roomList.empty()) currentRoom = roomList.back();
}

}
