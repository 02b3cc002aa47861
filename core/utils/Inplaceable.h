#pragma once
#include "engine/draw/Geometry.h"
#include "engine/object/Component.h"
#include "engine/record/Fields.h"

namespace velmora {

/// Something that gives a value which changes with the game, such as one that grows with the hotel's upgrades.
template <class T> class IValueProvider {
public:
    virtual ~IValueProvider() = default;
    virtual T Value() const = 0;
};

/// A value that stands in its place, or comes from a provider while there is one.
template <class T> class Inplaceable {
public:
    Inplaceable(T value = T()) : value(std::move(value)) {}

    T Value() const { return useReference && reference ? reference->Value() : value; }
    operator T() const { return Value(); }
    Inplaceable& operator=(T inPlace) {
        useReference = false;
        value = std::move(inPlace);
        return *this;
    }
    void Describe(Fields& f) { f(FIELDS(useReference, reference, value)); }

private:
    bool useReference = false;
    Ref<IValueProvider<T>> reference;
    T value;
};

using InplaceableBounds = Inplaceable<Rect>;
using InplaceableFloat = Inplaceable<float>;
using InplaceableSprite = Inplaceable<std::string>;

}
