#pragma once
#include "engine/draw/Geometry.h"

namespace velmora {

/// Counts what flies towards it: holds back the whole, then shows each part as it lands.
class IFlyingResourceTarget {
public:
    virtual ~IFlyingResourceTarget() = default;
    virtual void Retain(int amount) = 0;
    virtual void Release(int amount) = 0;
    virtual Vec2 Position() const = 0;   // on the screen
};

}
