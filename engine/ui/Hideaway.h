#pragma once

namespace velmora {

class Node;

/// Keeps things out of sight until the player opens it.
class Hideaway {
public:
    virtual ~Hideaway() = default;
    /// As he would; false when he can't now. What lies in it can be pressed at once.
    virtual bool OpenByTap(Node& stage) = 0;
};

}
