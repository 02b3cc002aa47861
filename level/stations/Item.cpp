/*
 * Handles a thing that lies by itself: a servant with free hands may start on it, and a successful
 * end puts it in their hands and cancels it in the queue of its role.
 */
#include "level/stations/Item.h"
#include "core/utils/ObjectPool.h"
#include "engine/ui/ComponentTypes.h"
#include "level/people/Servant.h"
#include "level/stations/TaskQueue.h"

namespace velmora {

template struct Components<Item>;

void Item::Describe(Fields& f) {
    Interactable::Describe(f);
    f(FIELDS(type, indestructible, grabScale, grabPosition));
}

void Item::OnEnable() {
    Interactable::OnEnable();
    if (std::string icon = type.Icon(); !icon.empty()) node->box.sprite = std::move(icon);
}

std::string Item::KeyOf(const Node& thing) {
    Ref<Item> item = thing.Get<Item>();
    return item ? item->type.key : "";
}

CanStartResult Item::CanStart(Servant* servant, HintsBuffer* hints) {
    if (hints) hints->clear();
    if (servant && servant->HasFreeHands()) return {.IsReadyToStart = true};
    return Refuse("no-hands", servant, hints);
}

// isQueued is cleared for every outcome, so a failed run does not leave the item marked as queued.
void Item::EndBy(Servant& servant, TaskStatus status) {
    isQueued = false;
    if (status != TaskStatus::Success) return;
    servant.PickUpItem(*node);
    if (Ref<TaskQueue> queue = TaskQueue::GetInstance(servantRole)) queue->Cancel(*this, false);
}

// A pooled item is kept for reuse; one without a pool is destroyed.
void Item::Consume() {
    if (Ref<PooledObject> pooled = node->Get<PooledObject>()) pooled->ReturnToPool();
    else node->Destroy();
}

}
