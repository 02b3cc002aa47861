#include "core/Installer.h"
#include "core/notifications/ExternalNotifications.h"
#include "engine/object/Container.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "shop/OfferTiles.h"
#include "shop/OffersContentController.h"
#include "shop/sets/CompositeOfferWindow.h"
#include "shop/sets/CompositeOffersController.h"
#include "ui/IBankUIProvider.h"
#include "ui/activities/ActivityGeneratorAggregator.h"
#include "ui/windows/WindowManager.h"

namespace velmora {
namespace {

class CompositeOfferTile : public RunningOfferTiles {
public:
    CompositeOfferTile() : RunningOfferTiles({OfferType::CompositeOffer}) {}
    void AddTiles(std::vector<OfferTile>& tiles) override {
        if (sets.CanCurrentScheduleBeShownInCurrentLobby()) RunningOfferTiles::AddTiles(tiles);
    }

private:
    void Open(const OfferPtr&) override { windows.ShowWindow<CompositeOfferWindow>("offer_widget", std::string("offer_widget")); }
    CompositeOffersController& sets = Inject();
};

class CompositeOfferActivityBase : public Object, public LegacyActivityBase {
protected:
    bool CanRunningActivityNow() override { return IBankUIProvider::IsStoreReady() && windows.IsFree(); }
    bool HasLook() { return sets->Schedule() && looks.IsReady(looks.GetWindow(sets->Schedule()->skinId, "TeaTime")); }
    Task<> ShowWindow() { return windows.ShowWindowCoroutine<CompositeOfferWindow>("lobby", std::string("auto_show")); }

    Lazy<CompositeOffersController> sets = Inject();

private:
    OffersContentController& looks = Inject();
    WindowManager& windows = Inject();
};

/// Opens the set once a day.
class ShowCompositeOfferActivity : public CompositeOfferActivityBase {
    FocusActivity TryGetActivity() override {
        if (!CanRunningActivityNow() || sets->IsRewardWaiting() || !HasLook() || sets->Running().empty() || sets->WasDisplayedToday() ||
            !sets->CanCurrentScheduleBeShownInCurrentLobby())
            return {};
        return [this] {
            sets->OnDisplayOffer();
            return ShowWindow();
        };
    }
};

/// The gift for who has taken the whole set. Its offers may have left the data meanwhile.
class GiveCompositeOfferRewardActivity : public CompositeOfferActivityBase {
    FocusActivity TryGetActivity() override {
        if (!CanRunningActivityNow() || !sets->IsRewardWaiting()) return {};
        const bool isInBox = sets->Settings() && sets->Settings()->IsBoxReward && !sets->ActiveOffers().empty();
        if (HasLook() && isInBox) return [this] { return ShowWindow(); };
        return [this] { return RewardActivity(); };
    }
    Task<> RewardActivity() {
        return awards.GivingOutAwardAsync({.CashData = sets->GetGroupReward(), .AnalyticsSource = "composite_offer_reward"},
                                          [&sets = *sets] { sets.RewardReceived(); });
    }

    GivingOutAwardsController& awards = Inject();
};

/// Tells when the next set comes: at ten in the morning.
class CompositeOffersNotificationsScheduler : public IExternalNotificationScheduler {
    static constexpr int hour = 10;

    void AddPushNotificationsData(std::vector<NotificationTimeData>& dataListOut) override {
        const DateTime next = sets.NextScheduledOfferStartTimeUtc();
        if (next == DateTime::Max) return;
        const DateTime start = next.ToLocal(), morning = start.Date() + TimeSpan::FromHours(hour);
        dataListOut.push_back({"CompositeOffersUpdated", (start < morning ? morning : morning + TimeSpan::FromDays(1)).ToUtc()});
    }

    CompositeOffersController& sets = Inject();
};

const Installer installer("ShowCompositeOfferActivity", [](Container& c) { c.Single<CompositeOfferTile>().As<IOfferTiles>(); });
const Installer reminder("CompositeOffersNotificationsScheduler",
                         [](Container& c) { c.Single<CompositeOffersNotificationsScheduler>().As<IExternalNotificationScheduler>(); });
const LobbyGenerator window("ShowCompositeOfferActivity", &LobbyGenerator::New<ShowCompositeOfferActivity>);
const LobbyGenerator gift("GiveCompositeOfferRewardActivity", &LobbyGenerator::New<GiveCompositeOfferRewardActivity>);

}
}
