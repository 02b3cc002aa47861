#pragma once
#include "engine/record/Enum.h"
#include "ui/external/LevelWidget.h"
#include "ui/widgets/PooledObjectsCollection.h"

namespace velmora {

class StakeTournament;
class Text;

/// One step of the ladder: a lamp that is lit or dark.
class StakeStep : public Component {
public:
    void Describe(Fields& f) override;
    void Show(bool isLit, std::string says);
    void SetLit(bool isLit);

private:
    Ref<Node> lit, dark;
    Ref<Text> text;
};

/// The ladder: a lamp for each step, and large what the next level is multiplied by. It goes on from where the player last looked.
class StakeLadder : public Component {
public:
    explicit StakeLadder(StakeTournament& stake) : stake(stake) {}
    void Describe(Fields& f) override;
    bool IsAtRest() const { return !isMoving; }

protected:
    void OnEnable() override;
    void OnDisable() override { isMoving = false; }

private:
    void Refresh();
    void Show(int index);
    Task<> Follow();

    StakeTournament& stake;
    Ref<StakeStep> step;   // the sample
    PooledObjectsCollection<StakeStep> steps;
    Ref<Text> multiplier;
    Ref<Node> badge;   // around it; nothing without one
    int shown = -1;
    bool isMoving = false;
};

/// What a card around a level tells of: one that may be won or declined, was won, or is lost or about to be.
ENUM(StakeMoment, NextLevel, DeclinedLevel, WonLevel, LostLevel);

/// In the windows around a level: what was collected, what the level adds to it, what multiplies that, and the player's place.
class StakeCard : public ExternalWidgetView {
public:
    explicit StakeCard(StakeTournament& stake) : stake(stake) {}
    void Describe(Fields& f) override;
    Task<> PlayShowAnim() override;

    /// What there is to lose, or to win.
    static int Stake(const StakeTournament& stake, StakeMoment moment);

protected:
    void OnEnable() override;
    void Refresh();
    StakeTournament& stake;

private:
    bool IsNext() const { return moment == StakeMoment::NextLevel || moment == StakeMoment::DeclinedLevel; }
    bool IsLoss() const { return moment == StakeMoment::LostLevel || moment == StakeMoment::DeclinedLevel; }
    void ShowChoice();

    StakeMoment moment{};
    Ref<Text> counter, levelCounter, levelFactor, multiplier, place, advice;
    Ref<Node> levelPart, multiplierPart;   // hidden where they are 0
    Ref<Node> toTheBoard;                  // hidden until it is worth sending
    std::string placeTerm, tooFewTerm;   // the second one takes the place of the advice until then
    std::string emptyTerm;               // and this one, as long as there is nothing to lose
};

/// Among what a super-hard level brings twice.
class StakeSuperHardReward : public Component {
public:
    explicit StakeSuperHardReward(StakeTournament& stake) : stake(stake) {}
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    virtual bool IsDoubled() const;

private:
    Ref<Node> image;
    StakeTournament& stake;
};

/// Where its cards stand, with their templates from this folder of assets/widgets. Each shows as long as something is at stake there.
struct StakeLevelWidget : LevelWidget {
    StakeLevelWidget(StakeTournament& stake, std::string_view type, const std::string& folder);
};

}
