/*
 * Lists what to mark as known or grant when a lesson is skipped, so the player isn't left without
 * what it would have given him. Each TutorialSkip names its lessons, or a level, and a function
 * that does the work through the booster, objective, progress or upgrade controllers. The entries
 * are constants built at program start and hold just the function's address; the controllers are
 * injected when it is called.
 */
#include "core/IStateProvider.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "level/goals/ObjectivesRewardController.h"
#include "level/upgrades/UpgradeShop.h"
#include "level/upgrades/UpgradesController.h"
#include "messages/PlayerState.h"
#include "messages/ProgressState.h"
#include "meta/lessons/TutorialSkip.h"
#include "state/configs/LocksController.h"
#include "state/wallet/BoostersController.h"

namespace velmora {

namespace {

// A template, so that every booster gets a plain function of its own whose address fits into the
// table without any captured data.
template <BoosterName booster> bool KnowsBooster() {
    BoostersController& boosters = Inject();
    boosters.PassBoosterTutor(booster);
    return true;
}
template <ObjectiveType type> bool KnowsObjective() {
    ObjectivesRewardController& objectives = Inject();
    objectives.PassObjectiveTuror(type);
    return true;
}

// A name may stand in more than one entry: "001a_Rocket_Djinn" is listed for the rocket and the
// djinn, since each entry passes only one booster.
const TutorialSkip superStaff("SuperStaff",
                              {.tutors = {"SuperStaffTutor", "001a_SuperStaff"}, .skip = &KnowsBooster<BoosterName::SuperStaff>}),
    rocket("Rocket", {.tutors = {"NYTUT_Rocket(10)", "NYTUT_Rocket_reb", "001a_Rocket_Djinn"}, .skip = &KnowsBooster<BoosterName::Rocket>}),
    djinn("DjinnTonic",
          {.tutors = {"001a_Rocket_Djinn", "DjinnTutor(24)", "DjinnTutor_reb"}, .skip = &KnowsBooster<BoosterName::DjinnTonic>}),
    superStation("SuperStation", {.tutors = {"SuperStationTutor", "001a_SuperStation"}, .skip = &KnowsBooster<BoosterName::SuperStation>}),
    doubleIncome("DoubleIncome", {.tutors = {"DoubleIncomeTutor"}, .skip = &KnowsBooster<BoosterName::DoubleIncome>});

const TutorialSkip likes("Likes",
                         {.tutors = {"NYTUT_Likes(6)", "NYTUT_Likes_reb", "001a_Likes"}, .skip = &KnowsObjective<ObjectiveType::Likes>}),
    coins("Gold", {.tutors = {"NYTUT_Coins(2)", "001a_coins", "NYTUT_Rooms_reb", "001a_Rooms", "Arrival"},
                   .skip = &KnowsObjective<ObjectiveType::Gold>}),
    noBanished("NoBanished", {.tutors = {"NoBanishTutor(13)", "001a_NoBanish"}, .skip = &KnowsObjective<ObjectiveType::NoBanished>}),
    noTrash("NoTrash", {.tutors = {"NoTrashTutor(16)", "001a_NoTrash"}, .skip = &KnowsObjective<ObjectiveType::NoTrash>}),
    smiles("Smile", {.tutors = {"NYTUT_Smiles(21", "NYTUT_Smiles_reb", "001a_Smiles", "SmileGoalTutor"},
                     .skip = &KnowsObjective<ObjectiveType::Smile>}),
    noExpired("NoExpire", {.tutors = {"NoExpiredTutor(27)", "001a_NoExpired"}, .skip = &KnowsObjective<ObjectiveType::NoExpire>});

bool KnowsHotelChooser() {
    const LocksController& locks = Inject();
    // The flag stays unset while the hotel maps are locked, so the chooser isn't noted as shown
    // before the player can have it. The answer is true all the same.
    if (locks.IsLocked("HotelMaps")) return true;
    IStateProvider& state = Inject();
    state.State().progress.OrNew().hotelChooserTutorShown = true;
    StateChangedEvent::Fire();
    return true;
}
const TutorialSkip chooser("HotelChooser", {.tutors = {"HotelChooserTutor", "001a_HotelChooser"}, .skip = &KnowsHotelChooser});

/// What its lesson would have had him buy stands there.
bool HasFirstTier(const char* upgrade) {
    UpgradeShop& shop = Inject();
    const std::optional<UpgradeShop::Item> item = shop.GetItem(upgrade);
    // Nothing is granted when the shop has no such item or the player already owns a tier, so
    // calling it again doesn't raise the upgrade further.
    if (!item || item->Tier() > 0) return true;
    UpgradesController& upgrades = Inject();
    // Only an item without a tier gets here, so tier 0 becomes 1.
    upgrades.ForceUpgrade(upgrade, item->Tier() + 1);
    // The tier is asked from the shop again, because the item was fetched before the upgrade.
    Log::Info("{0} is at {1}", upgrade, shop.GetTier(upgrade));
    return true;
}
// These two are tied to a level instead of lesson names. The lambdas capture nothing and only
// supply the upgrade's id to HasFirstTier.
const TutorialSkip soap("SoapUpgrade", {.level = &LevelAt<0, 0, 0>, .skip = [] { return HasFirstTier("ny_soap"); }}),
    sandwich("SandwichUpgrade", {.level = &LevelAt<0, 0, 7>, .skip = [] { return HasFirstTier("ny_sandwitcher"); }});

}

}
