/*
 * Builds the debug page "General", whose buttons act straight on the injected controllers. Plain
 * gifts go through Give as one wallet payment tagged "debug" plus a short name for the action,
 * while the token chest hands its reward to the awards controller and pays from a callback. The
 * rows for lives, language and the switches read their values while List runs, so they show the
 * state of that moment. The static entry at the end makes the page known by its type.
 */
#include "core/EventManager.h"
#include "core/ISceneLoader.h"
#include "core/debug/DebugPage.h"
#include "core/debug/TesterSetting.h"
#include "core/events/StateEvents.h"
#include "core/settings/SettingsController.h"
#include "debug/DebugStateSaveBlockController.h"
#include "engine/Random.h"
#include "engine/asset/Texts.h"
#include "engine/file/Preferences.h"
#include "engine/net/Browser.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "state/files/PlayerStateSaveLoader.h"
#include "state/wallet/LivesController.h"
#include "state/wallet/TokensController.h"
#include "state/wallet/WalletController.h"
#include "ui/scenes/BundleSceneManager.h"

namespace velmora {
namespace {

/// What testers need most: a life less, a chest, another language, a fresh start.
class GeneralPanel : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("Give")
            .Button("1000 coins",
                    [this] {
                        Give("plus_coins", {{ItemIds::ActualRegionCoinId, 1000}});
                    })
            .Button("25 crystals",
                    [this] {
                        Give("plus_cryst", {{ItemIds::Crystals, 25}});
                    })
            .Button("10 of each booster", [this] { AddBoosters(); })
            .Button("Token chest", [this] { TokenBox(); });
        rows.Text("Lives: {0}", lives.Lives()).Button("Drop", [this] { lives.DropLive(); }).Button("Restore", [this] {
            lives.RestoreAllLives();
        });
        rows.Switch("Save nothing", saveBlocks.IsLocked(), [this](bool on) { saveBlocks.SetLocked(on); });
        DebugRow& languages = rows.Text("Language: {0}", texts.Language());
        // Each callback keeps its own copy of the name, because the loop variable is gone by the
        // time a button is pressed.
        for (const std::string& name : texts.Languages()) languages.Button(name, [this, name] { texts.SetLanguage(name); });
        rows.Switch("Mark what is not translated", texts.IsUntranslatedMarked(), [this](bool on) { texts.MarkUntranslated(on); });
        rows.Text("Everything begins anew").Button("Restart", [] { EventManager::Fire(System_Reload()); });
        rows.Text("The saved game is gone, and the game ends").Button("Reset progress", [this] { ResetPlayerPrefs(); });
    }

    void Give(const char* what, const CashData& reward) { wallet.Payroll(reward, {"debug", what}); }
    void AddBoosters() {
        CashData reward;
        // The table of boosters may hold an entry for None, which is no real booster and must not
        // reach the wallet.
        for (const auto& [name, id] : ItemIds::BoosterItemIds())
            if (name != BoosterName::None) reward.Add(id, 10);
        Give("add_boosters", reward);
    }

    /// Never enough of one kind for a whole booster.
    void TokenBox() {
        CashData reward;
        for (BoosterName kind : {BoosterName::SuperStaff, BoosterName::SuperStation, BoosterName::DoubleIncome,
                                 BoosterName::GuestDoubleIncome, BoosterName::GuestGoldenOrder, BoosterName::GuestJokerSuite})
            if (const int needed = tokens.GetTokensToBooster(kind); needed < INT32_MAX)
                reward.SetToken(kind, needed > 1 ? Random::Shared().Int(1, needed) : 1);
        // The callback holds the wallet itself and a copy of the reward, not the panel, so it
        // doesn't depend on this page once the screen is closed.
        awards.GivingOutAwardAsync({.CashData = reward}, [&wallet = wallet, reward] { wallet.Payroll(reward, {"debug", "token_box"}); });
        CloseScreen();
    }

    void ResetPlayerPrefs() {
        preferences.DeleteAll();
        // The deletion is saved before the event is fired, so that whoever answers ResetProgress
        // already finds the preferences empty.
        preferences.Save();
        EventManager::Fire(ResetProgress());
    }

    WalletController& wallet = Inject();
    LivesController& lives = Inject();
    TokensController& tokens = Inject();
    GivingOutAwardsController& awards = Inject();
    DebugStateSaveBlockController& saveBlocks = Inject();
    Preferences& preferences = Inject();
    Texts& texts = Inject();
};

}

static const DebugPageEntry generalPage("General", TypeOf<GeneralPanel>());
}
