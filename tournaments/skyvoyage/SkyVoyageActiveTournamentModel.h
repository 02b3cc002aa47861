#pragma once
#include "engine/Format.h"
#include "engine/record/OrderedMap.h"
#include "messages/BoosterName.h"
#include "messages/BuffName.h"
#include "state/configs/ApplicationConfig.h"
#include "tournaments/stake/StakeTournament.h"

namespace velmora {

class BoostersController;
class BuffController;
class HotelDecors;
struct Booster_Spent;

/// What helpers add to a level's fuel.
struct SkyVoyageFuelBonusData {
    OrderedMap<BoosterName, int> BoosterBonusItems;
    OrderedMap<BuffName, int> BuffBonusItems;
    void Describe(Fields& f);
};

struct SkyVoyageConfigDataSet : ConfigDataSet, StakeConfig {
    int fuelNormalLevel = 10, fuelHardLevel = 15;
    int fuelBetweenVoyages = 20;   // up to which the tank fills then: a head start on the way to the board, not the whole of it
    SkyVoyageFuelBonusData fuelBonusData;
    void Describe(Fields& f);
    void Check() const;
};

struct SkyVoyagePersistentData : StakeLastShown {
    static constexpr auto File = PersistentDataFileName::SkyVoyage;
    static constexpr int LocalVersion = 0;
    void Describe(Fields& f) { StakeLastShown::Describe(f); }
};
class SkyVoyagePersistentDataProvider : public PersistentDataProvider<SkyVoyagePersistentData> {};

/// Balloons over the newest hotel: each won level fills the tank, and the player says when his balloon rises. How much a level gives is
/// known beforehand. What was in the tank before a voyage begins is not lost: with that he sets off.
class SkyVoyageActiveTournamentModel : public StakeTournament {
public:
    SkyVoyageActiveTournamentModel();
    void PostLoad() override;

    int NextLevelCount() const override;
    int NextLevelFactor() const override;
    /// With this booster a level gives so much more.
    int GetBonusFuelValueByBooster(BoosterName booster) const;
    CallbackList<int> BonusFuelChanged;   // by so much, for the next level or the one that is played

    /// The fuel with which he set off; 0 when there was none, or he has won more since.
    int HeadStart() const { return Score() == headStart ? headStart : 0; }

    bool IsShown(StakeScene scene, const Shared<Tournament>& tournament) const override;
    void SetShown(StakeScene scene, const Shared<Tournament>& tournament) override;
    // Other lessons, once in each voyage
    bool IsLessonGiven(std::string_view lesson) const { return IsMarked(lesson, ActiveTournament()); }
    void SetLessonGiven(std::string_view lesson) { Mark(lesson, ActiveTournament()); }
    void DebugSetLevelCount(int fuel);
    StakeLastShown& Seen() const override { return seen.Data(); }
    void SaveSeen() override { seen.SaveData(); }
    const StakeConfig& Config() const override { return config.DataSet(); }

protected:
    StakeRecord Saved() const override;
    void LevelBegins(const LevelInfo& info) override;
    int Brought() const override;
    std::string HowLost() const override { return Format("lose;boosters_fuel{0}", FuelOfHelpers() * factor); }
    void ForgetSeen() override;

private:
    int FuelOf(const LevelInfo& info) const;
    int BonusOfActive() const;
    int FuelOfHelpers() const;
    void OnHelpersChanged();
    void OnBoosterSpent(const Booster_Spent& spent);

    bool isBetweenVoyages = false;
    int startingFuel = 0, helpersBefore = 0, helpersInLevel = 0, factor = 1;   // of the level that is played
    int bonusOfActive = 0, headStart = 0;
    SkyVoyagePersistentDataProvider& seen = Inject();
    ApplicationConfig<SkyVoyageConfigDataSet>& config = Inject();
    BoostersController& boosters = Inject();
    BuffController& buffs = Inject();
    Lazy<HotelDecors> decors = Inject();
};

}
