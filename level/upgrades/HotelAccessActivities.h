#pragma once
#include "ui/activities/ActivityBase.h"

namespace velmora {

class HotelAccessFacade;
class HotelAccessSaveProvider;
class LocationDataProvider;
class WindowManager;

/// Explains the stars, the first time that the player opens the journal of a hotel which has them.
class HotelAccessFirstOpeningJournalWindow : public ActivityBase {
public:
    void OnEnabledActivity() override;
    bool CanImmediateRun() override;
    Task<> RunActivity() override;

private:
    HotelAccessFacade& access = Inject();
    HotelAccessSaveProvider& saved = Inject();
    LocationDataProvider& locations = Inject();
    WindowManager& windows = Inject();
};

/// Opens the journal when all stars are there and what they bring has not been seen, once in a visit of the lobby.
class HotelAccessOpenJournalWindowAfterAllUpgradesActivity : public ActivityBase {
public:
    void OnEnabledActivity() override;
    bool CanImmediateRun() override;
    Task<> RunActivity() override;

private:
    HotelAccessFacade& access = Inject();
    LocationDataProvider& locations = Inject();
    WindowManager& windows = Inject();
    bool hasOpened = false;
};

}
