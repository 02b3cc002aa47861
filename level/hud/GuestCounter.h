#pragma once
#include "engine/object/Component.h"

namespace velmora {

class ObjectivesController;
class Text;
struct Objective_Update;

/// How many guests are still to come. A level for earning as much as one can shows that instead.
class GuestCounter : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;

private:
    void OnPrepare();
    void OnObjectiveUpdate(const Objective_Update& e);

    Ref<Node> defaultCounter, grindLevelCounter;
    Ref<Text> defaultCounterText;
    ObjectivesController& objectives = Inject();
};

}
