#pragma once
#include "engine/object/Node.h"
#include "engine/record/Enum.h"
#include "engine/record/OneOf.h"

namespace velmora {

ENUM(Operator, Lesser, LesserOrEquals, Equals, GreaterOrEquals, Greater);
template <class T> bool Compare(Operator how, T a, T b) {
    switch (how) {
        case Operator::Lesser: return a < b;
        case Operator::LesserOrEquals: return a <= b;
        case Operator::Equals: return a == b;
        case Operator::GreaterOrEquals: return a >= b;
        case Operator::Greater: return a > b;
    }
    throw std::runtime_error("Unknown operator");
}

/// Something about the level that is being played: {"type": "ItemHeapIsFullDecision", "itemHeapObjWayPointTag": "wood", "invertResult":
/// true}. What it asks about may not be there; then it is false.
class DecisionComponent : public Object {
public:
    virtual void Describe(Fields& f) { f(FIELDS(invertResult)); }
    bool IsTrue() { return Decide() != invertResult; }

protected:
    virtual bool Decide() = 0;

private:
    bool invertResult = false;
};

/// The first active node of a waypoint; none without a word.
Ref<Node> FirstAt(std::string_view wayPointTag);

}
