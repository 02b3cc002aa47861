/*
 * Keeps the loaded scenes as children of one node, beside a second node for what outlives them.
 * Prepare makes a scene hidden; Show then ends the others if asked, activates it and tells
 * OnLoaded. Unload takes a scene out by its name and tells OnUnloaded.
 */
#include "engine/object/Scenes.h"
#include "engine/Format.h"
#include "engine/ui/Templates.h"
#include <stdexcept>

namespace velmora {

Scenes::Scenes() : stage(new Node("Stage")) {
    stage->box.flow = Flow::Stack;
    stage->isRoot = true;
    stage->SetShown(true);
    world = &stage->AddChild("Scenes");
    kept = &stage->AddChild("Kept");
    for (Node* layer : {world, kept}) {
        layer->box.flow = Flow::Stack;
        layer->box.grow = 1;
    }
}

Scenes::~Scenes() { Object::Destroy(stage); }

Task<Ref<Node>> Scenes::Load(std::string key, bool alone) {
    Ref<Node> scene = Find(key);
    if (scene && scene->IsActiveSelf()) scene = {};   // it begins anew
    if (scene) co_await NextFrame();
    if (!scene) scene = co_await Prepare(key);
    Show(*scene, alone);
    co_return scene;
}

Task<Ref<Node>> Scenes::Prepare(std::string key) {
    co_await NextFrame();   // what covers the change is drawn first
    Ref<Node> scene = &world->AddChild(key);
    scene->box.flow = Flow::Stack;
    scene->box.grow = 1;
    // Hidden before it is filled, so that its components are not enabled until Show.
    scene->SetActive(false);
    try {
        Templates::Make("scenes/" + key, *scene);
    } catch (const std::exception& error) {
        scene->Destroy();
        throw std::runtime_error(Format("The scene {0} can't be loaded: {1}", key, error.what()));
    }
    co_return scene;
}

/// Those that still wait unseen come behind it: who looks for a hidden part finds that of the open scene.
void Scenes::Show(Node& prepared, bool alone) {
    if (alone) UnloadOthers(prepared);
    // Walks a copy, as SetIndex changes the order of the children.
    for (Node* scene : std::vector(world->Children()))
        if (scene != &prepared && !scene->IsActiveSelf()) scene->SetIndex(int(world->Children().size()) - 1);
    // A scene that joins others becomes the current one only if there is none.
    if (alone || !current) current = &prepared;
    shown.push_back(&prepared);
    prepared.SetActive(true);
    OnLoaded(prepared.name);
}

void Scenes::UnloadOthers(const Node& stays) {
    for (Node* scene : std::vector(world->Children()))
        if (scene != &stays && scene->IsActiveSelf()) Unload(scene->name);
}

bool Scenes::Unload(std::string_view key) {
    Ref<Node> scene = Find(key);
    if (!scene) return false;
    // Copied first: UnloadOthers passes a view of this very name as the key, and the next line
    // changes it.
    std::string name = scene->name;
    // Find no longer meets the ended node, so a new scene can take the key.
    scene->name += " (ended)";
    std::erase(shown, scene);
    scene->SetActive(false);
    scene->Destroy();
    OnUnloaded(name);
    return true;
}

Ref<Node> Scenes::Find(std::string_view key) const {
    for (Node* scene : world->Children())
        if (scene->name == key) return scene;
    return {};
}

}
