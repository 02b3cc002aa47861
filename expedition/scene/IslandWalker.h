#pragma once
#include "engine/draw/Geometry.h"
#include "engine/object/Component.h"
#include "engine/task/Task.h"

namespace velmora {

class Animator;
class Person;

/// Somebody who walks over the island. What is nearer to us is drawn above him.
class IslandWalker : public Component {
public:
    void Describe(Fields& f) override;

    void SetSize(float height);
    Vec2 Place() const { return place; }
    void PlaceAt(Vec2 spot);
    Task<> Walk(Vec2 spot);
    /// Appears there instead of walking all the way.
    Task<> Jump(Vec2 spot);
    void Face(Vec2 spot);

    /// Swings the tool for so long; "Pull" and its like need only hands.
    Task<> Work(std::string deed, float seconds);
    CallbackList<> OnStruck;
    Ref<Person> person;

private:
    void OnLateUpdate() override;
    Ref<velmora::Animator> Animator() const;

    Ref<Node> body, grip, tool;   // what turns, the hand, and what is in it
    float moveSpeed = 300;
    Vec2 place;
    bool isWalking = false;
};

}
