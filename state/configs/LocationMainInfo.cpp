/*
 * Names the members of the three location records for Fields. A member added to a struct has to be
 * added here as well, or Fields will not be given it.
 */
#include "state/configs/LocationMainInfo.h"

namespace velmora {

void LocationMainInfo::Describe(Fields& f) {
    f(FIELDS(ConfigPath, RemoteURL, LocationName, ProgressLevelsCount, RegionIndex, LocationIndex, StartDateTimeUTC, InitialLocation,
             HotelTourTicket));
}

void LocationGeneralInfo::Describe(Fields& f) {
    f(FIELDS(MigrationMultiplier, UnlockPrice, UnlockPriceCrystal));
}

void BalanceLocationMainInfo::Describe(Fields& f) {
    f(FIELDS(CoinsIncome, ExchangeRate, BuffsAvailability, BoostersAvailability, SceneName, UniqueCoin, InitialCoins,
             DroneAdditionalSpeedPercent));
}

}
