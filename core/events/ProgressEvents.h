/*
 * Describes the player's way through branches, locations and hotels, together with the delivery of
 * upgrades and the editing of a hotel's design, as messages that carry either a name or the lent
 * object itself.
 */
#pragma once
#include "core/Lent.h"
#include "engine/object/Object.h"
#include "engine/time/DateTime.h"
#include <string>
#include <vector>

namespace velmora {

namespace state::progress { struct UpgradeState; }

class JournalItem;
class LevelId;
class LocationInfo;

struct OnProgressInit {};
struct OnProgressBranchSwitch { std::string BranchId; };   // "Core", "Bonus", "Alternative" or "Renovation"
struct ProgressLocationUpdated { Lent<velmora::LocationInfo> LocationInfo; };
struct LocationBecameAvailable { std::string LocationName; };
// The first of a pair. Progress_LevelGiven is empty, so a listener that needs the branch or the
// target once the player has arrived must remember them from here.
struct ProgressJump { std::string BranchId; Lent<velmora::LevelId> Target; };   // a gift is about to lead the player there
struct Progress_LevelGiven {};   // and has brought him
struct StartMoveToNewHotel {};
struct OnHotelChangeStart {};

struct OnAddLocation { Lent<velmora::LocationInfo> LocationInfo; };
struct OnAddLocationBalance { Lent<velmora::LocationInfo> LocationInfo; };   // after its balance was chosen
// Gives only the name, where the events above lend the LocationInfo, so a listener that needs more
// has to look the location up.
struct OnSwitchLocationBalance { std::string LocationName; };
struct OnHotelLocationBalanceInit {};
struct OnHotelLocationBalanceResolveConflict {};
struct OnHotelMigrationToSoftCoin { Lent<velmora::LocationInfo> LocationInfo; };

struct Upgrades_DeliveryLaunched {
    std::string Name;
    TimeSpan Timer;   // the whole delivery
};
// Timer shrinks here, while that of Upgrades_DeliveryLaunched is the whole: with 10 minutes
// launched and 4 left, 6 have passed.
struct Upgrades_TimerChange {
    bool IsAvailable = false;
    std::string Name;
    TimeSpan Timer;   // left
};
struct Upgrades_UpgradeDelivered { std::string Name; };
struct Upgrades_UpgradeTierChange { Lent<state::progress::UpgradeState> Upg; };
struct Upgrades_RecommendationUpdated {};
struct UpgradeAnimationManager_UpgradeAnimShown {
    Lent<std::vector<std::string>> UpgradeKeys;   // one for each animated object
    int Count = 0;
};
struct Journal_ItemSwitched { Ref<JournalItem> Item; };

struct HotelDesign_EditModeChanged { bool IsOpen = false; };

}
