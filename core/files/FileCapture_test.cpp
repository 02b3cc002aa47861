/*
 * Checks the turns of captures with real files and threads: order on one file, independence
 * between files, and the clearing of unfinished writes. Captures are made on the main thread and
 * moved into the threads, so the order of places is known however the threads are scheduled.
 */
#include "core/files/FileCapture.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/task/Background.h"
#include <gtest/gtest.h>
#include <thread>

namespace velmora {

TEST(FileCapture, IsGivenInTheOrderOfAsking) {
    TemporaryFolder folder;
    // Two spellings of one file; they must end up in the same line.
    std::string path = folder / "a.dat", sameFile = folder / "inner/../a.dat";
    std::vector<std::thread> threads;
    {
        FileCapture first(path);
        for (int i = 0; i < 20; ++i)
            threads.emplace_back([file = FileCapture(i % 2 ? path : sameFile), i]() mutable {
                // Thread 0 sees what the main thread wrote, and thread 7 sees "6", since each has
                // to wait for the one before it.
                EXPECT_EQ(file.Read(), i ? std::to_string(i - 1) : "first");
                file.Write(std::to_string(i));
            });
        first.Write("first");
    }
    // This capture is made after the other twenty, so its read waits for them even before the
    // threads are joined.
    EXPECT_EQ(FileCapture(path).Read(), "19");
    for (std::thread& thread : threads) thread.join();
}

TEST(FileCapture, HoldsUpNobodyWhoWantsAnotherFile) {
    TemporaryFolder folder;
    std::thread waiting;
    {
        FileCapture save(folder / "save.dat");
        save.Write("state");
        // The deletion cannot begin until save is gone at the end of the block, so the copy below
        // still finds "state".
        waiting = std::thread([file = FileCapture(folder / "save.dat")]() mutable { EXPECT_TRUE(file.Delete()); });
        FileCapture backup(folder / "save.dat.bac");
        EXPECT_TRUE(backup.Write(*save.Read()));
    }
    waiting.join();
    EXPECT_EQ(FilesIn(folder / ""), std::vector<std::string>{"save.dat.bac"});
}

TEST(FileCapture, ClearsWhatAKilledGameLeftHalfWritten) {
    TemporaryFolder folder;
    // The second name also begins with ".save.dat", so it shows that clearing one file spares the
    // leftovers of a longer name.
    for (const char* name : {".save.dat.Ab3xYz", ".save.dat.bac.Ab3xYz", ".other.dat.Ab3xYz"}) WriteWhole(folder / name, "half");
    EXPECT_EQ(FileCapture(folder / "save.dat").Read(), "");
    EXPECT_FALSE(HasFile(folder / ".save.dat.Ab3xYz"));
    EXPECT_TRUE(HasFile(folder / ".save.dat.bac.Ab3xYz"));
    EXPECT_TRUE(HasFile(folder / ".other.dat.Ab3xYz"));
}

}
