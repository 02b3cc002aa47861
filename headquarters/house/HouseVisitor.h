#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Headquarters;

/// Somebody whom a fine thing has brought here, another each day.
class HouseVisitor : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Refresh();

    std::string thing;                // the id of a look: he comes as soon as the thing has it
    std::vector<std::string> looks;   // those who may come
    Ref<Node> person;
    Headquarters& house = Inject();
};

}
