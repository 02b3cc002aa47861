#pragma once

namespace velmora {

namespace state {
struct PlayerState;
}
using state::PlayerState;

/// Steps of the StateMigrator that are more than a line or two.
namespace MigrationSteps {

/// Coins, crystals, boosters, buffs and clothes once lay with their features.
void Wallet(PlayerState& state);

/// A round of the world cruise once kept which lessons were shown; now the event does.
void WorldCruiseTutorial(PlayerState& state);
void BonusHotelOffers(PlayerState& state);

void ExpeditionEventStart(PlayerState& state);
/// All expeditions were kept whole once; now only the present one is, and a line of each.
void ExpeditionSaveSize(PlayerState& state);
void ExpeditionRemoveEnum(PlayerState& state);
void ExpeditionBattlePass(PlayerState& state);
/// Stamps and tickets that waited for a logbook once lay beside the energy.
void ExpeditionOwed(PlayerState& state);

}

}
