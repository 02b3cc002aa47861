#pragma once
#include "engine/object/Component.h"

namespace velmora {

/// The scenes that are loaded, one or several together, and what outlives them.
class Scenes : public Object {
public:
    Scenes();
    ~Scenes() override;

    /// Makes assets/scenes/KEY.json in the next frame, or throws. `alone` ends all others as soon as the new one is there.
    Task<Ref<Node>> Load(std::string key, bool alone);
    /// The same in two steps: all of it stands hidden until it is shown.
    Task<Ref<Node>> Prepare(std::string key);
    void Show(Node& prepared, bool alone);
    bool Unload(std::string_view key);
    Ref<Node> Find(std::string_view key) const;
    const std::vector<Node*>& Loaded() const { return world->Children(); }
    /// Those that have been shown, the newest last.
    const std::vector<Ref<Node>>& Shown() const { return shown; }

    Ref<Node> Current() const { return current; }
    /// Nodes below it outlive all scenes; they are drawn above them.
    Node& Kept() { return *kept; }
    Node& Stage() { return *stage; }

    CallbackList<std::string> OnLoaded;   // its components have been enabled
    CallbackList<std::string> OnUnloaded;

private:
    void UnloadOthers(const Node& stays);

    Node* stage;
    Node* world;
    Node* kept;
    Ref<Node> current;
    std::vector<Ref<Node>> shown;
};

}
