#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "engine/record/Fields.h"
#include <map>
#include <stdexcept>

namespace velmora {

/// The classes of one family that data may name: `Kinds<OrderAsset>::Add<OrderDeck, MoveInAsset>();`
/// Their base has a virtual `Describe(Fields&)`.
template <class Base> class Kinds {
public:
    template <class... T> static void Add() { (Known().insert_or_assign(std::string(TypeName<T>()), Kind{&Make<T>, &Copy<T>}), ...); }
    /// None for a class that nobody knows.
    static Base* Make(std::string_view name) {
        auto found = Known().find(name);
        return found == Known().end() ? nullptr : found->second.make();
    }
    static std::vector<std::string_view> Names() {
        std::vector<std::string_view> names;
        for (auto& [name, kind] : Known()) names.push_back(name);
        return names;
    }

private:
    template <class> friend class OneOf;
    struct Kind {
        Base* (*make)();
        Base* (*copy)(const Base& from);
    };
    using Named = std::map<std::string, Kind, std::less<>>;

    static Named& Known() {
        static Named known;
        return known;
    }
    template <class T> static Base* Make() { return new T; }
    /// What can't be copied takes over its described fields.
    template <class T> static Base* Copy(const Base& from) {
        if constexpr (std::is_copy_constructible_v<T>) return new T(static_cast<const T&>(from));
        else {
            Base* copy = new T;
            FromJson(ToJson(from), *copy);
            return copy;
        }
    }
};

/// One of a family as a part of a record: {"type": "OrderDeck", "dontShuffle": true}. A copy has a thing of its own.
template <class Base> class OneOf {
public:
    OneOf() = default;
    OneOf(const OneOf& other) : kind(other.kind), thing(other.thing ? kind->second.copy(*other.thing) : nullptr) {}
    OneOf(OneOf&& other) noexcept : kind(other.kind), thing(std::exchange(other.thing, nullptr)) {}
    OneOf& operator=(OneOf other) noexcept {
        std::swap(kind, other.kind);
        std::swap(thing, other.thing);
        return *this;
    }
    ~OneOf() {
        if constexpr (std::is_base_of_v<Object, Base>) Object::Destroy(thing);
        else delete thing;
    }

    /// False when data did not say it.
    explicit operator bool() const { return thing; }
    Base* operator->() const { return &**this; }
    Base& operator*() const {
        if (!thing) throw std::runtime_error("a " + std::string(TypeName<Base>()) + " is missing");
        return *thing;
    }
    std::string_view Type() const { return thing ? std::string_view(kind->first) : std::string_view(); }

    void Describe(Fields& f) {
        std::string type(Type());
        f("type", type);
        if (type != Type()) *this = OneOf(type);
        if (thing) thing->Describe(f);
    }

private:
    using Named = typename Kinds<Base>::Named;

    explicit OneOf(const std::string& type) : kind(Kinds<Base>::Known().find(type)) {
        if (kind == Kinds<Base>::Known().end()) throw std::runtime_error("no " + std::string(TypeName<Base>()) + " is called " + type);
        thing = kind->second.make();
    }

    typename Named::const_iterator kind{};
    Base* thing = nullptr;
};

}
