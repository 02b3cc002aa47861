/*
 * Tests what is left of a player's state after damage, crashes and kills. A Game stands for one
 * run of the program with a container of its own, and making another one on the same folder is a
 * restart. States carry a number of wins that is repeated in two parts, so a test sees which copy
 * was loaded and whether it is consistent. Time moves by hand through Clock, and background work
 * and tasks advance through Frames. The last test uses real processes instead and shares its
 * counters with them through memory.
 */
#include "state/files/PlayerStateSaveLoader.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/events/SceneEvents.h"
#include "core/logging/AnrCachedLogsPlatform.h"
#include "engine/LogRecorder.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Container.h"
#include "engine/object/Owned.h"
#include "messages/PlayerState.h"
#include "messages/ProfileState.h"
#include "messages/ProgressState.h"
#include "messages/SocialStateGooglePlay.h"
#include "messages/WalletState.h"
#include "state/files/StateSaveBlockHolder.h"
#include <csignal>
#include <filesystem>
#include <gtest/gtest.h>
#include <random>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

namespace velmora {

namespace {

/// A player with so many wins, told in two far parts of the state.
PlayerState Player(int wins, int items = 3) {
    PlayerState state;
    state.stateVersion = 71;
    state.progress.OrNew().winCount = wins;
    for (int i = 0; i < items; ++i) state.wallet.OrNew().inventory[Format("item{0}", i)] = wins;
    // This is the part that IsWhole looks for; without it the loader would take the state for a
    // cut one.
    state.socialGooglePlay = New<state::social::SocialStateGooglePlay>();
    return state;
}

/// The wins of a whole state; 0 for a new player, -1 when its parts contradict each other.
int WinsOf(const Shared<PlayerState>& state) {
    if (!state) return 0;
    // A state that lacks one of the two parts can't be compared, so it counts as a contradiction.
    if (!state->progress || !state->wallet) return -1;
    for (auto& [item, wins] : state->wallet->inventory)
        if (wins != state->progress->winCount) return -1;
    return state->progress->winCount;
}

struct Services : Container {
    Services() { Installer::InstallAll(*this); }
};

/// The game as far as its files go. Each new one is a restart.
class Game : public Object {
public:
    // Lets pending writes end while the loader still exists, so that they don't run into the next
    // Game.
    ~Game() override { Frames(); }

    Shared<PlayerState> Load() {
        Finish(Loading());
        return loaded;
    }
    bool Save(const PlayerState& state) {
        Finish(Saving(files.SaveAsync(state)));
        return isSaved;
    }
    static void ReachHotel() {
        EventManager::Fire(LoadingHotelComplete());
        // One second more than the proof needs, so that the Frames below find its wait over and
        // carry out the copy.
        Clock::Advance(StateSaveSettings::TimeToProve + 1);
        Frames();
    }
    // One round is often not enough: a finished job resumes a task, which may start the next job.
    // Hence five rounds by default.
    static void Frames(int count = 5) {
        while (count--) {
            Background::WaitForAll();
            MainThread::RunPosted();
            Tasks::Update();
        }
    }

    void BackUp() {
        // Doesn't wait for the result, because without a hotel the task never ends and Finish
        // would loop forever.
        files.BackUp();
        Frames();
    }
    void TakeOver(const PlayerState& state) {
        // Has to end before the save, so that the new state is already in doubt when it is
        // written.
        Finish(files.BeginWithAnother());
        Save(state);
    }

private:
    Task<> Loading() { loaded = co_await files.LoadAsync(); }
    Task<> Saving(Task<bool> saving) { isSaved = co_await saving; }
    static void Finish(Task<> task) {
        // Runs at least one round, then as many as the task needs; a task that never ends would
        // hang the test here.
        do Frames(1);
        while (!task.IsDone());
    }

    // Must stand before the reference below, which is taken from it.
    Services services;
    PlayerStateSaveLoader& files = services.Get<PlayerStateSaveLoader>();
    Shared<PlayerState> loaded;
    bool isSaved = false;
};

class PlayerFiles : public testing::Test {
protected:
    ~PlayerFiles() override { DeleteFolder(Folders::Persistent()); }
    // Four words stand for special cases: "folder", "missing", "endless" and "pipe". Any other
    // text is written as the content of the file.
    void Put(const std::string& path, const std::string& bytes) {
        DeleteFolder(path);
        if (bytes == "folder") WriteWhole(path + "/inside", bytes);
        else if (bytes != "missing") WriteWhole(path, bytes);
        // The file is only stretched, so its length grows without the test writing that many
        // bytes.
        if (bytes == "endless") std::filesystem::resize_file(path, endless);
        // A plain read of a pipe without a writer would block, so this case also shows that the
        // loader doesn't hang.
        if (bytes == "pipe") DeleteFile(path), mkfifo(path.c_str(), 0600);
    }
    bool IsKeptAside(const std::string& path, const std::string& bytes) {
        std::string aside = path + ".bad";
        if (bytes == "folder") return HasFile(aside + "/inside");
        if (bytes == "endless") return FileSize(aside) == endless;
        if (bytes == "pipe") return std::filesystem::is_fifo(aside);
        // When nothing was moved there is no content to compare, which differs even from an empty
        // text, so the answer is false.
        return ReadWhole(aside) == bytes;
    }

    // 3 GiB, or 3,221,225,472 bytes, which is more than a signed 32-bit length can hold.
    static constexpr std::uint64_t endless = 3ull << 30;

    const std::string save = StateSaveSettings::SavePath();
    const std::string backup = StateSaveSettings::BackupPath();
};

std::string Random(int length) {
    // The fixed seed gives the same bytes in each run, and the static generator goes on from call
    // to call, so the calls differ.
    static std::mt19937 random(5);
    std::string bytes(length, '\0');
    for (char& c : bytes) c = char(random());
    return bytes;
}

}

TEST_F(PlayerFiles, StartFromTheBestCopyLeft) {
    std::string five = Player(5).ToBinary(), four = Player(4).ToBinary();
    // Cut in the middle of the bytes, while cutBetweenParts below can still be parsed and merely
    // lacks its last part.
    std::string cutInside = five.substr(0, five.size() / 2);
    PlayerState begun = Player(5);
    begun.socialGooglePlay = nullptr;
    std::string cutBetweenParts = begun.ToBinary(), junk = "\xff\xff" + Random(500);

    struct Case {
        std::string save, backup;
        int wins;
        bool isSaveBad = false, isBackupBad = false;
    };
    // A bad file is kept aside only if the start had to read it: junk beside a good save is simply
    // written over, but behind an unreadable save it is moved. A save cut between parts is still
    // used when there is no backup, with 5 wins and nothing moved.
    const Case cases[] = {
        {"missing", "missing", 0},
        {"", "", 0},
        {five, four, 5},
        {five, junk, 5},
        {Player(5).ToJson(), four, 5},
        {"missing", four, 4},
        {"", four, 4},
        {cutInside, four, 4, true},
        {cutBetweenParts, four, 4, true},
        {junk, four, 4, true},
        {"folder", four, 4, true},
        {"endless", four, 4, true},
        {"pipe", four, 4, true},
        {cutBetweenParts, "missing", 5},
        {cutInside, junk, 0, true, true},
        {junk, "folder", 0, true, true},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(&c - cases);
        DeleteFolder(Folders::Persistent());
        Put(save, c.save);
        Put(backup, c.backup);
        LogRecorder log;
        Game game;
        EXPECT_EQ(WinsOf(game.Load()), c.wins);
        // Only the backup holds 4 wins, so the message has to appear in just these cases.
        EXPECT_EQ(log.text.find("loaded save from backup!") != log.text.npos, c.wins == 4);
        EXPECT_FALSE(HasFile(save + ".bad")) << "a start alone must move nothing";
        Game::ReachHotel();
        EXPECT_TRUE(game.Save(Player(c.wins + 1)));
        // The first save comes too early for a copy. After 121 more seconds the second one has to
        // make it, which the check of the backup below relies on.
        Clock::Advance(StateSaveSettings::BackupInterval + 1);
        EXPECT_TRUE(game.Save(Player(c.wins + 1)));
        Game::Frames();
        EXPECT_EQ(WinsOf(Game().Load()), c.wins + 1);
        EXPECT_EQ(ReadWhole(backup), Player(c.wins + 1).ToBinary());
        EXPECT_EQ(IsKeptAside(save, c.save), c.isSaveBad);
        EXPECT_EQ(IsKeptAside(backup, c.backup), c.isBackupBad);
    }
}

TEST_F(PlayerFiles, NeverTakeACutSaveForAWholeOne) {
    LogRecorder quiet;
    std::string whole = Player(5).ToBinary();
    // Goes through each possible length, because a cut that falls exactly between two parts can
    // still be parsed and is found only by IsWhole.
    for (std::size_t length = 0; length < whole.size(); ++length) {
        WriteWhole(save, std::string_view(whole).substr(0, length));
        WriteWhole(backup, Player(4).ToBinary());
        ASSERT_EQ(WinsOf(Game().Load()), 4) << "cut after " << length << " of " << whole.size() << " bytes";
        // Loading from the backup must leave the backup itself untouched.
        ASSERT_EQ(ReadWhole(backup), Player(4).ToBinary());
    }
    for (int i = 0; i < 100; ++i) {
        WriteWhole(save, Random(3 * i));
        ASSERT_EQ(WinsOf(Game().Load()), 4);
    }
}

TEST_F(PlayerFiles, TellWhenAStateIsNotSaved) {
    Game game;
    EXPECT_TRUE(game.Save(Player(1)));
    {
        LogRecorder quiet;
        DeleteFolder(Folders::Persistent());
        // With a file in place of the folder, no path below it can be created, so the write has to
        // fail.
        WriteWhole(Folders::Persistent(), "a file where the folder should be");
        EXPECT_FALSE(game.Save(Player(2)));
        EXPECT_GT(quiet.errors, 0);
        DeleteFile(Folders::Persistent());
    }
    // The same Game must be able to save again once the obstacle is gone.
    EXPECT_TRUE(game.Save(Player(2)));
    EXPECT_EQ(WinsOf(Game().Load()), 2);
}

TEST_F(PlayerFiles, AreBackedUpAtMostEveryTwoMinutes) {
    Game game;
    game.Save(Player(1));
    Game::ReachHotel();
    // The proof has just copied state 1. After 119 seconds state 2 is not copied; two seconds
    // later, at 121, state 3 is, and state 4 follows too soon after it.
    Clock::Advance(StateSaveSettings::BackupInterval - 1);
    game.Save(Player(2));
    Game::Frames();
    EXPECT_EQ(ReadWhole(backup), Player(1).ToBinary());
    Clock::Advance(2);
    game.Save(Player(3));
    Game::Frames();
    game.Save(Player(4));
    Game::Frames();
    EXPECT_EQ(ReadWhole(backup), Player(3).ToBinary());
}

/// What each start does and leaves. A crash is the process's last byte in the file that the start has made.
TEST_F(PlayerFiles, GoOnWithTheBackupAfterTwoStartsThatCrashed) {
    enum End { Closed, Crashed, Paid, Played, TookOver };
    struct Case {
        std::vector<End> starts;
        int wins;
        bool isKeptAside = false, hasBackup = true;
    };
    // Crashes add up across a start that was merely closed, as that proves nothing. Played deletes
    // the count and TookOver sets it to zero, so one later crash is not enough. After TookOver two
    // crashes lead back to the backup with 4 wins, since state 6 never reached a hotel. Without a
    // backup the save stays, however many starts have crashed.
    const Case cases[] = {
        {{Closed, Closed, Closed, Closed}, 5},
        {{Crashed}, 5},
        {{Crashed, Closed, Crashed}, 4, true},
        {{Crashed, Crashed}, 4, true},
        {{Crashed, Crashed, Crashed}, 4, true},   // the counting begins anew
        {{Paid, Crashed, Crashed}, 4, true},
        {{Crashed, Played, Crashed}, 5},
        {{Crashed, TookOver, Crashed}, 6},
        {{TookOver, Crashed, Crashed}, 4, true},
        {{Crashed, Crashed, Crashed}, 5, false, false},
    };
    const std::string crashes = AnrCachedLogsPlatform::CrashedStartsPath();
    for (const Case& c : cases) {
        SCOPED_TRACE(&c - cases);
        DeleteFolder(Folders::Persistent());
        WriteWhole(save, Player(5).ToBinary());
        if (c.hasBackup) WriteWhole(backup, Player(4).ToBinary());
        LogRecorder quiet;
        for (End end : c.starts) {
            Game game;
            game.Load();
            if (end == Paid) game.BackUp();   // which waits for the hotel
            if (end == Played) Game::ReachHotel();
            if (end == TookOver) game.TakeOver(Player(6));
            // Throws if the file is missing, so this also checks that the start has made it.
            if (end == Crashed) WriteWhole(crashes, ReadWhole(crashes).value() + "x");
        }
        // This is one more start, and the one that meets the crashes counted so far.
        EXPECT_EQ(WinsOf(Game().Load()), c.wins);
        EXPECT_EQ(HasFile(save + ".bad"), c.isKeptAside);
    }
}

TEST_F(PlayerFiles, HoldAnyTextThatAPlayerCanType) {
    PlayerState state = Player(1);
    // Three bytes of a four-byte UTF-8 character, as left behind when a text is cut by bytes. The
    // name must neither spoil the state nor log an error.
    state.profile.OrNew().userName = "cut \xf0\x9f\x8f";
    Game().Save(state);
    LogRecorder log;
    auto loaded = Game().Load();
    EXPECT_EQ(WinsOf(loaded), 1);
    EXPECT_TRUE(loaded && loaded->profile->userName.starts_with("cut "));
    EXPECT_EQ(log.errors, 0);
}

TEST_F(PlayerFiles, SaveTheStateAsItWasWhenAsked) {
    Services services;
    auto& files = services.Get<PlayerStateSaveLoader>();
    auto live = New<PlayerState>();
    *live = Player(1, 1000);
    // No frame runs between this call and the changes below, so the bytes must have been taken
    // during the call itself.
    Task<bool> saving = files.SaveAsync(*live);
    EXPECT_TRUE(files.IsSavingStateInProgress());
    live->progress->winCount = 7;
    live = nullptr;   // a reload replaces the state while its save is on the way
    while (!saving.IsDone()) Game::Frames(1);
    EXPECT_FALSE(files.IsSavingStateInProgress());
    EXPECT_EQ(WinsOf(Game().Load()), 1);
}

TEST(StateSaveBlockHolder, IsLockedWhileABlockerLives) {
    StateSaveBlockHolder holder;
    auto tutorial = Make<Object>(), debug = Make<Object>();
    holder.AddBlocker(tutorial.get());
    holder.AddBlocker(tutorial.get());
    holder.AddBlocker(debug.get());
    // One removal undoes both additions of the same blocker.
    holder.RemoveBlocker(tutorial.get());
    EXPECT_TRUE(holder.IsLocked());
    // This blocker is never removed, only destroyed, and that must open the lock as well.
    debug.reset();
    EXPECT_FALSE(holder.IsLocked());
}

namespace {

// Lies in memory that the processes share, so the values outlive a killed game. They are atomic
// because the parent reads them while the child writes.
struct Saves {
    std::atomic<int> begun, finished, starts, wrong;
};

[[noreturn]] void PlayUntilKilled(Saves& saves) {
    prctl(PR_SET_PDEATHSIG, SIGKILL);   // also when the test itself is killed
    Log::ShowOnTerminal(false);
    Game game;
    int wins = WinsOf(game.Load());
    // With save 8 begun and 7 finished, both 7 and 8 are right, since the kill may have come just
    // before the success was noted. A 6 would be a lost save, and -1 a mixture of two.
    if (wins != saves.finished && wins != saves.begun) {
        // 0 would read as no error, so a state that was lost entirely is told as -2.
        saves.wrong = wins ? wins : -2;
        _exit(1);
    }
    // What was loaded is on the disk for certain, so later starts must not fall behind it, even if
    // its save was never noted as finished.
    saves.finished = wins;
    ++saves.starts;
    for (;;) {
        // Noted before the save starts, or a kill in between could leave a newer state on the disk
        // than the counters allow.
        saves.begun = ++wins;
        if (game.Save(Player(wins, 2000))) saves.finished = wins;
    }
}

/// Each round is a restart of the game in a process of its own, which is killed at any moment.
int KillThreeHundredTimes() {
    TemporaryFolder folder;   // in this process nothing else keeps the test away from the player's own files
    Folders::SetPersistent(folder / "player");
    // Shared and anonymous memory, made before the first fork, so that each child works on the
    // same counters.
    auto& saves = *new (mmap(nullptr, sizeof(Saves), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)) Saves{};
    std::mt19937 random(std::random_device{}());
    for (int i = 0; i < 300; ++i) {
        const int starts = saves.starts, finished = saves.finished;
        // Some live until they have saved, however busy the machine is.
        auto isTooYoung = [&] { return starts == saves.starts || (i % 10 == 9 && finished == saves.finished); };
        pid_t game = fork();
        if (game == 0) PlayUntilKilled(saves);
        bool hasEnded = false;
        // Odd rounds wait until the game has loaded, and those ending in 9 until the finished
        // count has moved, too. Even rounds skip this and may strike during the load.
        for (; i % 2 && isTooYoung() && !hasEnded; usleep(200))   // else while it loads
            hasEnded = waitpid(game, nullptr, WNOHANG);
        // Up to 15 milliseconds more, so that the kill falls on different moments of the work.
        usleep(random() % 15'000);
        // A game ends by itself only when something went wrong. The number of printed characters
        // is returned, which isn't 0 and so fails the test.
        if (hasEnded || waitpid(game, nullptr, WNOHANG)) return std::fprintf(stderr, "ended by itself, wrong: %d\n", saves.wrong.load());
        kill(game, SIGKILL);
        waitpid(game, nullptr, 0);
    }
    // Returns 1 if nothing was ever saved, as 300 rounds without a save would prove nothing.
    return saves.finished == 0;
}

}

TEST(PlayerFilesDeathTest, LoseAtMostOneSaveWhenTheGameIsKilled) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");   // a fresh process, which may fork
    EXPECT_EXIT(std::exit(KillThreeHundredTimes()), testing::ExitedWithCode(0), "");
}

}
