#pragma once
#include "engine/record/Fields.h"

namespace velmora {

/// Whether JSON names any field of the record. What has none is something else, such as a server's page about an error.
bool NamesFieldOf(const Json& value, void* record, DescribeRecord describe);
template <Described T> bool NamesFieldOf(const Json& value, const T& record) {
    return NamesFieldOf(value, const_cast<T*>(&record), DescribeAs<T>);
}

}
