/*
 * Checks the decor feature from two sides. The table test starts the game five times over one save
 * folder, each time under another remote setting, and looks at what is refunded, what likes are
 * worth and whether the plane is still owned. The tests on the Decors fixture use one running game
 * instead: one reads the multiplier and the bonus straight from the services, the other buys the
 * plane through the journal window as a player would, with frames run between the taps so that
 * windows and animations can move on.
 */
#include "hotels/decor/HotelDecors.h"
#include "core/events/StateEvents.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"
#include "hotels/decor/DecorPlace.h"
#include "level/upgrades/JournalWindow.h"
#include "messages/HotelDecorsData.h"
#include "meta/rewards/OwedRewards.h"
#include "state/configs/RemoteSettingsProvider.h"
#include "state/wallet/WalletController.h"
#include "tests/StartedGame.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

/// A player in Old New York, where a plane is for sale. With SHOTS=FOLDER pictures stay there.
struct Decors : StartedGame {
    Decors() {
        CloseCalendar();
        Frames(0.2);
    }
    void Shoot(const std::string& name) {
        if (const char* folder = std::getenv("SHOTS")) screen.SaveScreenshot(scenes.Stage(), std::string(folder) + "/" + name + ".png");
    }
    void Tap(std::string_view button) {
        EXPECT_TRUE(TapByName(scenes.Stage(), button)) << button;
        Frames(1);
    }
    HotelDecors& decors = game.Get<HotelDecors>();
    WalletController& wallet = game.Get<WalletController>();
    Screen screen{false, 1280, 720};
};

/// A start with what earlier ones have left, while the setting says this.
struct DecorStart : GameServices {
    // The settings are registered before the state is loaded, so that loading can already ask
    // them.
    explicit DecorStart(std::string said) : settings(std::move(said)) {
        outside.Single(settings).As<IRemoteSettingsProvider>();
        LoadGameState(*this);
    }
    ~DecorStart() {
        // The next start reads what this one leaves in the folder, so the save has to be finished
        // before the services go. Each round waits for background work and then runs a frame,
        // until the task reports that it is done.
        for (Task<bool> saving = Get<GameState>().ForceSavePlayerState(); !saving.IsDone(); Loop::Frame(1 / 60.0)) Background::WaitForAll();
    }
    int Crystals() { return Get<WalletController>().GetItemCount(ItemIds::Crystals); }
    struct Settings : RemoteSettingsProvider {
        explicit Settings(std::string said) : said(std::move(said)) {}
        // Any other key gets an empty answer, so a start differs from its neighbours by the decor
        // setting alone.
        Task<std::string> GetStringAsync(std::string key) override { co_return key == "HotelDecorsSettings" ? said : ""; }
        const std::string said;
    } settings;
    Container outside;
};

}

TEST(DecorsThatRest, AreRefundedOnceAndOnlyWhenASettingSaysSo) {
    TemporaryFolder folder;
    Folders::SetPersistent(folder / "");
    // The order matters, as each start inherits the save of the one before. The paused one is the
    // one that refunds, and the two after it expect 0 again.
    static constexpr struct {
        const char* setting;
        int refund, likes;
    } starts[] = {{R"({"enabled": true})", 0, 20},
                  {"", 0, 10},
                  {R"({"enabled": true, "paused": true})", 15, 10},
                  {R"({"enabled": false})", 0, 10},
                  {R"({"enabled": true})", 0, 20}};
    for (const auto& start : starts) {
        DecorStart game(start.setting);
        // The first start hands out the plane; later ones find it in the save, which also shows
        // that a refund doesn't take it away.
        if (!game.Get<WalletController>().GetItemCount("AirplaneDecor"))
            game.Get<WalletController>().Payroll({{"AirplaneDecor", 1}}, {"test"});
        const int before = game.Crystals();
        // Paying is tried twice, and the difference must still be 15 in the paused start, not 30.
        for (int i = 0; i < 2; ++i)
            if (const std::optional<OwedReward> owed = OwedRewards::Find()) owed->pay();
        EXPECT_EQ(game.Crystals() - before, start.refund) << start.setting;
        EXPECT_EQ(game.Get<HotelDecors>().Multiply(ObjectiveType::Likes, 10), start.likes) << start.setting;
        EXPECT_EQ(game.Get<WalletController>().GetItemCount("AirplaneDecor"), 1) << "he keeps it";
    }
}

TEST_F(Decors, DoubleOneThingInTheirOwnHotel) {
    const DecorModel* plane = decors.Here();
    ASSERT_TRUE(plane);
    EXPECT_EQ(decors.Multiply(ObjectiveType::Likes, 20), 20) << "it isn't his yet";
    // Two are paid in but one is counted: a decor is owned or not, and a second copy adds nothing.
    wallet.Payroll({{plane->Id, 2}}, {"test"});
    EXPECT_EQ(wallet.GetItemCount(plane->Id), 1);
    EXPECT_EQ(decors.Multiply(ObjectiveType::Likes, 20), 40);
    EXPECT_EQ(decors.Multiply(ObjectiveType::Smile, 20), 20);
    EXPECT_EQ(decors.BonusOf("OldNewYork"), plane);
    EXPECT_FALSE(decors.BonusOf("MapleManor"));
    EXPECT_FALSE(OwedRewards::Find()) << "nothing is given back while it works";
}

TEST_F(Decors, AreBoughtInTheJournalAndFlyIn) {
    const DecorModel& plane = *decors.Here();
    const int price = decors.PriceOf(plane)->GetCrystals();
    // Twice the price is there, so a second purchase could be afforded. Without that spare money
    // the check after the two taps would prove nothing.
    wallet.Payroll({{ItemIds::Crystals, 2 * price}}, {"test"});
    const int before = wallet.GetItemCount(ItemIds::Crystals);
    game.Get<WindowManager>().ShowWindow<JournalWindow>("test", std::string(), JournalWindowPageType::Upgrades);
    Frames(1.5);
    Tap("decorButton");
    Shoot("decor-journal");
    // No frame runs between these taps, and their results are ignored because the second may find
    // no button.
    for (int tap = 0; tap < 2; ++tap) TapByName(scenes.Stage(), "purchaseButton");
    Frames(1.5);
    Shoot("decor-bought");
    EXPECT_EQ(wallet.GetItemCount(ItemIds::Crystals), before - price) << "two quick taps";
    game.Get<WindowManager>().HideAllWindows();
    Frames(2.6);
    Shoot("decor-comes");
    Frames(5);
    Shoot("decor-flies");
    EXPECT_TRUE(decors.IsPlayFirstAnimForDecor(plane));
}

}
