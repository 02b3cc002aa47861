#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include <string>
#include <unordered_map>

namespace velmora {

/// Makes each service once, when first asked. The newest container serves every Inject(); what it lacks, the one before it has.
class Container {
    template <class T> class Binding;

public:
    Container();
    Container(const Container&) = delete;
    ~Container();

    template <class T> Binding<T> Single() { return {*this, Bind(serviceType<T>, [] () -> void* { return new T; }, &DestroyOne<T>, nullptr)}; }
    /// One that lives elsewhere.
    template <class T> Binding<T> Single(T& existing) { return {*this, Bind(serviceType<T>, nullptr, nullptr, &existing)}; }
    template <class T> T& Get() { return *static_cast<T*>(Get(serviceType<T>)); }

private:
    friend void* GetService(const ServiceType&);
    friend const std::vector<void*>& GetServices(const ServiceType&);

    struct Service {
        const ServiceType* type;
        void* (*make)();
        void (*destroy)(void*);
        void* made = nullptr;
        bool isBeingMade = false;
    };
    struct Contract { std::size_t service; void* (*cast)(void*); };

    template <class T> static void DestroyOne(void* made) {
        if constexpr (std::is_base_of_v<Object, T>) Object::Destroy(static_cast<T*>(made));
        else delete static_cast<T*>(made);
    }

    std::size_t Bind(const ServiceType& type, void* (*make)(), void (*destroy)(void*), void* existing);
    void* Get(const ServiceType& type);
    const std::vector<void*>& GetAll(const ServiceType& type);
    void* GetMade(const Contract& contract);
    std::string Chain(std::string_view last) const;

    Container* previous;
    std::vector<Service> services;
    std::unordered_map<const ServiceType*, std::vector<Contract>> contracts;
    std::unordered_map<const ServiceType*, std::vector<void*>> lists;
    std::vector<std::size_t> beingMade, made;   // in order
};

template <class T>
class Container::Binding {
public:
    Binding(Container& container, std::size_t service) : container(container), service(service) {}
    /// Also gives it to whoever asks for one of these interfaces.
    template <class... I> Binding& As() {
        (container.contracts[&serviceType<I>].push_back({service, [](void* made) -> void* { return static_cast<I*>(static_cast<T*>(made)); }}), ...);
        return *this;
    }

private:
    Container& container;
    std::size_t service;
};

}
