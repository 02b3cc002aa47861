#pragma once
#include "engine/object/Object.h"
#include "expedition/StoryData.h"
#include "messages/SaveDataObject.h"
#include <functional>
#include <optional>

namespace velmora {

class Island;

/// How far a counter is.
struct StoryProgress {
    const StoryTrigger* trigger = nullptr;
    int now = 0, target = 0;
    bool isFull = false;   // also when nothing is left that it could count
};

/// A list of tasks. An island counts for them as soon as they have joined it; what is done can be taken without it.
class IslandTasks : public Object {
public:
    struct Task {
        const IslandTask* task = nullptr;
        std::optional<StoryProgress> step;   // none: all are done, or no island counts
        int done = 0, taken = 0;             // steps
        bool HasPoints() const { return taken < done; }
        int Points() const;   // of the step that can be taken next, else of the one that is under way
    };
    std::vector<Task> All() const;
    /// Takes the points of one step that is done. 0: there is none.
    int TakePoints(std::uint64_t task);
    void TakeAllPoints();

    void Join(Island& counting);

    // For testers
    void DebugFinishStep(const Task& task);
    void DebugForget(const Task& task);

protected:
    using Row = state::expedition::EventQuestModel::Item;
    virtual std::vector<const IslandTask*> Tasks() const = 0;
    virtual List<Row>& Saved() const = 0;
    virtual void Credit(const IslandTask& task, int points) = 0;
    virtual bool MayTake(const IslandTask&) const { return true; }

private:
    friend class IslandStory;   // which tells what happens
    void Count(const std::function<int(const StoryTrigger&)>& amountFor);
    bool Follow();   // whether a step is done

    Ref<Island> island;
};

}
