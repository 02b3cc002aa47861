#pragma once
#include "ui/activities/LobbyStep.h"

namespace velmora {

class HotelAccessFacade;
class HotelAccessSaveProvider;
class LocationDataProvider;

/// Explains the stars, the first time that the player opens the journal of a hotel which has them.
class HotelAccessFirstOpeningJournalWindow : public LobbyStep {
public:
    bool MayBegin() const override { return true; }   // in the journal
    bool IsWanted() const override;
    Task<> Show() override;

private:
    HotelAccessFacade& access = Inject();
    HotelAccessSaveProvider& saved = Inject();
    LocationDataProvider& locations = Inject();
};

/// Opens the journal when all stars are there and what they bring has not been seen, once in a visit of the lobby.
class HotelAccessOpenJournalWindowAfterAllUpgradesActivity : public LobbyStep {
public:
    void OnEnter() override { hasOpened = false; }
    bool IsWanted() const override;
    Task<> Show() override;

private:
    HotelAccessFacade& access = Inject();
    LocationDataProvider& locations = Inject();
    bool hasOpened = false;
};

}
