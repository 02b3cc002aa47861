/*
 * Finds, makes and ends services along a chain of containers that starts at newest. Get and GetAll
 * choose the contracts that fit whoever asks, turn to the previous container when none do, and let
 * GetMade and Make build what is not there yet. While a service is built it stands on the
 * beingMade stack, which tells who is asking, reveals cycles and gives error messages their path.
 * Chain and stack are shared by all containers and have no lock.
 */
#include "engine/object/Container.h"
#include "engine/task/Task.h"
#include <algorithm>
#include <stdexcept>
#include <utility>

namespace velmora {

namespace {

Container* newest = nullptr;

struct BeingMade {
    Container* by;
    const ServiceType* type;
};
std::vector<BeingMade> beingMade;

// The innermost service being made is the one that asks; outside of any making there is none, and
// contracts bound for one consumer do not fit.
const ServiceType* Consumer() { return beingMade.empty() ? nullptr : beingMade.back().type; }

std::string Chain(std::string_view last) {
    std::string text;
    for (const BeingMade& service : beingMade) text += std::string(service.type->name) + " > ";
    return text + std::string(last);
}

}

// Skips scene containers newer than the maker, so a longer-living service does not get hold of one
// that ends before it. The walk stops at the first container of another kind, even when that is
// newer than the maker.
Container& Container::For(Container* maker) {
    if (!newest) throw std::runtime_error("there is no container");
    Container* first = newest;
    while (maker && first != maker && first->kind == Scene) first = first->previous;
    return *first;
}

Container* ContainerOfMaking() { return beingMade.empty() ? nullptr : beingMade.back().by; }
void* GetService(const ServiceType& type, Container* from) { return Container::For(from ? from : ContainerOfMaking()).Get(type); }
const std::vector<void*>& GetServices(const ServiceType& type) { return Container::For(ContainerOfMaking()).GetAll(type); }

Container::Container(Kind kind) : kind(kind), previous(std::exchange(newest, this)) {}

Container::~Container() {
    // They may still use services.
    if (!previous) Tasks::StopAll();
    // Stopping tasks may add to the list, so the size is read anew and no iterator is held.
    for (std::size_t i = 0; i < made.size(); ++i)   // and make new ones
        if (Object* object = made[i].asObject) Tasks::StopAllOf(*object);
    while (!made.empty()) {
        // Copied and taken off before the call, since a destructor may make further services;
        // those are then ended by the same loop.
        Made last = made.back();
        made.pop_back();
        last.destroy(last.object);
    }
    // Unlinked only now, so that services could still be found during their end. It need not be
    // the newest, hence the search.
    Container** link = &newest;
    while (*link != this) link = &(*link)->previous;
    *link = previous;
}

std::size_t Container::AddService(Service service) {
    services.push_back(service);
    // A contract names its service by index, which stays right when the vector grows.
    contracts[service.type].push_back({services.size() - 1, [](void* made) { return made; }});
    return services.size() - 1;
}

// Gives copies, because making a service may add bindings and move the originals.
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
    // A contract for this very consumer displaces the general ones: with one of each, one is left
    // and nothing is ambiguous.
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
    std::vector<void*> all;
    // A scene puts its own behind those from before; another kind gets here only with bindings of
    // its own, which replace them.
    if (previous && kind == Scene) all = previous->GetAll(type);
    // The consumer is part of the key, as it decides which contracts fit. References into a map
    // survive when nested calls add entries.
    std::vector<void*>& known = lists[{&type, Consumer()}];
    // Equal length counts as up to date: two from before and three fitting here match a known list
    // of five.
    if (known.size() == all.size() + fitting.size()) return known;
    for (const Contract& contract : fitting) all.push_back(GetMade(contract));
    return known = std::move(all);
}

std::vector<Container::Contract> Container::ContractsNamed(std::string_view name) const {
    auto named = std::find_if(contracts.begin(), contracts.end(), [name](const auto& entry) { return entry.first->name == name; });
    return named == contracts.end() ? std::vector<Contract>() : named->second;
}

bool Container::MakeNamed(std::string_view name) {
    const std::vector<Contract> named = ContractsNamed(name);
    // The others are still made after a failure; if several fail, the last one is thrown.
    std::exception_ptr failure;
    for (const Contract& contract : named) try {
            GetMade(contract);
        } catch (...) { failure = std::current_exception(); }
    if (failure) std::rethrow_exception(failure);
    return !named.empty();
}

std::vector<void*> Container::GetNamed(std::string_view name, const ServiceType& as) {
    std::vector<void*> all;
    // The name selects the services, the contract for the interface brings the right cast.
    // Transient and chosen services never have made set, so they do not appear.
    for (const Contract& named : ContractsNamed(name))
        for (const Contract& contract : ContractsFor(as))
            if (contract.service == named.service && services[named.service].made) all.push_back(GetMade(contract));
    return all;
}

std::vector<std::vector<std::string_view>> Container::GetNames(const ServiceType& of) const {
    std::vector<std::vector<std::string_view>> all;
    for (const Contract& wanted : ContractsFor(of)) {
        std::vector<std::string_view>& names = all.emplace_back(1, services[wanted.service].type->name);
        for (const auto& [type, bound] : contracts)
            for (const Contract& contract : bound)
                if (contract.service == wanted.service && type->name != names[0]) names.push_back(type->name);
    }
    return all;
}

void* Container::GetMade(const Contract& contract) {
    Service& service = services[contract.service];
    if (service.choose) return contract.cast(service.choose());
    if (service.made) return contract.cast(service.made);
    // Making may add bindings and move the vector, which leaves the reference dangling; so the
    // flag is read before and the service is looked up again after.
    bool isTransient = service.isTransient;
    void* object = Make(contract.service);
    if (!isTransient) services[contract.service].made = object;
    return contract.cast(object);
}

// Marks a service for as long as its make function runs. The destructor also works when that
// throws, so a later attempt is not mistaken for a cycle.
struct Container::Making {
    Container& container;
    std::size_t index;
    Making(Container& c, std::size_t i) : container(c), index(i) {
        c.services[i].isBeingMade = true;
        beingMade.push_back({&c, c.services[i].type});
    }
    ~Making() {
        container.services[index].isBeingMade = false;
        beingMade.pop_back();
    }
};

void* Container::Make(std::size_t index) {
    // When A needs B and B needs A, the message begins with "A > B > A".
    if (services[index].isBeingMade) throw std::runtime_error(Chain(services[index].type->name) + ": a cycle; one of them takes a Lazy");
    Making making(*this, index);
    void* object = services[index].make();
    // What the service asked for while being made is already in the list, so ending from the back
    // destroys the service before those it was built with.
    made.push_back({object, services[index].destroy, services[index].asObject(object)});
    return object;
}

}
