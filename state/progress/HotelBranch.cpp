/*
 * Holds the fixed table of hotel branches and the functions through which a row reaches its own
 * hotel list and its own part of the player state. Callers take a row and call its function
 * pointers, so they need not know which branch they have. Rows of special hotels fill in tickets
 * and a key item, rows of events fill in a region and a progress, and the core row has neither.
 * What a row leaves out stays null or empty, so the kind of row must be known, or the pointer
 * tested, before a call.
 */
#include "state/progress/HotelBranch.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/object/Inject.h"
#include "messages/AlternativeHotelData.h"
#include "messages/BonusHotelData.h"
#include "messages/DodozTreasuresData.h"
#include "messages/FashionFeverProfileData.h"
#include "messages/GrandPrixData.h"
#include "messages/July4ProfileData.h"
#include "messages/PlayerState.h"
#include "messages/ProgressState.h"
#include "messages/RenovationHotelData.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/LocationsListDataSet.h"
#include "state/progress/HotelsId.h"
#include "state/wallet/ItemIds.h"
#include <algorithm>

namespace velmora {

using state::progress::ProgressState;

// Each list type gets its own function with the same signature, which lets a row hold a plain
// pointer. The config is injected when the function is called, not while the constant table is
// built.
template <class List> static const LocationsListDataSetBase& HotelsOf() {
    ApplicationConfig<List>& config = Inject();
    return config.DataSet();
}

// The condition reads as (record || make): null comes back only when the record is absent and the
// caller did not ask for one. A mere read therefore adds nothing to the save.
static auto* Part(auto& record, bool make) { return record || make ? &record.OrNew() : nullptr; }

static state::bonus_hotel::BonusHotelData* BonusTickets(PlayerState& player, bool make) { return Part(player.bonusHotelData, make); }
// These tickets lie one level deeper, in a record inside the branch's own. With make false, either
// one missing gives null; with make true, both are made.
static state::bonus_hotel::BonusHotelData* AlternativeTickets(PlayerState& player, bool make) {
    auto* record = Part(player.alternativeHotelData, make);
    return record ? Part(record->bonusHotelData, make) : nullptr;
}
static state::bonus_hotel::BonusHotelData* RenovationTickets(PlayerState& player, bool make) {
    auto* record = Part(player.renovationHotelData, make);
    return record ? Part(record->bonusHotelData, make) : nullptr;
}

// The progress functions return references and take no make flag, so merely asking for an event's
// progress makes each missing record on the way to it.
static ProgressState& GrandPrixProgress(PlayerState& player) { return player.grandPrixData.OrNew().progress.OrNew(); }
static ProgressState& FashionProgress(PlayerState& player) { return player.fashionFever.OrNew().eventsModelData.OrNew().progress.OrNew(); }
static ProgressState& FireworksProgress(PlayerState& player) { return player.july4.OrNew().progress.OrNew(); }
static ProgressState& PearlsProgress(PlayerState& player) { return player.dodozTreasures.OrNew().progress.OrNew(); }

// Designated initializers must follow the order in which HotelBranch declares its fields, so
// moving a field there means moving it here. Event regions start at 1000 and lie 1000 apart, which
// keeps each event's range apart from the next. The core row must stay on top, since HotelBranches
// promises it first.
static constexpr HotelBranch branches[] = {
    {.id = HotelsId::CoreHotelId, .number = 0, .hotels = &HotelsOf<LocationsListDataSet>},
    {.id = HotelsId::BonusHotelId,
     .number = 1,
     .hotels = &HotelsOf<BonusLocationsListDataSet>,
     .tickets = &BonusTickets,
     .keyItem = ItemIds::BonusHotelKey,
     .remoteKey = "BonusHotelRemoteData",
     .file = "BonusHotel",
     .newsTerm = "HotelsMap/HotelsMap/HotelsMapButton/Notification/Text",
     .saleTerm = "PremiumHotel/PremiumHotel/Window/PremiumHotel/Disc",
     .keysCurrency = "bonus_hotel_key",
     .ticketSource = "bonus_hotel"},
    {.id = HotelsId::AlternativeHotelId,
     .number = 2,
     .hotels = &HotelsOf<AlternativeLocationsListDataSet>,
     .tickets = &AlternativeTickets,
     .keyItem = ItemIds::AlternativeHotelBanknote,
     .remoteKey = "AlternativeHotelRemoteData",
     .file = "AlternativeHotel",
     .newsTerm = "AlternativeHotel/HotelsMap/HotelsMapButton/NotificationAlternativeHotel/Text",
     .saleTerm = "AlternativeHotel/AlternativeHotel/Window/OfferAlternativeHotelSale/Desc",
     .hasTelevision = true,
     .keysCurrency = "unique_hotel_key",
     .ticketSource = "unique_hotel",
     .areKeysNamedByReward = true},
    {.id = HotelsId::RenovationHotelId,
     .number = 3,
     .hotels = &HotelsOf<RenovationLocationsListDataSet>,
     .isRenovation = true,
     .tickets = &RenovationTickets,
     .keyItem = ItemIds::RenovationHotelBlueprint,
     .remoteKey = "RenovationHotelRemoteData",
     .file = "RenovationHotel",
     .newsTerm = "RenovationHotel/HotelsMap/HotelsMapButton/NotificationRenovationHotel/Text",
     .saleTerm = "HotelRenovationOffer/Offer/Window/Description",
     .keysCurrency = "blueprint",
     .ticketSource = "renovation_hotel"},
    {.id = "GrandPrix",
     .number = 4,
     .hotels = &HotelsOf<GrandPrixLocationsListDataSet>,
     .isOfEvent = true,
     .region = 1000,
     .progress = &GrandPrixProgress},
    {.id = "FashionFever",
     .number = 5,
     .hotels = &HotelsOf<FashionFeverLocationsListDataSet>,
     .isOfEvent = true,
     .region = 2000,
     .progress = &FashionProgress},
    {.id = "July4",
     .number = 6,
     .hotels = &HotelsOf<July4LocationsListDataSet>,
     .isOfEvent = true,
     .region = 3000,
     .progress = &FireworksProgress},
    {.id = "DodozTreasures",
     .number = 7,
     .hotels = &HotelsOf<DodozTreasuresLocationsListDataSet>,
     .isOfEvent = true,
     .region = 4000,
     .progress = &PearlsProgress},
};

// The span views a static table, so it stays valid for the whole run and nobody has to own it.
std::span<const HotelBranch> HotelBranches() { return branches; }

const HotelBranch* FindHotelBranch(std::string_view id) { return FindBy(branches, id, &HotelBranch::id); }

}
