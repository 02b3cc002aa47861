#pragma once
#include "engine/task/Semaphore.h"
#include "expedition/scene/IslandScene.h"

namespace velmora {

class BoundedCamera;
class Button;
class IslandClouds;
class IslandGround;
class IslandThings;
class IslandWalker;
class ResourceFlyingController;
class WalletController;
class WindowManager;

/// The island on the screen: shows what the rules say, and lets her walk to what was tapped and work there.
class IslandView : public IslandScene {
public:
    void Describe(Fields& f) override;

    Island& TheIsland() const override { return *island; }
    Ref<Node> NodeOf(const Thing& thing) const override;
    Ref<Node> Character() const override;
    Vec2 PlaceOf(Cell cell) const override;
    std::string PictureOf(const Thing& thing, const std::string& look) const override;

    Task<> LookAt(Vec2 place, float seconds, float height) override;
    Task<> LookAt(const Thing& thing, float seconds, float height) override;

    Task<bool> Go(Cell cell) override;
    bool IsBusy() const override { return jobs > 0; }

    void Use(const Thing& thing) override;
    void Allow(std::vector<const Thing*> only) override { allowed = std::move(only); }
    void SetInterfaceShown(bool isShown) override;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;

private:
    void Refresh();
    void OnZoneOpened(char zone);
    Task<> Work(std::uint64_t id);
    Task<bool> Approach(std::vector<Cell> path);
    void Leave();

    Ref<BoundedCamera> camera;
    Ref<IslandGround> ground;
    Ref<IslandThings> things;
    Ref<IslandClouds> clouds;
    Ref<IslandWalker> character;
    Ref<Node> interface;
    Ref<Button> exitButton;

    Ref<Island> island;
    std::vector<const Thing*> allowed;
    Semaphore turns;
    int jobs = 0;

    IslandStage& stage = Inject();
    WalletController& wallet = Inject();
    ResourceFlyingController& flying = Inject();
    WindowManager& windows = Inject();
};

}
