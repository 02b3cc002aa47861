// Which tasks the members of a union do in a regatta.
#include "engine/Format.h"
#include "engine/Random.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "people/unions/UnionWorld.h"
#include "state/conditions/ConditionComparer.h"
#include "tournaments/contest/UnionContests.h"
#include "tournaments/tasks/TournamentQuestConfig.h"
#include <cmath>

namespace velmora {

namespace {

constexpr std::int64_t errandSeconds = 3 * 60 * 60;   // that an invented member takes for one
constexpr int errandsInADay = 2;
constexpr std::int64_t longestTask = 6 * 60 * 60;   // of a player who has told nothing since: his is over

/// Those that everybody may have.
const std::vector<QuestData>& EasyTasks() {
    // The file is read on the first call and kept for the life of the process. If reading throws,
    // the static stays unset and the next call tries again.
    static const std::vector<QuestData> easy = [] {
        TournamentQuest tasks;
        FromJson(ReadWhole(Folders::Assets() + "/Configs/TournamentQuest.json").value(), tasks);
        std::erase_if(tasks.questData, [](const QuestData& task) {
            return task.difficulty != QuestDifficulty::Easy || task.poolType != QuestPoolType::Free;
        });
        return tasks.questData;
    }();
    return easy;
}

/// Invented members help, too.
void AddErrand(std::vector<RegataQuestResponseData>& tasks, const std::string& person, std::int64_t now) {
    // The text holds the person and the number of the three-hour window, so every caller sees the
    // same errand without anything being stored. A day has 8 windows and a whim below 2 lets one
    // through, which makes about two errands a day.
    const std::string whim = Format("{0} {1}", person, now / errandSeconds);
    if (WhimOf(whim, 24 * 60 * 60 / errandSeconds) >= errandsInADay) return;
    // The added word gives a second draw of its own, otherwise the choice of task would hang on
    // the draw that let the errand through.
    const QuestData& task = EasyTasks()[std::size_t(WhimOf(whim + " task", int(EasyTasks().size())))];
    const double target = ConditionComparer::GetTargetAmount(*task.GetSingleCondition());
    // Progress grows evenly through the window and is rounded down. With a target of 10 it is 5
    // after an hour and a half and still 9 just before the end.
    tasks.push_back({task.id, person, std::floor(float(target * double(now % errandSeconds) / errandSeconds))});
}

const ServerAnswer getTasks("regata_get_quests", [](ServerPlayer& caller, const RegataGetQuestsPayload&) {
    UnionWorld unions(caller);
    RegataGetQuestsResponse all;
    for (const UnionWorld::Member& member : unions.Members(unions.NeedSeat().home))
        if (InventedUnion::HomeOf(member.id)) AddErrand(all.Quests, member.id, caller.now);
    for (const auto& [player, quest, progress] : caller.world.Find<std::string, std::string, double>(
             "SELECT player, quest, progress FROM unionTask WHERE home = ? AND told > ?", unions.NeedSeat().home, caller.now - longestTask))
        all.Quests.push_back({quest, player, float(progress)});
    return all;
});

const ServerAnswer updateTasks("regata_update_quests", [](ServerPlayer& caller, const RegataUpdateQuestsPayload& asked) {
    // The old row goes first, so a player has one task at most, and an empty list simply clears
    // it.
    caller.world.Do("DELETE FROM unionTask WHERE player = ?", caller.id);
    if (asked.Quests.empty()) return;
    const RegataQuestRequestData& task = asked.Quests.front();
    if (task.Id.size() > 100) throw RpcException(RpcStatus::InvalidArgument, "that is no task");
    // The union is read from his seat and not from the payload, so the row lands where getTasks
    // looks for it.
    const std::string home = UnionWorld(caller).NeedSeat().home;
    caller.world.Do("INSERT INTO unionTask VALUES (?, ?, ?, ?, ?)", caller.id, home, task.Id, double(task.Progress), caller.now);
});

}

}
