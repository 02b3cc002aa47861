#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include <map>
#include <string>
#include <unordered_map>

namespace velmora {

/// Makes each service once, when first asked. The newest container serves every Inject(); what it lacks, the one before it has.
/// Bindings may be added at any time, and containers may end in any order.
class Container {
    template <class T> class Binding;

public:
    /// One of a scene ends before those that stood already, so their services get nothing from it. It adds to the lists that they
    /// have; any other takes the place of what was bound before.
    enum Kind { Game, Scene };
    explicit Container(Kind kind = Game);
    Container(const Container&) = delete;
    ~Container();

    template <class T> Binding<T> Single() { return Bind<T>({&serviceType<T>, &MakeOne<T>, &DestroyOne<T>, &AsObject<T>}); }
    /// One that lives elsewhere.
    template <class T> Binding<T> Single(T& existing) { return Bind<T>({.type = &serviceType<T>, .made = &existing}); }
    /// What this function gives, asked each time; it owns it.
    template <auto Choose> auto From() {
        using T = std::remove_reference_t<decltype(Choose())>;
        return Bind<T>({.type = &serviceType<T>, .choose = []() -> void* { return &Choose(); }});
    }
    /// A new one for each who needs it.
    template <class T> Binding<T> Transient() {
        return Bind<T>(
            {.type = &serviceType<T>, .make = &MakeOne<T>, .destroy = &DestroyOne<T>, .asObject = &AsObject<T>, .isTransient = true});
    }

    template <class T> bool Has() const { return Has(serviceType<T>); }
    template <class T> T& Get() { return *static_cast<T*>(Get(serviceType<T>)); }
    template <class T> All<T> GetAll() { return All<T>(GetAll(serviceType<T>)); }
    /// Makes the service, or all of the interface, that has this name. False when nothing of that name is bound.
    /// One that fails does not hold up the others.
    bool MakeNamed(std::string_view name);
    /// Those that it has made which also have this interface.
    template <class I> std::vector<I*> GetNamed(std::string_view name) {
        std::vector<I*> all;
        for (void* service : GetNamed(name, serviceType<I>)) all.push_back(static_cast<I*>(service));
        return all;
    }
    /// For each service of an interface, the names that lead to it; the first is its own.
    template <class I> std::vector<std::vector<std::string_view>> GetNames() const { return GetNames(serviceType<I>); }

private:
    friend void* GetService(const ServiceType&, Container*);
    friend const std::vector<void*>& GetServices(const ServiceType&);

    struct Service {
        const ServiceType* type;
        void* (*make)() = nullptr;
        void (*destroy)(void*) = nullptr;
        Object* (*asObject)(void*) = nullptr;
        void* made = nullptr;
        void* (*choose)() = nullptr;
        bool isTransient = false;
        bool isBeingMade = false;
    };
    struct Contract {
        std::size_t service;
        void* (*cast)(void*);
        const ServiceType* onlyFor = nullptr;
    };
    struct Made {
        void* object;
        void (*destroy)(void*);
        Object* asObject;   // where it is one
    };
    struct Making;

    template <class T> static void* MakeOne() { return new T; }
    template <class T> static void DestroyOne(void* made) {
        if constexpr (std::is_base_of_v<Object, T>) Object::Destroy(static_cast<T*>(made));
        else delete static_cast<T*>(made);
    }

    template <class T> static Object* AsObject(void* made) {
        if constexpr (std::is_base_of_v<Object, T>) return static_cast<T*>(made);
        else return nullptr;
    }

    template <class T> Binding<T> Bind(Service service) { return {*this, AddService(service)}; }
    std::size_t AddService(Service service);
    bool Has(const ServiceType& type) const;
    void* Get(const ServiceType& type);
    const std::vector<void*>& GetAll(const ServiceType& type);
    std::vector<Contract> ContractsNamed(std::string_view name) const;
    std::vector<void*> GetNamed(std::string_view name, const ServiceType& as);
    std::vector<std::vector<std::string_view>> GetNames(const ServiceType& of) const;
    void* GetMade(const Contract& contract);
    void* Make(std::size_t index);
    std::vector<Contract> ContractsFor(const ServiceType& type) const;

    /// Where whoever is made by this container finds what it needs.
    static Container& For(Container* maker);

    Kind kind;
    Container* previous;
    std::vector<Service> services;
    std::unordered_map<const ServiceType*, std::vector<Contract>> contracts;
    std::map<std::pair<const ServiceType*, const ServiceType*>, std::vector<void*>> lists;   // by type and consumer
    std::vector<Made> made;                                                                  // in order
};

template <class T> class Container::Binding {
public:
    Binding(Container& container, std::size_t service) : container(container), service(service) {}

    /// Also gives it to whoever asks for one of these interfaces.
    template <class... I> Binding& As() {
        (container.contracts[&serviceType<I>].push_back(
             {service, [](void* made) -> void* { return static_cast<I*>(static_cast<T*>(made)); }}),
         ...);
        return *this;
    }
    /// Only this consumer gets it, and gets it before all others.
    template <class Consumer> Binding& OnlyFor() {
        for (auto& [type, bound] : container.contracts)
            for (Contract& contract : bound)
                if (contract.service == service) contract.onlyFor = &serviceType<Consumer>;
        return *this;
    }

private:
    Container& container;
    std::size_t service;
};

}
