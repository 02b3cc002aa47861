/*
 * Frees what a unique_ptr owns through Object::Destroy instead of delete; Make builds such an
 * object from constructor arguments.
 */
#pragma once
#include "engine/object/Object.h"
#include <memory>

namespace velmora {

struct Destroyer {
    void operator()(Object* object) const { Object::Destroy(object); }
};
/// Owns an object outside scenes and container.
template <class T> using Owned = std::unique_ptr<T, Destroyer>;
template <class T, class... A> Owned<T> Make(A&&... a) { return Owned<T>(new T(std::forward<A>(a)...)); }

}
