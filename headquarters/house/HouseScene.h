#pragma once
#include "ui/place/FurnishedPlaceView.h"
#include "ui/scenes/CommonStarter.h"

namespace velmora {

class BoundedCamera;
class Button;
class GivingOutAwardsController;
class MergeModel;
class Headquarters;
class HouseFloors;
class HouseMood;
class HouseSounds;
class PrestigeBarWidgetView;
class ResourceFlyingController;
class ShowHotelChooserWindow;
class WindowManager;

/// The player's house, as he walks through it. One after another he sees what has changed since he last looked: new things, what people
/// say of them, floors that open. Then somebody may explain something.
class HouseScene : public CommonStarter {
public:
    void Describe(Fields& f) override;
    /// The camera goes there; without a thing it shows the whole house.
    Task<> LookAt(std::string thing);
    bool MayTeach(const std::string& lesson, int tries);
    Ref<Node> BubbleOf(const std::string& thing) const;
    /// As a tap on it does: takes what is ready, opens the window that the thing stands for, or shows what it could become.
    void Use(const std::string& thing);
    /// What has just been bought, while a lesson goes on.
    Task<> ShowChanges() { return view->ShowChanges(); }
    /// Leaves for the next level.
    void Play();

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;

private:
    Task<> Stay();
    Task<bool> PlayNext();
    void Refresh();
    void ShowTimers();
    void Collect(const std::string& thing);
    void OpenShop();
    void Answer(const Ref<Node>& shutter, const std::string& term);

    Ref<FurnishedPlaceView> view;
    Ref<BoundedCamera> camera;
    Ref<HouseSounds> sounds;
    Ref<HouseFloors> floors;
    Ref<HouseMood> mood;
    Ref<PrestigeBarWidgetView> bar;
    Ref<Button> playButton, shopButton;
    Ref<Node> timers, ingredients, shopDot;
    bool isPlayWanted = false;
    std::string collected;   // the last thing whose present he took, and when
    double collectedAt = 0;
    OrderedMap<std::string, int> lessonsBegun;   // on this visit

    Headquarters& house = Inject();
    MergeModel& attic = Inject();
    ShowHotelChooserWindow& map = Inject();
    ResourceFlyingController& flying = Inject();
    WindowManager& windows = Inject();
};

}
