#pragma once
#include "engine/AtEnd.h"
#include "engine/tween/Tween.h"
#include "meta/ranking/League.h"
#include "meta/ranking/Ranking.h"
#include "state/wallet/CashData.h"
#include <map>

namespace velmora {

class LeaderboardRow;
class ScrollList;

/// Who stands where: a list of rows, or of columns when its `list` flows as a row. The player's own row is always in sight: it waits
/// at the edge behind which its place lies. Its template is `widgets/Leaderboard`, or `widgets/LeaderboardOnItsSide`.
///
///     board->SetPrizes(PlacePrizes(tournament));
///     board->Show(RowsOf(tournament));
///     co_await board->Glide(shown.GetLastValue(id, -1), board->PlaceOfMe());
class Leaderboard : public Component {
public:
    void Describe(Fields& f) override;

    /// Whoever has no place yet gets one. The first look falls on the own row, or on its ghost, or on the best when the own one stands
    /// far behind the others. Later ones stay where they are.
    void Show(std::vector<Ranking::Row> newRows);
    const std::vector<Ranking::Row>& Rows() const { return rows; }
    int PlaceOfMe() const { return velmora::PlaceOfMe(rows); }

    // What else a row tells; to be given before Show.
    /// By the last place of each bracket. The term is said below what a prize holds.
    void SetPrizes(std::map<int, CashData> placePrizes, std::string hint = "") {
        prizes = std::move(placePrizes);
        prizeHint = std::move(hint);
    }
    void SetLadder(LeagueLadder newLadder) { ladder = std::move(newLadder); }   // arrows, and the league that a place leads to
    void SetGoal(std::string picture) { goal = std::move(picture); }            // beside the scores
    void LookAtFirst(bool isWanted) { looksAtFirst = isWanted; }                // instead of the own row; never instead of its ghost

    /// The own row goes from one place to another, and the others make room. From -1 it comes from the end.
    /// With the score that was shown last, that counts up on the way.
    Task<> Glide(int fromPlace, int toPlace, int fromScore = -1);
    /// The own row goes to its ghost and takes its score.
    Task<> Rise();
    Task<> ScrollTo(int index);

    /// Nothing while it is out of sight; the own one never is.
    Ref<LeaderboardRow> RowAt(int index) const;
    Ref<LeaderboardRow> OwnRow() const { return own; }
    CallbackList<Ranking::Row> OnTap;

    /// Other rows for a lesson: `auto staged = board->Stage(invented);` The real ones, with all that came meanwhile, return when it ends.
    [[nodiscard]] auto Stage(std::vector<Ranking::Row> invented) {
        BeginStage(std::move(invented));
        return AtEnd([board = Ref<Leaderboard>(this)] {
            if (board) board->EndStage();
        });
    }

protected:
    void OnDisable() override {
        wantsLook = true;
        looking.Kill();
    }

private:
    void OnLateUpdate() override;
    void BeginStage(std::vector<Ranking::Row> invented);
    void EndStage();
    void ShowRows(std::vector<Ranking::Row> newRows);
    void Fill(LeaderboardRow& copy, int index);
    bool HasGapBefore(int index) const;   // some who stand between are not on the list
    float HeightOf(float score) const;
    void TellTap(const Ref<LeaderboardRow>& tapped);

    // The own row stands at a slot, which may lie between two others while it moves.
    int PlaceWithoutMe(int index) const;
    float SlotOf(int place) const;
    float ShiftOf(int index) const;
    int PlaceOnTheWay() const;
    bool IsOnItsSide() const;
    bool IsLaidOut() const;
    Vec2 Along(float way) const;
    void PutOthers();
    void PutOwn();
    void FadeBeneath(float place, float step);
    Task<bool> Travel(float to, int fromScore, int toScore);

    std::vector<Ranking::Row> rows, real;   // the real ones wait behind a stage
    std::map<int, CashData> prizes;
    std::string prizeHint;
    LeagueLadder ladder;
    std::string goal;
    bool isStaged = false, wantsLook = true, looksAtFirst = false;
    Tween looking;   // the list on its way to somebody

    int me = -1;           // the own row's index
    float slot = 0;        // where it stands just now
    bool isOver = false;   // it flies over the others, which stay
    float hole = 0;        // what is left of the room that it has left behind
    int holeAt = 0;
    int travel = 0;   // the newest one; other rows end it

    Ref<ScrollList> list;
    Ref<LeaderboardRow> row, own;   // the sample, and the own one above all others
    Ref<Node> confetti;
};

}
