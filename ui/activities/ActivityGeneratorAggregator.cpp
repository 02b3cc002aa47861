/*
 * Gathers the generators that one kind of lobby lists by name, puts them into the configured order
 * and asks them for something to show. Create builds the object from the lobby's list, Init moves
 * the configured generators to the front, and the two searches hand each candidate to Ask. An
 * offer that the limiter accepts becomes a LegacyActivityModel, and one that it refuses is
 * reported to the mediator instead.
 */
#include "ui/activities/ActivityGeneratorAggregator.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "ui/activities/ActivitiesDataSet.h"
#include "ui/activities/ActivitiesEventMediator.h"
#include "ui/activities/ActivitiesLimiter.h"
#include "ui/activities/LobbyGeneratorLists.h"
#include <algorithm>

namespace velmora {

static constexpr int MaxCheckActivitiesCountPerFrame = 5;

Owned<ActivityGeneratorAggregator> ActivityGeneratorAggregator::Create(MainMenuType menu) {
    const LobbyGeneratorList* list = FindLobbyGeneratorList(menu);
    return Owned<ActivityGeneratorAggregator>(list ? new ActivityGeneratorAggregator(*list) : nullptr);
}

// Gather runs while the members are still being initialized. A generator may put itself into `own`
// then, so `own` must stay declared before both lists.
ActivityGeneratorAggregator::ActivityGeneratorAggregator(const LobbyGeneratorList& list)
    : onEnableActivities(Gather(list.onEnable)), activityGenerators(Gather(list.always)) {}

ActivityGeneratorAggregator::Generators ActivityGeneratorAggregator::Gather(const std::vector<std::string_view>& names) {
    Generators generators;
    for (std::string_view name : names) {
        // An empty `tested` filters nothing; otherwise names outside it are skipped.
        if (!LobbyGenerator::tested.empty() && !Contains(LobbyGenerator::tested, name)) continue;
        if (const auto* give = LobbyGenerator::Find(name))
            Log::Guarded([&] {
                if (Ref<LegacyActivityBase> generator = (*give)(*this)) generators.push_back(generator);
            });
    }
    return generators;
}

void ActivityGeneratorAggregator::Init(const PlaceActivitiesConfig& place) {
    for (Generators* list : {&activityGenerators, &onEnableActivities}) {
        auto sorted = list->begin();
        for (const ActivityConfig& activity : place.ActivityConfigs) {
            // Searching from `sorted` leaves those already placed alone. With A B C D and a
            // configuration of D, B, the list becomes D A B C and then D B A C: what is not named
            // keeps its order behind.
            auto found = std::find_if(sorted, list->end(), [&](const auto& g) { return g->ActivityId() == activity.ActivityId; });
            if (found != list->end()) std::rotate(sorted++, found, found + 1);
        }
    }
}

std::vector<LegacyActivityModel> ActivityGeneratorAggregator::TryGetEnableActivityForStart() {
    std::vector<LegacyActivityModel> found;
    // Walks a copy, so a change to the member list during the loop does no harm. With false,
    // CanRunningActivityNow is not asked first.
    for (const Ref<LegacyActivityBase>& generator : Generators(onEnableActivities))
        if (generator && !limiter.WasLimited(generator->ActivityId())) Ask(*generator, false, found);
    return found;
}

Task<std::vector<LegacyActivityModel>> ActivityGeneratorAggregator::TryGetActivitiesForStart(std::vector<std::string> showActivityIds) {
    std::vector<LegacyActivityModel> found;
    int checked = 0;
    for (const Ref<LegacyActivityBase>& generator : Generators(activityGenerators)) {
        if (!generator || Contains(showActivityIds, generator->ActivityId())) continue;
        if (limiter.WasLimited(generator->ActivityId())) continue;
        Ask(*generator, true, found);
        // Only generators that were really asked count. Of twelve, the search waits a frame after
        // the fifth and the tenth; in fast mode it does not wait.
        if (isFastModeForFindingStartActivities || ++checked < MaxCheckActivitiesCountPerFrame) continue;
        checked = 0;
        co_await NextFrame();
    }
    isFastModeForFindingStartActivities = false;
    co_return found;
}

void ActivityGeneratorAggregator::Ask(LegacyActivityBase& generator, bool mustRunNow, std::vector<LegacyActivityModel>& found) {
    // Taken before the try, since both the model and the report below need it.
    std::string id = generator.ActivityId();
    try {
        if (mustRunNow && !generator.CanRunningActivityNow()) return;
        FocusActivity activity = generator.TryGetActivity();
        if (!activity) return;
        // Success leaves here. A refusal by the limiter or an exception goes on to the report,
        // while a generator with nothing to show has returned silently before.
        if (limiter.CanShowActivity(id)) return found.push_back({&generator, std::move(activity), std::move(id)});
    } catch (const std::exception&) { Log::Exception(); }
    events.OnAttemptAddActivityForShow(id);
}

}
