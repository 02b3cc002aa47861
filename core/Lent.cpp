/*
 * Turns the function signature that Lent passes into an error naming the type that is absent.
 */
#include "core/Lent.h"
#include <stdexcept>
#include <string>

namespace velmora {

void ThrowNotLent(std::string_view type) {
    type.remove_prefix(type.rfind("= ") + 2);   // "... [T = velmora::LevelInfo]"
    type.remove_suffix(1);
    throw std::runtime_error("the event came without " + std::string(type));
}

}
