/*
 * Schedules one push notification for players with an active merge feature and at least 5
 * ingredients left. It is due 20 hours from now, or later if something on the board needs longer.
 */
#include "core/Installer.h"
#include "core/notifications/ExternalNotifications.h"
#include "engine/object/Container.h"
#include "engine/time/Clock.h"
#include "merge/MergeBoard.h"
#include "merge/MergeModel.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

namespace {

/// Whoever has left ingredients behind hears the next day that the cupboards are full again.
class MergeReminder : public Object, public IExternalNotificationScheduler {
    static constexpr int worthTheWay = 5;   // ingredients

    void AddPushNotificationsData(std::vector<NotificationTimeData>& out) override {
        if (!model.IsFeatureActive() || wallet.GetItemCount(ItemIds::HeadquartersMergeEnergy) < worthTheWay) return;
        TimeSpan ready = TimeSpan::FromHours(20);
        // The longest wait counts, so that nothing visible is still reloading when the message
        // comes: 3 hours leave the 20 as they are, 26 hours move it to 26. Clouded cells don't
        // delay it.
        for (int cell = 0; cell < board.CellsCount(); ++cell)
            if (board.ChipAt(cell) && !board.IsClouded(cell) && board.StateOf(cell) == ChipState::Reloading)
                ready = std::max(ready, board.RemainingTime(cell));
        out.push_back({"MergeCupboards", Clock::UtcNow() + ready});
    }

    MergeModel& model = Inject();
    MergeBoard& board = Inject();
    WalletController& wallet = Inject();
};

const Installer mergeReminderInstaller("MergeReminder",
                                       [](Container& c) { c.Single<MergeReminder>().As<IExternalNotificationScheduler>(); });
}

}
