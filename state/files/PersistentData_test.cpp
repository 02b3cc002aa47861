/*
 * Tests persistent records through a small sample record and a few real ones. The fixture fills a
 * container with the installers, and each test then writes or damages the file on disk, makes a
 * new provider as a restart would, and compares what it reads. Files are written in the
 * background, so a test waits for that work before it looks at the disk. The fixture deletes the
 * whole persistent folder at the end, so that no test finds files of another.
 */
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "core/files/PersistentDataSerializer.h"
#include "engine/LogRecorder.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/object/Container.h"
#include "engine/object/Owned.h"
#include "engine/task/Background.h"
#include "events/cruise/WorldCruisePersistentData.h"
#include "events/season/BattlePassPersistentData.h"
#include "level/comments/CharacterCommentsData.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

// The score starts at 7, not 0, so that a test can tell defaults from a value that was merely
// zeroed.
struct Notes : PersistentDataBase {
    static constexpr std::string_view File = "Wardrobe";
    static constexpr int LocalVersion = 2;
    int score = 7;
    std::string text;
    void Describe(Fields& f) { f(FIELDS(score, text)); }
};
using NotesProvider = PersistentDataProvider<Notes>;

// Leaves a trace such as "1>2 " in the text, which shows afterwards which migrators ran and in
// what order.
struct Step : IConcreteVersionMigrator<Notes> {
    Step(int from, int to) : from(from), to(to) {}
    int FromVersion() const override { return from; }
    int ToVersion() const override { return to; }
    void Migrate(Notes& data) override { data.text += Format("{0}>{1} ", from, to); }
    int from, to;
};

class PersistentData : public testing::Test {
protected:
    PersistentData() { Installer::InstallAll(container); }
    ~PersistentData() override {
        // Waits first, since a write that is still under way could bring the folder back after it
        // was deleted.
        Background::WaitForAll();
        DeleteFolder(Folders::Persistent());
    }

    std::string Path() { return PersistentDataFile::PathOf(Notes::File); }
    // Gives the decoded text, so that expectations can be written as JSON whatever form the file
    // has.
    std::string OnDisk() {
        Background::WaitForAll();
        auto bytes = ReadWhole(Path());
        return bytes ? container.Get<PersistentDataSerializer>().Deserialize(*bytes) : "no file";
    }
    // The order matters: finished background work may post to the main thread, and what is posted
    // there may let a task go on in the update.
    void Frame() {
        Background::WaitForAll();
        MainThread::RunPosted();
        Tasks::Update();
    }

    Container container;
};

}

TEST_F(PersistentData, IsWrittenWithItsVersionWhenFirstRead) {
    EXPECT_EQ(Make<NotesProvider>()->Data().score, 7);
    // LocalVersion 2 is written as 3, so the stored number is one higher than the record's own.
    EXPECT_EQ(OnDisk(), R"({"PersistVersion":3,"score":7,"text":""})");

    // A file of an older version with an unknown field and without the text: the score is kept,
    // "gone" is dropped and "text" gets its default.
    WriteWhole(Path(), R"({"PersistVersion":2,"score":5,"gone":1})");
    EXPECT_EQ(Make<NotesProvider>()->Data().score, 5);
    EXPECT_EQ(OnDisk(), R"({"PersistVersion":3,"score":5,"text":""})");
}

TEST_F(PersistentData, GoesThroughTheMigratorsInOrder) {
    struct Case {
        int stored;
        const char* steps;
    };
    // Registered out of order on purpose: a file of version 1 must still go through 1>2 and then
    // 2>3, while one of version 0 takes the single step 0>3.
    Step late(2, 3), early(1, 2), leap(0, 3);
    for (Step* step : {&late, &early, &leap}) container.Single(*step).As<IConcreteVersionMigrator<Notes>>();
    for (Case c : {Case{1, "1>2 2>3 "}, {2, "2>3 "}, {3, ""}, {0, "0>3 "}}) {
        WriteWhole(Path(), Format(R"({"PersistVersion":{0}})", c.stored));
        EXPECT_EQ(Make<NotesProvider>()->Data().text, c.steps);
        Background::WaitForAll();
    }
}

TEST_F(PersistentData, SurvivesAnyText) {
    for (std::string text : {"", "\"{}\\ \n", "Żółć 🏨 旅館"}) {
        auto notes = Make<NotesProvider>();
        notes->Set(&Notes::text, text);
        Background::WaitForAll();
        std::string first = *ReadWhole(Path());
        EXPECT_EQ(Make<NotesProvider>()->Data().text, text);
        // Saves the same text again, so a difference in the bytes can't come from the content.
        notes->SaveData();
        Background::WaitForAll();
        EXPECT_NE(ReadWhole(Path()), first) << "the key must change with each write";
    }
    // The last byte begins a two-byte UTF-8 character that never ends. Only the part before it has
    // to come back.
    Make<NotesProvider>()->Set(&Notes::text, "cut \xc5");
    Background::WaitForAll();
    EXPECT_TRUE(Make<NotesProvider>()->Data().text.starts_with("cut "));
}

TEST_F(PersistentData, KeepsABadFileAsideAndSaysSoOnce) {
    EncryptedSerializationProvider scrambled;
    // The score of 99 is a marker: if a cut file were taken in part, 99 would show up where the
    // default of 7 is expected.
    std::string good = scrambled.Serialize(R"({"PersistVersion":3,"score":99,"text":"much"})");
    for (std::string bad :
         {std::string("plain words"), std::string(" {}"), std::string("{\"score\":99,\"text\":"), std::string("{\"score\":\"many\"}"),
          std::string("\xff"), good.substr(0, 5), good.substr(0, good.size() / 2), good.substr(0, good.size() - 1)}) {
        DeleteFolder(Folders::Persistent());
        WriteWhole(Path(), bad);
        LogRecorder log;
        auto notes = Make<NotesProvider>();
        EXPECT_EQ(notes->Data().score, 7);
        Frame();
        EXPECT_EQ(ReadWhole(Path()), bad) << "defaults took the place of a file that could not be read";
        notes->Set(&Notes::score, 8);
        // The second change must not move the new file over the ".bad" one, which still has to
        // hold the bad bytes. That leaves two files, and one error in the log for the whole
        // course.
        notes->Set(&Notes::score, 9);
        Frame();
        EXPECT_EQ(Make<NotesProvider>()->Data().score, 9);
        EXPECT_EQ(ReadWhole(Path() + ".bad"), bad);
        EXPECT_EQ(FilesIn(Folders::Persistent()).size(), 2u);
        EXPECT_EQ(log.errors, 1) << log.text;
    }
}

TEST_F(PersistentData, TakesAFolderInItsPlaceForABadFile) {
    LogRecorder quiet;
    // Writing a file below the path turns the path itself into a folder.
    WriteWhole(Path() + "/inside", "kept");
    auto notes = Make<NotesProvider>();
    notes->Set(&Notes::score, 8);
    Frame();
    EXPECT_EQ(Make<NotesProvider>()->Data().score, 8);
    EXPECT_EQ(ReadWhole(Path() + ".bad/inside"), "kept");
}

TEST_F(PersistentData, StartsOverWithTheProgress) {
    auto notes = Make<NotesProvider>();
    notes->Set(&Notes::score, 8);
    // The reset reaches a provider that is already in use and also replaces its file, as the next
    // two checks show.
    EventManager::Fire(ResetProgress());
    EXPECT_EQ(notes->Data().score, 7);
    EXPECT_EQ(OnDisk(), R"({"PersistVersion":3,"score":7,"text":""})");

    // A foreign file in the same folder must outlive the deletion of the saves.
    WriteWhole(Folders::Persistent() + "/PersistentData/notes.txt", "not ours");
    PersistentDataFile::DeleteAllSaves();
    EXPECT_EQ(FilesIn(Folders::Persistent()), std::vector<std::string>{"PersistentData/notes.txt"});
}

TEST_F(PersistentData, OfTheWorldCruiseCountsForOneEvent) {
    auto cruise = Make<WorldCruisePersistentDataProvider>();
    cruise->SetShownChangeStateTicketAnim("june", 1);
    cruise->SetShownChangeStateTicketAnim("june", 2);
    cruise->SetLastShownLobbyWidgetScoreAnim("june", 2, 50);
    Frame();
    cruise = Make<WorldCruisePersistentDataProvider>();
    EXPECT_TRUE(cruise->GetIsShownChangeStateTicketAnim("june", 1));
    EXPECT_EQ(cruise->GetLastShownLobbyWidgetScoreAnim("june", 2), 50);
    // Storing something for another event drops what was kept for the first, so "july" starts with
    // 0 for state 2, where "june" had 50.
    cruise->SetShownChangeStateTicketAnim("july", 3);
    EXPECT_FALSE(cruise->GetIsShownChangeStateTicketAnim("june", 1));
    EXPECT_EQ(cruise->GetLastShownLobbyWidgetScoreAnim("july", 2), 0);
}

TEST_F(PersistentData, OfOtherFeaturesComesBack) {
    struct Mood {
        int anger = 1, joy = 2;
        void Describe(Fields& f) { f(FIELDS(anger, joy)); }
    } mood;
    auto comments = Make<CharacterCommentsDataProvider>();
    // Nothing is stored for "chef" yet, so the call returns false.
    EXPECT_FALSE(comments->Data().GetState("chef", mood));
    comments->Data().SetState("chef", Mood{5, 6});
    comments->SaveData();
    EXPECT_TRUE(Make<CharacterCommentsDataProvider>()->Data().GetState("chef", mood));
    EXPECT_EQ(mood.joy, 6);

    struct Listener : Object {
        explicit Listener(BattlePassPersistentDataProvider& pass) { Listen<&Listener::OnShowed>(pass.OnStartWindowShowedChanged); }
        void OnShowed(bool) { ++count; }
        int count = 0;
    };
    auto pass = Make<BattlePassPersistentDataProvider>();
    auto listener = Make<Listener>(*pass);
    pass->SetIsStartWindowShowed(true);
    // Setting the same value again must not fire the event, so the count stays at 1.
    pass->SetIsStartWindowShowed(true);
    EXPECT_EQ(listener->count, 1);
    EXPECT_EQ(pass->TimeLastVictory(), DateTime::Min);
}

}
