#pragma once
#include "core/Installer.h"
#include "core/kinds/MainMenuType.h"
#include "engine/object/Container.h"
#include "engine/object/Owned.h"
#include "ui/activities/LegacyActivity.h"

namespace velmora {

class ActivitiesLimiter;
struct ActivitiesEventMediator;
struct LobbyGeneratorList;
struct PlaceActivitiesConfig;

/// The generators of one lobby: those that are asked once when the player enters, and those that are asked all the time.
class ActivityGeneratorAggregator : public Object {
public:
    using Generators = std::vector<Ref<LegacyActivityBase>>;

    /// None for a kind of lobby that has no generators.
    static Owned<ActivityGeneratorAggregator> Create(MainMenuType menu);
    explicit ActivityGeneratorAggregator(const LobbyGeneratorList& list);

    const Generators& OnEnableActivities() const { return onEnableActivities; }
    const Generators& ActivityGenerators() const { return activityGenerators; }
    /// Those that the configuration names come first, in its order.
    void Init(const PlaceActivitiesConfig& place);

    std::vector<LegacyActivityModel> TryGetEnableActivityForStart();
    /// Asks a few in each frame. Those ids are shown already and are left out.
    Task<std::vector<LegacyActivityModel>> TryGetActivitiesForStart(std::vector<std::string> showActivityIds);
    /// The next search asks all of them at once.
    void SetFastModeForNextFinding() { isFastModeForFindingStartActivities = true; }

    /// Keeps a generator that no one else owns.
    template <class T> Ref<LegacyActivityBase> Own(Owned<T> generator) {
        Ref<LegacyActivityBase> shown = generator.get();
        own.push_back(std::move(generator));
        return shown;
    }

private:
    Generators Gather(const std::vector<std::string_view>& names);
    void Ask(LegacyActivityBase& generator, bool mustRunNow, std::vector<LegacyActivityModel>& found);

    ActivitiesLimiter& limiter = Inject();
    ActivitiesEventMediator& events = Inject();
    std::vector<Owned<Object>> own;
    Generators onEnableActivities, activityGenerators;
    bool isFastModeForFindingStartActivities = false;
};

/// Brings a generator into the lobbies; LobbyGeneratorLists.cpp says by its name into which, and when its turn comes:
/// `static const LobbyGenerator journal("ShowJournal", &LobbyGenerator::Service<ShowJournal>);`
class LobbyGenerator : Named<Ref<LegacyActivityBase> (*)(ActivityGeneratorAggregator& lobby)> {
public:
    using Named::Find;
    using Named::Named;
    /// A test of the queue alone has only these.
    static inline std::vector<std::string_view> tested;

    /// Binds services that are generators, each under the name of its class.
    template <class... T> static void Bind(Container& c) {
        (c.Single<T>(), ...);
        ((Find(TypeName<T>()) ? void() : void(LobbyGenerator(TypeName<T>(), &Service<T>))), ...);
    }

    /// The one that the container has.
    template <class T> static Ref<LegacyActivityBase> Service(ActivityGeneratorAggregator&) {
        T& service = Inject();
        return &service;
    }
    /// A new one for each lobby, which forgets what it did in the last.
    template <class T> static Ref<LegacyActivityBase> New(ActivityGeneratorAggregator& lobby) { return lobby.Own(Make<T>()); }
};

}
