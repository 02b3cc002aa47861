/*
 * Tests pets through whole starts of the game, with the remote setting given as a string to each
 * start. The starts in one test share a temporary folder, so each finds what the one before has
 * saved. The first test covers the free pet, purchase and choice, the second an interrupted store
 * purchase under changing settings, and the third the refund.
 */
#include "people/pets/Pets.h"
#include "core/events/LevelEvents.h"
#include "engine/file/TemporaryFolder.h"
#include "meta/rewards/OwedRewards.h"
#include "meta/rewards/PurchaseSuccessPresentWindow.h"
#include "people/wardrobe/WardrobeWindow.h"
#include "shop/TestShop.h"
#include "state/configs/RemoteSettingsProvider.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/SavedStart.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

const WindowSample<PurchaseSuccessPresentWindow> withPet("pet",
                                                         RewardDisplayingModel{.CashData = CashData{{"PetCat", 1}}, .NeedSkipChest = true});

constexpr const char* silent = "";
constexpr const char* on = R"({"enabled": true})";
constexpr const char* paused = R"({"enabled": true, "paused": true})";
constexpr const char* off = R"({"enabled": false})";

/// The store sells a cat.
struct CatPack : OfferKind {
    std::string_view KindName() const override { return "SmallBankOffer"; }
    void List(std::vector<Offer>& list) override {
        list.push_back({.OfferId = "cat",
                        .OfferType = OfferType::SmallBankOffer,
                        .Price = Priced("cat_5", 5),
                        .DefaultReward = {{ItemIds::Crystals, 10}, {"PetCat", 1}}});
    }
};

/// A start of the game with what earlier ones have left, while the settings say this about pets.
struct PetStart : SavedStart {
    explicit PetStart(std::string remote) : settings(std::move(remote)) {
        // The settings and the offer are registered before the state is loaded, because Pets asks
        // its remote switch in PostLoad. The half second lets that request finish.
        outside.Single(settings).As<IRemoteSettingsProvider>();
        Single<CatPack>().As<OfferKind>();
        LoadGameState(*this);
        Run(0.5);
    }
    void ReachThirdHotel() {
        ProgressStrategy& core = *Get<ProgressControllerFacade>()["Core"];
        core.DebugSetLevel({0, 2, 3});
        // The level alone unlocks nothing; Pets checks its lock when this event comes.
        EventManager::Fire(Game_MainMenuControllerEnabled());
    }
    std::string Offered() {
        std::string ids;
        // An exclamation mark stands after a pet that he has: "PetCorgi! PetCat " means that only
        // the first is his.
        for (const PetData* pet : pets->OnOffer()) ids += pet->id + (pets->Has(pet->id) ? "! " : " ");
        return ids;
    }
    int Crystals() { return Get<WalletController>().Commons.CurrentCrystals(); }

    AnalyticsRecorder told{*this};
    struct Settings : RemoteSettingsProvider {
        explicit Settings(std::string said) : said(std::move(said)) {}
        Task<std::string> GetStringAsync(std::string key) override { co_return key == "PetsRemoteData" ? said : ""; }
        const std::string said;
    } settings;
    Container outside;
    Lazy<Pets> pets{this};
};

struct PetsTest : testing::Test {
    // The folder is a member and so exists before this body runs; each test gets a new one.
    PetsTest() { Folders::SetPersistent(folder / ""); }
    TemporaryFolder folder;
};

}

TEST_F(PetsTest, AreBoughtOnceAndGoWithThePlayer) {
    PetStart game(on);
    EXPECT_FALSE(game.pets->IsFeatureActive());
    game.ReachThirdHotel();
    EXPECT_TRUE(game.pets->IsFeatureActive());
    EXPECT_EQ(game.Offered(), "PetCorgi PetCat PetPenguin ");

    WalletController& wallet = game.Get<WalletController>();
    const int crystals = game.Crystals();
    game.Get<WindowManager>().ShowWindow<WardrobeWindow>("test");
    game.Run(1);
    wallet.Payroll({{ItemIds::Crystals, 120}}, {"test"});
    // The cat is tapped and turned down at the question, then the corgi is tapped and accepted.
    // The check comes before each tap, so even the last question must still find him alone.
    for (const char* tapped : {"PetCat", "takeButton", "firstButton", "PetCorgi", "takeButton", "secondButton"}) {
        EXPECT_EQ(game.pets->Current(), "") << "he is asked first";
        EXPECT_TRUE(TapByName(game.Get<Scenes>().Stage(), tapped)) << tapped;
        game.Run(1);
    }
    EXPECT_EQ(game.pets->Current(), "PetCorgi");
    TapByName(game.Get<Scenes>().Stage(), "takeButton");
    // Takes back the 120 paid in above, so equal crystals prove that the first pet cost nothing.
    // It also leaves him too poor for the cat.
    wallet.Exchange({{ItemIds::Crystals, 120}}, {}, {"test"});
    EXPECT_EQ(game.Crystals(), crystals) << "the first one comes by itself";
    EXPECT_FALSE(game.pets->Buy("PetCat")) << "too dear";
    EXPECT_FALSE(game.pets->Choose("PetCat"));
    EXPECT_EQ(game.pets->Current(), "PetCorgi");
    wallet.Payroll({{ItemIds::Crystals, 500}}, {"test"});
    // Empties the recorder, so that the search below sees only what the purchase sends.
    game.told.Take();
    const int before = game.Crystals();
    EXPECT_TRUE(game.pets->Buy("PetCat"));
    EXPECT_NE(game.told.Take().find(R"("id":"PetCat","type":"pet","source":"pets","amount":120,"currency":"Crystal")"), std::string::npos);
    EXPECT_FALSE(game.pets->Buy("PetCat"));
    // Covers both calls of Buy: 120 once, and nothing for the refused second one.
    EXPECT_EQ(game.Crystals(), before - 120);
    EXPECT_EQ(game.pets->Current(), "PetCat");

    // Three of a kind still make one pet, and its arrival doesn't change who goes with him.
    wallet.Payroll({{"PetPenguin", 3}}, {"test"});
    EXPECT_EQ(wallet.GetItemCount("PetPenguin"), 1);
    EXPECT_EQ(game.pets->Current(), "PetCat") << "a present waits to be chosen";
    EXPECT_EQ(game.Offered(), "PetCorgi! PetCat! PetPenguin! ");
    EXPECT_TRUE(game.pets->Choose(""));
    EXPECT_EQ(game.pets->Current(), "");
}

TEST_F(PetsTest, ArePaidOnceHoweverTheGameIsKilledAndWhateverTheSettingsSay) {
    Disk killed;
    {
        PetStart game(on);
        game.ReachThirdHotel();
        game.pets->SetPetReceived("PetCorgi");
        game.pets->Choose("PetCorgi");
        game.Get<PurchasesController>().InitiatePurchase(game.Get<OffersController>().GetOfferById("cat"), {"test"});
        game.Run(1);
        EXPECT_TRUE(TapByName(game.Get<Scenes>().Stage(), "laterButton"));
        game.Run(1.5);
        // The disk is copied while the purchase is under way and the cat not yet given. Writing
        // the copy back below undoes whatever the end of this start saves.
        killed = ReadDisk();
        EXPECT_FALSE(game.pets->Has("PetCat"));
    }
    WriteDisk(killed);
    // The rows run in order on the same save. The silent ones expect what the start before them
    // was told: shown after on, hidden after off. Paused drops PetPenguin, as new pets aren't
    // offered then, while off hides the feature but leaves the list whole.
    for (auto [said, isShown, offered] : {std::tuple(silent, true, "PetPenguin PetCorgi! PetCat! "),
                                          {paused, true, "PetCorgi! PetCat! "},
                                          {off, false, "PetPenguin PetCorgi! PetCat! "},
                                          {silent, false, "PetPenguin PetCorgi! PetCat! "},
                                          {on, true, "PetPenguin PetCorgi! PetCat! "}}) {
        PetStart game(said);
        // Leaves time for the outstanding cat to arrive; the first row expects it already.
        game.Run(12);
        EXPECT_EQ(game.Offered(), offered) << said;
        EXPECT_EQ(game.pets->IsFeatureActive(), isShown) << said;
        EXPECT_EQ(game.pets->Current(), "PetCorgi");
    }
}

TEST_F(PetsTest, ArePaidBackOnceWhenTheyAreTurnedOffAndStayHis) {
    int crystals = 0;
    for (const char* said : {on, silent, off, on, off}) {
        PetStart game(said);
        // Zero crystals mark the first start, so the pets are given once and the later starts find
        // them in the save.
        if (!crystals) {
            game.ReachThirdHotel();
            for (const char* pet : {"PetPenguin", "PetCorgi", "PetCat"}) game.pets->SetPetReceived(pet);
            crystals = game.Crystals();
        }
        // Only a start with off may owe something, and after paying nothing may be left.
        if (std::optional<OwedReward> owed = OwedRewards::Find()) {
            EXPECT_EQ(said, off);
            owed->pay();
        }
        EXPECT_FALSE(OwedRewards::Find());
        EXPECT_EQ(game.pets->Received().size(), 3);
        // PetPenguin came first and isn't paid back; PetCorgi and PetCat give 120 each, 240
        // together. The second off expects the same sum, so the refund isn't repeated after the
        // feature was on again.
        if (said == off) EXPECT_EQ(game.Crystals(), crystals + 240) << "his first one was a present";
    }
}

}
