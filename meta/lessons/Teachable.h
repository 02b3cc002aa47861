#pragma once
#include "engine/object/Object.h"

namespace velmora {

class Node;

/// What a thing in the hotel does for a lesson that points at it.
class Teachable {
public:
    virtual ~Teachable() = default;
    /// Where the finger points, if not at itself.
    virtual Ref<Node> FingerPoint() const { return {}; }
    /// The tap on it comes next, whatever else had been asked of the staff.
    virtual void MakeRoom() {}
};

}
