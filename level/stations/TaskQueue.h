#pragma once
#include "engine/tree/TreeTask.h"
#include "level/Enlisted.h"
#include "state/objectives/CharacterConfigSettings.h"

namespace velmora {

class Interactable;
class Servant;

/// The stations that wait for the staff of one role, in the order of the taps, each with its number above it.
class TaskQueue : public Component {
public:
    void Describe(Fields& f) override;
    static Ref<TaskQueue> GetInstance(ServantRole role);
    static void ClearAll();

    CallbackList<Ref<Interactable>, Ref<Servant>, TaskStatus> OnTaskEnded;

    /// False when it is full. A station may wait several times.
    bool Enqueue(Interactable& station);
    /// Takes all of its places back. Somebody on his way to it finds a dummy there when `replaceActiveTask`.
    bool Cancel(Interactable& station, bool replaceActiveTask);
    Ref<Interactable> TryPopNextTask();
    void Clear(bool keepActive);
    /// It is worked on now, and so no longer waits.
    void SetCurrentlyInteracted(const Interactable& station);
    /// The station that has just joined wobbles.
    void UpdateMarkers(const Ref<Interactable>& wobble = {});

    const std::vector<Ref<Interactable>>& Queue() const { return queue; }
    int QueuedTaskCount() const { return int(queue.size()); }
    Ref<Interactable> ActiveTask() const { return activeTask; }
    bool IsEmpty() const { return queue.empty(); }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnTaskEnd(Ref<Interactable> station, Ref<Servant>, TaskStatus);
    void ReplaceActiveTask();
    Node& MarkerAt(std::size_t index);

    ServantRole servantRole = ServantRole::Bellboy;
    int maxQueueSize = 3;
    std::vector<std::string> specialSprites;   // of the markers, by their place
    std::vector<Ref<Interactable>> queue;
    std::vector<Ref<Node>> markers;
    Ref<Interactable> activeTask;   // somebody walks to it
};

}
