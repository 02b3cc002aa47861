#pragma once
#include "messages/tournament-grpc-model/model.h"
#include "meta/ranking/LastShown.h"
#include "meta/track/RedirectToPlayWindow.h"

namespace velmora {

class Text;
class TimeController;
class TournamentController;
class TournamentPresentBubbleSummoner;
class TournamentPrizes;

/// How far the player is on the way to a tournament's board. The way goes on from where he last looked, and at its end he gets his prize.
///
/// Its kinds derive from it; each remembers in a data file of its own what it showed.
class QualificationWindow : public RedirectToPlayWindow {
public:
    void Setup(std::string tournamentId);
    void Describe(Fields& f) override;

protected:
    virtual LastShown<int>& LastScore() = 0;
    virtual void SaveLastScore() = 0;

    void OnEnable() override;
    void HandleWindowShown() override { Run(Advance()); }

private:
    Shared<tournaments::Tournament> Tournament() const;
    void ShowScore(float score);
    Task<> Advance();

    std::string id;
    int shown = 0, target = 0;
    Ref<Text> score;
    std::vector<Ref<Node>> bars;   // all that fills up on the way
    Ref<PrettyTimer> timer;
    Ref<TournamentPresentBubbleSummoner> prize;
    TournamentController& tournaments = Inject();
    TournamentPrizes& prizes = Inject();
    TimeController& time = Inject();
};

}
