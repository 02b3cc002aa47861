/*
 * Brings invitations into the lobby: it registers the controllers, offers the friend's present as
 * an owed reward, and defines the steps that open the postcard or the bus. Each step asks the
 * controllers whether it is wanted and then shows its window. The widgets follow the same state:
 * the preloader, the dot and the button place look once when enabled and again at each Changed.
 * What has been shown is kept partly in the save and partly for one visit only.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "messages/InvitesState.h"
#include "meta/rewards/OwedRewards.h"
#include "people/friends/PlayerInviteController.h"
#include "people/friends/PlayerInviteInstallerQuestController.h"
#include "people/friends/PlayerInviteInviterRewardController.h"
#include "people/friends/PlayerInviteServerAdapter.h"
#include "people/friends/PlayerInviteWindows.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/activities/LobbyStep.h"
#include "ui/activities/LobbyVisit.h"
#include "ui/lobby/LobbyButton.h"
#include "ui/widgets/ReadyButtons.h"
#include "ui/widgets/WidgetPreloaderBase.h"

namespace velmora {

static const Installer playerInviteInstaller("PlayerInviteInstaller", [](Container& c) {
    c.Single<PlayerInviteReferrerIdParser>();
    c.Single<PlayerInviteServerAdapter>();
    // The three controllers are also bound to the common state controller interface, while the
    // parser and the server adapter are reached only by their own type.
    c.Single<PlayerInviteController>().As<IStateControllerInterface>();
    c.Single<PlayerInviteInstallerQuestController>().As<IStateControllerInterface>();
    c.Single<PlayerInviteInviterRewardController>().As<IStateControllerInterface>();
});

// Nothing is owed until the levels are won, and nothing after the payment. The callback does the
// crediting, and it checks the debt again itself, so a late or second call pays nothing.
static const OwedRewards friendsPresent("PlayerInviteQuest", []() -> std::optional<OwedReward> {
    PlayerInviteInstallerQuestController& quest = Inject();
    if (!quest.IsHaveReward()) return {};
    return OwedReward{RewardDisplayingModel{.CashData = quest.CurrentCash(),
                                            .TitleLocalizeKey = "InvitePlayers/InvitePlayers/RewardWindow/Title",
                                            .SubTitleKey = "InvitePlayers/InvitePlayers/RewardWindow/Subtitle",
                                            .ChestPicture = "pictures/things/postbox"},
                      [&quest] { quest.ApplyInstallerQuestReward(); }};
});

namespace {

struct InviteActivity : LobbyStep {
    PlayerInviteController& invites = Inject();
    PlayerInviteInstallerQuestController& quest = Inject();
};

/// The postcard of whoever has invited the player.
class UserInviteShowInstallerWindowOnceActivity : public InviteActivity {
    static constexpr LevelId fromLevel{0, 0, 2};
    bool IsWanted() const override {
        // Besides the saved flag, this needs the fully active mode: while Soft, the postcard does
        // not open by itself, though the quest goes on.
        return invites.IsFullyActive() && quest.IsInstallerFunctionalActive() && !invites.Saved().wasInstallerWindowAutoShownOnce &&
               progress.IsLevelReached(fromLevel, "Core");
    }
    Task<> Show() override {
        co_await windows.ShowWindowCoroutine<PlayerInviteInstallerWindow>("initial_activity");
        // Marked only after the window has been awaited, so a run that ends earlier shows the
        // postcard again next time.
        invites.Saved().wasInstallerWindowAutoShownOnce = true;
        invites.Save();
    }
    ProgressControllerFacade& progress = Inject();
};

/// Its last stamp. The present comes next.
class UserInviteShowInstallerRewardWindow : public InviteActivity {
    bool IsWanted() const override {
        // Wanted only while the score last shown in the window is below the maximum: with 5 levels
        // to win, a shown score of 4 opens it and 5 does not.
        return quest.IsHaveReward() && !visit.isOver && invites.Saved().installerWindowPreviousShownScore < quest.ProgressMax();
    }
    Task<> Show() override {
        // Set before the window opens, so that the step is not wanted again during the same visit.
        visit.isOver = true;
        return windows.ShowWindowCoroutine<PlayerInviteInstallerWindow>("reward_activity");
    }
    OnceAVisit visit;
};

/// A friend whom the player has invited gets on the bus.
class UserInviteShowInviterRewardWindow : public InviteActivity {
    // Asks CanShowInviterFunctional and not CanInvite, so it also runs while the player's own
    // quest is open. The dot below is stricter.
    bool IsWanted() const override { return invites.CanShowInviterFunctional() && !visit.isOver && rewards.HasAvailableRewards(); }
    Task<> Show() override {
        visit.isOver = true;
        return windows.ShowWindowCoroutine<PlayerInviteInviterWindow>("invites_change");
    }
    PlayerInviteInviterRewardController& rewards = Inject();
    OnceAVisit visit;
};

class UserInviteShowInviterWindowActivity : public InviteActivity {
    bool IsWanted() const override { return invites.IsNeedOpenInviterWindow() && !rewards.AreAllMilestonesCompleted(); }
    Task<> Show() override {
        // The source is read before the window is consumed. Consuming sets the lost levels to 0,
        // and "lose" could then vanish from the reasons.
        co_await windows.ShowWindowCoroutine<PlayerInviteInviterWindow>(invites.OpenWindowSource());
        invites.ConsumeShowingWindow();
    }
    PlayerInviteInviterRewardController& rewards = Inject();
};

const LobbySteps<UserInviteShowInstallerWindowOnceActivity> once;
const LobbySteps<UserInviteShowInstallerRewardWindow> won;
const LobbySteps<UserInviteShowInviterRewardWindow> arrived;
const LobbySteps<UserInviteShowInviterWindowActivity> proposed;

/// The postcard's place in the lobby, with its stamps.
class PlayerInviteLobbyRightButtonWidget : public LobbyButton {
public:
    void Describe(Fields& f) override {
        LobbyButton::Describe(f);
        f(FIELDS(label));
    }

private:
    Task<> Answer() override { return windows.ShowWindowCoroutine<PlayerInviteInstallerWindow>("widget"); }
    bool HasPresent() override {
        // Asking for the present also moves the counter, so each call may change the label and the
        // save.
        CountUp();
        return quest.IsHaveReward();
    }
    /// One stamp at a time, from where the player saw it last.
    void CountUp() {
        // A reference into the saved state: the exchange below writes the new score straight
        // there.
        int& shown = invites.Saved().installerWidgetPreviousShownScore;
        // With 2 shown and 5 won, before is 2 and shown becomes 3; the next call makes it 4. If 5
        // is shown and only 3 are won, it drops to 3 at once, without the punch.
        const int now = quest.ProgressCurrent(), before = std::exchange(shown, shown < now ? shown + 1 : now);
        label->SetText(Format("{0}/{1}", shown, quest.ProgressMax()));
        if (shown > before) Tween::Punch(label->node, 0.5f, 0.5f).Play();
        // Saved only when the number has moved, since Save also fires Changed and wakes every
        // listener.
        if (shown != before) invites.Save();
    }

    Ref<Text> label;
    PlayerInviteController& invites = Inject();
    PlayerInviteInstallerQuestController& quest = Inject();
    WindowManager& windows = Inject();
};

class PlayerInviteWidgetPreloaderLobbyRightBar : public WidgetPreloaderBase {
    // The widget belongs to an open quest: once the present is credited, this turns false.
    bool IsFeatureActive() const override { return quest.IsInstallerFunctionalActive(); }
    Node& CreateInstance() override { return *Templates::MakeView<PlayerInviteLobbyRightButtonWidget>(*node).node; }
    void OnEnable() override {
        Listen<&PlayerInviteWidgetPreloaderLobbyRightBar::CheckWidgetLoad>(invites.Changed);
        // Changed may have fired before this object listened, so the first look cannot wait for
        // it.
        CheckWidgetLoad();
    }
    PlayerInviteController& invites = Inject();
    PlayerInviteInstallerQuestController& quest = Inject();
};

/// A dot that leads to the bus: a friend has come, and has brought something.
class PlayerInviteInviterRewardIndicator : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(switchableObject)); }

private:
    void OnEnable() override {
        Listen<&PlayerInviteInviterRewardIndicator::RefreshActiveState>(invites.Changed);
        RefreshActiveState();
    }
    // Both must hold: a reward alone shows no dot while the player still has his own levels to
    // win.
    void RefreshActiveState() { switchableObject->SetActive(invites.CanInvite() && rewards.HasAvailableRewards()); }
    Ref<Node> switchableObject;
    PlayerInviteController& invites = Inject();
    PlayerInviteInviterRewardController& rewards = Inject();
};

/// The way to the bus, for whoever has come far enough.
class PlayerInviteButtonPlace : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(button)); }

private:
    void OnEnable() override {
        Listen<&PlayerInviteButtonPlace::Refresh>(invites.Changed);
        Refresh();
    }
    void Refresh() { button->SetActive(invites.CanInvite()); }

    Ref<Node> button;
    PlayerInviteController& invites = Inject();
};

// The comma makes the registration run while the constant is initialized; the value itself is just
// true.
const bool playerInviteInLobbyAreKnown = (ComponentTypes::Add<PlayerInviteLobbyRightButtonWidget, PlayerInviteWidgetPreloaderLobbyRightBar,
                                                              PlayerInviteInviterRewardIndicator, PlayerInviteButtonPlace>(),
                                          true);
}

}
