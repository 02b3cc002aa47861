/*
 * Writes the record as JSON to learn its fields, then looks for one shared key.
 */
#include "engine/record/FieldNames.h"
#include "engine/record/Json.h"

namespace velmora {

bool NamesFieldOf(const Json& value, void* record, DescribeRecord describe) {
    const JsonDocument known(ToJson(record, describe));
    for (Json field : value)
        if (known.Root()[field.GetKey()]) return true;
    return false;
}

}
