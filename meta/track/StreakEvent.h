#pragma once
#include "meta/track/TrackEvent.h"

namespace velmora {

class SuperHardLevelController;

/// What a level means to the score of a StreakEvent.
struct LevelStake {
    bool counts = false;
    int worth = 0;    // points for winning it
    int before = 0;   // the score when it starts
    int floor = 0;    // where a lost one leads
    int now = 0;      // the score after it; until then as before

    int Loss() const { return before - floor; }
};

/// A TrackEvent whose score falls back when a level is lost: a cake, a car on its way.
///
/// While a level runs that counts, the floor is what is saved: who closes the game has lost it. A present that was reached stays reached.
class StreakEvent : public TrackEvent {
public:
    StreakEvent(std::string name, EventSchedule schedule);

    /// Of the level that is played, or was played last. The windows around a level read nothing else.
    const LevelStake& Stake() const { return stake; }
    /// Of the next one.
    LevelStake NextStake() const;
    int Score() const override { return IsAtStake() ? stake.before : TrackEvent::Score(); }
    /// What is left at its end. As long as it runs, its own windows hand out the presents.
    std::optional<OwedReward> Owed() override { return IsTimeOver() ? TrackEvent::Owed() : std::nullopt; }

protected:
    Hotels CountedHotels() const override { return Hotels::NewestOfCore; }
    /// To which score a lost level leads now.
    virtual int Floor() const = 0;

    /// Something was bought while a level runs, and a loss costs less.
    void NoteFloor();

    bool IsFinished(const std::string& eventId) const override;
    /// It waits for the level that is played, and until the lobby has handed out what is left.
    void TimeOver() override;

    SuperHardLevelController& superHard = Inject();

private:
    bool IsAtStake() const { return stake.counts && played.IsPlaying(); }
    LevelStake StakeOf(const LevelInfo* level) const;
    void Note(const LevelInfo* level);
    void LevelStarted(const LevelInfo* level) override;
    void LevelEnded(bool isWon) override;
    void OnSkipped();
    void Settle(bool isWon);

    LevelStake stake;
    std::string playedEvent, playedLevel;
};

}
