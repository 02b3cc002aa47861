#pragma once
#include "engine/object/Component.h"
#include "engine/record/Enum.h"
#include "engine/tween/Tween.h"
#include "state/progress/LevelId.h"

namespace velmora {

class BundleSceneManager;
class Button;
class HotelIncomeWidget;
class HotelCyclicLevelsRestrictionController;
class HotelLocationInfosFacade;
class HotelMapsContentController;
class HotelMapsWindow;
class IProgressControllerFacade;
class IProgressStrategy;
class Image;
class ShowableTooltipWidget;
class Text;

/// A hotel that a screen of the map shows.
struct HotelsMapLotData {
    std::string LocationName;
    int RegionIndex = 0, LocationIndex = 0;
    std::string ProgressBranchId;
    int TotalLevelsCount = 0;
};

/// Completed: all levels of its story are won. Passed: nobody goes there any more.
ENUM(HotelsMapLotState, NotDownloaded, Locked, ReadyToUnlock, Unlocked, Completed, DownloadInProgress, Passed);

/// A hotel beside the road of the map. Dark until the player may enter it; a press leads there or says what is missing.
class HotelsMapHotelLotBase : public Component {
public:
    void Describe(Fields& f) override;

    void OnEnableView(int newIndex, const HotelsMapLotData& newData);
    const std::string& LocationName() const { return data.LocationName; }
    HotelsMapLotState CurrentState() const { return state; }
    /// What is to be seen of it.
    const Ref<Node>& Center() const { return rootPin; }
    void Interact();

protected:
    virtual bool IsLocationReady();
    virtual bool IsReadyToUnlock() { return false; }
    virtual void UpdateView();
    virtual void SetState(HotelsMapLotState newState);
    virtual void OnLocationLockedButtonClick() = 0;

    void OnCreate() override;
    IProgressStrategy& Strategy();
    Ref<HotelMapsWindow> Window() const;
    bool IsLowerLot() const { return index % 2 == 1; }

    HotelsMapLotData data;
    int index = 0;
    Ref<Node> rootPin, closeBadge, lights;
    Ref<Image> hotelImage;
    Ref<Text> titleText;
    Ref<ShowableTooltipWidget> tooltip;
    Ref<Text> tooltipText;

    IProgressControllerFacade& progress = Inject();
    HotelLocationInfosFacade& hotels = Inject();

private:
    HotelsMapLotState GetActualState();
    void OnLocationButtonClick();
    void ShowPassedTooltip();
    void OnRestrictionChanged();

    Ref<Button> mainButton;
    Ref<Node> levelWidget, readyToBeUnlockedBadge, completedBadge;
    Ref<Text> levelWidgetText;
    Ref<Image> levelBar;
    HotelsMapLotState state = HotelsMapLotState::Locked;

    HotelCyclicLevelsRestrictionController& restriction = Inject();
    HotelMapsContentController& content = Inject();
    BundleSceneManager& scenes = Inject();
};

/// A hotel of the core game: the one before it opens it.
class HotelsMapHotelLinearLot : public HotelsMapHotelLotBase {
public:
    void Describe(Fields& f) override;

    /// The lock springs off and the lights go on.
    void PlayTransitionToUnlockedState();
    /// The arrow that leads to the next hotel flies in when the one before has opened.
    void PlayTransitionThenBecomeNearestLockedState();

protected:
    void UpdateView() override;
    void OnLocationLockedButtonClick() override;

private:
    Task<> Unlock();
    Task<> BecomeNearest();
    Task<> WindowShown();
    bool IsNearestLocked();

    Ref<Node> arrow, unlockFx;
    Ref<HotelIncomeWidget> income;
    AnyTask transition;
};

}
