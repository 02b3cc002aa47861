/*
 * Brings unions into the lobby: a loader for their button, and three steps that announce unions,
 * tell the player that he leads one, or welcome him to one. The steps share the feature check in
 * UnionsActivity and add their own condition in IsDue. Each reports to UnionController that it has
 * been shown. The welcome depends on the first of these marks, as it isn't due until the
 * announcement counts as shown.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "people/unions/UnionController.h"
#include "people/unions/windows/UnionsAnnounceWindow.h"
#include "people/unions/windows/UnionsLobbyButtonWidget.h"
#include "people/unions/windows/UnionsMainWindow.h"
#include "ui/activities/LobbyStep.h"
#include "ui/widgets/WidgetPreloaderBase.h"
#include "ui/windows/ConfirmationWindow.h"
#include "ui/windows/WindowManager.h"

namespace velmora {
namespace {

class UnionsLobbyButtonWidgetLoader : public WidgetPreloaderBase {
    bool IsFeatureActive() const override { return unions.IsFeatureUIAvailable(); }
    Node& CreateInstance() override { return *Templates::MakeView<UnionsLobbyButtonWidget>(*node).node; }
    void OnEnable() override {
        Listen<&UnionsLobbyButtonWidgetLoader::CheckWidgetLoad>(unions.Gate().OnChanged);
        Listen<&UnionsLobbyButtonWidgetLoader::CheckWidgetLoad>(unions.OnUnionStateUpdated);
        // The two events tell only of later changes; this call covers a feature that is available
        // already.
        CheckWidgetLoad();
    }
    UnionController& unions = Inject();
};

// The comma expression runs the registration while statics are initialized; the value true only
// gives the constant something to hold.
const bool unionsInLobbyIsKnown = (ComponentTypes::Add<UnionsLobbyButtonWidgetLoader>(), true);

class UnionsActivity : public LobbyStep {
public:
    // Final, so that no step can drop the feature check; its own condition belongs in IsDue.
    bool IsWanted() const final { return unions.IsFeatureUIAvailable() && IsDue(); }

protected:
    virtual bool IsDue() const = 0;
    UnionController& unions = Inject();
};

class UnionsAnnounceActivity : public UnionsActivity {
    // Opening the main window sets the same mark, so a player who found his own way there isn't
    // told again.
    bool IsDue() const override { return !unions.IsAnnounceShowed() && !unions.IsPlayerUnionMember(); }
    DateTime Ends() const override { return DateTime::Min; }   // before all that happens in them
    Task<> Show() override {
        co_await windows.ShowWindowCoroutine<UnionsAnnounceWindow>("lobby");
        // Set after the wait. If the player went on to the main window, its OnEnable may have set
        // the mark already.
        unions.SetAnnounceShowed();
    }
};

/// The player leads his union now. He may hear it in the club house, too.
class UnionsShowBecomeClanLeaderActivity : public UnionsActivity {
    bool MayBegin() const override { return UnionsActivity::MayBegin() || windows.CurrentWindow<UnionsMainWindow>(); }
    bool IsDue() const override { return unions.IsPlayerLeader() && unions.ShouldShowBecomeUnionLeaderWindow(); }
    Task<> Show() override {
        // Reported before the window is shown, unlike the announcement, so the news counts as told
        // even if the wait is cut short.
        unions.BecomeUnionLeaderWindowShowed();
        co_await ConfirmationWindow::Ask(windows, {.Sprite = unions.GetIcon(unions.Union()->avatar),
                                                   .Header = unions.Union()->name,
                                                   .Info = "Clans/Window/BecomeLeader/Text",
                                                   .FirstButton = "Clans/Window/BecomeLeader/Button"});
    }
};

/// A union has let the player in while he was elsewhere.
class UnionsWelcomeActivity : public UnionsActivity {
    bool IsDue() const override { return unions.IsAnnounceShowed() && unions.IsWelcomeDue(); }
    Task<> Show() override {
        unions.SetWelcomed();
        // Read once before the wait, so that text and amount agree: 50 picks FirstText with the
        // amount 50, 0 picks the plain Text.
        const int crystals = unions.WelcomeCrystals();
        // IsStillAsked lets the window check the membership again, since the player may lose it
        // while the question is open.
        const auto answer =
            co_await ConfirmationWindow::Ask(windows, {.Sprite = unions.GetIcon(unions.Union()->avatar),
                                                       .Header = unions.Union()->name,
                                                       .Info = crystals > 0 ? "Clans/Welcome/FirstText" : "Clans/Welcome/Text",
                                                       .InfoParameters = {{"amount", crystals}},
                                                       .FirstButton = "Clans/Welcome/Button",
                                                       .IsStillAsked = [this] { return unions.IsPlayerUnionMember(); }});
        // Only the button leads on to the chat; any other answer just ends the step.
        if (answer == ConfirmationWindow::Answer::First)
            co_await windows.ShowWindowCoroutine<UnionsMainWindow>("welcome", UnionsMainWindowTabType::Chat);
    }
};

// Registered as LobbyStep because the classes themselves sit in an unnamed namespace and can't be
// named from elsewhere.
const Installer unionsActivitiesInstaller("UnionsActivities", [](Container& c) {
    c.Single<UnionsAnnounceActivity>().As<LobbyStep>();
    c.Single<UnionsShowBecomeClanLeaderActivity>().As<LobbyStep>();
    c.Single<UnionsWelcomeActivity>().As<LobbyStep>();
});
}
}
