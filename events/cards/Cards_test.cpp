/*
 * Checks the album from its counts and rewards up to its lessons. Tests on AlbumTest start a saved
 * game in a temporary folder and work mostly through the model and the wallet, while those on
 * AlbumLobby run a started game in which Play taps like an impatient player. FillAlbum prepares
 * the state for the three window samples.
 */
#include "core/events/LevelEvents.h"
#include "engine/draw/Screen.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Pointer.h"
#include "events/cards/CardCollectionsWindow.h"
#include "messages/CardCollectionsData.h"
#include "meta/lessons/TutorScreen.h"
#include "state/conditions/ConditionProvider.h"
#include "state/wallet/WalletController.h"
#include "tests/AnalyticsRecorder.h"
#include "tests/LiveEvents.h"
#include "tests/SavedStart.h"
#include "tests/StartedGame.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

/// Four places are filled, for the others he has the copies.
void FillAlbum() {
    CardCollectionsModel& album = Inject();
    album.SetOn(true);
    CardCollectionsData& saved = album.Saved();
    // With all four flags set the samples show the windows themselves, with no lesson on top.
    saved.featurePresented = saved.fashionFeverRewardPresented = saved.cardRewardNotFullPresented =
        saved.fashionFeverRewardNotFullPresented = true;
    for (const CardPackConfig& pack : album.Data().collections.front().cardPacks) {
        album.SetCount(pack.Name(), pack.cardsCount);
        // The count is set first, because receiving needs the full number of copies. Places that
        // ask for three or more keep theirs and stay open.
        if (pack.cardsCount < 3 && !album.FirstRewardReceived(pack)) album.ReceiveCardsReward(pack);
    }
    album.SetCount(std::string(ItemIds::CollectionsMoneyboxItem), 7);
}
const PreparedSample<CardCollectionsWindow> filled("filled", &FillAlbum);
const PreparedSample<CardCollectionNewCardWindow> fresh("new", &FillAlbum);
const PreparedSample<CardCollectionsMoneyBoxPopup> full("full", &FillAlbum);

struct AlbumStart : SavedStart {
    AlbumStart() {
        LoadGameState(*this);
        Run(0.5);
    }
    const CardPackConfig& Place(const char* card) { return *album->Data().GetCardPackConfig(card); }
    int Count(std::string_view item) { return wallet->GetItemCount(item); }
    Lazy<CardCollectionsModel> album{this};
    Lazy<WalletController> wallet{this};
    AnalyticsRecorder told{*this};
};

/// With SHOTS=FOLDER pictures stay there.
struct AlbumLobby : QuietLobby, StartedGame {
    AlbumLobby() : QuietLobby({"CardCollectionsWindowViewActivity"}) { CloseCalendar(); }
    /// Listens to all that is said, does what he is shown, and presses everything twice.
    void Play(double seconds) {
        // Play(15) makes 15 turns, each with two taps 0.05 apart followed by Frames(1), so it
        // takes about 16.5 in all.
        for (int i = 0; i < seconds; ++i, Frames(1)) {
            // Numbers start at 100 so that the pictures sort by name in the order they were taken.
            if (const char* shots = std::getenv("SHOTS"))
                screen.SaveScreenshot(scenes.Stage(), Format("{0}/album-{1}.png", shots, 100 + shot++));
            for (int tap = 0; tap < 2; ++tap, Frames(0.05)) {
                if (tutor && tutor->IsShown()) {
                    // A lesson goes before all buttons. Where it shows a hole the tap goes there,
                    // otherwise the tutor itself is clicked.
                    if (!TapByName(scenes.Stage(), "hole")) tutor->Click();
                    continue;
                }
                // One tap presses one button, the first in this order that is found; the enlarged
                // photo is therefore closed before anything else is pressed.
                for (const char* button : {"lookAway", "gainRewardButton", "photoBoxButton", "confirmButton"})
                    if (TapByName(scenes.Stage(), button)) break;
            }
        }
    }
    SceneSingleton<TutorScreen> tutor;
    int shot = 0;
    Screen screen{false, 1280, 720};
};

struct AlbumTest : testing::Test {
    // The folder is a member and so exists before this body runs. It lasts for the whole test,
    // which lets a second start find what the first has saved.
    AlbumTest() { Folders::SetPersistent(folder / ""); }
    TemporaryFolder folder;
};

}

TEST_F(AlbumTest, TakesCopiesForAPresentAndFeedsTheTinWithDoubles) {
    AlbumStart game;
    game.album->SetOn(true);
    const CardPackConfig& place = game.Place("rez_brakes");   // three copies
    game.wallet->Payroll({{place.Name(), 2}}, {"test"});
    EXPECT_FALSE(game.album->ReceiveCardsReward(place));
    // Now there are 2 + 5 = 7 copies. The first set of three leaves 4 and fills the place, the
    // second leaves 1 and feeds the tin, and the third is refused.
    game.wallet->Payroll({{place.Name(), 5}}, {"test"});
    EXPECT_TRUE(game.album->ReceiveCardsReward(place));
    EXPECT_EQ(game.Count(place.Name()), 4);
    EXPECT_EQ(game.album->MoneyboxItemsCount(), 0);
    EXPECT_TRUE(game.album->ReceiveCardsReward(place));
    EXPECT_FALSE(game.album->ReceiveCardsReward(place)) << "the second of two quick taps";
    EXPECT_EQ(game.album->MoneyboxItemsCount(), place.bonusItemsCount);
    EXPECT_EQ(game.album->PackCompletedCount(place), 2);
}

TEST_F(AlbumTest, ReportsAFilledPlaceBeforeTheCopiesThatFillIt) {
    AlbumStart game;
    game.album->SetOn(true);
    const std::vector<CardPackConfig>& places = game.album->Data().collections.front().cardPacks;
    for (const CardPackConfig& place : places) {
        game.wallet->Payroll({{place.Name(), place.cardsCount}}, {"test"});
        // What was told so far is thrown away each time, so after the loop the report holds only
        // the last place, the one that completes the page.
        game.told.Take();
        EXPECT_TRUE(game.album->ReceiveCardsReward(place));
    }
    const std::string report = game.told.Take();
    const std::size_t page = report.find("collection_complete"), place = report.find("slot_complete {"),
                      copies = report.find(R"(collection_shard {"source":"collection_slot","slot_name":"rez_brakes")");
    // A string that is not found gives npos, the greatest value. The chain ending in report.size()
    // therefore fails if any of the three is absent, and not only if their order is wrong.
    EXPECT_TRUE(page < place && place < copies && copies < report.size()) << report;
    // Three copies were needed and three were there, so -3 leaves a current count of 0.
    EXPECT_NE(report.find(R"("amount":-3,"slot_total":3,"slot_current":0,"slot_count":6,"slot_complete":1)"), report.npos) << report;
}

TEST_F(AlbumTest, KeepsPicturesOnlyWhileThereIsOne) {
    AlbumStart game;
    const CashData two{{"FashionSnapshot", 2}};
    EXPECT_FALSE(game.album->IsCardItem("FashionSnapshot"));
    EXPECT_FALSE(game.album->IsFeatureActive());
    EXPECT_FALSE(game.album->CanKeep(two));
    game.album->SetOn(true);
    EXPECT_TRUE(game.album->CanKeep(two));
    // Twenty payments of two make the 40 copies expected below: each abstract picture must become
    // exactly one real one.
    for (int i = 0; i < 20; ++i) game.wallet->Payroll(two, {"test"});
    int copies = 0;
    for (const CardCollectionConfig& page : game.album->Data().collections)
        for (const CardPackConfig& pack : page.cardPacks) {
            const int count = game.album->CurrentCardsCount(pack);
            if (count > 0) EXPECT_EQ(page.theme, CardCollectionTheme::FashionFever);
            // Nobody has looked at the album yet, so all copies still count as new.
            EXPECT_EQ(game.album->NewCards().Get(pack.Name()), count);
            copies += count;
        }
    EXPECT_EQ(copies, 40);
}

TEST_F(AlbumTest, SellsPicturesInTheBank) {
    AlbumStart game;
    const auto isMet = [&](const char* kind, const char* lot) {
        // The first two texts correspond to the name a condition is registered under, such as
        // Offer_CollectionTimerCanShowInBank; the lot is its argument.
        return game.Get<ConditionProvider>().AreAllConditionsMet({{{{"Offer", kind, "", lot, {}}}}});
    };
    // The album goes on and off again within one game, so the lots have to follow it without a
    // restart.
    for (bool isOn : {false, true, false}) {
        game.album->SetOn(isOn);
        EXPECT_EQ(isMet("CollectionBankOfferCanShowInSmallBank", "Big:PicturesEnvelope"), isOn);
        EXPECT_EQ(isMet("CollectionTimerCanShowInBank", "Big:PicturesOfTheDay"), isOn);
        EXPECT_FALSE(isMet("CollectionTimerCanShowInBank", "Small:PicturesOfTheDay"));
    }
}

TEST_F(AlbumTest, SwapsTheTinForPicturesAndTakesNothingFromWhoCannotPay) {
    AlbumStart game;
    game.album->SetOn(true);
    game.Run(3);
    const std::string tin(ItemIds::CollectionsMoneyboxItem);
    game.album->SetCount(tin, 9);
    EXPECT_FALSE(game.album->ReceiveMoneyboxRewardDefault());
    // A filling costs 10: 9 items were too few, and 25 leave 15 after the free reward. The paid
    // attempt in between must leave all 25.
    game.album->SetCount(tin, 25);
    // Exactly as many crystals are taken as there are, so the paid reward cannot be afforded.
    game.wallet->Debit({{ItemIds::Crystals, game.Count(ItemIds::Crystals)}}, {"test"});
    EXPECT_FALSE(game.album->ReceiveMoneyboxRewardPaid());
    EXPECT_EQ(game.album->MoneyboxItemsCount(), 25);
    EXPECT_TRUE(game.album->ReceiveMoneyboxRewardDefault());
    EXPECT_EQ(game.album->MoneyboxItemsCount(), 15);
}

TEST_F(AlbumTest, PaysAFullPageOnceAlsoAfterAKill) {
    int crystals = 0;
    // The first start fills the page and ends without opening the album, so its reward is still
    // waiting. The second start finds it in the save and gets it through the window.
    for (int start = 0; start < 2; ++start) {
        AlbumStart game;
        const CardCollectionConfig& page = game.album->Data().collections.front();
        if (start == 0) {
            game.album->SetOn(true);
            for (const CardPackConfig& pack : page.cardPacks) {
                // Asked before each place is filled, the last time included, this shows that a
                // page with one place open pays nothing.
                EXPECT_FALSE(CardCollection(page).HasAvailableRewards());
                game.wallet->Payroll({{pack.Name(), pack.cardsCount}}, {"test"});
                game.album->ReceiveCardsReward(pack);
            }
            // Counted after all places are filled, so that their own presents do not mix with the
            // reward of the page.
            crystals = game.Count(ItemIds::Crystals);
            continue;
        }
        EXPECT_TRUE(game.album->NotificationRequired());
        game.Get<WindowManager>().ShowWindow<CardCollectionsWindow>("test");
        game.Run(4);
        // Equality, not "at least", is what shows that the reward came once.
        EXPECT_EQ(game.Count(ItemIds::Crystals), crystals + page.reward.GetCrystals());
        EXPECT_FALSE(CardCollection(page).HasAvailableRewards());
    }
}

TEST_F(AlbumLobby, ShowsAndTeachesTheFirstPictures) {
    CardCollectionsModel& album = game.Get<CardCollectionsModel>();
    album.SetOn(true);
    const CardPackConfig& pack = album.Data().collections.front().cardPacks.front();
    game.Get<WalletController>().Payroll({{pack.Name(), pack.cardsCount}}, {"test"});
    Play(15);
    EXPECT_EQ(album.PackCompletedCount(pack), 1);
    EXPECT_TRUE(album.Saved().featurePresented);
}

TEST_F(AlbumLobby, ShowsWhereAFashionPictureIsBeforeAnyPlaceIsFull) {
    CardCollectionsModel& album = game.Get<CardCollectionsModel>();
    album.SetOn(true);
    // With no place ready on the page, Teach takes its early way out through TeachThemes, so only
    // the fashion flag gets set.
    game.Get<WalletController>().Payroll({{"riruzo_leg", 1}}, {"test"});   // one of three
    Play(15);
    EXPECT_TRUE(album.Saved().fashionFeverRewardPresented);
    EXPECT_FALSE(album.Saved().featurePresented);
}

TEST_F(AlbumLobby, TeachesNothingBehindTheWindowOfTheFullTin) {
    CardCollectionsModel& album = game.Get<CardCollectionsModel>();
    album.SetOn(true);
    // With the main lesson done, ShowNews would go on to TeachThemes; the offered tin has to stop
    // it before that.
    album.Saved().featurePresented = true;
    game.Get<WalletController>().Payroll({{ItemIds::CollectionsMoneyboxItem, album.MoneyboxSize()}}, {"test"});
    WindowManager& windows = game.Get<WindowManager>();
    windows.ShowWindow<CardCollectionsWindow>("test");
    Frames(5);
    EXPECT_TRUE(windows.IsWindowOpenedAndShown<CardCollectionsMoneyBoxPopup>());
    EXPECT_FALSE(tutor && tutor->IsShown());
}
}
