/*
 * Fits the general race to the treasure race: which settings and saved record it uses, how its
 * rewards are booked, and how the player's sail changes from sprint to sprint. The race itself
 * lives in the player's saved state, reached through SavedRace; what was seen of a sprint is kept
 * apart and cleared by PrepareSprint.
 */
#include "events/treasurerace/TreasureRaceController.h"
#include "core/IStateProvider.h"
#include "messages/BotData.h"
#include "messages/IntermediateRewardData.h"
#include "messages/PlayerData.h"
#include "messages/PlayerState.h"
#include "messages/ResultSprintRewardData.h"
#include "messages/SkipData.h"
#include "messages/SprintData.h"
#include "messages/TreasureRaceData.h"
#include "people/profile/ProfileController.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/configs/SettingsEntry.h"
#include "state/wallet/WalletFlowMessage.h"

namespace velmora {

static const SettingsEntry<TreasureRaceDataSet> races("TreasureRaceSettings");
static const SettingsEntry<TreasureRaceScheduleSet> schedule("TreasureRaceScheduleSettings");

// The parameter hides the settings entry of the same name above, so the data set comes from what
// was injected or passed in.
TreasureRaceController::TreasureRaceController(ApplicationConfig<TreasureRaceDataSet>& races)
    : RaceEvent("TreasureRace", LiveopsConfig<TreasureRaceScheduleSet>(), races.DataSet()) {}

state::treasure_race::TreasureRaceData& TreasureRaceController::SavedRace() const { return stateProvider.State().treasureRaceData.OrNew(); }
RaceRecord TreasureRaceController::Saved() const { return RaceRecord(SavedRace()); }

WalletFlowMessage TreasureRaceController::RewardSource(bool isOnTheWay, const CashData& reward) const {
    return {isOnTheWay ? "treasure_race_additional" : "treasure_race_main", reward.CashId};
}

// Blue, Red, Green and round again; None and unknown numbers also lead to Blue.
static SprintColorType Next(int color) {
    return color == int(SprintColorType::Blue) || color == int(SprintColorType::Red) ? SprintColorType(color + 1) : SprintColorType::Blue;
}

// Between sprints it foretells the colour PrepareSprint will store, as both use Next: with Red
// stored, Green is shown.
SprintColorType TreasureRaceController::SailColor() const {
    const int color = SavedRace().sprintColorType;
    const bool isKnown = color >= 0 && color <= int(SprintColorType::Green);
    return SavedRace().sprint && isKnown ? SprintColorType(color) : Next(color);
}

void TreasureRaceController::PrepareSprint() {
    SavedRace().sprintColorType = int(Next(SavedRace().sprintColorType));
    seen.Set(&TreasureRacePersistentData::seen, {});
    seen.Set(&TreasureRacePersistentData::isMapFirstAnimShowed, false);
}

/// Who has sailed off by himself is still told what it is about, as long as he is on his first way.
bool TreasureRaceController::IsAnnounced(const std::string&) const {
    // An unseen start window keeps the race unannounced during the first sprint; in the second it
    // no longer matters.
    const bool isOnFirstWay = SerialSprintNumber() == 1 && SprintState() == velmora::SprintState::InProcess;
    return SavedRace().isStartEvent && (SavedRace().isStartWindowShowed || !isOnFirstWay);
}

void TreasureRaceController::SetAnnounced(const std::string&) { SavedRace().isStartWindowShowed = 1; }

std::string TreasureRaceController::AvatarOf(int racerId) const {
    ProfileController& profile = Inject();
    if (racerId == Race::PlayerId) return profile.AvatarId();
    // Opponents are looked up among the saved sprint's bots, so a sprint must exist for them. An
    // id that none of them has gives an empty name.
    const int opponent = SavedRace().sprint->bots.FindIndex([racerId](const BotData& one) { return one.playerDataId == racerId; });
    return opponent < 0 ? "" : SavedRace().sprint->bots[opponent].avatar;
}

}
