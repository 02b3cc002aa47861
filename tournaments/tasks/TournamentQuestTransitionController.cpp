#include "tournaments/tasks/TournamentQuestTransitionController.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "events/track/RedirectToPlayWindow.h"
#include "expedition/Expedition.h"
#include "expedition/lobby/ExpeditionEntrance.h"
#include "hotels/map/HotelMapsWindow.h"
#include "level/upgrades/JournalWindow.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const std::string& ActionOf(const QuestData& quest) {
    return quest.transitionActionId.empty() ? quest.theme : quest.transitionActionId;
}
static bool IsPlaying(std::string_view action) { return action == "Hotel" || action == "ADS" || action == "Booster"; }
static bool IsOnIsland(std::string_view action) { return action == "Expedition"; }
static bool IsUpgrading(std::string_view action) { return action == "UpgradeHotel"; }

bool TournamentQuestTransitionController::HasTransitionAction(const QuestData& quest) const {
    return IsPlaying(ActionOf(quest)) || IsUpgrading(ActionOf(quest)) || IsOnIsland(ActionOf(quest));
}

/// A task may name the hotels in which it counts. Where the player is one of them, he stays.
std::string TournamentQuestTransitionController::BranchToGoTo(const QuestData& quest) const {
    const ConditionData* condition = quest.GetSingleCondition();
    std::vector<std::string> branches;
    if (condition)
        for (const ConditionData::TagsItem& tag : condition->tags)
            for (const std::string& value : tag.tags)
                if (FindHotelBranch(value)) branches.push_back(value);
    return branches.empty() || Contains(branches, progress.CurrentProgress().Id()) ? "" : branches.front();
}

bool TournamentQuestTransitionController::IsForNewestHotel(const QuestData& quest) const {
    const ConditionData* condition = quest.GetSingleCondition();
    return condition && std::ranges::any_of(condition->tags, [](const ConditionData::TagsItem& tag) {
               return tag.key == "HotelStatus" && Contains(tag.tags, "Current");
           });
}

void TournamentQuestTransitionController::OnTransitionRequested(const QuestData& quest) {
    if (!HasTransitionAction(quest)) return Log::Error("No action found for ID: {0}", ActionOf(quest));
    windows.HideAllWindows();
    if (IsOnIsland(ActionOf(quest))) return island.Enter(expedition);
    if (const std::string branch = BranchToGoTo(quest); !branch.empty()) {
        Log::Info("Need switch branch {0}", branch);
        return windows.ShowWindow<HotelMapsWindow>("quest_transition", std::function<void()>(), branch);
    }
    if (IsPlaying(ActionOf(quest)) && IsForNewestHotel(quest)) {
        GoAndPlay(progress.CurrentProgress().Id() == HotelsId::CoreHotelId && progress.CurrentProgress().IsOnLastLocation());
        return;
    }
    if (IsUpgrading(ActionOf(quest))) return windows.ShowWindow<JournalWindow>("quest_transition", std::string());
    if (starter) starter->StartFromMenu();
}

}
