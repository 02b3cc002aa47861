/*
 * Turns walkers that arrive at a node and passes the coming and going of bodies in a room on to
 * their PersonWalker. Bodies without a walker are ignored.
 */
#include "level/people/Places.h"
#include "engine/Log.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

template struct Components<FaceWalker, PersonalSpace, IdlePositionHandler, RoomBase, LoiterRoom>;

void FaceWalker::Describe(Fields& f) { f(FIELDS(direction, target)); }
void PersonalSpace::Describe(Fields& f) { f(FIELDS(servantPoints)); }
void IdlePositionHandler::Describe(Fields& f) { f(FIELDS(point)); }

void FaceWalker::OnDestinationReached(PersonWalker& walker) {
    if (direction == FaceDirection::Target && !target) return Log::Warning("Facing target is not assigned or was destroyed!");
    if (direction == FaceDirection::Target) walker.Face(*target);
    else walker.Face(direction == FaceDirection::Flip ? !walker.IsFacingLeft() : direction == FaceDirection::Left);
}

void RoomBase::Enter(Node& body) {
    if (Ref<PersonWalker> walker = body.Get<PersonWalker>()) walker->OnRoomEnter(*this);
}

void RoomBase::Exit(Node& body) {
    if (Ref<PersonWalker> walker = body.Get<PersonWalker>()) walker->OnRoomExit(*this);
}

}
