/*
 * Puts the season's services into the container and adds the small helpers around them: analytics,
 * loading of the lobby widget, pictures for points and lives, and the count of bonus ads. The
 * helpers keep no state of their own but react to events or answer for one item id. Those that
 * subscribe in their constructor have to be made at the start, or they would hear nothing.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/LevelEvents.h"
#include "engine/Format.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"
#include "events/season/BattlePassLevelScoreModel.h"
#include "events/season/BattlePassLobbyWidget.h"
#include "events/season/BattlePassModel.h"
#include "events/season/BattlePassModelWallet.h"
#include "events/season/BattlePassPersistentData.h"
#include "events/season/BattlePassRewardsByAdsController.h"
#include "meta/schedule/LiveEventWidgetPreloader.h"
#include "shop/ads/AdsController.h"
#include "ui/items/OffersItemVisualDataProvider.h"

namespace velmora {

namespace {

class BattlePassAnalytics : public Object {
public:
    BattlePassAnalytics() {
        Listen<&BattlePassAnalytics::OnMilestone>(season.OnMilestoneCompleted);
        Listen<&BattlePassAnalytics::OnSeen>(shown.OnStartWindowShowedChanged);
        // The end is reported from the moment before it, because OnEnd still reads the id, the
        // score and the ticket of the season that is ending.
        Listen<&BattlePassAnalytics::OnEnd>(season.OnBeforeEventEnded);
    }

private:
    void OnMilestone(int mark) { analytics.SendEvent("event_milestone", {{"type", "battlepass"}, {"milestone_id", mark}}); }
    void OnSeen(bool isSeen) {
        // The flag also changes back to false, and that is no start.
        if (isSeen) analytics.SendEvent("event_start", {{"id", season.EventId()}, {"type", "battlepass"}});
    }
    void OnEnd() {
        // A season that is not open when it ends sends no event.
        if (season.IsOpen())
            analytics.SendEvent("event_end", {{"id", season.EventId()},
                                              {"type", "battlepass"},
                                              {"amount", season.Score()},
                                              {"result", season.HasTicket() ? "purchased" : "not_purchased"}});
    }

    BattlePassModel& season = Inject();
    BattlePassPersistentDataProvider& shown = Inject();
    AnalyticsController& analytics = Inject();
};

struct BattlePassWidgetPreloader : LiveEventWidgetPreloader<BattlePassModel, BattlePassLobbyWidget> {
    bool IsFeatureActive() const override { return event.IsBattlePassUIActive(); }
    void OnEnable() override {
        Listen<&BattlePassWidgetPreloader::OnSeenChanged>(seen.OnStartWindowShowedChanged);
        LiveEventWidgetPreloader::OnEnable();
    }
    // The flag's new value is not used. That it changed is reason enough to check again whether
    // the widget is to be loaded.
    void OnSeenChanged(bool) { CheckWidgetLoad(); }
    BattlePassPersistentDataProvider& seen = Inject();
};

/// A point looks like the season's emblem.
struct BattlePassScoreVisualDataProvider : IItemVisualDataProvider {
    std::optional<ItemVisualData> TryGetData(std::string_view itemId, int count, std::string_view) override {
        // An empty answer means that the item is not this provider's. The same interface is bound
        // more than once, and each one knows only its own id.
        if (itemId != ItemIds::BattlePassScorePoints) return {};
        const DataFile<BattlePassSkinInfo> skin = season->Skin();
        // Points can be shown when no season is active or its skin is not there, so a common
        // picture stands in.
        const std::string sprite = season->IsActive() && skin ? skin->ScoreItemSprite : "pictures/seasons/points";
        return ItemVisualData{
            .SpriteBig = sprite, .SpriteSmall = sprite, .TooltipKey = "BattlePass/Points/Tooltip", .CounterText = Format("+{0}", count)};
    }
    Lazy<BattlePassModel> season = Inject();
};

/// Its number is no time: for how many lives there is room.
struct BattlePassMaxLivesVisualDataProvider : OffersItemVisualDataProvider {
    bool CheckCanGetData(std::string_view itemId) const override {
        return itemId == ItemIds::BuffItemIds().Get(BuffName::BattlePassMaxLivesIncrease);
    }
    // The count that is passed in is left aside. The number comes from the season's data, so a
    // value of 2 reads "+2".
    void Describe(ItemVisualData& item, std::string_view, int) const override {
        item.TooltipKey = GetDefaultTooltipKey("BattlePassMaxLivesIncrease");
        item.CounterText = Format("+{0}", season->Data().battlePassMaxLivesIncreaseValue);
    }
    Lazy<BattlePassModel> season = Inject();
};

/// So many ads bring more from one level to the next, not for hours.
class BattlePassBonusRewardsObserver : public Object {
public:
    // Counts anew at once and then at each start of a level, so what was watched before the game
    // was started does not carry over.
    BattlePassBonusRewardsObserver() {
        CountAnew();
        Listen<Level_Started, &BattlePassBonusRewardsObserver::CountAnew>();
    }

private:
    void CountAnew() {
        // Writes only when there is something to clear.
        if (ads.GetAdCount(AdTypes::BattlePassBonusRewards) > 0) ads.SetAdCount(AdTypes::BattlePassBonusRewards, 0);
    }
    AdsController& ads = Inject();
};
const Installer observer("BattlePassBonusRewardsObserver", [](Container& c) {
    c.Single<BattlePassBonusRewardsObserver>();
    AtStart<BattlePassBonusRewardsObserver>(c);
});

// Both picture providers are bound to the one interface through which items are looked up. The
// lobby widget's preloader is a component, so it is added by type and not as a single object.
const Installer battlePassInstaller("BattlePassInstaller", [](Container& c) {
    BindLiveEvent<BattlePassModel>(c);
    c.Single<BattlePassPersistentDataProvider>();
    c.Single<BattlePassModelWallet>();
    c.Single<BattlePassLevelScoreModel>();
    c.Single<BattlePassAnalytics>();
    c.Single<BattlePassRewardsByAdsController>();
    c.Single<BattlePassInvitation>();
    c.Single<BattlePassScoreVisualDataProvider>().As<IItemVisualDataProvider>();
    c.Single<BattlePassMaxLivesVisualDataProvider>().As<IItemVisualDataProvider>();
    ComponentTypes::Add<BattlePassWidgetPreloader>();
    // These work by listening and not by being asked, so they are made at the start. Without this
    // the analytics would miss milestones and ends.
    AtStart<BattlePassModelWallet, BattlePassLevelScoreModel, BattlePassAnalytics>(c);
});
}

}
