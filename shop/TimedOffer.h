#pragma once
#include "shop/DatedOffers.h"

namespace velmora {

class Message;

/// Dated offers of which only one runs at a time.
class TimedOffer : public DatedOffers {
public:
    /// The occurrence that the player has; none between two.
    const LiveopsConfigData* Schedule() const { return FindSchedule(ScheduleId()); }
    bool IsRunning() const { return IsItsTime(ScheduleId(), EndDate()); }
    virtual DateTime EndDate() const;   // DateTime::Max: it has none
    /// When the next one begins; DateTime::Max when none is planned.
    DateTime NextScheduledOfferStartTimeUtc() const;

    /// For testers: this occurrence runs from now on, until the next start, and no other. No level is too early for it.
    void DebugRun(const std::string& scheduleId, TimeSpan length);
    void DebugForget();   // also which ones have been there

protected:
    using DatedOffers::DatedOffers;

    // What a kind is
    virtual std::string& ScheduleId() const = 0;             // as saved; empty: nothing runs
    virtual Values<std::string>& Showed() const = 0;         // those that never come again
    virtual Message* Record() const { return nullptr; }      // all that is saved of the one that runs
    virtual bool Begin(const LiveopsConfigData& next) = 0;   // notes in the save what the player gets; false: it is not for him
    virtual void End() = 0;                                  // clears that. What he is owed has been paid before
    virtual bool IsOver() const { return false; }            // before its time: all is bought
    virtual bool MustStay() const = 0;                       // a payment may still come, or a gift waits

    void NoteShowed(const std::string& scheduleId);

    bool isForTester = false;   // it runs for him whoever it is meant for

private:
    std::vector<Begun> AllBegun() const override;
    bool TryBegin(const LiveopsConfigData& next) override;
    void Finish(const std::string& id, Ending ending) override;
    void PutAside();
    bool Resume(const std::string& scheduleId);
};

}
