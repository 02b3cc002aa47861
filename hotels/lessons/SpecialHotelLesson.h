#pragma once
#include "engine/object/Inject.h"
#include "ui/activities/LegacyActivity.h"

namespace velmora {

class ExternalBranchHotelFacadeBase;
class HotelMapsFeatureController;
class HotelMapsWindow;
class HotelsMapDataProvider;
class RenovationHotelScenarioProvider;
class ShowHotelChooserWindow;
class WindowManager;
struct SpecialHotelWords;

/// Tells the player once that special hotels of a branch have appeared on the map. When he can open one it leads him there: from the
/// lobby's button over the branch's tab to the house.
class SpecialHotelLesson : public Object, public LegacyActivityBase {
public:
    explicit SpecialHotelLesson(const SpecialHotelWords& words);
    std::string ActivityId() const override;
    FocusActivity TryGetActivity() override;

private:
    bool CanBeShown();
    bool IsDone();
    void SetDone();
    /// Empty: there is none.
    std::string FindHotel();
    Task<> Show();

    const SpecialHotelWords& words;
    ExternalBranchHotelFacadeBase& branch;
    HotelMapsFeatureController& map = Inject();
    HotelsMapDataProvider& provider = Inject();
    RenovationHotelScenarioProvider& scenarios = Inject();
    ShowHotelChooserWindow& chooser = Inject();
    WindowManager& windows = Inject();
};

}
