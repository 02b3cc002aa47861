#pragma once
#include "engine/asset/DataFile.h"
#include "hotels/map/HotelMapsWindow.h"

namespace velmora {

class BalanceCoinsWidget;
class HotelsSoftFacade;

/// How a region looks in the chooser.
struct HotelChooserSprites {
    Color backColorTop{122, 196, 255}, backColorBot{66, 122, 214};
    std::string parallax;   // moves slowly behind the hotels
    int hotelsToCome = 0;   // cards that say "soon"
    void Describe(Fields& f) { f(FIELDS(backColorTop, backColorBot, parallax, hotelsToCome)); }
};

/// By branch and number: "Core0". A region that is not there looks as the default.
struct HotelChooserAssetsProvider {
    static constexpr std::string_view folder = "map";
    OrderedMap<std::string, HotelChooserSprites> assets;
    HotelChooserSprites defaultConfig;
    void Describe(Fields& f) { f(FIELDS(assets, defaultConfig)); }
};

/// The older way to the hotels, for when there is no map: cards, one region after the other.
class HotelChooserWindow : public HotelMapsWindow {
public:
    /// Opens at that branch; without one, where the player is.
    void Setup(std::string branch = "");
    void Describe(Fields& f) override;

private:
    Ref<Node> tabRootObject;
};

/// A hotel as a card. One without a name is still to be built.
class ChooserViewScript : public HotelsMapHotelLinearLot {
public:
    void Describe(Fields& f) override;
    void OnEnableView(int newIndex, const HotelsMapLotData& newData) override;

protected:
    void Draw(HotelsMapLotState look) override;

private:
    Ref<Node> placeholder;
    Ref<Text> note;
};

ENUM(LocationAvailable, Available, NotAvailable, LastLocationReached);

/// Leads to the region before or after. Where nobody can go yet it says why.
class SwitchRegionButton : public Button {
public:
    void Describe(Fields& f) override;
    void Init(int region, LocationAvailable available);
    int TargetRegion() const { return targetRegion; }
    void ShowTooltip();

private:
    Ref<Node> notAvailableStateObject;
    Ref<ShowableTooltipWidget> tooltip;
    Ref<Text> tooltipText;
    int targetRegion = 0;
};

/// The cards of one region; of a special branch those of all regions.
class HotelChooserView : public HotelMapsScreenBase {
public:
    void Describe(Fields& f) override;
    void Init() override;
    bool IsAnimating() const override { return !switching.IsDone(); }

    int CurrentRegion() const { return currentRegion; }
    /// The newest wins.
    Task<> SwitchRegionCancellable(int region);
    void ShowRegionName(bool show);
    // For lessons
    Ref<Node> NextRegionButton() const;
    Ref<Node> Coins() const;

protected:
    void OnCreate() override;
    bool Shows(const LocationInfo& hotel) const override;
    int PlacesOfHotelsToCome() const override { return Look().hotelsToCome; }

private:
    bool IsCore() const;
    const HotelChooserSprites& Look() const;
    void FillForRegion(int region);
    void InitSwitchButtons();
    void UpdateBalance();
    void OnPrevious() { OnSwitchRegionButtonClick(*switchToPrevButton); }
    void OnNext() { OnSwitchRegionButtonClick(*switchToNextButton); }
    void OnSwitchRegionButtonClick(SwitchRegionButton& button);
    Task<> SwitchRegion(int region);
    void OnDraw(Canvas& canvas) override;

    Ref<Node> body;
    Ref<SwitchRegionButton> switchToPrevButton, switchToNextButton;
    Ref<Text> regionNameLabel;
    Ref<BalanceCoinsWidget> balance;
    DataFile<HotelChooserAssetsProvider> configs{"HotelChooserResourcesProvider"};
    Color backColorTop, backColorBot;
    int currentRegion = 0;
    Task<> switching;
    HotelLocationInfosFacade& hotels = Inject();
    HotelsSoftFacade& coins = Inject();
};

}
