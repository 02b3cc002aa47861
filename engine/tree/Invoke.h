#pragma once
#include "engine/tree/TreeTask.h"
#include "engine/value/Operations.h"

namespace velmora {

/// A value of a kind that is only known when the file is read.
class AnyValue {
public:
    explicit AnyValue(const VariableKind& kind) : kind(&kind) {}
    Variable& operator*() const { return named ? *named->value : *own; }
    void DescribeValue(Fields& f);

private:
    const VariableKind* kind;
    TreeVariable* named = nullptr;
    std::shared_ptr<Variable> own;
};

/// What an operation is given.
class Arguments {
public:
    explicit Arguments(const Operation& operation);
    std::vector<Variable*> Now() const;
    void DescribeValue(Fields& f);

private:
    friend class TreeReader;
    std::vector<AnyValue> all;
};

/// Calls an operation: {"GuestQueue.GetSeat": ["$self"], "on": "$desk", "result": "$seat"}. With a question mark behind the name,
/// "Suite.IsFree?", it fails when the answer is no.
class Invoke : public TreeTask {
public:
    Invoke(std::string name, const Operation& operation, bool isQuestion);
    void Describe(Fields& f) override { f("with", with), f(FIELDS(on, result)); }
    void Check() override;

private:
    TaskStatus OnUpdate() override;

    std::string name;
    const Operation& operation;
    bool isQuestion;
    Arguments with{operation};
    Var<Ref<Node>> on;
    AnyVar result;
};

}
