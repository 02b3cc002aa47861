#include "core/kinds/WindowType.h"
#include "engine/record/Fields.h"
#include <set>

namespace velmora {

/// Data may be there before their window is: whoever opens one that does not exist is told so in the log.
void WindowType::DescribeValue(Fields& f) {
    static std::set<std::string, std::less<>> read;
    std::string text(name);
    f.Value(text);
    if (f.IsReading()) name = *read.insert(std::move(text)).first;
}

}
