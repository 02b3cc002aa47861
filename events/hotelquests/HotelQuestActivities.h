#pragma once
#include "events/hotelquests/HotelQuestController.h"
#include "ui/activities/ActivityBase.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class GivingOutAwardsController;

/// What the lobby does for hotel quests looks again whenever they change.
class HotelQuestActivityBase : public ActivityBase {
public:
    void OnEnabledActivity() override;
    void OnDisabledActivity() override;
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

/// Pays what was reached but not taken when the event ended.
class HotelQuestCollectUnclaimedRewardsActivity : public HotelQuestActivityBase {
    bool IsWanted() override { return !quests.IsCurrentHotelQuestActive() && quests.HasAvailableRewards(); }
    Task<> RunActivity() override;
    GivingOutAwardsController& awards = Inject();
};

/// Gives the price of a second chance back that was cut short.
class HotelQuestCompensationActivity : public HotelQuestActivityBase {
    bool IsWanted() override { return quests.IsHotelEligibleForCompensation(quests.CurrentHotel()); }
    Task<> RunActivity() override;
    WalletController& wallet = Inject();
};

/// Explains the board while it is open; in each further hotel in fewer words.
class HotelQuestMainWindowTutor : public HotelQuestActivityBase {
public:
    void OnEnabledActivity() override;
    void OnDisabledActivity() override;
    bool CanImmediateRun() override { return IsWanted(); }

private:
    bool IsWanted() override;
    bool IsFirst() const;
    Task<> RunActivity() override;
    void OnWindowShow() { UpdateShowStateActivity(); }
};

}
