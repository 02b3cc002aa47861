/*
 * Declares the level's booster button and the column that holds several of them. A button carries
 * one BoosterName, reaches its icon, counter and Button through references, and gets its
 * controllers by injection. It has handlers for a changed count and for a changed guest booster,
 * while the column takes the unlock event and keeps the list of buttons beside a background node.
 */
#pragma once
#include "core/SceneSingleton.h"
#include "messages/BoosterName.h"

namespace velmora {

class BoosterCounter;
class BoostersController;
class Button;
class GuestBoosterController;
class ILevelSession;
class Image;
class WindowManager;
struct Booster_CountChange;
struct Booster_Unlock;

/// Uses a booster while the level is played, or sells one.
class StageBoosterButton : public Component {
public:
    void Describe(Fields& f) override;
    // None is the default, so a button stands for no booster until one is set.
    BoosterName booster = BoosterName::None;

    /// Hidden while the player does not know the booster.
    void SetupButton();

protected:
    void OnEnable() override;

private:
    void SetButton(int count);
    void ButtonClicked();
    void OnCountChange(const Booster_CountChange& e);
    void OnGuestChanged(BoosterName changed);

    Ref<Image> icon;
    Ref<BoosterCounter> counter;
    Ref<Button> button;
    BoostersController& boostersController = Inject();
    GuestBoosterController& guests = Inject();
    WindowManager& windows = Inject();
    SceneSingleton<ILevelSession> level;
};

/// The column of those buttons.
class StageBoosterLayout : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void OnUnlock(const Booster_Unlock& e);
    void SetUpAll();
    void ShowBackground();

    std::vector<BoosterName> possibleBoosters;
    Ref<Node> background;
    std::vector<Ref<StageBoosterButton>> btns;
};

}
