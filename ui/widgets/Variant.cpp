#include "ui/widgets/Variant.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

static const bool isKnown = (ComponentTypes::Add<Variant>(), true);

void Variant::Show(std::string_view name) {
    Node* chosen = nullptr;
    for (Node* child : node->Children())
        if (!chosen || chosen->name != name) chosen = child;
    for (Node* child : node->Children()) child->SetActive(child == chosen);
}

}
