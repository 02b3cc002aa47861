#pragma once
#include "engine/record/Fields.h"

namespace velmora {

/// How several values of one condition, and several conditions of a list, go together.
ENUM(ComparisonType, Required, Or);
/// Local: inside a quest's step only what happened since it began counts.
ENUM(ValueScopeType, Global, Local);

/// One rule over the player's state, as data: {"type": "Wallet", "subtype": "Amount", "argValue": "Crystal", "comparisonOperator": ">=",
/// "comparisonValues": ["100"]}. Type and subtype name its kind, which says what is measured and what the argument means.
struct ConditionData {
    struct TagsItem {
        std::string key;
        std::vector<std::string> tags;
        void Describe(Fields& f);
    };

    std::string type, subtype;
    std::string comparisonOperator;   // ">=", "<=", ">", "<", "=="
    std::string argValue;
    std::vector<std::string> comparisonValues;
    ComparisonType comparisonType{};
    ValueScopeType valueScopeType{};
    std::vector<TagsItem> tags;   // it holds, and counts, only where all of them fit

    /// "Wallet_Amount": the name of its kind.
    std::string RuntimeId() const { return type + "_" + subtype; }
    void Describe(Fields& f);
};

struct ConditionContainer {
    std::vector<ConditionData> conditionList;
    void Describe(Fields& f);
};
using ConditionContainers = std::vector<ConditionContainer>;

}
