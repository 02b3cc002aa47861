#pragma once
#include "engine/asset/DataFile.h"
#include "engine/record/Json.h"
#include "engine/tree/TreeTask.h"

namespace velmora {

/// A tree as a file: assets/trees/GuestLogic.json.
struct ExternalBehaviorTree {
    static constexpr std::string_view folder = "trees";
    void Describe(Fields& f) { f(FIELDS(variables, root)); }
    void Check();

    JsonText variables{"{}"}, root;
    std::unique_ptr<JsonDocument> document;
};
using BehaviorFile = DataFile<ExternalBehaviorTree>;

/// What one tree made from its file: its tasks and its variables.
class TreeProgram {
public:
    explicit TreeProgram(const BehaviorTree& tree);
    /// Throws with all mistakes of the file.
    TreeProgram(const ExternalBehaviorTree& file, BehaviorTree& tree);

    TreeVariable* Find(std::string_view name);
    TreeVariable& Add(std::string name, std::shared_ptr<Variable> value);

    std::vector<Owned<TreeTask>> tasks;                     // parents before their children
    std::vector<std::unique_ptr<TreeVariable>> variables;   // in the order of the file
};

/// Makes a node act as a file says. A node may carry several, which are found by their names.
///
/// It takes its first step in the next frame after Start, and has a new file's variables as soon as it has the file, also while its
/// node is inactive.
class BehaviorTree : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(name, externalBehavior, startWhenEnabled)); }
    ~BehaviorTree() override;

    std::string name;
    bool startWhenEnabled = false;
    static Ref<BehaviorTree> Find(const Node& node, std::string_view name);

    const BehaviorFile& ExternalBehavior() const { return externalBehavior; }
    /// Begins anew with this file's own variables.
    void SetExternalBehavior(BehaviorFile file);
    /// The same with one that stands elsewhere, and stays there. The name is for the log.
    void SetExternalBehavior(const ExternalBehaviorTree& elsewhere, std::string itsName);

    void Start();
    /// Answers at once, as a question: without a start, and what would take longer is Running and ends.
    TaskStatus Ask();
    /// Ends the tasks, then the tree.
    void Stop();
    bool IsStarted() const { return isStarted; }
    void SetPaused(bool paused);
    /// After its end what it came to: Success or Failure.
    TaskStatus Status() const { return status; }
    CallbackList<> OnTreeStarted, OnTreeEnded;

    bool Has(std::string_view variable) { return Program().Find(variable); }
    /// Throws when the tree has none of that name and type.
    template <class T> T& Value(std::string_view variable) { return Named(variable).As<T>(); }
    /// Makes the variable when the tree lacks it.
    template <class T> void Set(std::string_view variable, const T& value) { Assign(variable, VariableOf<Kept<T>>(ToKept(value)), true); }
    /// False when the tree lacks it.
    template <class T> bool SetIfPresent(std::string_view variable, const T& value) {
        return Assign(variable, VariableOf<Kept<T>>(ToKept(value)), false);
    }
    /// The variable itself, for another tree to share; none when there is none.
    std::shared_ptr<Variable> Share(std::string_view variable);
    /// From now on both have the same variable under this name, made when the tree lacks it.
    void Install(std::string_view variable, std::shared_ptr<Variable> shared);
    /// Does so with all of the other tree's.
    void InstallAllOf(BehaviorTree& other);
    std::vector<std::string> Variables();

    /// Up to three values come with an event. A tree that is not started hears none.
    template <class... A> void Send(std::string_view event, const A&... with) {
        static_assert(sizeof...(A) <= 3);
        [&](auto&&... kept) {
            Variable* const list[] = {&kept..., nullptr};
            Deliver(event, {list, sizeof...(A)});
        }(VariableOf<Kept<A>>(ToKept(with))...);
    }
    void Deliver(std::string_view event, EventValues with);

    /// In the order of the file.
    std::vector<TreeTask*> Tasks();
    template <class T> std::vector<Ref<T>> Tasks() {
        std::vector<TreeTask*> all = Tasks();
        return all.empty() ? std::vector<Ref<T>>() : all[0]->Find<T>();
    }

    /// The frame loop's side: one step of each started tree, in the order in which they were started.
    static void UpdateAll();

protected:
    void OnEnable() override;
    void OnDisable() override { Stop(); }

private:
    friend class TreeTask;
    struct Hearing {
        TreeTask* task;
        std::string event;
        TreeTask::EventCall call;
    };

    TreeProgram& Program();
    Variable& Named(std::string_view variable);
    bool Assign(std::string_view variable, const Variable& value, bool isMadeWhenMissing);
    void Step();
    void End(TaskStatus result);
    std::string Where() const;

    static inline std::vector<BehaviorTree*> started;   // whoever ends during a walk leaves a gap
    BehaviorFile externalBehavior;
    const ExternalBehaviorTree* elsewhere = nullptr;   // instead of that file
    std::shared_ptr<TreeProgram> program;   // made when first needed
    std::vector<Hearing> hearing;
    TaskStatus status = TaskStatus::Inactive;
    bool isStarted = false, isPaused = false;
};

}
