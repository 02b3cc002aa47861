/*
 * Describes changes in tournaments, holidays and a few smaller features as plain values told apart
 * by their type, so an empty struct says only that something happened.
 */
#pragma once
#include "core/Lent.h"
#include "engine/object/Object.h"
#include <string>

namespace velmora {

namespace state::holidays { struct HolidayState; }
namespace tournaments { struct TournamentState; }

// Declared only, which is enough to pass them on; whoever looks inside one has to include its
// definition.
class Holiday;
class HolidayRoomUpgrade;

// Places count from 0; -1 is no place.
struct TournamentPlaceChanged { int Place = -1, PrevPlace = -1, ParticipantsCount = 0; };
struct TournamentDataUpdated {};
struct TournamentStarted {};
struct TournamentTimerUpdated {};
struct TournamentQualificationShowed {};
struct TournamentController_ActualStateReceivedEvent {
    Lent<tournaments::TournamentState> OldState;   // none before the first
    Lent<tournaments::TournamentState> NewState;
};

struct Holiday_StartEvent { Lent<velmora::Holiday> Holiday; };
// Hands over the saved state, not the Holiday that the start event lends, so the two need handlers
// that take different data.
struct Holiday_EndEvent { Lent<state::holidays::HolidayState> HolidayState; };
struct Holiday_StateChanged {};
struct HolidayCurrency_Earned {};
struct HammerButton_NotEnoughtCurrency { Lent<HolidayRoomUpgrade> Upgrade; };   // none from an offer's widget

struct WinStreakController_StartEvent {};
struct WinStreakController_EndEvent { bool Force = false; };   // stopped from outside its rules
struct PlayerReturn_Start {};
struct PlayerReturn_Finish {};
struct Pets_UnlockChanged {};
struct EnterHeadquartersWidgetVisibleChanged {};

}
