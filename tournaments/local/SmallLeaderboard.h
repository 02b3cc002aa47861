#pragma once
#include "engine/ui/Button.h"
#include "meta/ranking/Ranking.h"

namespace velmora {

class Leaderboard;

/// Where the player last saw himself on a board.
struct SeenPlace {
    int place = -1;   // -1: nowhere yet
    int score = 0;
    bool operator==(const SeenPlace&) const = default;
};

/// Three rows of a tournament in the lobby of its hotel: the first, the player, and who is next to him. After a won level his points
/// count up, and he takes his new place. A tap opens the whole board.
class TournamentPersonalLeaderboardSmallWindow : public Button {
public:
    void Describe(Fields& f) override;
    /// The player has other points than when he last looked.
    bool HasNews() const;
    Task<> Play();

protected:
    /// All rows, in their order. Empty: nothing shows.
    virtual std::vector<Ranking::Row> Rows() const = 0;
    virtual SeenPlace Seen() const = 0;
    virtual void SetSeen(SeenPlace seen) = 0;
    virtual void ShowLeaderBoard() = 0;

    void OnEnable() override;
    /// The rivals may have gone on.
    void Refresh();

private:
    SeenPlace Now() const;

    Ref<Leaderboard> board;
    bool isPlaying = false;
};

}
