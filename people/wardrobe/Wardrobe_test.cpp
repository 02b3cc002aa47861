/*
 * Starts whole games over a temporary folder and checks what the bellboy and the hostess may wear,
 * what is saved and what can be won. A test builds a WardrobeStart, gives things out through
 * Wardrobe or the wallet, and in some cases taps nodes on the stage by name, with frames run in
 * between so that the window can follow. Games within one test share the folder, so a second start
 * reads what the first has left. The samples at the top open the windows with fixed contents.
 */
#include "people/wardrobe/Wardrobe.h"
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/time/TimeController.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/draw/Screen.h"
#include "engine/file/TemporaryFolder.h"
#include "meta/rewards/EventGifts.h"
#include "meta/rewards/PurchaseSuccessPresentWindow.h"
#include "people/wardrobe/WardrobeLesson.h"
#include "people/wardrobe/WardrobeWindow.h"
#include "shop/TestShop.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/BuffController.h"
#include "tests/SavedStart.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

/// All that hangs there is his, or for sale.
const PreparedSample<WardrobeWindow> tops(
    "tops",
    [] {
        Wardrobe& wardrobe = Inject();
        wardrobe.SetUnlocked(true);
        for (const char* piece : {"riruzo_shirt_puffs", "riruzo_hat_ship", "zuv_knight"}) wardrobe.SetReceived(piece);
    },
    CharacterType::Riruzo, WardrobePartType::Body);
const WindowSample<PurchaseSuccessPresentWindow> clothes("clothes", RewardDisplayingModel{
                                                                        .CashData = CashData{{"zuv_knight", 1}, {"riruzo_hat_ship", 1}},
                                                                        .NeedSkipChest = true});
const WindowSample<PetTutorialDialogWindow> firstPet("",
                                                     ConfirmationWindowParameters{.Sprite = "pictures/pets/PetCorgi",
                                                                                  .Info = "Pets/PetsTutorial/WindowAccept/Text",
                                                                                  .FirstButton = "Captions/Cancel",
                                                                                  .SecondButton = "Captions/Ok"},
                                                     std::make_shared<ConfirmationWindow::Answer>());
const WindowSample<WardrobeWindow> atThePets("pets", std::string("PetCat"));

/// A start of the game with what earlier ones have left.
struct WardrobeStart : SavedStart {
    explicit WardrobeStart(IGivesAway& event) : WardrobeStart(&event) {}
    explicit WardrobeStart(IGivesAway* event = nullptr) {
        // The event goes in before the state is loaded, so that it is there for whatever asks for
        // it then. It is not copied, so the caller must keep it longer than the game.
        if (event) Single(*event);
        LoadGameState(*this);
        Run(0.5);
    }
    void ReachWardrobe() {
        // The level has to stand before the event fires, so that whoever listens already finds it
        // reached.
        Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 16});
        EventManager::Fire(Game_MainMenuControllerEnabled());
    }
    /// With SHOTS=FOLDER it leaves a picture there.
    void Tap(const char* name) {
        // A missing node fails the test but does not stop it. The frames afterwards let the window
        // react before the next tap.
        EXPECT_TRUE(TapByName(Get<Scenes>().Stage(), name)) << name;
        Run(0.6);
        if (const char* folder = std::getenv("SHOTS"))
            Screen(false, 1280, 720).SaveScreenshot(Get<Scenes>().Stage(), std::string(folder) + "/" + name + ".png");
    }
    // Cuts each id after its first underscore and puts a space behind it, the last one too:
    // riruzo_flamingo gives "flamingo " and zuv_hat_standart gives "hat_standart ".
    std::string Worn(CharacterType who) {
        std::string ids;
        for (const std::string& id : wardrobe->Worn(who)) ids += id.substr(id.find('_') + 1) + " ";
        return ids;
    }

    Lazy<Wardrobe> wardrobe{this};
};

struct WardrobeTest : testing::Test {
    // Members are built before this body runs, so the folder exists by now. It is set before a
    // test makes its game, which reads its save from there.
    WardrobeTest() { Folders::SetPersistent(folder / ""); }
    TemporaryFolder folder;
};

}

TEST_F(WardrobeTest, ASuitTakesOffAllAndAPieceItsLike) {
    WardrobeStart game;
    Clothes clothes = game.wardrobe->Worn(CharacterType::Rez);
    // The clothes go on from row to row. A hat replaces the hat and comes last, the knight suit
    // clears everything, and the kilt put on over that suit brings back the standard hat and
    // shirt. An unknown id changes nothing.
    for (auto [piece, then] : {std::pair("zuv_hat_pigeon", Clothes{"zuv_shirt_standart", "zuv_pants_standart", "zuv_hat_pigeon"}),
                               {"zuv_hat_curls", {"zuv_shirt_standart", "zuv_pants_standart", "zuv_hat_curls"}},
                               {"zuv_knight", {"zuv_knight"}},
                               {"zuv_pants_kilt", {"zuv_hat_standart", "zuv_shirt_standart", "zuv_pants_kilt"}},
                               {"of another game", {"zuv_hat_standart", "zuv_shirt_standart", "zuv_pants_kilt"}}}) {
        clothes = game.wardrobe->With(clothes, piece);
        EXPECT_EQ(clothes, then) << piece;
    }
}

TEST_F(WardrobeTest, EverythingThatHangsThereCanBeWorn) {
    WardrobeStart game;
    for (const WardrobePart& part : game.Get<ApplicationConfig<WardrobeDataSet>>().DataSet().wardrobeParts) {
        // Each part is put on over nothing, so the look has to come from that part and what With
        // adds to it.
        EXPECT_TRUE(game.wardrobe->LookIn(part.characterType, game.wardrobe->With({}, part.id))) << part.id;
        EXPECT_TRUE(game.Get<Texts>().Has(Wardrobe::GetNameTerm(part.id))) << part.id;
    }
}

TEST_F(WardrobeTest, OnlyWhatIsHisIsWornAndSavedWhateverHeHasTriedOn) {
    {
        WardrobeStart game;
        EXPECT_FALSE(game.wardrobe->IsUnlocked());
        game.ReachWardrobe();
        EXPECT_TRUE(game.wardrobe->IsUnlocked());
        WalletController& wallet = game.Get<WalletController>();
        wallet.Payroll({{ItemIds::Crystals, 1000}, {"zuv_pants_kilt", 1}}, {"test"});
        EXPECT_EQ(game.wardrobe->NewWardrobePartCount(), 1);
        // Taken after the payroll, so that the difference below is only what was spent: 250 for
        // the flamingo suit, and nothing for the hat that was merely tried on.
        const int crystals = wallet.Commons.CurrentCrystals();
        game.Get<WindowManager>().ShowWindow<WardrobeWindow>("test");
        game.Run(1);
        EXPECT_EQ(game.wardrobe->NewWardrobePartCount(), 0);
        game.Tap("hatsTab");
        game.Tap("zuv_hat_propeller");   // not his
        game.Tap("bottomsTab");
        game.Tap("zuv_pants_kilt");
        game.Tap("hostessTab");
        game.Tap("suitsTab");
        game.Tap("riruzo_flamingo");
        EXPECT_EQ(game.Worn(CharacterType::Rez), "standart ") << "tried on, and no more";
        game.Tap("takeButton");
        // Not through Tap, which expects success: this tap must find nothing to press, so that the
        // price is paid once.
        EXPECT_FALSE(TapByName(game.Get<Scenes>().Stage(), "takeButton")) << "a second quick tap";
        EXPECT_EQ(wallet.Commons.CurrentCrystals(), crystals - 250);
        EXPECT_TRUE(game.Get<BuffController>().IsBuffActive(BuffName::MoveInOrderAdditionalTime));
        game.Tap("petsTab");
    }
    // The first game is gone with its scope, so what follows was read from the folder. The kilt
    // was his and stays; the propeller hat was not, and the standard hat is there in its place.
    WardrobeStart again;
    EXPECT_EQ(again.Worn(CharacterType::Rez), "hat_standart shirt_standart pants_kilt ");
    EXPECT_EQ(again.Worn(CharacterType::Riruzo), "flamingo ");
    EXPECT_TRUE(again.wardrobe->Dressed("hostess"));
    EXPECT_FALSE(again.wardrobe->Dressed("lady"));
    EXPECT_FALSE(again.wardrobe->Wear(CharacterType::Rez, {"zuv_knight"}));
}

TEST_F(WardrobeTest, TheLessonDressesTheHostessInWhatSheDoesNotWear) {
    WardrobeStart game;
    game.ReachWardrobe();
    game.wardrobe->SetReceived("riruzo_shirt_puffs");
    // She has the shirt but does not wear it, so the first step points at its hanger. Once she
    // wears it, the step must point elsewhere.
    EXPECT_EQ(TeachWardrobe().front().at.front().name, "hangers/riruzo_shirt_puffs");
    game.wardrobe->Wear(CharacterType::Riruzo, game.wardrobe->With(game.wardrobe->Worn(CharacterType::Riruzo), "riruzo_shirt_puffs"));
    EXPECT_NE(TeachWardrobe().front().at.front().name, "hangers/riruzo_shirt_puffs");
}

TEST_F(WardrobeTest, TellsHowToWinWhatNobodySells) {
    struct Fair : IGivesAway {
        std::vector<EventGift> Gifts() const override { return gifts; }
        std::vector<EventGift> gifts;
    } fair;
    WardrobeStart game(fair);
    game.Get<DependenciesOfOptionalFeatures>().Prepare();
    game.Run(1);
    const DateTime now = game.Get<TimeController>().DateTimeNowUtc();
    const TimeSpan day = TimeSpan::FromDays(1);
    const CashData diver{{"zuv_diver", 1}};   // rests for a week after its event
    auto hangs = [&] {
        const auto suits = game.wardrobe->List(CharacterType::Rez, WardrobePartType::Suit);
        const auto* found = FindBy(suits, "zuv_diver", &WardrobePart::id);
        // List gives pointers, so what FindBy finds is a pointer to one of them, and suits must
        // live until it is read. The first 27 characters are cut off and the rest tells the state;
        // nothing found gives an empty text.
        return found ? game.wardrobe->HowToWin(**found).substr(27) : "";
    };
    using Gifts = std::vector<EventGift>;
    // No gift, or a gift of something else, leaves the diver off the rail. With one event past and
    // one to come, the coming one counts: Later, not Over.
    for (const auto& [gifts, how] : {std::pair(Gifts(), ""),
                                     {Gifts{{diver, now + day, true}}, "Now"},
                                     {Gifts{{diver, now - day}, {diver, now + day}}, "Later"},
                                     {Gifts{{diver, now - day}}, "Over"},
                                     {Gifts{{{{"zuv_pineapple", 1}}, now + day, true}}, ""}}) {
        fair.gifts = gifts;
        EXPECT_EQ(hangs(), how);
    }
    EXPECT_TRUE(game.Get<EventGifts>().StateOf("zuv_diver") == GiveOutAsAwardState::None);
}

TEST_F(WardrobeTest, NothingThatWasTriedOnGoesIntoAnotherSave) {
    WardrobeStart game;
    game.ReachWardrobe();
    for (const char* piece : {"zuv_knight", "zuv_pants_kilt"}) game.wardrobe->SetReceived(piece);
    // A copy made before anything is tried on, but with both pieces already received. The other
    // save would therefore allow the knight, and only forgetting what was tried on keeps it off
    // the bellboy.
    const state::PlayerState other = game.Get<IStateProvider>().State();
    game.Get<WindowManager>().ShowWindow<WardrobeWindow>("test");
    game.Run(1);
    game.Tap("zuv_knight");
    game.Get<GameState>().TakeOver(other);
    game.Run(1);
    game.Tap("hostessTab");
    game.Tap("riruzo_standart");
    game.Tap("takeButton");
    EXPECT_EQ(game.Worn(CharacterType::Rez), "standart ");
}
}
