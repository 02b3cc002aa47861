/*
 * Lines up stations for one staff role and draws their numbers. Enqueue adds a station at the
 * back, TryPopNextTask moves the front one to activeTask, and that is emptied when work on it
 * begins or ends. The active task still takes up room in the queue and holds number 1, so popping
 * alone leaves the numbers as they were. UpdateMarkers rebuilds the markers from queue and
 * activeTask, and therefore has to run after either has changed.
 */
#include "level/stations/TaskQueue.h"
#include "core/EventManager.h"
#include "core/SceneSingleton.h"
#include "core/events/HotelPlayEvents.h"
#include "engine/Log.h"
#include "engine/animator/Animator.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "level/help/HintController.h"
#include "level/people/Servant.h"
#include "level/stations/Interactable.h"
#include "ui/widgets/CanvasPin.h"

namespace velmora {

template struct Components<TaskQueue>;

void TaskQueue::Describe(Fields& f) { f(FIELDS(servantRole, maxQueueSize, specialSprites)); }

void TaskQueue::OnEnable() {
    // Asked before joining, or the queue would find itself.
    if (GetInstance(servantRole)) Log::Warning("Only one TaskQueue for every sevant role should exist in a scene");
    Enlisted<TaskQueue>::Join(*this);
    Listen<&TaskQueue::OnTaskEnd>(OnTaskEnded);
}

void TaskQueue::OnDisable() {
    Clear(false);
    Enlisted<TaskQueue>::Leave(*this);
}

/// The newest counts.
Ref<TaskQueue> TaskQueue::GetInstance(ServantRole role) {
    const std::vector<TaskQueue*>& all = Enlisted<TaskQueue>::All();
    auto found = std::find_if(all.rbegin(), all.rend(), [&](TaskQueue* each) { return each->servantRole == role; });
    return found == all.rend() ? nullptr : *found;
}

void TaskQueue::ClearAll() {
    for (TaskQueue* each : Enlisted<TaskQueue>::All()) each->Clear(false);
}

bool TaskQueue::Enqueue(Interactable& station) {
    // The active task counts too: with a maxQueueSize of 3 and somebody on his way, two stations
    // may wait and a third is refused.
    if (QueuedTaskCount() + (activeTask ? 1 : 0) < maxQueueSize) {
        queue.push_back(&station);
        EventManager::Fire(Game_TaskQueueCounter{queue});
        UpdateMarkers(&station);
        return true;
    }
    for (const Ref<Node>& marker : markers) {
        Ref<Animator> shown = marker && marker->IsActive() ? marker->Get<Animator>() : nullptr;
        // A shake still under way is left to finish, so quick taps do not start it over and over.
        if (shown && (!shown->IsIn("shake") || shown->NormalizedTime() >= 1)) shown->Play("shake");
    }
    EventManager::Fire(Game_TaskQueueShake());
    return false;
}

// Tells whether anything was taken back. An active task is left alone without `replaceActiveTask`,
// even if the same station was also erased from the queue.
bool TaskQueue::Cancel(Interactable& station, bool replaceActiveTask) {
    const bool wasQueued = std::erase(queue, Ref<Interactable>(&station)) > 0;
    const bool isReplaced = replaceActiveTask && activeTask == Ref<Interactable>(&station);
    if (isReplaced) ReplaceActiveTask();
    if (wasQueued || isReplaced) UpdateMarkers();
    return wasQueued || isReplaced;
}

// Puts an invisible FailedInteractable where the active station was, so that the servant on his
// way still has a target.
void TaskQueue::ReplaceActiveTask() {
    const Ref<Interactable> gone = std::exchange(activeTask, {});
    if (!node->IsActive()) return;   // the whole hotel goes
    // Climbs to the outermost inactive node. For a station in a hidden room in a visible hall it
    // stops at the room, and the dummy becomes a child of the hall, at the room's position.
    Node* vanished = &*gone->node;   // it, or what it stands in
    while (vanished->Parent() && !vanished->Parent()->IsActive()) vanished = vanished->Parent();
    // Nothing is left to hang a dummy on, so activeTask stays empty.
    if (!vanished->Parent()) return;
    Node& place = vanished->Parent()->AddChild("taskDummy");
    place.box = vanished->box;
    // Keeps the size of the box but none of its look.
    place.box.sprite = place.box.text = place.box.skin = "";
    place.position = vanished->position;
    auto& dummy = place.Add<FailedInteractable>();
    dummy.servantRole = servantRole;
    activeTask = &dummy;
    for (Servant* servant : Servant::EnabledServants()) {
        if (servant->CurrentTask != gone) continue;
        servant->CurrentTask = activeTask;
        // The behavior tree holds its own target under "nextTask", which has to change together
        // with CurrentTask.
        if (servant->LogicBehavior) servant->LogicBehavior->SetIfPresent("nextTask", Ref<Node>(&place));
        return;
    }
}

Ref<Interactable> TaskQueue::TryPopNextTask() {
    // Empty references go first, so the front is a real station. If none is left, activeTask stays
    // as it was.
    std::erase_if(queue, [](const Ref<Interactable>& each) { return !each; });
    if (queue.empty()) return {};
    activeTask = queue.front();
    queue.erase(queue.begin());
    return activeTask;
}

void TaskQueue::Clear(bool keepActive) {
    // The queue is emptied before the loop, which then works on the old contents.
    for (const Ref<Interactable>& station : std::exchange(queue, {}))
        if (station) station->isQueued = false;
    if (!keepActive)
        if (Ref<Interactable> active = std::exchange(activeTask, {})) active->isQueued = false;
    UpdateMarkers();
}

void TaskQueue::SetCurrentlyInteracted(const Interactable& station) {
    // Work on a station that is not the active task changes nothing here.
    if (!activeTask || &*activeTask != &station) return;
    activeTask = {};
    UpdateMarkers();
}

void TaskQueue::OnTaskEnd(Ref<Interactable> station, Ref<Servant>, TaskStatus) {
    // Covers a task that ends while still marked as active; one that was begun has usually left
    // activeTask by then.
    if (activeTask == station) activeTask = {};
    UpdateMarkers();
}

// Markers are made when first needed and then reused. They hang under the HintController's node if
// the scene has one, else under this node.
Node& TaskQueue::MarkerAt(std::size_t index) {
    if (index >= markers.size()) markers.resize(index + 1);
    if (!markers[index]) {
        SceneSingleton<HintController> above;
        markers[index] = &Templates::Make("widgets/TaskMarker", above ? *above->node : *node);
    }
    return *markers[index];
}

/// A station that waits at several places has one marker, with all of its numbers.
void TaskQueue::UpdateMarkers(const Ref<Interactable>& wobble) {
    // With A active and B, A in the queue, the list is A, B, A: the first marker reads "1+3" over
    // A and the second "2" over B.
    std::vector<Ref<Interactable>> waiting = queue;
    if (activeTask) waiting.insert(waiting.begin(), activeTask);
    std::vector<Ref<Interactable>> marked;
    for (std::size_t i = 0; i < waiting.size(); ++i) {
        const Ref<Interactable>& station = waiting[i];
        // An empty entry gets no marker but still uses up its number.
        if (!station) continue;
        // For a station not yet seen this equals marked.size(), which is the next unused marker.
        const std::size_t index = std::find(marked.begin(), marked.end(), station) - marked.begin();
        Node& marker = MarkerAt(index);
        Ref<Text> number = marker.Find<Text>();
        if (index < marked.size()) {
            number->SetText(number->GetText() + "+" + std::to_string(i + 1));
        } else {
            marked.push_back(station);
            number->SetText(std::to_string(i + 1));
            marker.Get<CanvasPin>()->SetTarget(station->markerTransform ? station->markerTransform : station->node);
            // The sprite goes by the station's first place in the line, not by the marker's index.
            if (i < specialSprites.size() && !specialSprites[i].empty()) marker.box.sprite = specialSprites[i];
            marker.SetActive(true);
        }
        // Without a station to wobble the reference is empty and matches none, as empty entries
        // were skipped above.
        if (station == wobble) marker.Get<Animator>()->Play("wobble");
    }
    // Hides what is left over from a longer line.
    for (std::size_t i = marked.size(); i < markers.size(); ++i)
        if (markers[i]) markers[i]->SetActive(false);
}

}
