#pragma once
#include "engine/record/Enum.h"
#include "engine/time/DateTime.h"
#include <string>

namespace velmora {

ENUM(GameEventPhase, Idle, Announce, Event, Finish, Death);

/// An event from the day on which one hears of it until nothing tells of it any more.
struct GameEventDates {
    std::string eventId;
    DateTime announceTimeUtc, startTimeUtc, endTimeUtc, deathTimeUtc;

    /// Each date is the first moment of its phase.
    GameEventPhase PhaseAt(DateTime now) const {
        using enum GameEventPhase;
        return now < announceTimeUtc ? Idle : now < startTimeUtc ? Announce : now < endTimeUtc ? Event : now < deathTimeUtc ? Finish : Death;
    }
    /// When the phase ends.
    DateTime NextAfter(DateTime now) const {
        return now < announceTimeUtc ? announceTimeUtc : now < startTimeUtc ? startTimeUtc : now < endTimeUtc ? endTimeUtc : deathTimeUtc;
    }
};

}
