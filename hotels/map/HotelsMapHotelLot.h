#pragma once
#include "content/bundles/DownloadBundlesListener.h"
#include "engine/object/Component.h"
#include "engine/record/Enum.h"
#include "engine/tween/Tween.h"
#include "state/progress/LevelId.h"

namespace velmora {

class BundleSceneManager;
class Button;
class DecorBadge;
class ExternalBranchHotelFacadeBase;
class HotelAccessFacade;
class HotelCyclicLevelsRestrictionController;
class HotelDecors;
class HotelIncomeWidget;
class HotelLocationInfosFacade;
class HotelMapBundleListenerDataProvider;
class HotelMapsContentController;
class HotelMapsOfferWindowShower;
class HotelMapsWindow;
class HotelTour;
class HotelTourFacade;
class Image;
class ProgressControllerFacade;
class ProgressStrategy;
class ShowableTooltipWidget;
class Text;
class WindowManager;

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

    virtual void OnEnableView(int newIndex, const HotelsMapLotData& newData);
    const std::string& LocationName() const { return data.LocationName; }
    HotelsMapLotState CurrentState() const { return state; }
    /// What is to be seen of it.
    const Ref<Node>& Center() const { return rootPin; }
    void Interact();
    /// Asks whether its content shall be fetched.
    void ShowBundlePopup(bool canCancel);

protected:
    virtual bool IsLocationReady();
    virtual bool IsReadyToUnlock() { return false; }
    virtual void UpdateView();
    /// As in its true state, or as in the one before while it opens.
    virtual void Draw(HotelsMapLotState look);
    virtual void OnLocationLockedButtonClick() = 0;
    /// The lock springs off and the lights go on, once the player sees the map. Until then it looks as before.
    void PlayUnlock(HotelsMapLotState before);
    Task<> WindowShown();
    AnyTask transition;

    void OnCreate() override;
    void OnEnable() override;
    int WonLevels();
    bool IsPlayerHere();
    ProgressStrategy& Strategy();
    Ref<HotelMapsWindow> Window() const;
    bool IsLowerLot() const { return index % 2 == 1; }

    HotelsMapLotData data;
    int index = 0;
    float zigzag = 160;   // how far a hotel stands above or below the middle of the road
    Ref<Node> rootPin, closeBadge, lights, unlockFx, confetti, levelWidget;
    Ref<Image> hotelImage;
    Ref<DecorBadge> decorBadge;   // of what flies over it
    Ref<Text> titleText;
    Ref<ShowableTooltipWidget> tooltip;
    Ref<Text> tooltipText;

    ProgressControllerFacade& progress = Inject();
    HotelLocationInfosFacade& hotels = Inject();
    HotelDecors& decors = Inject();

private:
    Task<> Unlock(HotelsMapLotState before);
    void ShowHouse(bool isOpen);
    HotelsMapLotState GetActualState();
    void OnLocationButtonClick();
    void ShowPassedTooltip();
    void OnRestrictionChanged();
    void WatchDownload();
    void OnDownload() { UpdateView(); }
    void ShowDownloadProgress();

    Ref<Button> mainButton;
    Ref<Node> readyToBeUnlockedBadge, completedBadge, downloadBadge, downloadProgressBar;
    Ref<Image> downloadProgressBarImage;
    Ref<Text> downloadProgressBarText;
    DownloadBundlesListenerRef download;
    Ref<Text> levelWidgetText;
    Ref<Image> levelBar;
    HotelsMapLotState state = HotelsMapLotState::Locked;

    HotelMapBundleListenerDataProvider& downloads = Inject();
    HotelCyclicLevelsRestrictionController& restriction = Inject();
    HotelMapsContentController& content = Inject();
    BundleSceneManager& scenes = Inject();
};

/// How many of its stars the player has earned.
class HotelMapHotelAccessWidget : public Component {
public:
    void Describe(Fields& f) override;
    void UpdateView(const std::string& hotel);

private:
    std::vector<Ref<Node>> starViews;
    HotelAccessFacade& access = Inject();
};

/// How far the player is on its tour.
class HotelMapHotelTourWidget : public Component {
public:
    void Describe(Fields& f) override;
    void UpdateView(const HotelTour& tour);

private:
    Ref<Image> progressBarFill;
    Ref<Text> progressText;
};

/// A hotel of the core game: the one before it opens it.
class HotelsMapHotelLinearLot : public HotelsMapHotelLotBase {
public:
    void Describe(Fields& f) override;

    void PlayTransitionToUnlockedState();
    /// The arrow that leads to the next hotel flies in when the one before has opened.
    void PlayTransitionThenBecomeNearestLockedState();

protected:
    void UpdateView() override;
    void Draw(HotelsMapLotState look) override;
    void OnLocationLockedButtonClick() override;
    /// Says what comes before it. False for the first.
    bool ExplainLock(Text& text);

private:
    Task<> BecomeNearest();
    bool IsNearestLocked();

    Ref<Node> arrow;
    Ref<HotelIncomeWidget> income;
    Ref<HotelMapHotelAccessWidget> hotelAccessProgressWidget;
    Ref<HotelMapHotelTourWidget> hotelTourWidget;   // in place of its levels
    HotelAccessFacade& access = Inject();
    HotelTourFacade& tours = Inject();
};

/// A special hotel: keys open it, and it shows how many are missing.
class ExternalBranchHotelLot : public HotelsMapHotelLotBase {
public:
    void Describe(Fields& f) override;

protected:
    bool IsReadyToUnlock() override;
    void UpdateView() override;
    void Draw(HotelsMapLotState look) override;
    void OnLocationLockedButtonClick() override;

private:
    void OnKeysChanged() { UpdateView(); }
    void OnHasTicketChanged(bool active, const std::string& hotel);

    Ref<Node> hotelGlow, hand, keysWidget;   // the hand: it is his, and he has not been there yet
    Ref<Image> keysProgressWidget, keyIcon;
    Ref<Text> keysText;
    ExternalBranchHotelFacadeBase* branch = nullptr;
    HotelMapsOfferWindowShower& sales = Inject();
    WindowManager& windows = Inject();
};

}
