#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Guest;

/// The guest of a room sits in it, between the bed and its blanket.
class Bed : public Component {
public:
    void Describe(Fields& f) override;
    void LetIn(Guest& guest);
    void LetOut();

private:
    Ref<Node> place;     // above the bed, below the blanket
    Ref<Node> blanket;   // shows only over somebody
    Ref<Guest> guest;
    Ref<Node> outside;   // where he belongs
};

}
