/*
 * Tests how guests are dressed, dealt and queued, with small asset files written to a temporary
 * folder, and then checks the names in the guests folder itself. The fixture registers the
 * services, writes four guests and two decks, and records the log, so a test can compare both the
 * guests it gets and the errors. Guests have names of one letter, so a queue can be read as a
 * string. As decks are shuffled, the tests check numbers and sets, and an order only where the
 * speeds force it.
 */
#include "level/people/GuestDeck.h"
#include "core/utils/ObjectPool.h"
#include "engine/LogRecorder.h"
#include "engine/asset/DataFile.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryAssets.h"
#include "level/orders/TestOrders.h"
#include "level/people/CharacterDataProvider.h"
#include "level/people/GuestDeckController.h"
#include "ui/people/Person.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <set>

using namespace velmora;

namespace {

// A base of the fixture and not a member, so that the services are registered before the fixture's
// own members are made; one of those fetches the controller from the container.
struct Hotel {
    Hotel() {
        game.game.container.Single<GuestsAssetsList>();
        game.game.container.Single<CharacterDataProvider>().As<ICharacterDataProvider>();
        game.game.container.Single<GuestDeckController>();
    }
    TestOrders game;
};

struct GuestDeckTest : testing::Test, Hotel {
    GuestDeckTest() {
        for (const char* name : {"A", "B", "X", "Y"}) Write(name, R"({"type": "GuestAsset"})");
        Write("Deck", R"({"type": "LuggageGuestDeck", "options": ["A", "B"], "luggageOptions": ["X", "Y"]})");
        Write("Plain", R"({"type": "GuestDeck", "options": ["A", "B"]})");
        // B is fast and A is slow; X and Y have no setting here.
        game.location.BalanceDictionary["Default"].CharacterSettings.guestSpeedSettings = {{"B", 150, GuestSpeedGroup::Fast},
                                                                                           {"A", 50, GuestSpeedGroup::Slow}};
    }
    // A file must be written before its asset is first asked for, because the list keeps what it
    // found then.
    void Write(const std::string& name, const std::string& text) { WriteWhole(assets / ("guests/" + name + ".json"), text); }
    GuestAssetBase& Asset(const std::string& name) { return *game.game.container.Get<GuestsAssetsList>().Get(name); }
    // Draws so many guests and joins their names; a "-" stands for each draw that gave nobody.
    std::string Directed(int count, bool hasLuggage) {
        std::string names;
        for (; count > 0; --count) {
            Ref<GuestAsset> guest = controller.TryGetNextDirectedGuest(hasLuggage);
            names += guest ? guest->Name : "-";
        }
        return names;
    }

    TemporaryAssets assets;
    GuestDeckController& controller = game.game.container.Get<GuestDeckController>();
    LogRecorder log;
};

int Count(const std::string& names, char name) { return int(std::ranges::count(names, name)); }

}

TEST_F(GuestDeckTest, AGuestWearsEachOfHisLooksOnceAndActsAsHisKindDoes) {
    for (const char* look : {"a", "b_extra", "c"}) WriteWhole(assets / (std::string("people/") + look + ".json"), "{}");
    Write("Rich", R"({"type": "GuestAsset", "skins": ["a", "b_extra", "c"], "skinLuggage": {"c": "trolley"}, "tree": "Painter"})");
    WriteWhole(assets / "trees/Painter.json", R"({"root": "Idle"})");
    Node& sample = game.scenes.Kept().AddChild("guest");
    sample.SetActive(false);
    // SpawnGuest looks for a tree of this name when the asset has a tree of its own.
    sample.Add<BehaviorTree>().name = "Logic";
    sample.Add<Guest>();
    sample.AddChild().Add<Person>();
    ObjectPool& pool = game.scenes.Kept().AddChild("pool").Add<ObjectPool>();
    pool.sample = &sample;
    // The default ignored tag shuts out "b_extra", so two looks remain and two guests make a
    // round. Three rounds show that the deck begins again.
    for (int round = 0; round < 3; ++round) {
        std::set<std::string> worn;
        for (int i = 0; i < 2; ++i) {
            Ref<Node> guest = Asset("Rich").SpawnGuest({10, 20}, pool);
            const std::string& look = guest->Find<Person>()->Look().Name();
            worn.insert(look);
            // Only "c" has an entry in skinLuggage; with "a" the luggage stays as it was.
            EXPECT_EQ(guest->Get<Guest>()->luggage.key, look == "c" ? "trolley" : "");
            EXPECT_EQ(guest->position, (Vec2{10, 20}));
            EXPECT_EQ(BehaviorTree::Find(*guest, "Logic")->ExternalBehavior().Name(), "Painter");
        }
        EXPECT_EQ(worn, (std::set<std::string>{"a", "c"}));
    }
}

TEST_F(GuestDeckTest, ALevelGetsAsManyGuestsWithLuggageAsItWants) {
    controller.BuildGuestDecks(Asset("Deck"), {.initial = 2, .directed = 9, .luggage = 5});
    EXPECT_TRUE(controller.TryGetNextInitialGuest() && controller.TryGetNextInitialGuest());
    const std::string packed = Directed(5, true);
    EXPECT_EQ(Count(packed, 'X') + Count(packed, 'Y'), 5) << packed;
    // A pile of 5 from a set of 2 is made as 2 + 2 + 1, so each of them comes at least twice.
    EXPECT_GE(std::min(Count(packed, 'X'), Count(packed, 'Y')), 2) << packed;
    EXPECT_EQ(Count(Directed(4, false), '-'), 0);
    // Checked before the queues run out, since the draws below log errors on purpose.
    EXPECT_EQ(log.text, "");
    EXPECT_FALSE(controller.TryGetNextInitialGuest());
    EXPECT_EQ(Directed(1, true) + Directed(1, false), "--");
    EXPECT_NE(log.text.find("LuggageGuestDeck is empty"), std::string::npos);
}

TEST_F(GuestDeckTest, FastGuestsComeAsOftenAsTheLevelWantsThem) {
    controller.BuildGuestDecks(Asset("Plain"), {.directed = 4, .fast = 2});
    const std::string names = Directed(4, false);
    // A is refused as long as a fast guest is lacking, so both places wanted for B are filled
    // first. After that either may come.
    EXPECT_EQ(names.substr(0, 2), "BB");
    EXPECT_EQ(Count(names, '-'), 0);
}

TEST_F(GuestDeckTest, ADeckWithoutLuggageGuestsSaysSoAndStillDealsTheOthers) {
    Write("Empty", R"({"type": "LuggageGuestDeck", "options": ["A"]})");
    // Leaves 1 guest without luggage. The only candidate is slow while 2 fast ones are wanted, so
    // he is refused twice, which is the limit for one candidate, and taken the third time.
    controller.BuildGuestDecks(Asset("Empty"), {.directed = 3, .luggage = 2, .fast = 2});
    EXPECT_NE(log.text.find("Luggage guest deck builder isn't found"), std::string::npos);
    EXPECT_EQ(Directed(1, false), "A");
    // A single guest is no deck, so there is nothing to deal from and the error is logged.
    controller.BuildGuestDecks(Asset("A"), {.directed = 1});
    EXPECT_NE(log.text.find("Default guest deck builder isn't found"), std::string::npos);
    Write("Nobody", R"({"type": "GuestDeck"})");
    // A deck without options gives nobody and does not throw.
    EXPECT_FALSE(Asset("Nobody").Determine());
}

TEST(Guests, AllWearLooksThatExist) {
    for (const auto& file : std::filesystem::directory_iterator(Folders::AssetFile("guests"))) {
        // Holds the name lists of single guests and of decks alike; a list that a file does not
        // have stays empty and is passed over.
        struct Named {
            void Describe(Fields& f) { f(FIELDS(skins, options, luggageOptions)); }
            std::vector<std::string> skins, options, luggageOptions;
        } guest;
        FromJson(ReadDataFile(file.path()), guest);
        // The file and the look are added to the message, since one loop goes through all the
        // files.
        for (const std::string& skin : guest.skins) EXPECT_FALSE(FindDataFile("people", skin).empty()) << file.path() << skin;
        for (const auto* names : {&guest.options, &guest.luggageOptions})
            for (const std::string& name : *names) EXPECT_FALSE(FindDataFile("guests", name).empty()) << file.path() << name;
    }
}
