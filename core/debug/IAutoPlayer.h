#pragma once

namespace velmora {

/// Somebody who plays by himself. What only a person understands waits until he has gone.
class IAutoPlayer {
public:
    virtual ~IAutoPlayer() = default;
    virtual bool IsActive() const = 0;
};

}
