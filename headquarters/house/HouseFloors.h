#pragma once
#include "engine/object/Component.h"
#include "engine/task/Task.h"

namespace velmora {

class Headquarters;

/// The rooms of the house that are still shut: each has its shutters, and dust sheets over what is behind them. It stands on a node with
/// a child for each such room, called like it.
class HouseFloors : public Component {
public:
    /// A floor has opened, and nobody has seen it yet.
    bool IsDirty() const;
    /// The shutters fly up one after the other, and the sheets slide off.
    Task<> Open();
    /// Somebody has tapped a shutter. The floor behind it has something to say: a term.
    void Knock(const Ref<Node>& shutter);
    CallbackList<Ref<Node>, std::string> OnAnswer;

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    struct Room {
        Ref<Node> node;
        std::vector<Ref<Node>> shutters;
        Ref<Node> sheets;
    };
    Task<> OpenRoom(Room room);
    Task<> LookOut();

    std::vector<Room> rooms;
    int knocks = 0;
    Headquarters& house = Inject();
};

}
