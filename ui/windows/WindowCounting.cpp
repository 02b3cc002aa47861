/*
 * Counts shown windows for the ShowWindow counter: an event gives 1 when its window's class name
 * is among the filter's names, else 0, however often the name is listed.
 */
#include "core/events/WindowEvents.h"
#include "state/conditions/Counting.h"
#include "ui/windows/WindowController.h"

namespace velmora {

namespace {

/// "JournalWindow|ShopWindow"
struct WindowFilter {
    explicit WindowFilter(const CountingFilter& filter) : types(filter.Names("")) {}
    std::vector<std::string> types;
};
const Counting shown("ShowWindow", [](const Window_Show& e, const WindowFilter& wanted) -> int {
    return e.Window && std::ranges::count(wanted.types, e.Window->Kind().Name());
});

}

}
