#pragma once
#include "core/Lent.h"
#include "core/kinds/WindowType.h"
#include "engine/object/Object.h"
#include <string>

namespace velmora {

namespace state::holidays { struct HolidayState; }
namespace tournaments {
enum class League : int;
enum class TournamentTargetType : int;
enum class TournamentType : int;
struct TournamentState;
}

class Holiday;
class HolidayRoomUpgrade;
class IDodozCurrencyChangeInfo;
class IOrder;
struct WalletFlowMessage;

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
struct DebugTournamentStartTournament {
    std::string ID;
    tournaments::TournamentType Type{};
    tournaments::TournamentTargetType Target{};
    tournaments::League Leag{};
    int QualificationScore = 0;
};

struct GrandPrixStarProgressPointsChanged {
    float PreviousPoints = 0, CurrentPoints = 0;
    Lent<velmora::WalletFlowMessage> WalletFlowMessage;
};
struct GrandPrixStarProgressMilestoneChanged { int PreviousMilestone = -1, CurrentMilestone = -1; };
struct GrandPrix_GuestGivesScorePoints {
    Ref<IOrder> Order;
    float Points = 0;
};

struct Holiday_StartEvent { Lent<velmora::Holiday> Holiday; };
struct Holiday_EndEvent { Lent<state::holidays::HolidayState> HolidayState; };
struct Holiday_StateChanged {};
struct HolidayCurrency_Earned {};
struct HammerButton_Click { Lent<HolidayRoomUpgrade> Upgrade; };
struct HammerButton_NotEnoughtCurrency { Lent<HolidayRoomUpgrade> Upgrade; };   // none from an offer's widget
struct VariantsLayout_Close {};
struct VariantsLayout_UpgradeVariantSelected {
    Lent<HolidayRoomUpgrade> Upgrade;
    std::string VariantId;
};
struct VariantsLayout_UpgradePurchased {
    Lent<HolidayRoomUpgrade> Upgrade;
    std::string VariantId;
};

struct DodozCurrencyChange { int Currency = 0; };   // the new balance
struct DodozCurrencyIncome { Lent<IDodozCurrencyChangeInfo> Info; };
struct DodozDontOpenMapYet {};
struct DodozLastNodeReady {};
struct DodozProgressChange {};

struct WinStreakController_StartEvent {};
struct WinStreakController_EndEvent { bool Force = false; };   // stopped from outside its rules
struct PlayerReturn_Start {};
struct PlayerReturn_Finish {};
struct Pets_UnlockChanged {};
struct Wardrobe_UnlockChanged {};
struct InviteQuestGiftAnimation {};
struct OfferwallTutorShown {};
struct DailyQuestHQLobbyWidgetVisibleChanged { bool IsActive = false; };
struct EnterHeadquartersWidgetVisibleChanged {};
struct CardCollectionsWindowViewActivityEvent { velmora::WindowType WindowType{}; };
struct FashionFeverWindowViewActivityEvent { velmora::WindowType WindowType{}; };

}
