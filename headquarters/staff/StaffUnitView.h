#pragma once
#include "engine/draw/Geometry.h"
#include "engine/object/Component.h"
#include "engine/task/Task.h"

namespace velmora {

class Animator;
class Person;
class TouchEventTrigger;

/// Somebody who works in the house. He walks along the floors, and takes the stairs between them.
class StaffUnitView : public Component {
public:
    void Describe(Fields& f) override;

    /// Where he stands, in the units of the house.
    Vec2 Spot() const;
    /// To a spot on one of the floors.
    Task<> MoveTo(Vec2 spot, std::vector<float> floors, float stairs);
    /// Does it for so long, such as "Operating".
    Task<> Work(std::string deed, float seconds);
    void Face(bool right);
    Ref<TouchEventTrigger> touch;
    Ref<Person> person;

private:
    Task<> Go(Vec2 spot);
    Ref<velmora::Animator> Animator() const;

    float moveSpeed = 230;
};

}
