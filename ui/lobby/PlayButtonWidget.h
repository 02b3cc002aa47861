#pragma once
#include "core/SceneSingleton.h"
#include "engine/tween/Tween.h"
#include "state/progress/LevelId.h"
#include "ui/widgets/IFlyingResourceTarget.h"

namespace velmora {

class Animator;
class Button;
class HotelLocationInfosFacade;
class Image;
class LevelStarter;
class PlayButtonWidgetControllerProvider;
class ProgressControllerFacade;
class SuperHardLevelController;
class Text;
class WindowManager;
struct LevelInfo;

/// The lobby's way into the next level: its number, and a look of its own for a hard one.
///
/// After a win it still shows the level that was won, until Animate has changed it to the next. Only its glow is that of the next.
class PlayButtonWidget : public Component, public IFlyingResourceTarget {
public:
    void Describe(Fields& f) override;

    void Setup();
    void Animate();
    void ForceAnimateUpdateNumber();
    /// The level to which it leads; none when no hotel is known for it.
    const LevelInfo* FindCurrentLevelInfo() const;

    // What helps in levels flies here.
    bool Takes(std::string_view itemId) const override;
    Vec2 Position() const override;
    void Release(int amount) override;

    bool IgnoreClick = false;   // while something pops up

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnUpdate() override;
    void OnClick();
    void SetLevelText();
    LevelId ShownLevel() const;

    PlayButtonWidgetControllerProvider& provider = Inject();
    ProgressControllerFacade& progress = Inject();
    HotelLocationInfosFacade& hotels = Inject();
    WindowManager& windows = Inject();
    SuperHardLevelController& superHardLevelController = Inject();
    SceneSingleton<LevelStarter> levelStarter;

    Ref<Button> button;
    Ref<Animator> animator;
    Ref<Text> softText, hardText;
    Ref<Node> softPlayBack, hardPlayBack, superHardPlayBack;
    Ref<Text> superHardText;
    Ref<Image> highlight;
    std::string softSkin = "green", hardSkin = "orange", superHardSkin = "purple";
    std::string softHighlight = "pictures/glow", hardHighlight = "pictures/glow-hard",
                superHardHighlight = "pictures/glow-super-hard";
    bool actualHotel = false;   // the highest level that was reached, not the present one
    Tween pulse;
};

}
