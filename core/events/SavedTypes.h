/*
 * Names types of the saved state without defining them, so that a header can mention them without
 * the schema, and lifts several into velmora under short names.
 */
#pragma once

// What records show of the saved state, declared ahead; the schema's headers define it.
namespace velmora {

namespace state::advertisement {
// An enum declared with its underlying type can already be held by value, and its definition must
// keep int. The structs below can only be pointed or referred to until they are defined.
enum class AdTypes : int;
enum class AdTimerStatus : int;
}
namespace state::boosters { enum class BoosterName : int; }
namespace state::buffs { enum class BuffName : int; }
namespace state::wallet { enum class CurrencyName : int; }
namespace state::common { struct OffTimerData; }
namespace state::holidays { struct HolidayState; }
namespace state::profile { struct ProfileState; }
namespace state::progress { struct UpgradeState; }
namespace tournaments {
enum class League : int;
enum class TournamentTargetType : int;
enum class TournamentType : int;
struct TournamentState;
}

using state::advertisement::AdTimerStatus;
using state::advertisement::AdTypes;
using state::boosters::BoosterName;
using state::buffs::BuffName;
using state::common::OffTimerData;
using state::wallet::CurrencyName;

}
