#pragma once

namespace velmora {

/// A component of a scene's things: its parts are those that the data links with "#name", and the others stay empty.
class OptionalParts {
public:
    virtual ~OptionalParts() = default;
};

}
