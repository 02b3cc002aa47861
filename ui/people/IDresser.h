#pragma once
#include "engine/object/Callbacks.h"
#include "ui/people/PersonLook.h"
#include <optional>

namespace velmora {

/// Knows what somebody wears whom the player dresses. All others look as their file says.
class IDresser {
public:
    virtual ~IDresser() = default;
    virtual std::optional<PersonLook> Dressed(std::string_view look) const = 0;   // a file of assets/people/
    CallbackList<> OnDressed;
};

}
