#include "engine/object/Scenes.h"
#include "engine/Log.h"
#include "engine/ui/Templates.h"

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

Scenes::~Scenes() {
    for (SceneLoading* loading : loadings) Object::Destroy(loading);
    Object::Destroy(stage);
}

Ref<SceneLoading> Scenes::Load(std::string key, bool alone, bool activateWhenLoaded) {
    auto* loading = new SceneLoading(std::move(key), alone);
    loading->mayActivate = activateWhenLoaded;
    loadings.push_back(loading);
    Run(loading);
    return loading;
}

Task<bool> Scenes::LoadAndWait(std::string key, bool alone) {
    Ref<SceneLoading> loading = Load(std::move(key), alone);
    co_await Until([loading] { return loading->IsDone(); });
    co_return loading->GetState() == SceneLoading::Active;
}

Task<> Scenes::Run(Ref<SceneLoading> loading) {
    co_await NextFrame();
    Ref<Node> scene = &world->AddChild(loading->key);
    scene->box.flow = Flow::Stack;
    scene->box.grow = 1;
    scene->SetActive(false);
    try {
        Templates::Make("scenes/" + loading->key, *scene);
    } catch (const std::exception& error) {
        Log::Error("The scene {0} can't be loaded: {1}", loading->key, error.what());
        scene->Destroy();
        loading->state = SceneLoading::Failed;
        co_return;
    }
    loading->root = scene;
    loading->progress = 0.9f;
    loading->state = SceneLoading::WaitsForActivation;
    co_await Until([loading] { return loading->mayActivate; });
    if (loading->replacesAll) UnloadOthers(*scene);
    if (loading->replacesAll || !current) current = scene;
    scene->SetActive(true);
    loading->progress = 1;
    loading->state = SceneLoading::Active;
    OnLoaded(loading->key);
}

void Scenes::UnloadOthers(const Node& stays) {
    for (Node* scene : std::vector(world->Children()))
        if (scene != &stays && scene->IsActiveSelf()) Unload(scene->name);
}

bool Scenes::Unload(std::string_view key) {
    Ref<Node> scene = Find(key);
    if (!scene) return false;
    std::erase_if(loadings, [&](SceneLoading* loading) {
        if (!loading->IsDone() || loading->root != scene) return false;
        Object::Destroy(loading);
        return true;
    });
    std::string name = scene->name;
    scene->name += " (ended)";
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
