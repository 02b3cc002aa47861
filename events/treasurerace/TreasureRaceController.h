#pragma once
#include "core/files/PersistentDataProvider.h"
#include "events/race/RaceEvent.h"
#include "events/race/RaceNews.h"

namespace velmora {

template <class T> class ApplicationConfig;
namespace state::treasure_race {
struct TreasureRaceData;
}

struct TreasureRaceDataSet : RaceDataSet {};
struct TreasureRaceScheduleSet : ScheduleDataSet {};

/// Of the player's sail; another one in each sprint.
ENUM(SprintColorType, None, Blue, Red, Green);

/// How the player saw the race last.
struct TreasureRacePersistentData : PersistentDataBase {
    static constexpr std::string_view File = "TreasureRace";
    static constexpr int LocalVersion = 1;
    RaceSeen seen;                       // on its tile
    bool isMapFirstAnimShowed = false;   // of this sprint
    void Describe(Fields& f) { f(FIELDS(seen, isMapFirstAnimShowed)); }
};
class TreasureRacePersistentDataProvider : public PersistentDataProvider<TreasureRacePersistentData> {};

/// Ships on their way to a treasure. Each won level takes the player's one a point further; who comes first finds what drifts there.
class TreasureRaceController : public RaceEvent {
public:
    explicit TreasureRaceController(ApplicationConfig<TreasureRaceDataSet>& races = Inject());

    std::string AvatarOf(int racerId) const;
    /// Between two sprints that of the next one.
    SprintColorType SailColor() const;

private:
    state::treasure_race::TreasureRaceData& SavedRace() const;
    RaceRecord Saved() const override;
    WalletFlowMessage RewardSource(bool isOnTheWay, const CashData& reward) const override;
    bool AnyWinBeginsSprint() const override { return true; }
    void PrepareSprint() override;
    bool IsAnnounced(const std::string& eventId) const override;
    void SetAnnounced(const std::string&) override;

    TreasureRacePersistentDataProvider& seen = Inject();
};

}
