#pragma once
#include "engine/object/Component.h"
#include "engine/ui/PointerTarget.h"

namespace velmora {

class CharacterCommentsController;

/// One of the staff who answers when the player taps him in the lobby. A tap while he speaks makes him stop.
class ClickableCommentator : public Component, public PointerTarget {
public:
    void Click() override;

protected:
    void OnEnable() override;

private:
    void Work() { node->isInteractable = false; }   // taps belong to the level
    void Rest() { node->isInteractable = true; }

    Lazy<CharacterCommentsController> comments = Inject();
};

}
