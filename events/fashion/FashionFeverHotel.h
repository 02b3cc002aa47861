/*
 * Ties the Fashion Weeks to the general event hotel and reports presents while the event runs,
 * from its own rewards or from the daily tasks.
 */
#pragma once
#include "events/fashion/FashionFeverDailyQuestsModel.h"
#include "hotels/events/EventHotel.h"

namespace velmora {

/// The houses of the Fashion Weeks, one after another.
class FashionFeverHotel : public EventHotel {
public:
    explicit FashionFeverHotel(FashionFeverModel& weeks = Inject()) : EventHotel(FashionFeverModel::Name, weeks), weeks(weeks) {}
    // The order matters to the lazy task model: it is reached only while the event runs and has no
    // reward of its own.
    bool HasPresents() const override { return weeks.IsRunning() && (weeks.HasAvailableRewards() || tasks->HasPresents()); }

private:
    FashionFeverModel& weeks;
    Lazy<FashionFeverDailyQuestsModel> tasks = Inject();
};

}
