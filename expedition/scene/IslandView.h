/*
 * Declares the scene that stands between the rules of an island and the nodes that show it. Others
 * reach it as an IslandScene, to look at, point out, use or select things, while its private
 * methods answer events from the island, the ground, the digger and the buttons. What it remembers
 * itself is small: the limits of a lesson, bushes still to be cleared and the lines already read.
 */
#pragma once
#include "expedition/scene/IslandScene.h"

namespace velmora {

class BarkController;
class BoundedCamera;
class ExpeditionExternalAdController;
class IslandClouds;
class IslandDigger;
class IslandGround;
class IslandHud;
class IslandLife;
class IslandThings;
class MainMenuController;
class Texts;
class ToastNotificationsModel;
class UIButtonsManager;
class WalletController;
class WindowManager;

/// The island on the screen: shows what the rules say, and knows what a tap does.
class IslandView : public IslandScene {
public:
    void Describe(Fields& f) override;

    // Must not be called once IsLost is true, as there is nothing to refer to then.
    Island& TheIsland() const override { return *island; }
    bool IsLost() const override { return !island; }
    Ref<Node> NodeOf(const Thing& thing) const override;
    Ref<Node> Character() const override;
    Vec2 PlaceOf(Cell cell) const override;
    std::string PictureOf(const Thing& thing, const std::string& look) const override;

    Task<> LookAt(Vec2 place, float seconds, float height) override;
    Task<> LookAt(const Thing& thing, float seconds, float height) override;
    void PointOut(const Thing& thing) override;

    Task<bool> Go(Cell cell) override;
    bool IsBusy() const override;

    void Use(const Thing& thing) override;
    void Select(const Thing& thing) override;
    // Replaces the former list; an empty one lifts the limits. The things must stay where they are
    // in memory for as long as they are listed.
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
    void PlayMusic();
    void OnSelected();
    Task<> OutlineForAMoment(std::uint64_t thing);
    void OnGroundTapped(const Cell& cell);
    void TellOfClouds(Cell cell);
    bool MayUse(const Thing& thing);
    void Work(const Thing& thing);
    void Pay(std::uint64_t thing);
    void Find(const std::string& resource);
    Task<> Build(std::uint64_t thing);
    Task<> OpenGift(std::uint64_t thing);
    void Read(const Thing& sign);
    void GoOn();
    Task<> Watch();

    Ref<BoundedCamera> camera;
    Ref<IslandGround> ground;
    Ref<IslandThings> things;
    Ref<IslandClouds> clouds;
    Ref<IslandDigger> digger;
    Ref<IslandLife> life;
    Ref<UIButtonsManager> buttons;
    Ref<MainMenuController> lobby;
    Ref<IslandHud> hud;
    Ref<BarkController> barks;

    // Becomes empty when the island is gone, which is what Watch waits for.
    Ref<Island> island;
    std::vector<const Thing*> allowed;
    // The outline shown for a moment, kept so that the next PointOut can stop it.
    AnyTask pointing;
    std::vector<std::uint64_t> wishes;        // behind what she is about to clear
    std::map<std::uint64_t, int> linesRead;   // of each sign

    ExpeditionExternalAdController& ads = Inject();
    IslandStage& stage = Inject();
    Texts& texts = Inject();
    ToastNotificationsModel& toasts = Inject();
    WalletController& wallet = Inject();
    WindowManager& windows = Inject();
};

}
