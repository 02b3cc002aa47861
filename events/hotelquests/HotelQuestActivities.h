#pragma once
#include "events/hotelquests/HotelQuestController.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

/// Opens the board: the first time, for the last reward, and for the second chance.
class HotelQuestLobbyActivity : public LobbyStep {
    bool IsWanted() const override;
    Task<> Show() override;
    HotelQuestController& quests = Inject();
};

/// Explains the board while it is open; in each further hotel in fewer words.
class HotelQuestMainWindowTutor : public LobbyStep {
    bool MayBegin() const override { return true; }
    bool IsWanted() const override;
    bool IsFirst() const;
    Task<> Show() override;
    HotelQuestController& quests = Inject();
};

}
