#pragma once
#include <optional>

namespace velmora {

/// A part of a record that may be absent: false then, and `->` throws.
template <class T> class Opt : public std::optional<T> {
public:
    using std::optional<T>::optional;
    T& operator*() { return this->value(); }
    const T& operator*() const { return this->value(); }
    T* operator->() { return &this->value(); }
    const T* operator->() const { return &this->value(); }
    T& OrNew() { return *this ? **this : this->emplace(); }
};

}
