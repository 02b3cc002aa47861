/*
 * Keeps the list of window classes, which each object joins when built and leaves when destroyed.
 */
#include "ui/windows/WindowClass.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

static std::vector<const AnyWindowClass*>& Entered() {
    // Made on first use, so static objects in other sources can enter in whatever order they are
    // built.
    static std::vector<const AnyWindowClass*> all;
    return all;
}

AnyWindowClass::AnyWindowClass(const ComponentType& component, WindowSetup setup)
    : component(component), setup(std::move(setup)) {
    ComponentTypes::Add(component);   // its template may name it, for its settings
    Entered().push_back(this);
}

AnyWindowClass::~AnyWindowClass() { std::erase(Entered(), this); }

const std::vector<const AnyWindowClass*>& AnyWindowClass::All() { return Entered(); }

}
