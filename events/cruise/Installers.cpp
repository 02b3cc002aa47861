/*
 * Registers the cruise's services and adds the small ones that link it to shared systems: the look
 * of its tickets, its notifications and the report of rewards. They all draw on the one
 * WorldCruiseFacade. The visuals, offers, widget and notifications are bound to interfaces,
 * through which the shared code reaches them. Score, wallet and analytics are also named for the
 * start, so that they are there before the first event they have to hear.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "engine/object/Container.h"
#include "events/cruise/WorldCruiseFacade.h"
#include "events/cruise/WorldCruiseLevelScore.h"
#include "events/cruise/WorldCruiseLobbyWidget.h"
#include "events/cruise/WorldCruisePersistentData.h"
#include "events/cruise/WorldCruiseTickets.h"
#include "meta/schedule/EventNotificationScheduler.h"
#include "ui/items/ItemVisualData.h"

namespace velmora {

namespace {

/// A ticket looks like its sea.
struct WorldCruiseTicketVisualDataProvider : IItemVisualDataProvider {
    std::optional<ItemVisualData> TryGetData(std::string_view itemId, int, std::string_view) override {
        if (!cruise->IsWorldCruiseTicket(itemId)) return {};
        // Takes the last character of the id as the sea's number, so WorldCruiseTicket-1 shows
        // ticket-1. The numbers must therefore have a single digit.
        const std::string sprite = "pictures/cruise/ticket-" + std::string(itemId.substr(itemId.size() - 1));
        return ItemVisualData{.SpriteBig = sprite, .SpriteSmall = sprite, .TooltipKey = "WorldCruise/Ticket/Tooltip"};
    }
    Lazy<WorldCruiseFacade> cruise = Inject();
};

/// Tells that a cruise begins, of each of its days, and of the last one: who has that sea's ticket has something to lose.
class WorldCruiseNotificationScheduler : public EventNotificationScheduler {
public:
    explicit WorldCruiseNotificationScheduler(WorldCruiseFacade& cruise = Inject())
        : EventNotificationScheduler(cruise, {.startPushId = "WorldCruiseStart", .dailyPushId = "WorldCruisekDaily"}), cruise(cruise) {}

private:
    void AddCustomNotifications(const LiveopsConfigData& occurrence, std::vector<NotificationTimeData>& out) override {
        // The last sea is asked for when a cruise is active, and its number is one less than the
        // count. Without a cruise the answer is false, and the message is the one about winning.
        const bool hasLast = cruise.IsActive() && cruise.Block(cruise.BlocksCount() - 1).HasTicket();
        // The time is one day before the end, so an occurrence that ends on the 10th at noon is
        // told of on the 9th at noon.
        AddNotification(hasLast ? "WorldCruiseLoseEnd" : "WorldCruiseWinEnd", occurrence.EndDateTimeUtc() - TimeSpan::FromDays(1), out);
    }
    WorldCruiseFacade& cruise;
};

class WorldCruiseAnalyticsController : public Object {
public:
    WorldCruiseAnalyticsController() { Listen<&WorldCruiseAnalyticsController::OnReward>(cruise.OnReceivedReward); }

private:
    void OnReward(int milestone) {
        // The milestone comes from the facade's event, while the sea is read from the facade when
        // the event arrives.
        analytics.SendEvent(
            "event_milestone",
            {{"source", std::to_string(cruise.ActiveBlockNumber())}, {"type", "world_cruise"}, {"milestone_id", milestone}});
    }
    WorldCruiseFacade& cruise = Inject();
    AnalyticsController& analytics = Inject();
};

const Installer worldCruiseInstaller("WorldCruiseInstaller", [](Container& c) {
    BindLiveEvent<WorldCruiseFacade>(c);
    c.Single<WorldCruiseLevelScore>();
    c.Single<WorldCruisePersistentDataProvider>();
    c.Single<WorldCruiseTicketOffers>().As<OfferKind>();
    c.Single<WorldCruiseWalletController>();
    c.Single<WorldCruiseWidgetController>().As<IExternalWidget>();
    c.Single<WorldCruiseTicketVisualDataProvider>().As<IItemVisualDataProvider>();
    c.Single<WorldCruiseNotificationScheduler>().As<IExternalNotificationScheduler>();
    c.Single<WorldCruiseAnalyticsController>();
    AtStart<WorldCruiseLevelScore, WorldCruiseWalletController, WorldCruiseAnalyticsController>(c);
});
}

}
