#pragma once
#include "engine/object/Inject.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

class ExternalBranchHotelFacadeBase;
class HotelMapsFeatureController;
class HotelMapsWindow;
class HotelsMapDataProvider;
class RenovationHotelScenarioProvider;
class ShowHotelChooserWindow;
struct SpecialHotelWords;

/// Leads the player to a branch of special hotels: from the lobby's button over the branch's tab to one of its houses.
/// Once when the first has appeared on the map, and once when he can open one.
class SpecialHotelLesson : public LobbyStep {
public:
    explicit SpecialHotelLesson(const SpecialHotelWords& words);
    std::string ActivityId() const override;
    bool IsWanted() const override;
    Task<> Show() override;

private:
    bool IsDone() const;
    void SetDone();
    /// Empty: there is none.
    std::string FindHotel() const;

    const SpecialHotelWords& words;
    ExternalBranchHotelFacadeBase& branch;
    HotelMapsFeatureController& map = Inject();
    HotelsMapDataProvider& provider = Inject();
    RenovationHotelScenarioProvider& scenarios = Inject();
    ShowHotelChooserWindow& chooser = Inject();
};

}
