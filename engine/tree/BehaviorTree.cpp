/*
 * Runs trees of tasks read from files: a tree builds its program when first asked, enters a list
 * shared by the class when it starts, and takes one step from its root task per frame until that
 * answers Success or Failure. Tasks and listeners may stop or refile the very tree that is calling
 * them. Hence several methods hold the program in a local pointer while they call into it, and a
 * tree that ends leaves a null in the list instead of shortening it.
 */
#include "engine/tree/BehaviorTree.h"
#include "engine/Log.h"
#include "engine/object/ClassName.h"
#include "engine/tree/TreeReader.h"
#include "engine/ui/ComponentTypes.h"
#include <algorithm>

namespace velmora {

template struct Components<BehaviorTree>;

// Joins both texts under one root, so the place of a mistake reads /variables/… or /root/….
// TreeProgram reads through document, so this must have run before.
void ExternalBehaviorTree::Check() {
    document = std::make_unique<JsonDocument>("{\"variables\":" + variables.text + ",\"root\":" + root.text + "}");
}

TreeProgram::TreeProgram(const BehaviorTree& tree) { Add("self", std::make_shared<VariableOf<Ref<Node>>>(tree.node)); }

TreeProgram::TreeProgram(const ExternalBehaviorTree& file, BehaviorTree& tree) : TreeProgram(tree) {
    TreeReader reader(file.document->Root(), *this, &tree);
    reader.Read();
    if (reader.mistakes.empty()) return;
    std::string all;
    for (const std::string& mistake : reader.mistakes) all += "\n  " + mistake;
    throw std::runtime_error("trees/" + tree.ExternalBehavior().Name() + ".json:" + all);
}

TreeVariable* TreeProgram::Find(std::string_view name) {
    for (const auto& variable : variables)
        if (variable->name == name) return &*variable;
    return nullptr;
}

// Each variable has its own allocation, so the reference stays good when the vector grows. Names
// aren't checked for duplicates here: Assign and Install look with Find first.
TreeVariable& TreeProgram::Add(std::string name, std::shared_ptr<Variable> value) {
    return *variables.emplace_back(std::make_unique<TreeVariable>(TreeVariable{std::move(name), std::move(value)}));
}

BehaviorTree::~BehaviorTree() { std::ranges::replace(started, this, nullptr); }

Ref<BehaviorTree> BehaviorTree::Find(const Node& node, std::string_view name) {
    for (Component* component : node.Components())
        if (auto* tree = dynamic_cast<BehaviorTree*>(component); tree && tree->name == name) return tree;
    return {};
}

void BehaviorTree::SetExternalBehavior(BehaviorFile file) {
    // Must come before program is dropped, as Stop ends the tasks of the old one.
    Stop();
    externalBehavior = std::move(file);
    elsewhere = nullptr;
    program = nullptr;
    if (startWhenEnabled && IsRunning()) Start();
}

void BehaviorTree::SetExternalBehavior(const ExternalBehaviorTree& tree, std::string itsName) {
    Stop();
    externalBehavior = BehaviorFile(std::move(itsName));
    // Only the address is kept, so the tree must outlive its use here. Unlike the other overload,
    // this one doesn't start anew by itself.
    elsewhere = &tree;
    program = nullptr;
}

TreeProgram& BehaviorTree::Program() {
    if (program) return *program;
    if (elsewhere || externalBehavior) {
        Log::Guarded([this] { program = std::make_shared<TreeProgram>(elsewhere ? *elsewhere : *externalBehavior, *this); });
        if (program)
            for (const auto& task : program->tasks) Log::Guarded([&] { task->OnLoad(); });
    }
    // A file with mistakes leaves program null once Guarded has logged them. An empty program,
    // with "self" alone, takes its place, so later calls don't read the file again and repeat the
    // log.
    if (!program) program = std::make_shared<TreeProgram>(*this);
    return *program;
}

void BehaviorTree::OnEnable() {
    if (startWhenEnabled) Start();
}

void BehaviorTree::Start() {
    if (isStarted) return;
    if (!IsActive() || !IsEnabled()) return Log::Warning("{0} can't start: it is not active", Where());
    Program();
    isStarted = true;
    isPaused = false;
    status = TaskStatus::Running;
    started.push_back(this);
    OnTreeStarted();
}

TaskStatus BehaviorTree::Ask() {
    Program();
    std::shared_ptr<TreeProgram> now = program;
    if (now->tasks.empty()) return TaskStatus::Failure;
    const TaskStatus answer = now->tasks[0]->Run();
    // What is still Running is stopped here, as no later step would go on with it.
    now->tasks[0]->Stop();
    return answer;
}

void BehaviorTree::Stop() {
    if (!isStarted) return;
    std::shared_ptr<TreeProgram> now = program;
    if (!now->tasks.empty()) now->tasks[0]->Stop();
    End(TaskStatus::Failure);
}

void BehaviorTree::End(TaskStatus result) {
    // Whoever comes second finds isStarted false and leaves, so a task that stops its own tree
    // doesn't make it end twice.
    if (!std::exchange(isStarted, false)) return;
    status = result;
    std::ranges::replace(started, this, nullptr);
    for (const auto& task : program->tasks) Log::Guarded([&] { task->OnTreeEnd(); });
    OnTreeEnded();
}

void BehaviorTree::SetPaused(bool paused) {
    if (!isStarted || std::exchange(isPaused, paused) == paused) return;
    std::shared_ptr<TreeProgram> now = program;
    for (const auto& task : now->tasks)
        if (task->isActive) Log::Guarded([&] { task->OnPause(paused); });
}

void BehaviorTree::Step() {
    if (isPaused) return;
    std::shared_ptr<TreeProgram> now = program;   // a task may give this tree another file
    TaskStatus result = now->tasks.empty() ? TaskStatus::Failure : now->tasks[0]->Run();
    // After a change of file the result belongs to the old program and must not end the new one.
    if (now == program && (result == TaskStatus::Success || result == TaskStatus::Failure)) End(result);
}

void BehaviorTree::UpdateAll() {
    // The count is taken first, so a tree started during the walk waits for the next frame. An
    // index survives the vector's growth; an iterator might not.
    for (std::size_t i = 0, end = started.size(); i < end; ++i)
        if (Ref<BehaviorTree> tree = started[i]) tree->Step();
    std::erase(started, nullptr);
}

void BehaviorTree::Deliver(std::string_view event, EventValues with) {
    if (!isStarted) return;
    std::shared_ptr<TreeProgram> now = program;
    std::vector<Hearing> hears;
    // A copy, because a handler may change hearing during the walk. isActive is asked just before
    // each call, since an earlier handler may have ended the task.
    std::ranges::copy_if(hearing, std::back_inserter(hears), [event](const Hearing& h) { return h.event == event; });
    for (const Hearing& h : hears)
        if (h.task->isActive) Log::Guarded([&] { h.call(*h.task, with); });
}

std::shared_ptr<Variable> BehaviorTree::Share(std::string_view variable) {
    TreeVariable* found = Program().Find(variable);
    return found ? found->value : nullptr;
}

Variable& BehaviorTree::Named(std::string_view variable) {
    if (TreeVariable* found = Program().Find(variable)) return *found->value;
    throw std::runtime_error(Where() + " has no variable " + std::string(variable));
}

bool BehaviorTree::Assign(std::string_view variable, const Variable& value, bool isMadeWhenMissing) {
    TreeVariable* found = Program().Find(variable);
    if (!found && !isMadeWhenMissing) return false;
    // A new variable takes the kind of the value; an existing one keeps its own, so Assign
    // converts, as from 4 to a float, or throws.
    if (!found) found = &program->Add(std::string(variable), value.Kind().make());
    found->value->Assign(value);
    return true;
}

// Puts the shared pointer in place of the old one, so later writes through either tree are seen by
// both. Kinds are compared by address; when they differ, the old variable stays.
void BehaviorTree::Install(std::string_view variable, std::shared_ptr<Variable> shared) {
    TreeVariable* found = Program().Find(variable);
    if (!found) program->Add(std::string(variable), std::move(shared));
    else if (&found->value->Kind() == &shared->Kind()) found->value = std::move(shared);
    else
        Log::Error("{0}: the variable {1} is of the kind {2}, and can't be one that is of the kind {3}", Where(), variable,
                   found->value->Kind().name, shared->Kind().name);
}

void BehaviorTree::InstallAllOf(BehaviorTree& other) {
    for (const auto& variable : other.Program().variables) Install(variable->name, variable->value);
}

std::vector<std::string> BehaviorTree::Variables() {
    std::vector<std::string> names;
    for (const auto& variable : Program().variables) names.push_back(variable->name);
    return names;
}

// The condition calls Program() first, so program is set when the other branch uses it. The root
// is tasks[0], as parents stand before their children.
std::vector<TreeTask*> BehaviorTree::Tasks() { return Program().tasks.empty() ? std::vector<TreeTask*>() : program->tasks[0]->Whole(); }

std::string BehaviorTree::Where() const { return node->Path() + ", tree " + name + " (" + externalBehavior.Name() + ")"; }

}
