#pragma once
#include "level/stations/Interactable.h"

namespace velmora {

/// Is lit once, and makes all guests happier.
class Firework : public Interactable {
public:
    void Describe(Fields& f) override;
    void StartBy(Servant& servant) override;
    TaskStatus UpdateBy(Servant& servant) override;
    void EndBy(Servant& servant, TaskStatus status) override;

private:
    float happinessBonus = 0;
    std::string animation = "pulse";   // the state of its animator in which it burns
};

}
