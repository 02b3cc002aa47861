#pragma once
#include "engine/tree/TreeTask.h"
#include "state/objectives/CharacterConfigSettings.h"
#include <deque>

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

    /// False when it is full.
    bool Enqueue(Interactable& station);
    bool Cancel(Interactable& station, bool replaceActiveTask);
    Ref<Interactable> TryPopNextTask();
    void Clear(bool keepActive);
    /// It is worked on now, and so no longer waits.
    void SetCurrentlyInteracted(Interactable& station);
    void UpdateMarkers(Ref<Interactable> wobble = {});

    const std::deque<Ref<Interactable>>& Queue() const { return queue; }
    int QueuedTaskCount() const { return int(queue.size()); }
    Ref<Interactable> ActiveTask() const { return activeTask; }
    bool IsEmpty() const { return queue.empty(); }

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void OnTaskEnd(Ref<Interactable> station);

    ServantRole servantRole = ServantRole::Bellboy;
    int maxQueueSize = 3;
    std::deque<Ref<Interactable>> queue;
    Ref<Interactable> activeTask;
};

}
