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

/// Tells the player once that special hotels of a branch have appeared on the map. When he can open one it tells him, and leads him to
/// the first of them: from the lobby's button over the branch's tab to the house.
class SpecialHotelLesson : public LobbyStep {
public:
    explicit SpecialHotelLesson(const SpecialHotelWords& words);
    std::string ActivityId() const override;
    bool IsWanted() const override;
    Task<> Show() override;

private:
    bool IsDone() const;
    void SetDone();
    /// To a house of another branch: once is enough.
    bool WasLedToAnother() const;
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
