/*
 * Works out what each present on the road is worth to the player right now, and pays it out.
 * Everything rests on State, which is computed afresh from the owner's answers; counting, summing
 * and claiming only visit reached marks and ask it about each line.
 */
#include "meta/rewards/Pass.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "state/wallet/WalletController.h"

namespace velmora {

PassState Pass::State(int index, PassLine line, PassSeen seen) const {
    if (index < 0) return PassState::Locked;
    const PassMark mark = Mark(index);
    if (mark.IsEnd() || seen.score < mark.target) return PassState::Locked;
    // An empty place counts as taken, so it is never counted as waiting and Claim refuses it.
    if (mark[line].reward.IsEmpty() || IsTaken(index, line)) return PassState::Taken;
    if (!IsOffered(index, line)) return PassState::Locked;
    if (line == PassLine::Paid && !seen.hasTicket) return PassState::NeedsTicket;
    // A ticket lifts the price of an ad as well.
    return mark[line].byAd && !seen.hasTicket ? PassState::NeedsAd : PassState::Ready;
}

int Pass::ReachedMarks(int score) const {
    int reached = 0;
    // With targets 10, 20 and 30, a score of 25 gives 2. The loop stops at the first mark out of
    // reach, which is why targets have to rise.
    for (PassMark mark = Mark(0); !mark.IsEnd() && mark.target <= score; mark = Mark(reached)) ++reached;
    return reached;
}

template <class Do> void Pass::ForEachReached(Do&& act) const {
    for (int index = 0, reached = ReachedMarks(); index < reached; ++index)
        for (PassLine line : {PassLine::Free, PassLine::Paid, PassLine::Bonus}) act(index, line);
}

int Pass::Count(PassState waiting) const {
    int count = 0;
    ForEachReached([&](int index, PassLine line) { count += State(index, line) == waiting; });
    return count;
}

CashData Pass::Sum(PassState waiting) const {
    CashData sum;
    ForEachReached([&](int index, PassLine line) {
        if (State(index, line) == waiting) sum.Add(Mark(index)[line].reward);
    });
    return sum;
}

/// A present may bring the ticket.
CashData Pass::ClaimAll() {
    CashData sum;
    const bool hadTicket = HasTicket();
    ForEachReached([&](int index, PassLine line) {
        if (State(index, line) != PassState::Ready) return;
        // Copied before the claim, because Mark returns a temporary.
        const CashData reward = Mark(index)[line].reward;
        if (Claim(index, line)) sum.Add(reward);
    });
    // Paid presents passed before the ticket came were skipped as NeedsTicket, so the road is
    // walked once more. Without a change of ticket there is no further round.
    if (HasTicket() != hadTicket) sum.Add(ClaimAll());
    return sum;
}

static std::string_view WhyNot(PassState state) {
    switch (state) {
        case PassState::NeedsTicket: return "a battle pass ticket is required, but it wasn't purchased!";
        case PassState::NeedsAd: return "it costs an ad!";
        case PassState::Taken: return "it was already received!";
        default: return "target score is not reached!";
    }
}

bool Pass::Claim(int index, PassLine line, bool adWatched) {
    const PassState state = State(index, line);
    // A watched ad makes up only for NeedsAd; it opens neither a locked present nor one that needs
    // the ticket.
    if (state != PassState::Ready && !(adWatched && state == PassState::NeedsAd))
        return Log::Error("Failed to receive milestone reward, because {0}", WhyNot(state)), false;
    if (!wallet.Payroll(Mark(index)[line].reward, RewardSource(index, line), RewardTarget()))
        return Log::Error("Failed to payroll milestone reward!"), false;
    // Noted after the payment, so that a failed one leaves the present to be claimed, and before
    // the callbacks, so that listeners already see it as taken.
    SetTaken(index, line);
    StateChangedEvent::Fire();
    OnPassChanged();
    return true;
}

}
