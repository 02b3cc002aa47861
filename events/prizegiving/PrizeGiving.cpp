/*
 * Gathers the outcomes of all ended contests and shows them together in one window, once no
 * contest is counting any more.
 */
#include "events/prizegiving/PrizeGiving.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "events/prizegiving/PrizeGivingWindow.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

static const Installer prizeGiving("PrizeGiving", [](Container& c) { c.Single<PrizeGiving>(); });

bool PrizeGiving::IsReady() const {
    for (const IEndedContest& contest : All<IEndedContest>(Inject()))
        if (contest.IsCounting()) return false;
    return true;
}

/// The best place stands first.
Task<> PrizeGiving::Hold() {
    std::vector<ContestOutcome> outcomes;
    for (IEndedContest& contest : All<IEndedContest>(Inject()))
        if (contest.HasEnded()) outcomes.push_back(contest.TakeOutcome());
    // As unsigned, a place of -1 becomes 4294967295 and so comes last, behind 0, 2 and 8. Equal
    // places keep the order of their contests.
    std::ranges::stable_sort(outcomes, {}, [](const ContestOutcome& outcome) { return unsigned(outcome.place); });
    if (!outcomes.empty()) co_await windows.ShowWindowCoroutine<PrizeGivingWindow>("lobby", std::move(outcomes));
}

}
