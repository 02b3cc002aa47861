#pragma once
#include "debug/bot/AutoBot.h"
#include "debug/bot/LobbyReturns.h"

namespace velmora {

struct EmulatedTap;

namespace state {
struct PlayerState;
}

/// Lets the automated player play from the start menu on, and tells how each level went. At the end the save is compared with his
/// journal. Whatever went wrong stands in the log as an error.
class BotRun : public Object {
public:
    /// So many levels; 0: without end.
    explicit BotRun(int levels, float reaction = 0);
    bool IsOver() const { return playing.IsDone(); }

private:
    struct Purse {
        int coins = 0, crystals = 0;
        bool operator==(const Purse&) const = default;
    };
    Task<> Play(int levels);
    Task<bool> PlayLevel();
    Task<> CheckBooks(Purse before);
    static Purse Count(const state::PlayerState& state);
    static Purse SumOfJournal();

    void OnStarted() { startedAt = Clock::Now(), earned = 0; }
    void OnEnd(const Level_End& e);
    void OnCoins(const Coins_CountChange& e);
    void OnTap(const EmulatedTap& tap);

    AutoBot& bot = Inject();
    LobbyReturns lobby;
    Lazy<GameState> game = Inject();
    Lazy<Scenes> scenes = Inject();
    double startedAt = 0;   // of the level's clock
    double tappedAt = 0;
    Vec2 tappedPlace;
    int earned = 0;
    int won = 0;
    double secondsOfWon = 0;
    std::string verdict;   // of the level that has just ended
    Task<> playing;
};

}
