/*
 * Keeps one table of named variables for the whole program; a name gets its variable, and with it
 * its kind, when first asked for.
 */
#include "engine/value/GlobalVariables.h"
#include <map>
#include <stdexcept>

namespace velmora {

std::shared_ptr<Variable> GlobalVariables::Get(std::string_view name, const VariableKind& kind) {
    static std::map<std::string, std::shared_ptr<Variable>, std::less<>> all;
    std::shared_ptr<Variable>& variable = all[std::string(name)];
    if (!variable) variable = kind.make();
    // Kinds are compared by address, so each must exist as one object.
    if (&variable->Kind() == &kind) return variable;
    throw std::runtime_error("the global variable " + std::string(name) + " is of the kind " + variable->Kind().name + ", not " +
                             kind.name);
}

}
