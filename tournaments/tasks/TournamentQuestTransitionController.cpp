/*
 * Leads from a task to the place where it can be done: the island, the journal of upgrades or a
 * level. The task's action picks the kind of place, and the tags of its condition pick the hotel.
 * If the player is in none of the hotels named, he gets the map and the way ends there; otherwise
 * he goes on from where he is or is first taken to the newest hotel.
 */
#include "tournaments/tasks/TournamentQuestTransitionController.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "expedition/Expedition.h"
#include "expedition/lobby/ExpeditionEntrance.h"
#include "hotels/map/HotelMapsWindow.h"
#include "level/upgrades/JournalWindow.h"
#include "meta/track/RedirectToPlayWindow.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

// A task without an action of its own goes by its theme. The result refers into the task, so it is
// valid only as long as the task is.
static const std::string& ActionOf(const QuestData& quest) {
    return quest.transitionActionId.empty() ? quest.theme : quest.transitionActionId;
}
static bool IsPlaying(std::string_view action) { return action == "Hotel" || action == "ADS" || action == "Booster"; }
static bool IsOnIsland(std::string_view action) { return action == "Expedition"; }
static bool IsUpgrading(std::string_view action) { return action == "UpgradeHotel"; }

bool TournamentQuestTransitionController::HasTransitionAction(const QuestData& quest) const {
    return IsPlaying(ActionOf(quest)) || IsUpgrading(ActionOf(quest)) || IsOnIsland(ActionOf(quest));
}

/// A task may name the hotels in which it counts.
std::vector<std::string> TournamentQuestTransitionController::BranchesOf(const QuestData& quest) {
    std::vector<std::string> branches;
    if (const ConditionData* condition = quest.GetSingleCondition())
        for (const ConditionData::TagsItem& tag : condition->tags)
            for (const std::string& value : tag.tags)
                if (FindHotelBranch(value)) branches.push_back(value);
    return branches;
}

bool TournamentQuestTransitionController::IsForNewestHotel(const QuestData& quest) const {
    const ConditionData* condition = quest.GetSingleCondition();
    return condition && std::ranges::any_of(condition->tags, [](const ConditionData::TagsItem& tag) {
               return tag.key == "HotelStatus" && Contains(tag.tags, "Current");
           });
}

void TournamentQuestTransitionController::OnTransitionRequested(const QuestData& quest) {
    // Tested before the windows are hidden, so a task that leads nowhere leaves the player where
    // he was.
    if (!HasTransitionAction(quest)) return Log::Error("No action found for ID: {0}", ActionOf(quest));
    windows.HideAllWindows();
    if (IsOnIsland(ActionOf(quest))) return island.Enter(expedition);
    const std::string_view here = progress.CurrentProgress().Id();
    const std::vector<std::string> branches = BranchesOf(quest);
    if (!branches.empty() && !Contains(branches, here)) {
        Log::Info("Need switch branch {0}", branches.front());
        return windows.ShowWindow<HotelMapsWindow>("quest_transition", std::function<void()>(), branches.front());
    }
    // Being in the core hotel isn't enough: he must also have reached its last location.
    const bool isInNewest = here == HotelsId::CoreHotelId && progress.CurrentProgress().IsOnLastLocation();
    // If the task names hotels, the check above has made sure that he is in one of them, so he
    // stays. Without names only the newest hotel will do.
    if (IsUpgrading(ActionOf(quest))) return void(OpenJournal(isInNewest || !branches.empty()));
    if (IsForNewestHotel(quest)) return void(GoAndPlay(isInNewest));
    // The starter belongs to the scene, and where there is none the request ends with the windows
    // hidden.
    if (starter) starter->StartFromMenu();
}

/// Only the newest hotel still has much to buy.
Task<> TournamentQuestTransitionController::OpenJournal(bool isInRightHotel) {
    // Awaited, so that the journal opens only after the move is over.
    if (!isInRightHotel) co_await GoToNewestHotel();
    windows.ShowWindow<JournalWindow>("quest_transition", std::string());
}

}
