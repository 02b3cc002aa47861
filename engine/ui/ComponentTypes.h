#pragma once
#include "engine/object/Component.h"

namespace velmora {

/// The classes that templates may name. A feature makes its own known in a sentence: `template struct Components<LivesWidget, CoinPlate>;`
class ComponentTypes {
public:
    template <class... T> static void Add() { (Add(TypeOf<T>()), ...); }
    static void Add(const ComponentType& type);
    static const ComponentType* Find(std::string_view name);
    static std::vector<const ComponentType*> All();   // by name
};

template <class... T> struct Components { static inline const bool areKnown = (ComponentTypes::Add<T...>(), true); };
}
