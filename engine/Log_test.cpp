/*
 * Checks the log through a LogRecorder, which hears the lines and keeps them off the terminal. The
 * tests cover failures caught by Guarded, lines from other threads, a listener that throws, and
 * the file.
 */
#include "engine/LogRecorder.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/task/Background.h"
#include <fstream>
#include <gtest/gtest.h>
#include <iterator>
#include <thread>

using namespace velmora;

TEST(Log, TellsOfEachLineAndGoesOnAfterAFailure) {
    LogRecorder log;
    Log::Info("{0} rooms", 3);
    Log::Warning("full");
    EXPECT_EQ(Log::Guarded([]() -> int { throw std::runtime_error("no key"); }, 7), 7);
    EXPECT_EQ(log.text, "3 rooms\nfull\nno key\n");
    EXPECT_EQ(log.errors, 1);
    EXPECT_EQ(log.warnings, 1);

    Log::SetEnabled(false);
    Log::Error("unheard");
    Log::SetEnabled(true);
    EXPECT_EQ(log.errors, 1);
}

TEST(Log, HearsWorkersOnTheMainThread) {
    LogRecorder log;
    // The join makes sure that the line is logged before the checks. Even so the recorder hears it
    // only when RunPosted runs on this thread.
    std::thread([] { Log::Error("disk"); }).join();
    EXPECT_EQ(log.errors, 0);
    MainThread::RunPosted();
    EXPECT_EQ(log.errors, 1);
}

TEST(Log, SurvivesAListenerThatFails) {
    struct Reporter : Object {
        Reporter() { Listen<&Reporter::OnLine>(); }
        void OnLine(const Log_Line&) { throw std::runtime_error("the reporter is down"); }
    } reporter;
    LogRecorder log;
    Log::Error("first");
    // The exact text also shows that the reporter's own exception does not reach the recorder as a
    // line.
    EXPECT_EQ(log.text, "first\n");
}

TEST(Log, GoesToAFileToo) {
    LogRecorder quiet;
    TemporaryFolder folder;
    const std::string path = folder / "game.log";
    Log::AlsoToFile(path);
    Log::Error("the lift is stuck");
    Log::AlsoToFile("");
    Log::Error("the lift works");
    std::ifstream file(path);
    std::string text(std::istreambuf_iterator<char>(file), {});
    // The time differs in each run, so only its length is compared: 19 signs must stand before "
    // Er:".
    EXPECT_EQ(text.find(" Er: the lift is stuck\n"), std::string_view("2024-05-01 18-03-59").size()) << text;
    EXPECT_TRUE(text.ends_with("stuck\n")) << text;
}
