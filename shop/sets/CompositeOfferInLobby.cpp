/*
 * Connects the composite offers with the lobby: a tile, a step that shows their window, a step
 * that gives a waiting gift, and a push notification for the next set. The installers and lobby
 * steps are static objects, so they take effect by being constructed, without a call from
 * elsewhere.
 */
#include "core/Installer.h"
#include "core/notifications/ExternalNotifications.h"
#include "engine/object/Container.h"
#include "shop/sets/CompositeOfferWindow.h"
#include "shop/sets/SetInLobby.h"

namespace velmora {
namespace {

class ShowCompositeOfferActivity : public ShowSetActivity<CompositeOffersController, CompositeOfferWindow> {};

class GiveCompositeOfferRewardActivity : public GiveSetRewardActivity<CompositeOffersController, CompositeOfferWindow> {};

/// Tells when the next set comes: at ten in the morning.
class CompositeOffersNotificationsScheduler : public IExternalNotificationScheduler {
    static constexpr int hour = 10;

    void AddPushNotificationsData(std::vector<NotificationTimeData>& dataListOut) override {
        const DateTime next = sets.NextScheduledOfferStartTimeUtc();
        // Max means that no further set is scheduled, so there is nothing to announce.
        if (next == DateTime::Max) return;
        // The hour is meant in the player's local time. A start at 8:00 is told at 10:00 the same
        // day, while one at 10:00 or 15:00 waits for 10:00 the next day, so the message never
        // precedes the set. The result goes back to UTC.
        const DateTime start = next.ToLocal(), morning = start.Date() + TimeSpan::FromHours(hour);
        dataListOut.push_back({"CompositeOffersUpdated", (start < morning ? morning : morning + TimeSpan::FromDays(1)).ToUtc()});
    }

    CompositeOffersController& sets = Inject();
};

const Installer showCompositeOfferActivityInstaller("ShowCompositeOfferActivity", [](Container& c) {
    c.Single<SetTile<CompositeOffersController, CompositeOfferWindow>>().As<IOfferTiles>();
});
const Installer reminder("CompositeOffersNotificationsScheduler",
                         [](Container& c) { c.Single<CompositeOffersNotificationsScheduler>().As<IExternalNotificationScheduler>(); });
const LobbySteps<ShowCompositeOfferActivity> window;
const LobbySteps<GiveCompositeOfferRewardActivity> gift;

}
}
