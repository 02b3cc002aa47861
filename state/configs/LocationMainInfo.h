#pragma once
#include "engine/record/Fields.h"
#include "engine/time/DateTime.h"

namespace velmora {

/// A location as its list names it.
struct LocationMainInfo {
    std::string ConfigPath;   // the asset with all about it
    std::string RemoteURL;    // a newer one, when there is one
    std::string LocationName;
    int ProgressLevelsCount = 0;
    int RegionIndex = 0;
    int LocationIndex = 0;
    DateTime StartDateTimeUTC;
    bool InitialLocation = false;
    JsonText HotelTourTicket;   // a record of the feature's own

    void Describe(Fields& f);
};

struct LocationGeneralInfo {
    float MigrationMultiplier = 0;   // from a hotel's own coins to those of its region
    int UnlockPrice = 0;
    int UnlockPriceCrystal = 0;

    void Describe(Fields& f);
};

/// The economy of one balance variant of a location.
struct BalanceLocationMainInfo {
    int CoinsIncome = 300;
    int ExchangeRate = 50;           // coins for a crystal, when coins are missing
    std::string BuffsAvailability;   // rows of AvailabilityDataSet
    std::string BoostersAvailability;
    std::string SceneName;   // empty: the location's name
    bool UniqueCoin = false;
    int InitialCoins = 500;
    int DroneAdditionalSpeedPercent = 0;

    void Describe(Fields& f);
};

}
