#pragma once
#include "engine/object/Callbacks.h"
#include "engine/object/Inject.h"
#include "expedition/IslandTasks.h"

namespace velmora {

class CashData;
class Island;
class WalletController;
struct QuestsExpeditionCompletedStatistic;
struct Thing;

/// Tasks of the island's own, whose points lead to its presents.
class OwnIslandTasks : public IslandTasks {
public:
    explicit OwnIslandTasks(Island& island) : island(island) {}

private:
    std::vector<const IslandTask*> Tasks() const override;
    List<Row>& Saved() const override;
    void Credit(const IslandTask& task, int points) override;
    Island& island;
};

/// What happens on an island besides work: quests begin and end by themselves, people talk, tasks bring points.
class IslandStory {
public:
    explicit IslandStory(Island& island);

    // Quests
    struct Running {
        const IslandQuest* quest = nullptr;
        std::vector<StoryProgress> counters;
    };
    std::vector<Running> Quests() const;
    bool AsksFor(const CashData& resources) const;   // a quest that runs counts one of them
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
    bool Holds(const StoryTrigger& trigger) const;

    // Tasks
    using Task = IslandTasks::Task;
    std::vector<Task> Tasks() const { return tasks.All(); }
    /// Takes the points of one step that is done. 0: there is none.
    int TakePoints(std::uint64_t task) { return tasks.TakePoints(task); }
    void TakeAllPoints() { tasks.TakeAllPoints(); }
    CallbackList<const IslandTask*, int> OnPointsTaken;

    // For the island
    std::vector<const Thing*> Meant(const StoryTrigger& trigger) const;   // the things that it is about
    bool Follow();                                                        // whether anything has begun or ended
    void Found(const std::string& item, int amount);
    void WindowShown(WindowType window);
    StoryProgress Progress(const StoryTrigger& trigger, int counted) const;
    void CountFor(IslandTasks& list) { lists.push_back(Ref(&list)); }

    // For testers
    void DebugBegin(const IslandQuest& quest);
    void DebugComplete(const IslandQuest& quest);
    void DebugForget(const IslandQuest& quest);
    void DebugForget(const IslandDialog& dialog);
    IslandTasks& Own() { return tasks; }

private:
    int CountOf(const StoryTrigger& trigger, int counted) const;
    bool Hold(const std::vector<StoryTriggerGroup>& groups) const;
    void Begin(const IslandQuest& quest);
    void Complete(const IslandQuest& quest);
    void Switch(const std::vector<LookSwitch>& looks);
    void CountOn(const std::function<int(const StoryTrigger&)>& amountFor);
    int TotalFound(const std::string& resource) const;

    Island& island;
    OwnIslandTasks tasks{island};
    std::vector<Ref<IslandTasks>> lists;   // also those of others
    std::optional<WindowType> shown;       // just now
    WalletController& wallet = Inject();
    QuestsExpeditionCompletedStatistic& statistic = Inject();
};

}
