/*
 * Hands the fields of the level, order and speed records to a Fields object, and gathers a level's
 * goals into one ordered map, which ToString prints. Records from several headers have their
 * Describe here. A field that is missing from these lists isn't handed over, so a new member needs
 * an entry here as well.
 */
#include "state/objectives/LevelInfo.h"
#include "engine/Format.h"
#include "state/objectives/CharacterConfigSettings.h"
#include "state/objectives/OrderData.h"
#include <algorithm>

namespace velmora {

OrderedMap<ObjectiveType, int> LevelInfo::Scores() const {
    // Goals of 0 are in the map too, so a caller that wants only the real ones must skip them. The
    // order of the entries matters to the search for a level's goal.
    return {{ObjectiveType::Gold, Gold},
            {ObjectiveType::Likes, Likes},
            {ObjectiveType::Smile, Smiles},
            {ObjectiveType::Key, Keys},
            {ObjectiveType::MatchKey, MatchKeys},
            {ObjectiveType::ScorePoints, ScorePoints},
            {ObjectiveType::Fireworks, Fireworks},
            {ObjectiveType::Pearls, Pearl},
            {ObjectiveType::DeliveryPoints, DeliveryPoints},
            {ObjectiveType::Grind, Grind}};
}

std::string LevelInfo::ToString() const {
    std::string scores;
    // Each goal ends its own line, so the scores spread over several lines of the result, zeros
    // included.
    for (const auto& [type, amount] : Scores()) scores += Format("{0}: {1}\n", type, amount);
    return Format("LevelInfo:\n\tScene name : {0};\n\tScores: {1};\n\tTime : {2};\n\tGuests : {3};\n", SceneName, scores, TimeLimit,
                  Guests) +
           Format("\tNoExpire: {0};\n\tNoTrash: {1}\n\tNoBanished: {2}\n\tDirector name: {3}\n", NoExpire, NoTrash, NoBanished,
                  DirectorName);
}

void SmartBalanceBaseDifficulty::Describe(Fields& f) { f(FIELDS(id, value)); }
void LevelBehaviorVariables::Describe(Fields& f) { f(FIELDS(BehaviorVariables)); }
void LevelWinData::Describe(Fields& f) { f(FIELDS(NormalLevelRewardId, HardLevelRewardId)); }

void LevelInfo::Describe(Fields& f) {
    f(FIELDS(Phase, LevelId, SceneName, DirectorName, DirectorTreeName, MenuTutor, MenuTutorOnce));
    f(FIELDS(Gold, Likes, Smiles, Keys, MatchKeys, ScorePoints, Fireworks, Pearl, DeliveryPoints, Grind));
    f(FIELDS(TimeLimit, Guests, NoExpire, NoTrash, NoBanished, LevelType, IsHard, IsSurvival, IsGrandPrix));
    f(FIELDS(ReceptionInQueueLength, directedGuestCount, luggageOrders, orders, doubleOrders));
    f(FIELDS(fixedOrderCounts, minCountOrders, maxCountOrders, OrdersTimeReduce, DoubleOrdersTimeReduce, forgetfulOrdersCount));
    f(FIELDS(visibleSingleForgetfulOrderTime, hiddenSingleForgetfulOrderTime, visibleDoubleForgetfulOrderTime));
    f(FIELDS(hiddenDoubleForgetfulOrderTime, DeliveryPackages, CouriersQueueLenght));
    // Inside LevelInfo this name means the int member, which hides the type of the same name; the
    // type needs velmora:: in front.
    f(FIELDS(SmartBalanceBaseDifficulty, SmartBalanceActivateBase, SmartBalanceBaseDifficulties));
}

void GuestRoutineOrderData::Describe(Fields& f) { f(FIELDS(Name, Servant, UpgradeID, MultiUpgradeIDs, UnlockId, UnlockTier)); }
void GuestRoutineOrderData::Check() {
    // An UnlockId that is empty or only white space takes over the UpgradeID. Both must be filled
    // before this runs, and the copy doesn't follow a later change of UpgradeID. If that is blank
    // too, UnlockId stays blank.
    if (UnlockId.find_first_not_of(" \t\r\n") == std::string::npos) UnlockId = UpgradeID;
}

void MoveInData::Describe(Fields& f) {
    // The shared order fields go first. Without the class name in front, this call would mean
    // MoveInData's own Describe and never end.
    GuestRoutineOrderData::Describe(f);
    f(FIELDS(correctSuiteType, moveOut, BonusReward, IgnoredSuiteTypes));
}

void TimeInfo::Describe(Fields& f) { f(FIELDS(Fast, Medium, Slow)); }
void MultiOrderItemAssetData::Describe(Fields& f) { f(FIELDS(Name, Servant, options, timeFormula, bonusMode, timeBonus)); }
void OrderDeckData::Describe(Fields& f) { f(FIELDS(Name, options, dontShuffle)); }

// These three records are declared in CharacterConfigSettings.h; a field added there must be
// listed here.
void ServantSpeedData::Describe(Fields& f) { f(FIELDS(characterType, speedMultiplierPercent)); }
void GuestSpeedData::Describe(Fields& f) { f(FIELDS(skinIdPrefix, speedMultiplierPercent, speedGroup)); }
void CharacterConfigSettings::Describe(Fields& f) { f(FIELDS(servantSpeedSettings, guestSpeedSettings)); }

}
