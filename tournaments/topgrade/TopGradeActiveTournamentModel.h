/*
 * Declares what the letters tournament adds to the shared stake tournament: its config, the file
 * of scenes already seen, and the model. The model is asked through StakeTournament's virtual
 * methods and answers from three injected services, which it refers to but does not own.
 */
#pragma once
#include "state/configs/ApplicationConfig.h"
#include "tournaments/stake/StakeTournament.h"

namespace velmora {

class TournamentScoresAggregator;

// Declares no fields: what Describe lists comes from the bases.
struct TopGradeConfigDataSet : ConfigDataSet, StakeConfig {
    void Describe(Fields& f);
    void Check() const;
};

struct TopGradePersistentData : StakeLastShown {
    static constexpr std::string_view File = "TopGrade";
    static constexpr int LocalVersion = 0;

    LastShown<bool> StartCutSceneShown;   // by "start_cut_scene_TopGrade"
    // Kept by a tournament's id, so a new round finds them unseen.
    LastShown<bool> QualificationShown, LeaderboardShown, IsChangeLeagueShown, IsPlayWindowTutorShown;
    void Describe(Fields& f);
};
class TopGradePersistentDataProvider : public PersistentDataProvider<TopGradePersistentData> {};

/// The newest hotel's best: smiles of its guests become letters, and the player sends them to the board. A letter counts as often as the
/// ladder says.
class TopGradeActiveTournamentModel : public StakeTournament {
public:
    TopGradeActiveTournamentModel();

    int NextLevelCount() const override;
    bool IsShown(StakeScene scene, const Shared<Tournament>& tournament) const override;
    void SetShown(StakeScene scene, const Shared<Tournament>& tournament) override;
    // A const method can hand out changeable data because seen is a reference. What is changed
    // through it stays in memory until SaveData runs.
    StakeLastShown& Seen() const override { return seen.Data(); }
    void SaveSeen() override { seen.SaveData(); }
    const StakeConfig& Config() const override { return config.DataSet(); }

protected:
    StakeRecord Saved() const override;
    int Brought() const override;
    void ForgetSeen() override;

private:
    TopGradePersistentDataProvider& seen = Inject();
    ApplicationConfig<TopGradeConfigDataSet>& config = Inject();
    TournamentScoresAggregator& scores = Inject();
};

}
