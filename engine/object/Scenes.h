#pragma once
#include "engine/object/Component.h"

namespace velmora {

/// One scene on its way in.
class SceneLoading : public Object {
public:
    enum State { Loading, WaitsForActivation, Active, Failed };

    SceneLoading(std::string sceneKey, bool replacesAll) : key(std::move(sceneKey)), replacesAll(replacesAll) {}
    const std::string key;
    const bool replacesAll;

    State GetState() const { return state; }
    bool IsDone() const { return state == Active || state == Failed; }
    float Progress() const { return progress; }
    Ref<Node> Root() const { return root; }
    /// Lets it begin, as soon as it is loaded.
    void Activate() { mayActivate = true; }

private:
    friend class Scenes;
    State state = Loading;
    float progress = 0;
    bool mayActivate = false;
    Ref<Node> root;
};

/// The scenes that are loaded, one or several together, and what outlives them.
class Scenes : public Object {
public:
    Scenes();
    ~Scenes() override;

    /// Begins to load assets/scenes/KEY.json. `alone` ends all others when the new one becomes active.
    Ref<SceneLoading> Load(std::string key, bool alone, bool activateWhenLoaded = true);
    /// Waits until the scene is active; false when it can't be loaded, which is logged.
    Task<bool> LoadAndWait(std::string key, bool alone);
    bool Unload(std::string_view key);
    bool IsLoaded(std::string_view key) const { return bool(Find(key)); }
    Ref<Node> Find(std::string_view key) const;
    const std::vector<Node*>& Loaded() const { return world->Children(); }

    Ref<Node> Current() const { return current; }
    void SetCurrent(Ref<Node> scene) { current = scene; }
    /// Nodes below it outlive all scenes; they are drawn above them.
    Node& Kept() { return *kept; }
    Node& Stage() { return *stage; }

    CallbackList<std::string> OnLoaded, OnUnloaded;

private:
    Task<> Run(Ref<SceneLoading> loading);
    void UnloadOthers(const Node& stays);

    Node* stage;
    Node* world;
    Node* kept;
    Ref<Node> current;
    std::vector<SceneLoading*> loadings;
};

}
