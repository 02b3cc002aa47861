/*
 * Makes a named operation a task of the tree. The reader fills the arguments, the node and the
 * result, Check compares kinds once they are read, and OnUpdate makes the whole call in one go, so
 * it never gives Running.
 */
#include "engine/tree/Invoke.h"
#include "engine/Format.h"
#include "engine/tree/BehaviorTree.h"
#include <stdexcept>

namespace velmora {

void AnyValue::DescribeValue(Fields& f) {
    named = NamedVariable(f, kind);
    own = named ? nullptr : kind->make();
    if (own) own->Read(f);
}

Arguments::Arguments(const Operation& operation) {
    for (const VariableKind* kind : operation.takes) all.emplace_back(*kind);
}

std::vector<Variable*> Arguments::Now() const {
    std::vector<Variable*> now;
    for (const AnyValue& value : all) now.push_back(&*value);
    return now;
}

Invoke::Invoke(std::string name, const Operation& operation, bool isQuestion)
    : name(std::move(name)), operation(operation), isQuestion(isQuestion) {}

void Invoke::Check() {
    if (isQuestion && operation.gives != &KindOf<bool>()) throw std::runtime_error(name + " answers neither yes nor no");
    if (result && operation.gives != &result->Kind())
        throw std::runtime_error(name + " gives " + (operation.gives ? "a value of the kind " + operation.gives->name : "nothing"));
}

TaskStatus Invoke::OnUpdate() {
    Node& node = on.IsNamed() ? **on : Own();
    VariableOf<bool> answer(true);
    // A question with a `result` is judged by that variable, which Check has made sure is a bool.
    // `answer` serves a question without one, and a plain call without a result passes null.
    Variable* given = result ? &*result : isQuestion ? &answer : nullptr;
    if (!operation.call(node, with.Now(), given)) throw std::runtime_error(node.Path() + " has no component with " + name);
    return isQuestion && !given->As<bool>() ? TaskStatus::Failure : TaskStatus::Success;
}

}
