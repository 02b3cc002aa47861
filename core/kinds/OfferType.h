/*
 * Names the kinds of offer, with each number written out, so that a name added or moved in the
 * list leaves the values of the others as they are.
 */
#pragma once
#include "engine/record/Enum.h"

namespace velmora {

/* The numbers run from 0 to 30 and go on at 45 up to 58. A table indexed by them needs 59 places
   for 45 names, and a loop over the range meets values without a name. */
ENUM(OfferType,
    CyclicOffer = 0, SmallBankOffer = 1, Moneybox = 2, BigBankOffer = 3, LivesOffer = 4, WinOffer = 5, LoseOffer = 6, SaleOffer = 7,
    BattlePass = 8, HolidayOffer = 9, CollectionBankOffer = 10, CollectionTimerOffer = 11, GrandPrixBankOffer = 12,
    GrandPrixStarterOffer = 13, GrandPrixNoTicketsOffer = 14, GrandPrixStarsOffer = 15, GrandPrixTimedOffer = 16, GrandPrixEndOffer = 17,
    CompositeOffer = 18, Common = 19, NewSmallBankOffer = 20, NewBigBankOffer = 21, EndlessOffer = 22, ExpressOffer = 23,
    HotelTourTicketOffer = 24, WorldCruiseTicketOffer = 25, NoAdsOffer = 26, StarterPackOffer = 27, MosaicOffer = 28,
    ExpeditionCyclicOffer = 29, DizerUzuzaCyclicOffer = 30, UnionOffer = 45, HolidaySaleOffer = 46, ExpeditionBattlePassOffer = 47,
    HotelSaleOffer = 48, ExpeditionSupportOffer = 49, HotelOpenOffer = 50, TopUpOffer = 51, WholesaleOffer = 52,
    OfferWithProgression = 53, HotelSaleOfferAlternative = 54, GroupSalePremiumHotelOffer = 55, MicroInApp = 56,
    HotelSaleOfferRenovation = 57, GPSRewardOffer = 58);

}
