#include "ui/windows/WindowClass.h"

namespace velmora {

static std::vector<const AnyWindowClass*>& Entered() {
    static std::vector<const AnyWindowClass*> all;
    return all;
}

AnyWindowClass::AnyWindowClass(const ComponentType& component, WindowType type, WindowSetup setup)
    : component(component), type(type), setup(std::move(setup)) {
    Entered().push_back(this);
}

AnyWindowClass::~AnyWindowClass() { std::erase(Entered(), this); }

const std::vector<const AnyWindowClass*>& AnyWindowClass::All() { return Entered(); }

}
