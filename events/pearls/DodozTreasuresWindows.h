#pragma once
#include "events/pearls/DodozTreasures.h"
#include "meta/track/RedirectToPlayWindow.h"

namespace velmora {

class Leaderboard;
class SimpleRewardWidget;
class Text;

/// Castle Ebb has come out of the sea, and whose portrait can be won there. In the castle it is what the road of presents leads to.
class DodozTreasuresEventWindow : public AgreeWindowBase {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void OnAgreeButtonClick() override;

private:
    Ref<PrettyTimer> timer;
    Ref<SimpleRewardWidget> mainPrize;
    Ref<Text> title;
    DodozTreasuresHotel& hotel = Inject();
    DodozTreasuresPersonalRewardsModel& presents = Inject();
};

/// All twenty castles. Whoever looks sees the others go on.
class DodozTreasuresLeaderboardWindow : public WindowController {
public:
    void Describe(Fields& f) override;
    void Setup(int itsPlaceBefore = -1) { placeBefore = itsPlaceBefore; }

protected:
    void OnEnable() override;
    void HandleWindowShown() override;

private:
    void Refresh();

    int placeBefore = -1;   // where the player last saw himself; -1: where he is
    Ref<Leaderboard> board;
    Ref<PrettyTimer> timer;
    Ref<Node> emptyText;   // before the first pearl
    DodozTreasuresTournamentsModel& event = Inject();
};

/// The sea takes its castle back, and says which place the player had.
class DodozTreasuresEndWindow : public AgreeWindowBase {
public:
    void Describe(Fields& f) override;
    void Setup(int place, CashData prize);

private:
    Ref<Text> text;
    Ref<SimpleRewardWidget> prizeWidget;
};

}
