#pragma once
#include "engine/object/Inject.h"
#include "engine/time/DateTime.h"
#include "state/wallet/CashData.h"
#include <vector>

namespace velmora {

class DependenciesOfOptionalFeatures;
class TimeController;

/// What an event has to be won, and until when.
struct EventGift {
    CashData reward;
    DateTime till = DateTime::Max;
    bool isNow = false;   // else it is over, or still to come
};

/// An event, or an offer with dates. Live events are some by themselves: they only say what their `Prizes` are.
class IGivesAway {
public:
    virtual ~IGivesAway() = default;
    virtual std::vector<EventGift> Gifts() const = 0;
};

/// Whether an event gives something away.
ENUM(GiveOutAsAwardState, None, AvailableNow, WillBeAvailableLater, TimeExpiredAndCooldownInProgress, TimeExpiredAndCooldownEnd);

/// Clothes, pets and the like that can be won: now, later, or not for a while.
class EventGifts {
public:
    /// `cooldown`: so long after its event a thing is still one that was won there.
    GiveOutAsAwardState StateOf(std::string_view item, TimeSpan cooldown = {}) const;
    /// It isn't sold in the meantime.
    bool IsGivenAway(std::string_view item, TimeSpan cooldown = {}) const {
        const GiveOutAsAwardState state = StateOf(item, cooldown);
        return state != GiveOutAsAwardState::None && state != GiveOutAsAwardState::TimeExpiredAndCooldownEnd;
    }

private:
    Container& container = *ContainerOfMaking();   // events are made when the game is ready for them
    DependenciesOfOptionalFeatures& needed = Inject();
    TimeController& time = Inject();
};

}
