#include "core/debug/DebugPage.h"
#include "core/debug/TesterSetting.h"
#include "debug/DebugScreenVisibilityController.h"
#include "tests/PlayedLevel.h"

namespace velmora {

namespace {

struct Developer {
    Developer() { setenv("VELMORA_DEVELOPER", "1", 1); }
    ~Developer() { unsetenv("VELMORA_DEVELOPER"); }
};

struct DebugScreenTest : Developer, StartedGame {
    void Tap(std::string_view button) {
        EXPECT_TRUE(TapByName(scenes.Stage(), button)) << button;
        Frames(0.05);
    }
    /// Goes through the whole list of pages.
    void OpenEveryPage() {
        Tap("debugButton");
        for (const auto& [name, type] : DebugPageEntry::Sorted()) {
            Tap(name);
            auto page = dynamic_cast<DebugPage*>(&*scenes.Kept().FindNode("pages")->Children().back()->Components().at(0));
            ASSERT_TRUE(page);
            EXPECT_EQ(page->Type().name, type->name);
            EXPECT_FALSE(page->Refresh().empty()) << name;
            Tap("backButton");
        }
        Tap("debugButton");
        EXPECT_EQ(log.errors, 0);
    }
};

/// What a page shows to be changed, and what it asks for.
struct Deal {
    int coins = 3;
    std::string guest = "Ada";
    void Check() const {
        if (coins > 100) throw std::runtime_error("at most 100 coins");
    }
    void Describe(Fields& f) { f(FIELDS(coins, guest)); }
};

struct DealPage : DebugPage {
    Deal edited, asked;
    void List(DebugRows& rows) override {
        rows.Record(edited);
        rows.Ask("Deal", [this](const Deal& deal) { asked = deal; }, Deal{.coins = 1});
        rows.Button("Wait", [this] { return Wait(); });
    }
    Task<bool> Wait() {
        co_await NextFrame();
        co_return false;
    }
    std::string Texts() {
        std::string all;
        for (const DebugRow& row : Refresh()) all += row.text + (row.value ? "=" + *row.value : "") + " ";
        return all;
    }
};

}

TEST_F(DebugScreenTest, HasNoEmptyPageInTheLobby) { OpenEveryPage(); }

TEST_F(DebugScreenTest, HasNoEmptyPageInALevel) {
    hotel->StartLevel();
    Frames(5);
    OpenEveryPage();
}

TEST_F(DebugScreenTest, ChangesWhatARecordDescribesAndAsksForOne) {
    DealPage& page = scenes.Kept().AddChild().Add<DealPage>();
    EXPECT_EQ(page.Texts(), "coins=3 guest=Ada Deal: coins=1 Deal: guest=Ada   ");
    for (auto [coins, kept, why] : {std::tuple("7", 7, ""), {"101", 7, "at most 100 coins"}, {"x", 7, "coins takes a whole number, not \"x\""}}) {
        page.Write("coins", coins);
        page.Refresh();
        EXPECT_EQ(page.edited.coins, kept);
        EXPECT_EQ(page.Message(), why);
    }
    page.Write("Deal: coins", "101");
    page.Press(4, "Deal");
    EXPECT_EQ(page.Message(), "at most 100 coins");
    page.Write("Deal: coins", "9");
    page.Press(4, "Deal");
    EXPECT_EQ(page.asked.coins, 9);
    page.Press(5, "Wait");
    EXPECT_TRUE(page.IsBusy());
    Frames(0.05);
    EXPECT_EQ(page.Message(), "Wait: failed");
}

TEST_F(DebugScreenTest, FindsAPageByAWordOfItsName) {
    Tap("debugButton");
    TapByName(scenes.Stage(), "search");
    game.Get<Pointer>().Type("time");
    Frames(0.05);
    EXPECT_FALSE(TapByName(scenes.Stage(), "Settings of testers"));
    Tap("Time");
}

/// Nobody who plays meets what a tester chose on the same device.
TEST(TesterSettings, CountForTestersOnly) {
    GameServices game;
    TesterSetting<bool> forced("forced", false);
    {
        Developer developer;
        forced.Set(true);
        EXPECT_TRUE(forced.Get());
    }
    EXPECT_FALSE(forced.Get());
}

}
