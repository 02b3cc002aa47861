/*
 * Collects the outcomes of the lobby steps that are also contests and shows them together in one
 * window. Ask IsReady before Hold: Hold skips a contest that is still counting unless it already
 * says it has ended.
 */
#include "meta/prizegiving/PrizeGiving.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "meta/prizegiving/PrizeGivingWindow.h"
#include "ui/activities/LobbyStep.h"
#include <algorithm>

namespace velmora {

static const Installer prizeGiving("PrizeGiving", [](Container& c) { c.Single<PrizeGiving>(); });

static std::vector<IEndedContest*> Contests() {
    std::vector<IEndedContest*> contests;
    for (LobbyStep& step : All<LobbyStep>(Inject()))
        if (auto* contest = dynamic_cast<IEndedContest*>(&step)) contests.push_back(contest);
    return contests;
}

bool PrizeGiving::IsReady() const { return std::ranges::none_of(Contests(), &IEndedContest::IsCounting); }

/// The best place stands first.
Task<> PrizeGiving::Hold() {
    std::vector<ContestOutcome> outcomes;
    for (IEndedContest* contest : Contests())
        if (contest->HasEnded()) outcomes.push_back(contest->TakeOutcome());
    // As unsigned, -1 is the greatest value: places 2, -1, 0 become 0, 2, -1.
    std::ranges::stable_sort(outcomes, {}, [](const ContestOutcome& outcome) { return unsigned(outcome.place); });
    if (!outcomes.empty()) co_await windows.ShowWindowCoroutine<PrizeGivingWindow>("lobby", std::move(outcomes));
}

}
