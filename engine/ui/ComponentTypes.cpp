#include "engine/ui/ComponentTypes.h"
#include <map>
#include <stdexcept>

namespace velmora {

static std::map<std::string_view, const ComponentType*>& Known() {
    static std::map<std::string_view, const ComponentType*> known;
    return known;
}

void ComponentTypes::Add(const ComponentType& type) {
    const ComponentType*& known = Known()[type.name];
    if (known && known != &type) throw std::logic_error("Two classes of components are named " + std::string(type.name));
    known = &type;
}

const ComponentType* ComponentTypes::Find(std::string_view name) {
    auto found = Known().find(name);
    return found == Known().end() ? nullptr : found->second;
}

std::vector<const ComponentType*> ComponentTypes::All() {
    std::vector<const ComponentType*> all;
    for (auto& [name, type] : Known()) all.push_back(type);
    return all;
}

}
