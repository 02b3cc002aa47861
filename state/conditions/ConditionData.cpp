/*
 * Names the fields of the condition records to `Fields`; a member left out here stays unknown to
 * it.
 */
#include "state/conditions/ConditionData.h"

namespace velmora {

void ConditionData::TagsItem::Describe(Fields& f) { f(FIELDS(key, tags)); }

void ConditionData::Describe(Fields& f) {
    f(FIELDS(type, subtype, comparisonOperator, argValue, comparisonValues, comparisonType, valueScopeType, tags));
}

void ConditionContainer::Describe(Fields& f) { f(FIELDS(conditionList)); }

}
