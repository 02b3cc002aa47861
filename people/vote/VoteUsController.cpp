/*
 * Decides when a player is asked for his vote, and carries out the asking. Won levels and version
 * changes are noted in the saved VoteUsState; the lobby step reads them through IsVoteRequired and
 * opens the window. The window reports back as soon as it is enabled, which restarts the count,
 * and its yes button marks the player as a voter and opens the page. Changes to the saved state
 * are followed by StateChangedEvent.
 */
#include "people/vote/VoteUsController.h"
#include "core/BuildConfigsSettings.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/debug/DebugPage.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/network/NetworkController.h"
#include "core/time/TimeController.h"
#include "engine/asset/Texts.h"
#include "engine/net/Browser.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "messages/PlayerState.h"
#include "messages/VoteUsState.h"
#include "state/configs/SettingsEntry.h"
#include "state/progress/LevelIdUtils.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/activities/LobbyStep.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static constexpr int levelsBetweenOffers = 15;       // won ones
static constexpr LevelId alwaysGoodFrom{1, 2, 80};   // in this hotel
static constexpr const char* page = "Links/Vote";    // without this text nobody is asked

static const SettingsEntry<VoteUsScheduleSet> scheduleSettings("VoteUsScheduleSettings");
static const Installer voteUsInstaller("VoteUsInstaller", [](Container& c) { c.Single<VoteUsController>(); });
static const WindowClass<VoteUsWindow> window;

VoteUsController::VoteUsController() {
    Listen<&VoteUsController::OnLevelEnd>();
    Listen<State_Loaded, &VoteUsController::NoticeUpdate>();
    // Called at once as well as on State_Loaded, so a state that is there already is compared with
    // the running version too.
    NoticeUpdate();
}

// OrNew makes the record on first use, so callers needn't check for it, and even const methods may
// create it.
state::vote_us::VoteUsState& VoteUsController::Saved() const { return stateProvider.State().voteUs.OrNew(); }

void VoteUsController::NoticeUpdate() {
    auto& saved = Saved();
    if (saved.lastVersion == build.applicationVersion) return;
    // An empty lastVersion means that no version was noted yet, which is no update: "" to "1.0"
    // leaves the flag alone, "1.0" to "1.0.1" sets it. With |= an update that hasn't led to a
    // question yet survives the next call.
    saved.isUpdated |= !saved.lastVersion.empty();
    saved.lastVersion = build.applicationVersion;
    StateChangedEvent::Fire();
}

bool VoteUsController::IsVoteUsEventActive() const {
    return schedule.FindConfigForDate(time.DateTimeNowUtc(), progress["Core"]->LastLocationLevelId());
}

// The first two lines are conditions that must all hold; after them one good moment out of three
// is enough.
bool VoteUsController::IsVoteRequired() const {
    const auto& saved = Saved();
    if (saved.isVoter || saved.isOfferedOnLevel || saved.levelsPlayedSinceVoteOffered < levelsBetweenOffers) return false;
    if (!IsVoteUsEventActive() || !texts.Has(page) || !network.IsNetworkReachable()) return false;
    ProgressStrategy& core = *progress["Core"];
    const LevelId now = core.CurrentLevelId();
    // Both halves are needed: a level in a later hotel may compare as greater than {1, 2, 80} and
    // still doesn't count as far.
    const bool isFar = LevelIdUtils::HotelOf(now) == LevelIdUtils::HotelOf(alwaysGoodFrom) && now >= alwaysGoodFrom;
    return isFar || saved.isUpdated || core.IsOnRateUsLevel();
}

void VoteUsController::SetOfferedOnLevel(bool isOffered) {
    auto& saved = Saved();
    saved.isOfferedOnLevel = isOffered;
    // The count restarts whichever value is passed, while the update flag below is cleared by true
    // and kept by false.
    saved.levelsPlayedSinceVoteOffered = 0;
    saved.isUpdated &= !isOffered;
    StateChangedEvent::Fire();
}

void VoteUsController::ShowVoteUsActivity() {
    // Saved before the browser opens, so he counts as a voter whatever he does on the page.
    Saved().isVoter = true;
    StateChangedEvent::Fire();
    OpenInBrowser(texts.Get(page));
}

void VoteUsController::OnLevelEnd(const Level_End& level) {
    if (!level.Win) return;
    // The first win after a question lifts the block and already counts as 1, so the fifteenth win
    // makes the next question possible. Lost levels change nothing.
    Saved().isOfferedOnLevel = false;
    ++Saved().levelsPlayedSinceVoteOffered;
    StateChangedEvent::Fire();
}

// The question

void VoteUsWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(yesButton, noButton));
}

void VoteUsWindow::OnEnable() {
    Listen<&VoteUsWindow::Agree>(yesButton->OnClick);
    Listen<&VoteUsWindow::Reject>(noButton->OnClick);
    // Showing the window is what counts as the offer, not the answer, so a player who rejects
    // waits for the next 15 wins as well.
    voteUsController.SetOfferedOnLevel(true);
    analytics.SendEvent("vote_us_shown");
}

void VoteUsWindow::Agree() {
    analytics.SendEvent("vote_us_confirmed");
    Hide();
    voteUsController.ShowVoteUsActivity();
}

void VoteUsWindow::Reject() {
    analytics.SendEvent("vote_us_rejected");
    Hide();
}

namespace {

class ShowVoteUs : public LobbyStep {
    // Turns false by itself once the window is shown, because the window sets isOfferedOnLevel.
    bool IsWanted() const override { return voteUsController.IsVoteRequired(); }
    Task<> Show() override { return windows.ShowWindowCoroutine<VoteUsWindow>("lobby"); }
    VoteUsController& voteUsController = Inject();
};

class VoteUsDebugPage : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("Players can vote: {0}, he is asked: {1}", vote.IsVoteUsEventActive(), vote.IsVoteRequired());
        // Skips IsVoteRequired, but the window still records an offer and so restarts the count.
        rows.Button("Ask him", [this] { windows.ShowWindow<VoteUsWindow>("Debug"), CloseScreen(); });
    }
    VoteUsController& vote = Inject();
    WindowManager& windows = Inject();
};

const LobbySteps<ShowVoteUs> question;
const DebugPageEntry debugPage("Question for a vote", TypeOf<VoteUsDebugPage>());

}

}
