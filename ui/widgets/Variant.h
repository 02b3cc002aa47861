#pragma once
#include "engine/object/Component.h"
#include <string_view>

namespace velmora {

/// A node that shows one of its children: `goal->Show("Keys")`. The last one stands for all names that none has.
/// Of several with one name `which` chooses.
class Variant : public Component {
public:
    void Show(std::string_view name, std::size_t which = 0);
};

}
