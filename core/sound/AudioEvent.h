#pragma once
#include "engine/record/Enum.h"

namespace velmora {

/// Everything that can be heard. Settings keep the numbers.
ENUM(AudioEvent, Unknown = 0, Music_Menu = 1, Music_Regrata, Music_Cruize, CommonButtonTap, AcceptButtonTap, CancelButtonTap, WindowShow,
     WindowHide, ReceptionPayment, WomanGlad, ManGlad, KidGlad, ServantWork, CoonBuildMetal, CoonBuildWood, StarGaining, WinFanfare,
     WinStarCounter, LoseFanfare, StarsInMenu, StarMenuAppear, StarMenuFly, StarMenuLanding, Chests, ChestFull, ChestLanding, ChestOpened,
     ChestlootFly, ChestLootCounter, ChestEpicLoot = 29, WomanOffended = 30, ManOffended, KidOffended, WomanAngry, ManAngry, KidAngry,
     BubbleAppear, BubbleDeath, BubbleDying, ErrorFullHands, InventoryTrash, ObjectiveComplete, MusicGrandPrixLobby, MusicGrandPrixLevel,
     MusicJoeMap, AmbientJoeMap, MusicDodozTreasuresLobby, MusicDodozTreasuresLevel, Confetti, BPAddScore, BPTap, BPRewardCollection,
     BPTicketUnlock, LPMapMusic = 60, LPCarMove, LPEventFinish, WCLobbyMusic = 70, WCAddLobbyScore, WCRecieveRewards, WCAddWigetScore,
     WCUnlockRewards, WCRecieveMainRewards, HotelTourTicketUnlock, FloretFlowerGrowing, FloretProgressbar, NoAdsOfferCookieCrunch = 80,
     FlyingAdWidgetDestroy = 90, FlyingAdIncomeReward, ExpDialogMessage = 100, ExpDestroyMapObject, ExpQuestAppear, ExpQuestSwap,
     ExpQuestCompleted, ExpEnergyAdded, ExpCompendiumPointsAdded, ExpBaseUISoundOpen, ExpBaseUISoundClose, ExpCompendiumQuestCompleted,
     ExpAmbience, ExpQuestTooltip, ExpAnimalsLobby, SvLeaderboardApplause = 150, SvLeaderboardFuel, SvLeaderboardTouchFuel,
     SwmBubblePop = 160, SwmClaimPrize, SwmIconSound, SwmObjectMerge, SwmObjectMove, SwmOrderComplete, SwmProgressBarMove, SwmUnlockPrize,
     SwmBackgroundMusic, SwmBanknotesFly, EBPTap = 170, EBPRewardCollection, SwmGeneratorItemFly, SwmBoardCoinsFly, AtticRain, AtticDust,
     AtticTreasure, AtticTreasureEmpty, Music_Fashion = 180, FashionThimble, SheepWakes, RailLaid, SandRises, Music_Fashion2,
     Music_Fashion3, OttoBiscuit, Music_Lagoon = 200, SomethingTaken, PlaceLost, Notice, Steps, RocketFlies, FuelGone, Music_Island,
     Music_LateArrival, Music_Sandbank, IslandNight, CloudWakes, ShovelDigs, PickaxeHits, Music_SparklerHill, BigRocketFlies, TideComes,
     TideGoes, CarLeaves, Music_House = 240, HouseEvening, HousePleased, HouseNotIn, HouseShutters, HousePraise, HouseBuilds, PlaneHums,
     ManorRenovated);

}
