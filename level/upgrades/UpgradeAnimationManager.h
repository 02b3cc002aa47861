#pragma once
#include "core/SceneSingleton.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

class BoundedCamera;
class UpgradeableGameObject;
class UpgradeShop;

/// Shows the player what has become better in his hotel: until then its things keep the look that he knows.
class UpgradeAnimationManager : public Component {
public:
    void Describe(Fields& f) override;
    bool HasUnshownUpgrades();
    bool IsPlaying() const { return isPlaying; }
    /// Ends when all has been shown, also by one that plays already.
    Task<> PlayUpgradeAnimation();

protected:
    void OnEnable() override;

private:
    using Objects = std::vector<Ref<UpgradeableGameObject>>;
    void LookAgain() { mayHaveUnshown = true; }
    Objects FindUnshown();
    Task<> UpgradeAnimation();
    Task<> Play(Objects objects);
    void SaveAsShown(const Objects& objects);

    UpgradeShop& shop = Inject();
    SceneSingleton<BoundedCamera> camera;
    float TimeOffset = 1, TimeZoom = 0.5f;
    bool isPlaying = false, mayHaveUnshown = false;
};

/// Has the lobby show them.
class ShowUpgradeAnimations : public LobbyStep {
public:
    bool IsWanted() const override { return manager && manager->HasUnshownUpgrades(); }
    Task<> Show() override { return manager->PlayUpgradeAnimation(); }

private:
    SceneSingleton<UpgradeAnimationManager> manager;
};

}
