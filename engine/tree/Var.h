#pragma once
#include "engine/record/Formula.h"
#include "engine/value/Variable.h"

namespace velmora {

/// A variable of a tree by its name. Another tree may share the value.
struct TreeVariable {
    std::string name;
    std::shared_ptr<Variable> value;
};

/// The variable that the file names in this place; none when it says a value, and for whoever reads no tree.
TreeVariable* NamedVariable(Fields& f, const VariableKind* kind);
/// Whether it names one there.
bool NamesVariable(Fields& f);

/// What a task is told: a value of the file, or what "$name" holds at the time.
template <class T> class Var {
public:
    Var(T value = {}) : own(std::move(value)) {}
    T& operator*() const { return named ? static_cast<VariableOf<T>&>(*named->value).value : own; }
    T* operator->() const { return &**this; }
    bool IsNamed() const { return named; }
    const std::string& Name() const { return named->name; }
    void DescribeValue(Fields& f);

private:
    mutable T own;
    TreeVariable* named = nullptr;
};

/// A variable of any kind that the file names: where a result goes, or what is passed on.
class AnyVar {
public:
    explicit operator bool() const { return named; }
    Variable& operator*() const { return *named->value; }
    Variable* operator->() const { return &*named->value; }
    const std::string& Name() const { return named->name; }
    const std::shared_ptr<Variable>& Shared() const { return named->value; }
    void DescribeValue(Fields& f);

private:
    TreeVariable* named = nullptr;
};

/// A number, or a formula with the tree's variables: "$orders - $served".
class TreeFormula {
public:
    double operator()() const;
    explicit operator bool() const { return bool(formula); }
    void DescribeValue(Fields& f);

private:
    friend class TreeReader;
    std::optional<Formula> formula;
    std::vector<TreeVariable*> uses;
};

template <class T> void Var<T>::DescribeValue(Fields& f) {
    named = NamedVariable(f, &KindOf<T>());
    if (!named) ReadKept(f, own);
}

}
