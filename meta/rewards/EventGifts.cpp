/*
 * Tells whether an item can be won at an event, by going through the gifts of all events in the
 * container and keeping the best state found. Events are looked up at each call, and only once the
 * optional features are ready; until then the answer is None.
 */
#include "meta/rewards/EventGifts.h"
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/Installer.h"
#include "core/time/TimeController.h"
#include "engine/object/Container.h"
#include <algorithm>

namespace velmora {

static const Installer eventGifts("EventGiftsInstaller", [](Container& c) { c.Single<EventGifts>(); });

/// What can be had now counts before what will come, and that before what is over.
GiveOutAsAwardState EventGifts::StateOf(std::string_view item, TimeSpan cooldown) const {
    using enum GiveOutAsAwardState;
    GiveOutAsAwardState best = None;
    if (!needed.AreReady()) return best;
    const DateTime now = time.DateTimeNowUtc();
    for (const IGivesAway& event : container.GetAll<IGivesAway>())
        for (const EventGift& gift : event.Gifts()) {
            if (gift.reward.GetItemAmount(item) <= 0) continue;
            // The order of the tests matters: `till` is not looked at while the gift is on. With a
            // cooldown of 7 days, a gift that ended 3 days ago is still cooling down; with the
            // default of zero it is at its end at once.
            const GiveOutAsAwardState state = gift.isNow                   ? AvailableNow
                                              : now < gift.till            ? WillBeAvailableLater
                                              : now - gift.till < cooldown ? TimeExpiredAndCooldownInProgress
                                                                           : TimeExpiredAndCooldownEnd;
            // The smaller value wins, so the order of the enum is the ranking. None comes first
            // there and would beat everything, hence it is replaced rather than compared.
            best = best == None ? state : std::min(best, state);
        }
    return best;
}

}
