#pragma once
#include "engine/record/Fields.h"

namespace velmora {

/// The kind of a room: "standard".
struct SuiteType {
    std::string key;

    bool IsEmpty() const { return key.empty(); }
    bool operator==(const SuiteType&) const = default;
    void DescribeValue(Fields& f) { f.Value(key); }
};

}
