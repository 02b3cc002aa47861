#pragma once
#include "events/hotelquests/HotelQuestController.h"
#include "ui/activities/ActivityBase.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

/// What the lobby does for hotel quests looks again whenever they change.
class HotelQuestActivityBase : public ActivityBase {
public:
    void OnEnabledActivity() override;
    bool CanImmediateRun() override { return IsWanted() && ActivityBase::CanImmediateRun(); }

protected:
    virtual bool IsWanted() = 0;

    HotelQuestController& quests = Inject();
    WindowManager& windows = Inject();
};

/// Opens the board: the first time, for the last reward, and for the second chance.
class HotelQuestLobbyActivity : public HotelQuestActivityBase {
    bool IsWanted() override;
    Task<> RunActivity() override;
};

/// Explains the board while it is open; in each further hotel in fewer words.
class HotelQuestMainWindowTutor : public HotelQuestActivityBase {
public:
    void OnEnabledActivity() override;
    bool CanImmediateRun() override { return IsWanted(); }

private:
    bool IsWanted() override;
    bool IsFirst() const;
    Task<> RunActivity() override;
};

}
