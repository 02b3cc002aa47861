/*
 * Keeps operations by name in one table that Add, Find and Names share; adding a known name
 * replaces its operation.
 */
#include "engine/value/Operations.h"
#include <map>

namespace velmora {

static std::map<std::string, Operation, std::less<>>& Known() {
    static std::map<std::string, Operation, std::less<>> known;
    return known;
}

void Operations::Add(std::string name, Operation operation) { Known().insert_or_assign(std::move(name), std::move(operation)); }

const Operation* Operations::Find(std::string_view name) {
    auto found = Known().find(name);
    return found == Known().end() ? nullptr : &found->second;
}

// The names come sorted and are views into the table's own keys, which nothing here removes.
std::vector<std::string_view> Operations::Names() {
    std::vector<std::string_view> names;
    for (auto& [name, operation] : Known()) names.push_back(name);
    return names;
}

}
