#include "core/kinds/WindowType.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include <stdexcept>

namespace velmora {

void WindowType::DescribeValue(Fields& f) {
    std::string text(name);
    f.Value(text);
    if (!f.IsReading()) return;
    const ComponentType* known = ComponentTypes::Find(text);
    if (!known && !text.empty()) throw std::runtime_error("there is no window called " + text);
    name = known ? known->name : std::string_view();
}

}
