/*
 * Builds a program of variables and tasks from JSON. Read takes the variables first, because tasks
 * look them up by name, and then the root. ReadTask makes a task and lets its Describe ask for
 * fields through Enter; a child among them leads back to ReadTask, with `task` pointing to the
 * innermost Reading. Mistakes are collected while reading goes on. The DescribeValue methods and
 * free functions here reach the reader by dynamic_cast, so they read nothing from another kind of
 * Fields.
 */
#include "engine/tree/TreeReader.h"
#include "engine/tree/Invoke.h"
#include "engine/value/GlobalVariables.h"
#include <algorithm>
#include <numeric>

namespace velmora {

/// How many letters have to be changed, added or left out.
static std::size_t Distance(std::string_view a, std::string_view b) {
    // One row is enough: row[j] is the distance from the first i letters of a to the first j of b,
    // and `diagonal` saves the value that the write to row[j] would lose. "Wiat" and "Wait" are 2
    // apart, as swapped letters count as two changes.
    std::vector<std::size_t> row(b.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (std::size_t i = 1; i <= a.size(); ++i) {
        std::size_t diagonal = std::exchange(row[0], i);
        for (std::size_t j = 1; j <= b.size(); ++j) {
            std::size_t above = row[j];
            row[j] = std::min({above + 1, row[j - 1] + 1, diagonal + (a[i - 1] != b[j - 1])});
            diagonal = above;
        }
    }
    return row.back();
}

template <class Names> static std::string Nearest(std::string_view wanted, const Names& names) {
    std::string_view nearest;
    // Offers only names at most 3 letters off; on a tie the first one stays.
    std::size_t least = 4;
    for (std::string_view name : names)
        if (std::size_t distance = Distance(wanted, name); distance < least) {
            least = distance;
            nearest = name;
        }
    return nearest.empty() ? "" : "; did you mean " + std::string(nearest) + "?";
}

void ChildTask::DescribeValue(Fields& f) {
    if (auto* reader = dynamic_cast<TreeReader*>(&f)) task = reader->ReadTask();
}

TreeVariable* NamedVariable(Fields& f, const VariableKind* kind) {
    auto* reader = dynamic_cast<TreeReader*>(&f);
    return reader ? reader->FindNamed(kind) : nullptr;
}

bool NamesVariable(Fields& f) {
    auto* reader = dynamic_cast<TreeReader*>(&f);
    return reader && reader->HasNamed();
}

void TreeFormula::DescribeValue(Fields& f) {
    if (auto* reader = dynamic_cast<TreeReader*>(&f)) reader->ReadFormula(*this);
}

void AnyVar::DescribeValue(Fields& f) { named = NamedVariable(f, nullptr); }
void Arguments::DescribeValue(Fields& f) {
    if (auto* reader = dynamic_cast<TreeReader*>(&f)) reader->ReadArguments(*this);
}

void TreeReader::Mistake(std::string_view wanted) {
    try {
        // Called for the text of its exception, which is caught so that reading can go on.
        Refuse(wanted);
    } catch (const std::exception& error) { mistakes.push_back(error.what()); }
}

void TreeReader::Read() {
    if (JsonReader::Enter("variables")) {
        for (Json entry : Now()) {
            JsonReader::Enter(entry);
            ReadVariable(entry.GetKey());
            Leave();
        }
        Leave();
    }
    if (!JsonReader::Enter("root")) return mistakes.push_back("it has no root");
    ReadTask();
    Leave();
}

void TreeReader::ReadVariable(std::string_view declared) {
    std::string_view name = declared;
    bool isGlobal = name.starts_with("global ");
    if (isGlobal) name.remove_prefix(7);
    // "global int orders" has lost 7 letters by now, so `space` is 3, "int" the kind and "orders"
    // the name. Without a space the entry must be refused before remove_prefix, since npos + 1
    // wraps to 0.
    std::size_t space = name.find(' ');
    const VariableKind* kind = VariableKind::Find(name.substr(0, space));
    if (!kind || space == name.npos) return mistakes.push_back(Path() + " must be named like \"int orders\"");
    name.remove_prefix(space + 1);
    if (program.Find(name)) return mistakes.push_back(Path() + " stands there twice");
    if (isGlobal) {
        // The program shares the variable that GlobalVariables gives; the value in this file is
        // not read.
        program.Add(std::string(name), GlobalVariables::Get(name, *kind));
        return;
    }
    std::shared_ptr<Variable> value = kind->make();
    value->Read(*this);
    program.Add(std::string(name), std::move(value));
}

TreeTask* TreeReader::MakeTask(std::string_view name) {
    // Looked up with its question mark still on, and before the operations, so a task class wins
    // over an operation of the same name.
    if (TreeTask* made = TreeTasks::Make(name)) return made;
    bool isQuestion = name.ends_with('?');
    if (isQuestion) name.remove_suffix(1);
    if (const Operation* operation = Operations::Find(name)) return new Invoke(std::string(name), *operation, isQuestion);
    std::vector<std::string_view> names = TreeTasks::Names(), operations = Operations::Names();
    names.insert(names.end(), operations.begin(), operations.end());
    Mistake("a task, and none is called " + std::string(name) + Nearest(name, names));
    return nullptr;
}

TreeTask* TreeReader::ReadTask() {
    Json now = Now(), first;
    std::string_view name = now.GetText();
    if (now.IsRecord() && now.begin() != now.end()) {
        first = *now.begin();
        name = first.GetKey();
    }
    if (name.empty()) {
        Mistake("a task");
        return nullptr;
    }
    Reading reading{Depth(), first, {}};
    // Tasks below are read during Describe and put their own Reading here, so the outer one has to
    // come back at the end, also after a caught exception.
    Reading* outer = std::exchange(task, &reading);
    std::size_t mistakesBefore = mistakes.size();
    TreeTask* made = nullptr;
    try {
        made = MakeTask(name);
        if (made) {
            made->tree = tree;
            made->program = &program;
            // Taken before Describe, which appends the tasks below. A Sequence at 0 with two Waits
            // at 1 and 2 thus gets the span 3, and Stop and Whole rely on such an unbroken range.
            made->index = int(program.tasks.size());
            program.tasks.emplace_back(made);
            made->Describe(*this);
            // Has to come before "disabled": the first field asked for gets the record's first
            // value, so {"Idle": true} would otherwise disable the task.
            if (!std::exchange(reading.hasFirst, true) && first && first.GetKind() != Json::Null)
                mistakes.push_back(Path() + ": " + std::string(name) + " takes nothing");
            (*this)("disabled", made->disabled);
            RefuseUnknownFields(reading);
            // Skipped after a mistake in this task or below it, as Check would judge fields that
            // are only half read.
            if (mistakes.size() == mistakesBefore) made->Check();
            made->span = int(program.tasks.size()) - made->index;
        }
    } catch (const std::exception& error) {
        while (Depth() > reading.depth) Leave();
        // A message that begins with a path stays as it is; others, like those of Check, get the
        // path and the task's name in front.
        std::string_view what = error.what();
        mistakes.push_back(what.starts_with('/') ? std::string(what) : Path() + "/" + std::string(name) + ": " + std::string(what));
    }
    task = outer;
    return made;
}

// Has to run after Describe and "disabled", since `known` holds just the names that Enter was
// asked for by then.
void TreeReader::RefuseUnknownFields(const Reading& reading) {
    if (!Now().IsRecord()) return;
    for (Json field : Now())
        if (field.GetKey() != reading.first.GetKey() && !reading.known.contains(field.GetKey()))
            mistakes.push_back(Path() + "/" + std::string(field.GetKey()) + ": " + std::string(reading.first.GetKey()) +
                               " has no such field" + Nearest(field.GetKey(), reading.known));
}

void TreeReader::ReadArguments(Arguments& arguments) {
    bool isList = Now().IsList();
    // A bare value counts as a list of one, and null as an empty list.
    std::size_t count = isList ? BeginList(0) : Now().GetKind() != Json::Null;
    if (count != arguments.all.size()) return Mistake("a list of " + std::to_string(arguments.all.size()) + " values");
    for (AnyValue& value : arguments.all) {
        // Both ways go one level down, so the one Leave fits either.
        if (isList) EnterItem();
        else JsonReader::Enter(Now());
        Value(value);
        Leave();
    }
}

bool TreeReader::HasNamed() { return Now().GetText().starts_with('$'); }

TreeVariable* TreeReader::FindNamed(const VariableKind* kind) {
    std::string_view name = Now().GetText();
    if (!name.starts_with('$')) {
        if (!kind) Mistake("the \"$name\" of a variable");
        return nullptr;
    }
    return FindVariable(name.substr(1), kind);
}

TreeVariable* TreeReader::FindVariable(std::string_view name, const VariableKind* kind) {
    TreeVariable* found = program.Find(name);
    if (found && (!kind || &found->value->Kind() == kind)) return found;
    if (found) Mistake("a " + kind->name + ", and the variable is of the kind " + found->value->Kind().name);
    else {
        std::vector<std::string_view> names;
        for (const auto& variable : program.variables) names.push_back(variable->name);
        Mistake("a variable that stands in \"variables\"" + Nearest(name, names));
    }
    // The caller gets a variable even after a mistake, of the wanted kind or else a bool, and
    // needs no test for null. `unknown` owns it, so tasks that point to it must not run once the
    // reader is gone.
    const VariableKind& stand = kind ? *kind : KindOf<bool>();
    return &*unknown.emplace_back(std::make_unique<TreeVariable>(TreeVariable{"", stand.make()}));
}

void TreeReader::ReadFormula(TreeFormula& formula) {
    // A plain number is a formula too: 3 becomes the text "3".
    std::string text = Now().IsText() ? std::string(Now().GetText()) : Now().ToText();
    Formula& read = formula.formula.emplace(text);
    for (const std::string& name : read.Variables()) {
        // Keeps the order of Variables(), because TreeFormula hands over its values by position.
        formula.uses.push_back(FindVariable(name, nullptr));
        if (!formula.uses.back()->value->Number()) Mistake("a formula with numbers, and $" + name + " is none");
    }
}

bool TreeReader::Enter(std::string_view name) {
    // Only names at the task's own depth are its fields; records deeper inside are read in the
    // plain way.
    if (!task || Depth() != task->depth) return JsonReader::Enter(name);
    task->known.insert(name);
    // In {"Wait": 3} the 3 goes to waitTime because Describe asks for it first, whatever its name.
    // Changing the order of fields in a Describe therefore changes what files mean.
    if (!std::exchange(task->hasFirst, true) && task->first && task->first.GetKind() != Json::Null) {
        JsonReader::Enter(task->first);
        return true;
    }
    return JsonReader::Enter(name);
}

std::size_t TreeReader::BeginList(std::size_t present) {
    if (Now().IsList() || Now().GetKind() == Json::Null) return JsonReader::BeginList(present);
    Mistake("a list");
    return 0;
}

void TreeReader::Scalar(std::string& value) {
    if (Now().GetText().starts_with('$')) Mistake("a fixed text");
    else Try(value);
}

void TreeReader::Part(void*, const PartKind&) {
    if (Now().GetKind() != Json::Null) Mistake("the \"$name\" of a variable");
}

void TreeReader::OnNamedFile(std::string_view folder, const std::string& name) {
    // An empty name passes, as it stands for no file.
    if (!name.empty() && FindDataFile(folder, name).empty()) Mistake("the name of a file in " + std::string(folder));
}

}
