#pragma once
#include "engine/object/Callbacks.h"
#include "engine/object/Inject.h"
#include "expedition/StoryData.h"
#include <optional>

namespace velmora {

class Island;
class WalletController;
struct Thing;

/// How far a counter is.
struct StoryProgress {
    const StoryTrigger* trigger = nullptr;
    int now = 0, target = 0;
    bool isFull = false;   // also when nothing is left that it could count
};

/// What happens on an island besides work: quests begin and end by themselves, people talk, tasks bring points.
class IslandStory {
public:
    explicit IslandStory(Island& island) : island(island) {}

    // Quests
    struct Running {
        const IslandQuest* quest = nullptr;
        std::vector<StoryProgress> counters;
    };
    std::vector<Running> Quests() const;
    bool IsQuestStarted(std::uint64_t id) const;
    bool IsQuestCompleted(std::uint64_t id) const;
    CallbackList<const IslandQuest*> OnQuestAdded, OnQuestCompleted;
    /// What is done of it, and all: for one building these are its steps.
    std::pair<int, int> Shown(const StoryProgress& progress) const;

    // Dialogs
    const IslandDialog* NextDialog() const;   // that people want to have now, or none
    /// It has been told, also one that a script told.
    void EndDialog(std::uint64_t id);
    bool IsDialogCompleted(std::uint64_t id) const;

    // Tasks
    struct Task {
        const IslandTask* task = nullptr;
        std::optional<StoryProgress> step;   // none: all are done
        int done = 0, taken = 0;             // steps
        bool HasPoints() const { return taken < done; }
    };
    std::vector<Task> Tasks() const;
    /// Takes the points of one step that is done. 0: there is none.
    int TakePoints(std::uint64_t task);
    void TakeAllPoints();
    CallbackList<const IslandTask*, int> OnPointsTaken;

    // For the island
    std::vector<const Thing*> Meant(const StoryTrigger& trigger) const;   // the things that it is about
    bool Follow();                                                        // whether anything has begun or ended
    void Found(const std::string& item, int amount);
    void WindowShown(WindowType window);

private:
    int CountOf(const StoryTrigger& trigger, int counted) const;
    StoryProgress Progress(const StoryTrigger& trigger, int counted) const;
    bool Holds(const StoryTrigger& trigger) const;
    bool Hold(const std::vector<StoryTriggerGroup>& groups) const;
    void Begin(const IslandQuest& quest);
    void Complete(const IslandQuest& quest);
    void Switch(const std::vector<LookSwitch>& looks);
    template <class AmountFor> void CountOn(AmountFor amountFor);
    int TotalFound(const std::string& resource) const;

    Island& island;
    std::optional<WindowType> shown;   // just now
    WalletController& wallet = Inject();
};

}
