#pragma once
#include "engine/record/Enum.h"

namespace velmora {

/// A set of values of one enumeration as configurations write it: the bit 1 << 2 selects the value 2.
class MultiEnumUtility {
public:
    template <class E> static bool HasSelectedElement(int mask, E value) {
        const bool isDeclared = FromText(ToText(value), value);
        return isDeclared && (unsigned(mask) >> int(value) % 32 & 1);
    }
};

}
