#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Text;

/// How many boosters there are: a number, a plus for none, a check for a chosen one, or a sign that they never end.
class BoosterCounter : public Component {
public:
    enum class CounterState { Idle, Active, Infinitive };
    void Describe(Fields& f) override;
    void Set(int val, CounterState state);

private:
    Ref<Text> counterText;
    Ref<Node> plus, check, infinitive;
};

}
