// What the Grand Prix tells of itself.
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/debug/CheaterInfoProvider.h"
#include "core/events/FeatureEvents.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/events/WalletEvents.h"
#include "engine/Format.h"
#include "engine/object/Container.h"
#include "events/grandprix/GrandPrixPersonalRewards.h"
#include "events/grandprix/GrandPrixServerDataModel.h"
#include "events/grandprix/GrandPrixStarProgress.h"
#include "events/grandprix/GrandPrixTicketsModel.h"
#include "messages/GrandPrixData.h"
#include "messages/tournament-grpc-model/commons.h"
#include "state/objectives/LevelInfo.h"
#include "state/wallet/WalletEventsHelper.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentData.h"
#include "tournaments/state/Unsent.h"

namespace velmora {

using namespace TournamentDataUtils;

namespace {

// WeaklyActive and MediumActive are matched by name; whatever else the server sends, a group added
// later included, is reported as "uppergroup".
std::string_view NameOf(GrandPrixGroup group) {
    return group == GrandPrixGroup::WeaklyActive ? "lowergroup" : group == GrandPrixGroup::MediumActive ? "middlegroup" : "uppergroup";
}

// An empty string stands for no tournament, no leaderboard or no room id, so callers can ask
// empty() without checking pointers. Finish relies on that when the completed tournament was not
// found.
std::string RoomOf(const Shared<Tournament>& board) {
    return board && board->leaderBoard && board->leaderBoard->roomId ? board->leaderBoard->roomId->value : "";
}

// Only the first active race is followed, and null stands for none. A second entry in the list
// would go unreported.
Shared<Tournament> FirstOf(const List<Tournament>& tournaments) {
    return tournaments.empty() ? nullptr : Shared<Tournament>(tournaments[0]);
}

class GrandPrixAnalyticsController : public Object {
public:
    // The member initialisers have run before this body, so presents and wallet are already bound
    // when their own events are subscribed to. The first five handlers name no source here, as the
    // type of their argument tells which event they want.
    GrandPrixAnalyticsController() {
        Listen<&GrandPrixAnalyticsController::OnState>();
        Listen<&GrandPrixAnalyticsController::OnLevelStarted>();
        Listen<&GrandPrixAnalyticsController::OnStar>();
        Listen<&GrandPrixAnalyticsController::OnPoints>();
        Listen<&GrandPrixAnalyticsController::OnBuff>();
        Listen<&GrandPrixAnalyticsController::OnMilestone>(presents.OnRewardsIterationCompleted);
        Listen<&GrandPrixAnalyticsController::OnMania>(presents.Mania().OnRewardManiaStatusChanged);
        Listen<&GrandPrixAnalyticsController::OnTickets>(wallet.OnInventoryItemChanged);
    }

private:
    // The count is kept in race.Saved() and not in this object. StateChangedEvent goes out after
    // the write, so its listeners find the new number.
    void SetAttempts(int attempts) {
        race.Saved().levelsAttempts = attempts;
        StateChangedEvent::Fire();
    }
    /// It begins for the player when he gets his room, and ends when the server knows his place.
    void OnState(const TournamentController_ActualStateReceivedEvent& event) {
        // Start and finish are both found by comparing two states. A state that comes without a
        // predecessor therefore sends nothing.
        if (!event.OldState || !event.NewState) return;
        const auto before = FirstOf(event.OldState->activeGrandPrixTournaments), now = FirstOf(event.NewState->activeGrandPrixTournaments);
        // The change of room makes the start, not the change of tournament. Going from no room to
        // "r7" sends it once, and later states that still say "r7" send nothing. The test for an
        // empty room also guarantees a leaderboard, which the group below is read from without
        // another check.
        if (now && !RoomOf(now).empty() && RoomOf(now) != localTournamentRoom && (!before || RoomOf(before) != RoomOf(now))) {
            SetAttempts(0);
            analytics.SendCustomEvent("grandprix_start", {{"id", IdOf(now)},
                                                          {"room_id", RoomOf(now)},
                                                          {"server_type", CheaterInfoProvider::IsPossibleInBuild() ? "test" : "prod"},
                                                          {"group", NameOf(now->leaderBoard->grandPrixGroup)},
                                                          {"tickets_current", tickets.GetLivesCount()}});
        }
        // The end is judged by the id, where the start was judged by the room. The whole new state
        // goes along because the finished race has to be looked up among its completed ones.
        if (before && IdOf(before) != IdOf(now)) Finish(*before, *event.NewState);
    }
    void Finish(const Tournament& before, const TournamentState& now) {
        const std::string id = before.id ? before.id->value : "";
        // The result is taken from the completed copy, as the old active one may hold an outdated
        // board. If no completed tournament has this id, the event is still sent, with an empty
        // room and with no rows to find the player in.
        const auto over = now.completedGrandPrixTournaments.Find([&](const Tournament& each) { return each.id && each.id->value == id; });
        const std::vector<Ranking::Row> rows = over ? ConvertToPositionedLeaderBoard(*over) : std::vector<Ranking::Row>();
        // A negative index means that the player has no row. It must be tested before rows is
        // indexed, and 0 points are reported then.
        const int me = IndexOfMe(rows);
        analytics.SendCustomEvent("grandprix_finish", {{"id", id},
                                                       {"room_id", RoomOf(over)},
                                                       {"place", PlaceOfMe(rows)},
                                                       {"personal_points", me < 0 ? 0 : rows[std::size_t(me)].score},
                                                       {"attempts", race.Saved().levelsAttempts},
                                                       {"tickets_current", tickets.GetLivesCount()},
                                                       {"corvel_stars", stars.Milestones().CurrentMilestone()}});
        // The count is cleared only after the event above has read it.
        SetAttempts(0);
    }
    // An attempt is counted when the level starts, whatever comes of it: with 4 saved, the next
    // start writes 5. Levels without LevelInfo, or outside the race, leave the number alone.
    void OnLevelStarted(const Level_Started& level) {
        if (level.LevelInfo && level.LevelInfo->IsGrandPrix) SetAttempts(race.Saved().levelsAttempts + 1);
    }
    void OnStar(const GrandPrixStarProgressMilestoneChanged& star) {
        analytics.SendCustomEvent("corvel_star", {{"milestone_id", star.CurrentMilestone}, {"source", "default"}});
    }
    // Both the change and the new total are sent. Going from 120 to 150 points reports 30 and 150.
    // The subtraction comes before the cut to a whole number, so fractions on either side are not
    // cut separately.
    void OnPoints(const GrandPrixStarProgressPointsChanged& points) {
        economy.SendCurrencyFlowAnalyticsEvent("corvel_points", int(points.CurrentPoints - points.PreviousPoints),
                                               int(points.CurrentPoints), points.WalletFlowMessage);
    }
    void OnTickets(const ItemCountDiff& change) {
        economy.SendCurrencyFlowAnalyticsEvent("tickets", change.diff, change.newCount, change.flowMessage);
    }
    void OnBuff(const Buff_HadSet& buff) {
        // The same event also comes with IsAvailable false, and that is no start of a buff.
        if (buff.IsAvailable) analytics.SendCustomEvent("buff_start", {{"name", Format("{0}", buff.Name)}});
    }
    // Iterations count from 0 and the reported milestones from 1, so the first completed one is
    // sent as 1. The stars above are sent with their number as it stands.
    void OnMilestone(int iteration) {
        analytics.SendCustomEvent("event_milestone", {{"type", "grandprix"}, {"milestone_id", iteration + 1}});
    }
    // The signal carries no value, so whether the mania started or finished is read from the model
    // at this moment. Changes outside a running race are dropped.
    void OnMania() {
        if (!race.IsInProgress()) return;
        analytics.SendCustomEvent("reward_mania", {{"id", race.EventId()}, {"result", presents.Mania().IsActive() ? "start" : "finish"}});
    }

    AnalyticsController& analytics = Inject();
    WalletEventsHelper& economy = Inject();
    GrandPrixServerDataModel& race = Inject();
    GrandPrixPersonalRewardsModel& presents = Inject();
    GrandPrixStarProgress& stars = Inject();
    GrandPrixTicketsModel& tickets = Inject();
    TicketsWalletController& wallet = Inject();
};

// The class is local to this file, so nobody else can ask for it by type. AtStart has it built,
// and with that its subscriptions begin.
const Installer grandPrixAnalytics("GrandPrixAnalytics", [](Container& c) {
    c.Single<GrandPrixAnalyticsController>();
    AtStart<GrandPrixAnalyticsController>(c);
});

}
}
