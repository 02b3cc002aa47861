#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "engine/object/Container.h"
#include "events/season/BattlePassLevelScoreModel.h"
#include "events/season/BattlePassModel.h"
#include "events/season/BattlePassModelWallet.h"
#include "state/files/BattlePassPersistentData.h"

namespace velmora {

namespace {

class BattlePassAnalytics : public Object {
public:
    BattlePassAnalytics() {
        Listen<&BattlePassAnalytics::OnMilestone>(season.OnMilestoneCompleted);
        Listen<&BattlePassAnalytics::OnSeen>(shown.OnStartWindowShowedChanged);
        Listen<&BattlePassAnalytics::OnEnd>(season.OnBeforeEventEnded);
    }

private:
    void OnMilestone(int mark) { analytics.SendEvent("event_milestone", {{"type", "battlepass"}, {"milestone_id", mark}}); }
    void OnSeen(bool isSeen) {
        if (isSeen) analytics.SendEvent("event_start", {{"id", season.EventId()}, {"type", "battlepass"}});
    }
    void OnEnd() {
        if (season.WindowShowed())
            analytics.SendEvent("event_end", {{"id", season.EventId()},
                                              {"type", "battlepass"},
                                              {"amount", season.Score()},
                                              {"result", season.HasTicket() ? "purchased" : "not_purchased"}});
    }

    BattlePassModel& season = Inject();
    BattlePassPersistentDataProvider& shown = Inject();
    AnalyticsController& analytics = Inject();
};

struct BattlePassResolver {
    BattlePassModelWallet& wallet = Inject();
    BattlePassLevelScoreModel& levels = Inject();
    BattlePassAnalytics& analytics = Inject();
};

const Installer installer("BattlePassInstaller", [](Container& c) {
    BindLiveEvent<BattlePassModel>(c);
    c.Single<BattlePassModelWallet>();
    c.Single<BattlePassLevelScoreModel>();
    c.Single<BattlePassAnalytics>();
    c.Single<BattlePassResolver>();
});

}

}
