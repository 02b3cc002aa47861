/*
 * Checks that a server's answer is kept for the next start, shared by all who wait for it, and
 * asked for only while the gate is open. Board joins a gate, a data file and a copy, and plays the
 * server itself: its answer is the number of times it was asked. The string told records what
 * listeners saw, in order.
 */
#include "platform/client/ServerCopy.h"
#include "engine/file/TemporaryFolder.h"
#include "tests/OnlinePlayer.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Score {
    int score = 0;
    void Describe(Fields& f) { f(FIELDS(score)); }
};
struct ScoreData : PersistentDataBase {
    static constexpr std::string_view File = "UnionData";
    static constexpr int LocalVersion = 0;
    Opt<Score> said;
    void Describe(Fields& f) { f(FIELDS(said)); }
};

struct Board : Object {
    // The level is read anew at each check, so a test locks or unlocks the gate by setting the
    // member.
    explicit Board(std::string key) : gate({.key = std::move(key), .unlockLevel = [this] { return unlockLevel; }}) {
        Listen<&Board::OnChanged>(copy.OnChanged);
    }
    Task<ServerResponse<Score>> Ask() {
        ++asked;
        // Long enough for several refreshes to meet while one is running.
        co_await RealSeconds(0.5);
        // An empty response does not count as a success, so the copy keeps what it had.
        if (isSilent) co_return {};
        co_return ServerResponse<Score>::FromResult({asked});
    }
    void OnChanged() { told += Format("{0} ", copy.Get() ? copy.Get()->score : -1); }

    LevelId unlockLevel;
    int asked = 0;
    bool isSilent = false;
    std::string told;
    PersistentDataProvider<ScoreData> file;
    OnlineGate gate;
    // Stands after the file and the gate because it is built from both and must be destroyed
    // before them.
    ServerCopy<Score> copy{gate, file, &ScoreData::said, [this] { return Ask(); }};
};

void Play(double seconds) {
    // Play(2) runs 120 frames.
    for (int i = 0; i < seconds * 60; ++i) OnlinePlayer::Frame();
}

}

TEST(ServerCopy, ServesAtTheNextStartAndIsAskedOnceForAllWhoWait) {
    TemporaryFolder folder;
    OnlinePlayer player(folder / "");
    EXPECT_TRUE(player.WaitUntil([&] { return player.game->Get<SocketAPI>().IsConnected(); }));   // or it asks once more then
    {
        Board board("ZAD_Auth");   // a setting that ships and says "on"
        EXPECT_EQ(board.copy.Get(), nullptr);
        Play(2);
        EXPECT_TRUE(board.gate.Works() && board.gate.Shows());
        EXPECT_EQ(board.told, "1 ");

        Task<bool> refreshes[3];
        // The first starts the second question at once; the other two find it running and share
        // the third.
        for (Task<bool>& refresh : refreshes) refresh = board.copy.Refresh();
        board.copy.Change([](Score& known) { known.score = 100; });
        Play(2);
        // The change to 100 shows while the second question is still open. Its answer 2 then
        // overwrites it, and the shared one brings 3.
        EXPECT_EQ(board.told, "1 100 2 3 ");
        EXPECT_EQ(board.asked, 3);

        board.isSilent = true;
        EXPECT_FALSE(player.Wait(board.copy.Refresh()));
        EXPECT_EQ(board.copy.Get()->score, 3);
    }
    Board later("ZAD_Auth");
    // Read from the file: this board has not asked yet, and its own first answer would be 1.
    EXPECT_EQ(later.copy.Get()->score, 3);
    EventManager::Fire(ResolveConflict());
    // The old answer goes at once, without waiting for a new one.
    EXPECT_EQ(later.copy.Get(), nullptr) << "it was said to the player of another save";
}

TEST(OnlineGate, IsClosedButNotOffWhileNobodyHasSaidAnything) {
    TemporaryFolder folder;
    OnlinePlayer player(folder / "");
    Board unknown("ZAD_NobodyKnowsIt"), locked("ZAD_Auth");
    locked.unlockLevel = {0, 1, 7};
    Play(2);
    for (Board* board : {&unknown, &locked}) {
        EXPECT_FALSE(board->gate.Works() || board->gate.Shows() || board->gate.IsOff());
        EXPECT_EQ(board->asked, 0);
    }
    locked.unlockLevel = LevelId::Start;
    Play(2);
    EXPECT_TRUE(locked.gate.Works());
    player.game->Get<IAgreement>().RejectPolicy();
    Play(2);
    // Closed, yet not off: the setting still says "on", so nothing may be forgotten.
    EXPECT_FALSE(locked.gate.Works() || locked.gate.IsOff());
}

}
