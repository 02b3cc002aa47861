#pragma once
#include "engine/object/Callbacks.h"
#include "ui/people/PersonLook.h"
#include <functional>
#include <optional>

namespace velmora {

/// What somebody wears whom the player dresses. All others look as their file says, and so does everybody until the wardrobe answers:
/// people are drawn before the game has loaded what hangs there.
struct StaffClothes {
    std::function<std::optional<PersonLook>(const std::string& look)> of = [](const std::string&) { return std::nullopt; };
    CallbackList<> OnChanged;
};

}
