/*
 * Sets up the task controllers of race and regatta and makes finished regatta tasks countable as a
 * condition. The constants in the unnamed namespace do their work while being constructed, so
 * nothing needs to refer to them. Both controllers share one base and differ in the settings they
 * pass to it; the regatta one also tells the union about the player's running task and lists those
 * of its members.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "people/unions/UnionController.h"
#include "state/conditions/Counting.h"
#include "state/configs/ApplicationConfig.h"
#include "tournaments/contest/UnionContests.h"
#include "tournaments/tasks/TournamentQuestController.h"
#include "tournaments/tasks/TournamentQuestTransitionController.h"
#include <algorithm>

namespace velmora {

namespace {

// Inject() learns the type from the variable it fills. This makes it usable inside an expression,
// such as the arguments for a base class, where no member exists yet.
template <class T> T& Get() {
    T& found = Inject();
    return found;
}

/// Each task that the player finishes in a regatta.
class FinishedTasks : public EventTrigger {
public:
    explicit FinishedTasks(const CountingFilter& filter) : EventTrigger(filter) {
        RegataTournamentQuestController& tasks = Inject();
        Listen<&FinishedTasks::OnTask>(tasks.quests.QuestCompletedSignal);
    }

private:
    // The id is ignored: whichever task is finished, it counts as one.
    void OnTask(const std::string&) { Tell(1); }
};
const Counting finishedTasks("CompleteTournamentQuests", &Counting::Make<FinishedTasks>);
// The second text is the name registered just above, so the two have to change together.
const QuestCounting forQuests("TournamentQuest_CompleteTournamentQuests", "CompleteTournamentQuests");

const Installer tournamentTasks("TournamentQuestInstaller", [](Container& c) {
    c.Single<TournamentQuestContentProvider>();
    c.Single<TournamentQuestTransitionController>();
    c.Single<RegataTournamentQuestController>();
    c.Single<RaceTournamentQuestController>();
    AtStart<RegataTournamentQuestController, RaceTournamentQuestController>(c);
});

}

// The pointer to member tells the shared base which part of the player's state holds these tasks.
// Race and regatta must name different parts and files, or their tasks would mix.
RaceTournamentQuestController::RaceTournamentQuestController()
    : TournamentQuestController(Get<RaceTournamentFacade>(),
                                {.saved = &PlayerState::raceTournamentQuestData,
                                 .file = PersistentDataFileName::RaceTournamentQuest,
                                 .extraTask = "RaceTournamentQuestResetPool",
                                 .change = "race_task_change",
                                 .endWithCalculation = false},
                                Get<ApplicationConfig<RaceTournamentQuestConfig>>().DataSet()) {}

RegataTournamentQuestController::RegataTournamentQuestController()
    : TournamentQuestController(Get<RegataTournamentController>(),
                                {.saved = &PlayerState::tournamentQuestData,
                                 .file = PersistentDataFileName::TournamentQuest,
                                 .extraTask = "TournamentQuestResetPool",
                                 .change = "regatta_task_change",
                                 .endWithCalculation = true},
                                Get<ApplicationConfig<TournamentQuest>>().DataSet()) {
    // A change may bring nothing new for the union; TellUnion compares before it sends.
    Listen<&RegataTournamentQuestController::TellUnion>(OnChanged);
}

// GetTasksOfMembers reads only what is cached, so this is the way to ask for newer tasks.
void RegataTournamentQuestController::AskForTasksOfMembers() { Get<RegataTournamentController>().TryUpdateServeActiveQuests(); }

/// Who has left meanwhile is not shown any more.
std::vector<TaskOfMember> RegataTournamentQuestController::GetTasksOfMembers() const {
    // Progress arrives as a float, and converting one beyond the range of int is undefined. It is
    // therefore held between 0 and 1,000,000 and cut to a whole number: -3 gives 0, and 2.7 gives
    // 2.
    std::vector<TaskOfMember> tasks;
    for (const RegataQuestResponseData& task : Get<RegataTournamentController>().ServerActiveQuestsCache())
        if (const UnionPlayerInfo* member = Get<UnionController>().TryGetUnionPlayerInfo(task.UserId))
            tasks.push_back({task.Id, member->avatar, member->displayName, int(std::clamp(task.Progress, 0.f, 1e6f))});
    return tasks;
}

void RegataTournamentQuestController::TellUnion() {
    std::vector<RegataQuestRequestData> running;
    if (const QuestRuntime* quest = GetActiveQuest()) running.push_back({quest->Id(), float(GetQuestProgress(quest->SourceData()).second)});
    // Sums up what would be told as one text, so that a change of task, of progress or of the
    // row's own value shows as a difference. No running task gives an empty text.
    const std::string now = running.empty() ? "" : contest.row.me() + ToJson(running.front());
    // Sends only when the text differs from the last one. When a task ends, the empty list goes
    // out once, and further changes without a task send nothing.
    if (std::exchange(told, now) != now) Get<RegataTournamentController>().UpdatePlayerQuests(std::move(running));
}

}
