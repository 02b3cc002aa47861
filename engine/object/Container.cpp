#include "engine/object/Container.h"
#include "engine/task/Task.h"
#include <stdexcept>
#include <utility>

namespace velmora {

static Container* current = nullptr;

static Container& Current() {
    if (!current) throw std::runtime_error("there is no container");
    return *current;
}
void* GetService(const ServiceType& type) { return Current().Get(type); }
const std::vector<void*>& GetServices(const ServiceType& type) { return Current().GetAll(type); }

Container::Container() : previous(std::exchange(current, this)) {}

Container::~Container() {
    if (!previous) Tasks::StopAll();   // they may still use services
    while (!made.empty()) {
        Service& last = services[made.back()];
        made.pop_back();
        last.destroy(last.made);
    }
    current = previous;
}

std::size_t Container::Bind(const ServiceType& type, void* (*make)(), void (*destroy)(void*), void* existing) {
    services.push_back({&type, make, destroy, existing});
    contracts[&type].push_back({services.size() - 1, [](void* made) { return made; }});
    return services.size() - 1;
}

void* Container::Get(const ServiceType& type) {
    auto found = contracts.find(&type);
    if (found == contracts.end() && previous) return previous->Get(type);
    if (found == contracts.end()) throw std::runtime_error(Chain(type.name) + ": nothing is bound for it");
    if (found->second.size() > 1) throw std::runtime_error(Chain(type.name) + ": several are bound; take a List");
    return GetMade(found->second[0]);
}

const std::vector<void*>& Container::GetAll(const ServiceType& type) {
    auto found = contracts.find(&type);
    if (found == contracts.end()) return previous ? previous->GetAll(type) : lists[&type];
    if (auto known = lists.find(&type); known != lists.end() && known->second.size() == found->second.size()) return known->second;
    std::vector<void*> all;
    for (const Contract& contract : std::vector(found->second)) all.push_back(GetMade(contract));
    return lists[&type] = std::move(all);
}

void* Container::GetMade(const Contract& contract) {
    std::size_t index = contract.service;
    if (services[index].made) return contract.cast(services[index].made);
    if (services[index].isBeingMade) throw std::runtime_error(Chain(services[index].type->name) + ": a cycle; one of them takes a Lazy");

    struct Making {
        Container& c;
        std::size_t index;
        Making(Container& c, std::size_t index) : c(c), index(index) { c.services[index].isBeingMade = true; c.beingMade.push_back(index); }
        ~Making() { c.services[index].isBeingMade = false; c.beingMade.pop_back(); }
    } making(*this, index);
    services[index].made = services[index].make();
    made.push_back(index);
    return contract.cast(services[index].made);
}

std::string Container::Chain(std::string_view last) const {
    std::string text;
    for (std::size_t index : beingMade) text += std::string(services[index].type->name) + " > ";
    return text + std::string(last);
}

}
