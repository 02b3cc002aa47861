#pragma once
#include "core/SceneSingleton.h"
#include "engine/ui/OptionalParts.h"
#include "ui/place/FurnishedPlaceView.h"

namespace velmora {

class BoundedCamera;
class GivingOutAwardsController;
class HotelDesign;
class Lesson;
class MainMenuController;
class RewardedMilestonesProgressBarView;
class WindowManager;

/// The rooms of a hotel that the player makes new, as they stand in its scene, and the visit in which he does it: prices hang over the
/// rooms, and a bar grows with each new look.
class HotelDesignEditMode : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;
    /// Until he leaves. He may come with a lesson that has begun in the lobby.
    Task<> Visit(std::shared_ptr<Lesson> begun);
    static constexpr const char* tutorId = "HoteleDesign_EditModeTutorial_FirstShowing";   // saves know it so

protected:
    void OnEnable() override;

private:
    class Away;
    void Refresh();
    Task<bool> PlayNext();
    Task<bool> Teach();
    Task<> TeachExit();
    void ShowPage();
    Task<> GrowBar();
    void ExplainBrushes();

    Ref<FurnishedPlaceView> place;
    Ref<Node> renovationRoot, readyHotelRoot;   // one of them shows: the rooms, or the hotel as it is without them
    std::vector<Ref<Node>> hiddenInEditMode;
    Ref<Node> screen;
    Ref<RewardedMilestonesProgressBarView> bar;
    Ref<Button> exitButton;

    std::shared_ptr<Lesson> lesson;
    int shownProgress = 0, pageStart = 0;   // new looks
    std::vector<int> pageTargets;
    bool isVisiting = false;
    HotelDesign& design = Inject();
    GivingOutAwardsController& awards = Inject();
    WindowManager& windows = Inject();
    SceneSingleton<BoundedCamera> camera;
    SceneSingleton<MainMenuController> lobby;
};

}
