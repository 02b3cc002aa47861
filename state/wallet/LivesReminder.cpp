/*
 * Offers a notification for the moment when the next life is due, unless all are there, and
 * signals OnNeedUpdate when the count changes.
 */
#include "state/wallet/LivesReminder.h"
#include "core/events/WalletEvents.h"
#include "engine/time/Clock.h"
#include "state/wallet/LivesController.h"

namespace velmora {

LivesReminder::LivesReminder() { Listen<Lives_CountChange, &LivesReminder::OnLivesCountChanged>(); }

void LivesReminder::AddPushNotificationsData(std::vector<NotificationTimeData>& out) {
    if (!lives.IsMaxLives()) out.push_back({"LivesRestore", Clock::UtcNow() + lives.LiveTimer()});
}

}
