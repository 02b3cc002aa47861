/*
 * Runs the generators of the house, from launch through waiting to collecting. The save holds a
 * start time and a reward index for each thing, and the state is worked out from these and the
 * clock whenever it is asked for. Collecting clears the start, pays out and launches again, so the
 * round goes on by itself.
 */
#include "core/time/TimeLeft.h"
#include "engine/Random.h"
#include "headquarters/Headquarters.h"
#include "messages/HeadquartersData.h"
#include "messages/HeadquartersDecorData.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

/// What comes after the last one.
static int NextReward(const DecorGeneratorStateData& made, const int* last) {
    const int count = int(made.rewards.size());
    if (count < 2) return 0;
    // A missing index, or one beyond a list that has since grown shorter, counts as no last
    // reward.
    if (!last || *last < 0 || *last >= count) return made.isRandomReward ? Random::Shared().Int(0, count) : 0;
    // The step starts at 1 and the remainder wraps it round. From index 2 of three, a step of 1
    // leads to 0 and a step of 2 leads to 1.
    return (*last + (made.isRandomReward ? Random::Shared().Int(1, count) : 1)) % count;
}

/// It begins by itself. What it will bring is chosen and saved before anybody asks.
void Headquarters::Launch(const DecorData& decor) {
    const DecorGeneratorStateData* made = data.FindGenerator(Now(decor).id);
    if (!made) return;
    HeadquartersDecorData& saved = Saved().decorData.OrNew();
    const std::int64_t now = time.DateTimeNowUtc().Ticks();
    if (std::int64_t* const launch = saved.generatorLaunchTimes.Find(decor.id)) {
        // The clock may be set back: then nobody waits longer than the whole time, and what is done stays so.
        if (GeneratorState(decor) == DecorGeneratorStateType::Complete) *launch = 0;
        else if (*launch > now) *launch = now;
        return;
    }
    // The right side is evaluated first, so Find sees the index of the last round, or null on the
    // very first.
    saved.generatorRewardIndexes[decor.id] = NextReward(*made, saved.generatorRewardIndexes.Find(decor.id));
    saved.generatorLaunchTimes[decor.id] = now;
    OnLaunched(&decor);
    Changed();
}

DecorGeneratorStateType Headquarters::GeneratorState(const DecorData& decor) const {
    if (!data.FindGenerator(Now(decor).id)) return DecorGeneratorStateType::None;
    if (!Saved().decorData.OrNew().generatorLaunchTimes.Contains(decor.id)) return DecorGeneratorStateType::WaitLaunch;
    // No time left means done. InProgressTimeSpan also gives zero for what isn't a generator or
    // wasn't launched, so both cases must be ruled out above.
    return InProgressTimeSpan(decor) == TimeSpan() ? DecorGeneratorStateType::Complete : DecorGeneratorStateType::InProgress;
}

TimeSpan Headquarters::InProgressTimeSpan(const DecorData& decor) const {
    const DecorGeneratorStateData* made = data.FindGenerator(Now(decor).id);
    const std::int64_t* launch = Saved().decorData.OrNew().generatorLaunchTimes.Find(decor.id);
    if (!made || !launch) return {};
    return LeftOf(DateTime(*launch), TimeSpan::FromSeconds(made->duration), time);
}

CashData Headquarters::CurrentReward(const DecorData& decor) const {
    const DecorGeneratorStateData* made = data.FindGenerator(Now(decor).id);
    if (!made || made->rewards.empty()) return {};
    const int* index = Saved().decorData.OrNew().generatorRewardIndexes.Find(decor.id);
    return made->rewards[index && *index >= 0 && *index < int(made->rewards.size()) ? *index : 0];
}

CashData Headquarters::Collect(const DecorData& decor) {
    if (GeneratorState(decor) != DecorGeneratorStateType::Complete) return {};
    // Kept before Launch, which moves the saved index on to the next reward.
    const CashData reward = CurrentReward(decor);
    // Should a listener collect again during the payout, it finds no finished production and gets
    // nothing.
    Saved().decorData.OrNew().generatorLaunchTimes.Remove(decor.id);   // before the wallet tells anyone
    wallet.Payroll(reward, {"headquarters", Now(decor).id});
    Launch(decor);
    OnCollected(&decor, reward);
    return reward;
}

void Headquarters::ForceComplete(const DecorData& decor) {
    if (GeneratorState(decor) == DecorGeneratorStateType::None) return;
    // Makes sure there is a start time to move, if nothing was running yet.
    Launch(decor);
    const std::int64_t left = InProgressTimeSpan(decor).Ticks();
    // The start moves back by what is left: 200 seconds into 600, it moves by 400 and the whole
    // time has passed.
    Saved().decorData.OrNew().generatorLaunchTimes[decor.id] -= left;
    Changed();
}

/// The house was closed for good. What had been made is the player's.
void Headquarters::ForgetProductions() {
    HeadquartersDecorData& saved = Saved().decorData.OrNew();
    if (saved.generatorLaunchTimes.empty()) return;
    // Pays out only what is finished, but launches those anew. The clearing must therefore come
    // after, and drops unfinished work as well.
    for (const DecorData& decor : data.decors) Collect(decor);
    saved.generatorLaunchTimes.clear();
    saved.generatorRewardIndexes.clear();
    Changed();
}

}
