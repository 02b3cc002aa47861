/*
 * Checks reading, replacing, listing and path rules on real files, each test that writes having a
 * temporary folder of its own. Failure is provoked by a writer that is dropped unfinished and by
 * targets below something that is no folder; a second thread provokes writes at the same time.
 */
#include "engine/file/File.h"
#include "engine/file/TemporaryFolder.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <thread>

namespace velmora {

TEST(File, IsReadAsItWasWritten) {
    TemporaryFolder folder;
    // The length is given because the zero byte would otherwise end the text after "a".
    std::string path = folder / "inner/deep/save.dat", bytes("a\0b\n\xff", 5);
    EXPECT_FALSE(ReadWhole(path));
    // The empty text must come back as an empty string, which differs from the nothing of a
    // missing file.
    for (const std::string& content : {bytes, std::string(), std::string(300000, 'x')}) {
        ASSERT_TRUE(WriteWhole(path, content));
        EXPECT_EQ(ReadWhole(path), content);
        EXPECT_EQ(FileSize(path), content.size());
    }
    EXPECT_TRUE(DeleteFile(path));
    EXPECT_FALSE(HasFile(path));
    EXPECT_FALSE(ReadWhole(folder / "inner"));
}

TEST(File, KeepsItsOldBytesWhenTheNewOnesDoNotArrive) {
    TemporaryFolder folder;
    std::string path = folder / "save.dat";
    WriteWhole(path, "old");
    {
        // Leaves its block without Finish, so the destructor has to discard the half text.
        FileWriter interrupted(path);
        interrupted.Write("half of the n");
    }
    EXPECT_EQ(ReadWhole(path), "old");
    EXPECT_FALSE(WriteWhole(folder / "save.dat/below", "a file is no folder"));
    EXPECT_FALSE(WriteWhole("/dev/full/save.dat", "nor is a device"));
    // Only save.dat may remain; the count includes hidden files, which FilesIn would pass over.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder / ""), {}), 1) << "an unfinished file was left behind";
}

TEST(File, HoldsOneOfTwoTextsWrittenAtOnce) {
    TemporaryFolder folder;
    std::string path = folder / "save.dat", a(50000, 'a'), b(70000, 'b');
    auto write = [&](const std::string& text) {
        for (int i = 0; i < 20; ++i) WriteWhole(path, text);
    };
    std::thread other(write, a);
    for (int i = 0; i < 20; ++i) {
        write(b);
        auto found = ReadWhole(path);
        // The texts differ in letter and length, so mixed or cut bytes would match neither. The
        // file surely exists, as this thread has just written it.
        EXPECT_TRUE(found == a || found == b);
    }
    other.join();
}

TEST(File, IsListedBelowItsFolder) {
    TemporaryFolder folder;
    for (const char* name : {"b.json", "a/z.json", "a/b/c.json", ".hidden", ".git/config"}) WriteWhole(folder / name, "{}");
    // Sorted by the whole path, so "a/b/c.json" comes before "a/z.json".
    EXPECT_EQ(FilesIn(folder / ""), (std::vector<std::string>{"a/b/c.json", "a/z.json", "b.json"}));
    EXPECT_TRUE(FilesIn(folder / "missing").empty());
}

TEST(File, OfADataPathStaysInsideItsFolder) {
    for (const char* inside : {"a.json", "a/b.json", "a/..b/c", "a/./b"}) EXPECT_TRUE(StaysInside(inside)) << inside;
    for (const char* outside : {"", "/etc/passwd", "..", "../a", "a/../../b", "a/..", "a\\..\\b"})
        EXPECT_FALSE(StaysInside(outside)) << outside;
}

}
