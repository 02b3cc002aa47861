#include "engine/object/Container.h"
#include "engine/task/Task.h"
#include <algorithm>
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
        Made last = made.back();
        made.pop_back();
        last.destroy(last.object);
    }
    current = previous;
}

std::size_t Container::AddService(Service service) {
    services.push_back(service);
    contracts[service.type].push_back({services.size() - 1, [](void* made) { return made; }});
    return services.size() - 1;
}

std::vector<Container::Contract> Container::ContractsFor(const ServiceType& type) const {
    std::vector<Contract> fitting;
    auto found = contracts.find(&type);
    if (found == contracts.end()) return fitting;
    std::copy_if(found->second.begin(), found->second.end(), std::back_inserter(fitting),
                 [consumer = Consumer()](const Contract& c) { return !c.onlyFor || c.onlyFor == consumer; });
    return fitting;
}

bool Container::Has(const ServiceType& type) const { return contracts.contains(&type) || (previous && previous->Has(type)); }

void* Container::Get(const ServiceType& type) {
    std::vector<Contract> fitting = ContractsFor(type);
    if (std::any_of(fitting.begin(), fitting.end(), [](const Contract& c) { return c.onlyFor; }))
        std::erase_if(fitting, [](const Contract& c) { return !c.onlyFor; });
    if (fitting.empty() && previous) return previous->Get(type);
    if (fitting.empty()) throw std::runtime_error(Chain(type.name) + ": nothing is bound for it");
    if (fitting.size() > 1) throw std::runtime_error(Chain(type.name) + ": several are bound; take All of them");
    return GetMade(fitting[0]);
}

const std::vector<void*>& Container::GetAll(const ServiceType& type) {
    std::vector<Contract> fitting = ContractsFor(type);
    if (fitting.empty() && previous) return previous->GetAll(type);
    std::vector<void*>& known = lists[{&type, Consumer()}];
    if (known.size() == fitting.size()) return known;
    std::vector<void*> all;
    for (const Contract& contract : fitting) all.push_back(GetMade(contract));
    return known = std::move(all);
}

void* Container::GetNamed(std::string_view name, const ServiceType* as) {
    auto named = std::find_if(contracts.begin(), contracts.end(), [name](const auto& entry) { return entry.first->name == name; });
    if (named == contracts.end()) return nullptr;
    std::size_t service = named->second.back().service;
    if (!as) return GetMade(named->second.back());
    for (const Contract& contract : contracts[as])
        if (contract.service == service) return GetMade(contract);
    return nullptr;
}

void* Container::GetMade(const Contract& contract) {
    Service& service = services[contract.service];
    if (service.choose) return contract.cast(service.choose());
    if (service.made) return contract.cast(service.made);
    bool isTransient = service.isTransient;
    void* object = Make(contract.service);
    if (!isTransient) services[contract.service].made = object;
    return contract.cast(object);
}

struct Container::Making {
    Container& container;
    std::size_t index;
    Making(Container& c, std::size_t i) : container(c), index(i) {
        c.services[i].isBeingMade = true;
        c.beingMade.push_back(i);
    }
    ~Making() {
        container.services[index].isBeingMade = false;
        container.beingMade.pop_back();
    }
};

void* Container::Make(std::size_t index) {
    if (services[index].isBeingMade) throw std::runtime_error(Chain(services[index].type->name) + ": a cycle; one of them takes a Lazy");
    Making making(*this, index);
    void* object = services[index].make();
    made.push_back({object, services[index].destroy});
    return object;
}

std::string Container::Chain(std::string_view last) const {
    std::string text;
    for (std::size_t index : beingMade) text += std::string(services[index].type->name) + " > ";
    return text + std::string(last);
}

}
