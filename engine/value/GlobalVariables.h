#pragma once
#include "engine/value/Variable.h"

namespace velmora {

/// Variables that every tree may share: one that declares a "global object LevelDirector" sees what is set here.
class GlobalVariables {
public:
    template <class T> static void Set(std::string_view name, const T& value) {
        Get(name, KindOf<Kept<T>>())->Assign(VariableOf<Kept<T>>(ToKept(value)));
    }
    /// Makes it when there is none yet. Throws when it is of another kind.
    static std::shared_ptr<Variable> Get(std::string_view name, const VariableKind& kind);
};

}
