/*
 * Holds one fixed table that sorts sound events by the part of the game they are heard in. Each
 * group of the enum has an entry, and no event stands in two groups. Some events stand in none,
 * such as Unknown, AtticRain and Music_House, so whoever searches the table for an event must be
 * ready to find nothing.
 */
#include "core/sound/AudioEventGroups.h"

namespace velmora {

// Gives out the table itself, not a copy. It is const and shared by all callers, so a change for
// one part of the game has to be made in the list below.
const OrderedMap<AudioEventGroup, std::vector<AudioEvent>>& GetAudioEventGroups() {
    using enum AudioEvent;
    // Built on the first call and kept for later ones; the language makes sure that this happens
    // once, even if several threads arrive together. A new event goes into its list at the place
    // it has in the enum, as EBPTap follows BPTicketUnlock.
    static const OrderedMap<AudioEventGroup, std::vector<AudioEvent>> groups{
        {AudioEventGroup::Common,
         {Music_Menu,
          CommonButtonTap,
          AcceptButtonTap,
          CancelButtonTap,
          WindowShow,
          WindowHide,
          StarGaining,
          WinStarCounter,
          StarsInMenu,
          StarMenuAppear,
          StarMenuFly,
          StarMenuLanding,
          Chests,
          ChestFull,
          ChestLanding,
          ChestOpened,
          ChestlootFly,
          ChestLootCounter,
          ChestEpicLoot,
          MusicGrandPrixLobby,
          MusicJoeMap,
          AmbientJoeMap,
          MusicDodozTreasuresLobby,
          Confetti,
          NoAdsOfferCookieCrunch,
          SomethingTaken,
          PlaceLost,
          Notice,
          Steps,
          RocketFlies,
          FuelGone}},
        {AudioEventGroup::Stage,
         {ReceptionPayment, WomanGlad,    ManGlad,       KidGlad,     ServantWork,    CoonBuildMetal, CoonBuildWood,
          WinFanfare,       LoseFanfare,  WomanOffended, ManOffended, KidOffended,    WomanAngry,     ManAngry,
          KidAngry,         BubbleAppear, BubbleDeath,   BubbleDying, ErrorFullHands, InventoryTrash, ObjectiveComplete}},
        {AudioEventGroup::Regrata, {Music_Regrata, MusicGrandPrixLevel, MusicDodozTreasuresLevel}},
        {AudioEventGroup::Cruize, {Music_Cruize, Music_Lagoon}},
        {AudioEventGroup::BattlePass, {BPAddScore, BPTap, BPRewardCollection, BPTicketUnlock, EBPTap, EBPRewardCollection}},
        {AudioEventGroup::LunaPark, {LPMapMusic, LPCarMove, LPEventFinish}},
        {AudioEventGroup::WorldCruise,
         {WCLobbyMusic, WCAddLobbyScore, WCRecieveRewards, WCAddWigetScore, WCUnlockRewards, WCRecieveMainRewards}},
        {AudioEventGroup::HotelTour, {HotelTourTicketUnlock}},
        {AudioEventGroup::Floret, {FloretFlowerGrowing, FloretProgressbar}},
        {AudioEventGroup::FlyingAd, {FlyingAdWidgetDestroy, FlyingAdIncomeReward}},
        {AudioEventGroup::Expedition,
         {ExpDialogMessage, ExpDestroyMapObject, ExpQuestAppear, ExpQuestSwap, ExpQuestCompleted, ExpEnergyAdded, ExpCompendiumPointsAdded,
          ExpBaseUISoundOpen, ExpBaseUISoundClose, ExpCompendiumQuestCompleted, ExpAmbience, ExpQuestTooltip, ExpAnimalsLobby}},
        {AudioEventGroup::SkyVoyage, {SvLeaderboardApplause, SvLeaderboardFuel, SvLeaderboardTouchFuel}},
        {AudioEventGroup::DizerUzuza,
         {SwmBubblePop, SwmClaimPrize, SwmIconSound, SwmObjectMerge, SwmObjectMove, SwmOrderComplete, SwmProgressBarMove, SwmUnlockPrize,
          SwmBackgroundMusic, SwmBanknotesFly, SwmGeneratorItemFly, SwmBoardCoinsFly}},
    };
    // The reference stays valid after the return because the table is static.
    return groups;
}

}
