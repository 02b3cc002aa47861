#pragma once
#include "hotels/map/HotelsMapHotelLot.h"
#include "state/progress/LocationInfo.h"

namespace velmora {

class BundlesController;
class HotelMapsSaveProvider;
class HotelsMapDataProvider;
class ScrollList;

/// The hotels of one branch beside their road, which a finger pushes along.
class HotelMapsScreenBase : public Component {
public:
    void Describe(Fields& f) override;

    /// Lists the hotels anew.
    virtual void Init();
    const std::string& ProgressBranchId() const { return progressBranchId; }
    /// Something moves by itself.
    virtual bool IsAnimating() const { return false; }

    std::vector<std::string> GetAllShowingLocationNames() const;
    /// The first that the player could enter if it were on the device; empty: none.
    std::string FindNotLoadedLocationName() const;
    /// None while it is out of sight.
    Ref<HotelsMapHotelLotBase> TryGetLotView(std::string_view hotel) const;
    /// To the middle of the screen, as far as the road goes.
    void MoveToLot(std::string_view hotel);
    Task<> MoveToItemAsync(std::string hotel, float seconds);
    /// So many hotels further; where the road ends, back.
    Task<> MoveScrollByStepAsync(int step, float seconds);

protected:
    void OnEnable() override;
    /// Which of its branch's hotels stand here.
    virtual bool Shows(const LocationInfo&) const { return true; }
    /// So many more places say that somebody builds there.
    virtual int PlacesOfHotelsToCome() const { return 0; }
    float Scrolled() const;   // from 0 to 1

    HotelsMapDataProvider& provider = Inject();
    ProgressControllerFacade& progress = Inject();
    bool IsThere() const { return sought.empty(); }

private:
    void OnUpdate() override;
    void OnLeftArrow() { MoveByScreen(-1); }
    void OnRightArrow() { MoveByScreen(1); }
    void MoveByScreen(int direction);
    Task<> ScrollTo(int index, float seconds);
    int IndexOf(std::string_view hotel) const;   // -1: none

    std::string progressBranchId = "Core";
    float arrowScrollDuration = 0.6f;
    Ref<ScrollList> scroll;
    Ref<HotelsMapHotelLotBase> lotTemplate;
    Ref<Button> leftArrowButton, rightArrowButton;
    std::vector<HotelsMapLotData> lots;
    Tween scrolling;
    std::string sought;   // the hotel to be shown as soon as all has its place
    BundlesController& bundles = Inject();
};

/// A branch of special hotels. Whoever has looked at it knows what is there.
class ExternalBranchHotelMapsScreen : public HotelMapsScreenBase {
protected:
    void OnEnable() override;
};

/// The core game's road. A hotel that has newly opened lights up before the player's eyes, once.
class LinearHotelMapsScreen : public HotelMapsScreenBase {
public:
    bool IsAnimating() const override { return isAnimating; }

protected:
    void OnEnable() override;

private:
    Ref<HotelsMapHotelLinearLot> LinearLot(std::string_view hotel) const;
    Task<> TryAnimate(std::string actualHotel, std::string nextHotel);

    HotelMapsSaveProvider& saved = Inject();
    bool isAnimating = false;
};

}
