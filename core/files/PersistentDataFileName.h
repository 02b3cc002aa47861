#pragma once
#include "engine/record/Enum.h"

namespace velmora {

/// The data files of the features: "PersistentData/LunaPark.dat".
ENUM(PersistentDataFileName, ConfigsTechAnalytics, FirebaseConfigs, PurchasingTechAnalytics, CharacterComments, Bundles, Offerwall,
     CardCollectionsWindow, ForceUpdateDebug = 10, CommonData, GrpcAutoTimeout = 15, TournamentUIData = 21, CacheCleaner = 33,
     OffersControllerProxy, TimeController, NewCardWindow, GrandPrix, FashionFeverUI, FashionFeverLogic, BattlePassLogic, Wardrobe,
     Televisor, Advertising, TopGrade, LunaPark, WorldCruise, TreasureRace, HotelTour = 55, GameAuth, SkyVoyage, GameServerAuth, UnionData,
     Expedition, UnionChatData, Activities, UnionsTournamentData, BonusHotel, UpdateAppChecker, RateUsCooldown, HotelsSoft,
     SubscribeToGroup, TournamentsBonusHotelRewards, RemoteSettings, TournamentQuest, UnionsRegataData, AlternativeHotel, ShoppingMarathon,
     RaceTournament, RaceTournamentQuest, UniqueHotelTV, WinStreakCake, ConditionOfferObserver, OfferTriggers, HotelQuest, Headquarters,
     DailyQuest, RenovationHotel, PetShow, RateUsReports);

}
