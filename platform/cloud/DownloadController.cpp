/*
 * Brings the hotel on this device and the copy in the cloud together, then keeps the cloud up to
 * date. Events from menu and lobby start one run that signs in, downloads, reads and compares,
 * lets the player choose where the two differ, and ends in Bind, which opens the way for uploads.
 * From then on Update sends the saved file when there is news and its time has come. Coroutines
 * copy chosenClouds and compare it after waiting, so work begun for one cloud stops when another
 * is named. The text in seen is what an upload expects to find there before it writes.
 */
#include "platform/cloud/DownloadController.h"
#include "core/EventManager.h"
#include "core/ISceneLoader.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/device/DeviceInfo.h"
#include "core/events/LevelEvents.h"
#include "core/events/PurchaseEvents.h"
#include "core/events/SceneEvents.h"
#include "core/events/StateEvents.h"
#include "core/files/FileCapture.h"
#include "core/utils/ApplicationDisabler.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "engine/file/Digest.h"
#include "engine/file/Preferences.h"
#include "engine/object/Container.h"
#include "engine/task/Background.h"
#include "engine/task/TaskGroup.h"
#include "messages/DownloadState.h"
#include "messages/PlayerState.h"
#include "messages/TimeState.h"
#include "messages/UserIdData.h"
#include "meta/lessons/ScreenLock.h"
#include "platform/accounts/CloudAccounts.h"
#include "platform/client/ServerLine.h"
#include "platform/cloud/ConflictWindows.h"
#include "state/GameState.h"
#include "state/PlayerStateUtils.h"
#include "state/configs/GeneralConfigs.h"
#include "state/files/PlayerStateSaveLoader.h"
#include "state/migration/StateMigrator.h"
#include "state/migration/StateMigratorXML.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/lobby/GameController.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/scenes/ScenesLoadingController.h"
#include "ui/scenes/ScenesStaticData.h"
#include "ui/windows/InterfaceBlocker.h"
#include "ui/windows/WindowManager.h"
#include <random>

namespace velmora {

static const Installer downloadControllerInstaller("DownloadController", [](Container& c) {
    c.Single<DownloadController>().As<IHotelChoice>().As<IStateControllerInterface>();
});

static constexpr double uploadInterval = 30;   // real seconds; what matters goes at once
// UploadLast waits up to this long twice, once for a running upload and once for its own, so
// ending the game can take about 10 seconds.
static constexpr double lastPatience = 5;      // when the game ends
static constexpr int signInAttempts = 2;

/// A folder of saves is a device of its own, also after it was copied to another one.
static std::string ThisDevice(Preferences& preferences) {
    constexpr std::string_view key = "CloudDevice";
    // The random part is made once and written at once. If it were lost, the next run would count
    // as another device, and CheckConflict would ask the player about his own hotel.
    if (!preferences.Has(key)) {
        preferences.SetText(key, std::to_string(std::random_device()()) + std::to_string(std::random_device()()));
        preferences.Save();
    }
    // Both parts are needed: DeviceId tells copies of one folder on two devices apart, the stored
    // number tells two folders on one device apart. 32 hex digits keep 128 bits of the hash.
    return ToHex(Sha256(DeviceId() + preferences.GetText(key))).substr(0, 32);
}

// Level_End has two listeners. Hurry waits a frame before it saves, so the time that OnLevelEnd
// sets is in that save.
DownloadController::DownloadController() {
    Listen<State_Loaded, &DownloadController::Follow>();
    Listen<StartMenuLoaded, &DownloadController::Follow>();
    Listen<MainMenuController_ActiveChanged, &DownloadController::Follow>();
    Listen<Social_FacebookLogin, &DownloadController::Follow>();
    Listen<Social_AppleLogin, &DownloadController::Follow>();
    Listen<Social_FacebookLogout, &DownloadController::OnLogout>();
    Listen<Social_AppleLogout, &DownloadController::OnLogout>();
    Listen<Level_End, &DownloadController::OnLevelEnd>();
    Listen<Level_End, &DownloadController::Hurry>();
    Listen<PurchasePayoutsCredited, &DownloadController::Hurry>();
    Listen<State_AppFocus, &DownloadController::Hurry>();
    Listen<&DownloadController::OnSaved>(game.OnSaved);
    Listen<&DownloadController::OnQuit>(application.OnQuit);
}

void DownloadController::Init() {
    // This is a reference into the state, so OnLevelEnd below fills the same field. The order is:
    // own value, else the time of the last write, else now.
    std::int64_t& lastPlayed = state.State().download.OrNew().lastPlayed;   // an older save knows only when it was written last
    if (lastPlayed == 0) lastPlayed = state.State().time.OrNew().timestamp;
    if (lastPlayed == 0) OnLevelEnd();
    // From here the saves of this game carry the mark of this device, which CheckConflict compares
    // with the one in the cloud's copy.
    state.State().download.OrNew().lastDevice = ThisDevice(preferences);
}

void DownloadController::OnLevelEnd() { state.State().download.OrNew().lastPlayed = Clock::UtcNow().UnixSeconds(); }

// The order of the tests matters. A refused copy counts while uploads are barred. Away covers both
// a run that ended without success and an upload that failed later. An overtaken cloud shows as
// Looking, because the next lobby looks at it again.
CloudState DownloadController::State() const {
    if (!HasCloud()) return CloudState::None;
    if (IsInStep()) return CloudState::Kept;
    if (!mayUpload && !refused.empty()) return isFromNewer ? CloudState::Newer : CloudState::Damaged;
    return following.IsDone() && !isOvertaken ? CloudState::Away : CloudState::Looking;
}

std::string DownloadController::DamagedFile() const {
    return account && !refused.empty() ? ISaveServer::FirstOf(servers)->PlaceOf(*account) : "";
}

void DownloadController::PostLoad() { state.State().download.OrNew().userIdString = state.State().userIdData.OrNew().UserId; }

void DownloadController::Update() {
    // An example: after an upload begun at second 100, a save at 110 waits until 130, but goes in
    // the next Update once isUrgent is set. A running upload is waited for, so two don't write at
    // the same time.
    const bool isTime = isUrgent || Clock::RealNow() - lastUpload >= uploadInterval;
    if (mayUpload && hasNews && isTime && uploading.IsDone()) uploading = SaveUpload();
}

/// In the menu and in each lobby, until it has ended well.
void DownloadController::Follow() {
    // Several events may come close together, and the check of following keeps it to one run.
    // After Bind they do nothing, until SaveUpload or a logout takes mayUpload back.
    if (!mayUpload && following.IsDone() && HasCloud()) following = FollowNow();
}

void DownloadController::OnCloudChosen() {
    // Runs and uploads that still wait for an answer from the old place see the changed number and
    // stop before they write or bind anything.
    ++chosenClouds;
    mayUpload = isKept = false;   // not before what lies there was looked at
    refused.clear();
    FollowAnew();
}

Task<> DownloadController::FollowAnew() {
    // Follow does nothing while a run is going, so the old one has to end first. Otherwise the new
    // place would not be looked at before the next menu or lobby.
    co_await Until([this] { return following.IsDone(); });
    Follow();
}

bool DownloadController::IsLoginRewardClaimed() const { return state.State().download.OrNew().loginRewardClaimed; }

Task<> DownloadController::FollowNow() {
    co_await Until([this] { return game.ControllersPostLoaded(); });   // a quick answer must not meet features that still start
    isOvertaken = false;
    // Without a sign-in the run ends with mayUpload still false, so the next event tries again.
    if (!co_await LogIn()) co_return;
    try {
        co_await Reconcile();
    } catch (const std::exception& error) {
        // Download and Read throw before Bind is reached. Nothing goes up then, and the next menu
        // or lobby starts over.
        Log::Warning("[DownloadController] The cloud is left as it is: {0}", error.what());
        EventManager::Fire(DownloadSaveError());
    }
}

/// What was kept under an account stays there as it is.
void DownloadController::OnLogout() {
    // Both kinds of logout arrive here. If the account in use is still signed in, the event was
    // about another one.
    if (!account || account->IsLogged()) return;
    ++chosenClouds;
    mayUpload = state.State().download.OrNew().isLoggedState = false;
}

/// The device's own account comes first; in others the player has signed in himself.
Task<bool> DownloadController::LogIn() {
    // Up to two attempts for each account that is available, with a second between them. A social
    // account gets none unless it was signed in before, so no one is asked to log in unprompted.
    for (const Owned<CloudAccount>& each : accounts.List())
        for (int attempt = 0; attempt < signInAttempts && each->IsAvailable() && (each->WasLogged() || !each->kind.isSocial); ++attempt) {
            if (attempt > 0) co_await RealSeconds(1);
            account = &*each;
            if (co_await account->TryLogin("first_screen", true)) co_return true;
        }
    // DamagedFile, WorldThere and OnLogout test this pointer, so it must not go on naming an
    // account whose login failed.
    account = nullptr;
    co_return false;
}

Task<> DownloadController::Reconcile() {
    // The number is compared again after each wait below that could outlast a change of cloud.
    // What was downloaded from the old place must not decide about the new one.
    const int cloud = chosenClouds;
    const std::optional<std::string> save = co_await Download();
    if (cloud != chosenClouds) co_return;   // the player has named another one meanwhile
    // No copy there gives null: nobody is asked, ours is kept, and Bind sends it up. A copy that
    // can't be read throws here instead, so it is not taken for an empty place.
    Shared<PlayerState> theirs = save ? Read(*save) : nullptr;
    // SaveUpload compares the cloud with this before it writes. It notes an absent copy in the
    // same way, so a first upload isn't taken for one that was overtaken.
    seen = save.value_or("");
    seenWorld.clear();
    const bool isAsked = theirs && CheckConflict(*theirs);
    // Without a conflict ours goes up unasked: the copy is from this account and this device and
    // is not ahead.
    const Choice choice = isAsked ? co_await Ask(theirs) : Choice::Ours;
    if (cloud != chosenClouds) co_return;
    if (isAsked) theirs = co_await AsItIsNow(theirs, choice);
    if (cloud != chosenClouds) co_return;
    // If the takeover fails, Bind is skipped and mayUpload stays false. The copy in the cloud
    // remains, and the next lobby can ask again.
    if (choice == Choice::Theirs && !co_await TakeTheirs(theirs)) {
        telling = TellFailure("Windows/ProgressSyncFailed/NotTaken");
        co_return;
    }
    // After the takeover, so that the hotel that was kept says whether the present was paid, and
    // before Bind, so that the save made there holds both the crystals and the mark.
    TryClaimLoginReward();
    co_await Bind(isAsked || !theirs);
    analytics.SendEvent("conflict_save_resolved", {{"source", choice == Choice::Ours ? "client" : "server"}});
    // The taken hotel needs a reload to show, which would sweep away a window opened here. The
    // note in the preferences outlasts it.
    if (choice == Choice::Theirs) {
        preferences.SetInt("ConflictResolved", 1);   // the menu tells him
        preferences.Save();
        EventManager::Fire(System_Reload());
    } else {
        EventManager::Fire(Social_ConflictResolved());
        // Bind has waited for the first upload, so its result is known here. If another device
        // came first, mayUpload is false and neither window opens, since the question will be put
        // again.
        if (isAsked && IsInStep()) windows.ShowWindow<SuccessSyncWindow>("cloud");
        else if (isAsked && mayUpload) telling = TellFailure("Windows/ProgressSyncFailed/NotKept");
    }
}

Task<std::optional<std::string>> DownloadController::Download() {
    EventManager::Fire(StartDownloadSave{.Background = true});
    // The end is reported even when Get throws, so whoever heard the start isn't left waiting.
    AtEnd ended([] { EventManager::Fire(EndDownloadSave{.Background = true}); });
    co_return co_await ISaveServer::FirstOf(servers)->Get(*account);
}

/// What can't be read is no reason to write over it: it may be a page of a Wi-Fi that wants a password, or half a file.
Shared<PlayerState> DownloadController::Read(const std::string& save, bool mayStillArrive) {
    // The same text was refused before. The player has been told once, so this ends the run
    // without another window.
    if (save == refused) throw std::runtime_error("its copy still makes no sense");
    Shared<PlayerState> theirs;
    if (const XmlDocument first = XmlUtils::LoadXmlDocumentFromText(save)) theirs = StateMigratorXML::Migrate(*first);
    else Log::Guarded([&] { theirs = UniversalProtobufMessageParser::Parse<PlayerState>(save); });
    // This is tested before any migration, which leads from older versions to the present one. If
    // the game is at version 12, a save of 11 is migrated and one of 13 is refused as newer.
    const bool isNewer = theirs && theirs->stateVersion > GeneralConfigs::StateVersion;
    std::string fault = isNewer ? "its copy comes from a newer game" : "its copy is no saved game";
    const bool isWhole = theirs && !isNewer && PlayerStateSaveLoader::IsWhole(theirs);
    // The tests stop at the first that fails, so Migrate gets a whole state of a known version.
    // The fault is emptied just before the last test, which then fills in its own reason; an
    // earlier failure keeps the general one.
    if (isWhole && (theirs->stateVersion == GeneralConfigs::StateVersion || StateMigrator::Migrate(*theirs)) &&
        PlayerStateUtils::CheckIsLevelsProgressValid(*theirs, fault = "")) {
        refused.clear();   // nobody may be told to delete this one
        return theirs;
    }
    if (mayStillArrive) throw std::runtime_error(fault);   // it is looked at again in the next lobby
    // Kept whole, to recognise the same copy next time. It must be set before DamagedFile is
    // called below, which gives no file while nothing is refused.
    refused = save;
    isFromNewer = isNewer;
    const std::string damaged = DamagedFile();
    if (isNewer) telling = TellFailure("Windows/ProgressSyncFailed/Newer");
    else if (damaged.empty()) telling = TellFailure("Windows/ProgressSyncFailed/Unreadable");
    else telling = TellFailure("Windows/ProgressSyncFailed/UnreadableFile", {{"FILE", damaged}});
    throw std::runtime_error(fault);
}

bool DownloadController::CheckConflict(PlayerState& theirs) const {
    // One difference is enough to ask: another account, another device, or a copy that is ahead.
    // On the same account and device, ours at level 40 meets 45 with a question, but 40 or 38
    // without one.
    PlayerState& ours = state.State();
    return account->kind.savedId(ours) != account->kind.savedId(theirs) ||
           ours.download.OrNew().lastDevice != theirs.download.OrNew().lastDevice || GetMaxLevel(theirs) > GetMaxLevel(ours);
}

/// However the window went, only an answer ends it.
Task<DownloadController::Choice> DownloadController::Ask(Shared<PlayerState> theirs) {
    ActivityBlocker conflict("save_conflict");
    // An answer left from an earlier question would end the loop before the window was shown.
    answer.Reset();
    while (!answer.IsSet()) {
        // If the window closes without an answer, it comes back as soon as the screen is free.
        // Both infos are made anew each time, so a hotel played on in between is shown as it is
        // then.
        co_await Until([this] { return MayAsk(); });
        co_await windows.ShowWindowCoroutine<ConflictWindow>("cloud", SaveInfo::Of(state.State()), SaveInfo::Of(*theirs));
        // Gives up a frame, so a window that closes at once can't keep the loop spinning within
        // one.
        co_await NextFrame();
    }
    co_return answer.Get();
}

/// A game that still runs on the other device saves on while the player chooses. That is no third hotel to ask for, unless
/// he would lose what he was not shown.
Task<Shared<PlayerState>> DownloadController::AsItIsNow(Shared<PlayerState> shown, Choice choice) {
    const int cloud = chosenClouds;
    try {
        const std::optional<std::string> save = co_await ISaveServer::FirstOf(servers)->Get(*account);
        if (!save || *save == seen || cloud != chosenClouds) co_return shown;
        // With true a half-written file throws without being refused or reported, and the copy
        // that was shown still counts.
        const Shared<PlayerState> now = Read(*save, true);
        // The same hotel means the same account and device and a level that has not fallen.
        const bool isSameHotel = account->kind.savedId(*now) == account->kind.savedId(*shown) &&
                                 now->download.OrNew().lastDevice == shown->download.OrNew().lastDevice &&
                                 GetMaxLevel(*now) >= GetMaxLevel(*shown);
        // An example: level 20 was shown and the copy is now at 21. Whoever chose theirs gets 21.
        // Whoever chose ours would wipe out progress he hasn't seen, so seen stays at the old
        // text, SaveUpload finds another one there, and he is asked again.
        if (!isSameHotel || (choice == Choice::Ours && SaveInfo::Of(*now) != SaveInfo::Of(*shown))) co_return shown;
        seen = *save;
        co_return now;
    } catch (const std::exception& error) { Log::Warning("[DownloadController] The cloud can't be looked at again: {0}", error.what()); }
    co_return shown;
}

bool DownloadController::IsInMenu() const {
    const Ref<Node> scene = scenes.Current();
    return scene && (scene->name == ScenesStaticData::EntryPointSceneName || scene->name == ScenesStaticData::RestartSceneName);
}

bool DownloadController::MayAsk() const {
    const bool isInLobby = lobby && lobby->node->IsActive() && !GameController::IsPlayingToGame();
    // A window may open in the menu or an idle lobby, and not over another window, a loading
    // scene, a lesson or features that still start. Ask and TellFailure both wait for this.
    return (IsInMenu() || isInLobby) && windows.IsFree() && !loading.IsLoading() && !ScreenLock::IsAny() && game.ControllersPostLoaded();
}

/// Asked for first: one that is still on its way is no reason to leave league and club behind.
Task<std::optional<std::string>> DownloadController::WorldThere() {
    ISaveServer* server = ISaveServer::FirstOf(servers);
    if (!server || !account) co_return std::nullopt;
    co_return co_await server->GetWorld(*account);
}

Task<bool> DownloadController::TakeTheirs(Shared<PlayerState> theirs) {
    InterfaceBlocker hands;
    // Fetched before anything is changed: if it throws, this device still has its hotel, scene and
    // world.
    const std::optional<std::string> theirWorld = co_await WorldThere();
    if (!IsInMenu()) co_await sceneLoader->LoadScene(std::string(ScenesStaticData::RestartSceneName));
    // Copied as text before the switch, because it is needed to go back if the takeover fails.
    const std::string branch(progress->CurrentProgress().Id());
    progress->SwitchProgressStrategy(HotelsId::CoreHotelId);
    // The small world comes first: features that start with this save ask at once how things stand there.
    const std::optional<std::string> ourWorld = theirWorld ? co_await serverLine->CopyWorld() : std::nullopt;
    const bool isMoved = theirWorld && co_await serverLine->TakeWorld(*theirWorld);
    const bool isTaken = co_await game.TakeOver(*theirs);
    if (isTaken) EventManager::Fire(ResolveConflict());
    else progress->SwitchProgressStrategy(branch);
    // The way back: without their hotel their world must not stay either. It is skipped when
    // theirs was not put in place or no copy of ours exists.
    if (!isTaken && isMoved && ourWorld) co_await serverLine->TakeWorld(*ourWorld);
    co_return isTaken;
}

/// From here on the cloud follows this device.
Task<> DownloadController::Bind(bool isNewThere) {
    if (isNewThere && !account->kind.isSocial) accounts.LogOutSocial();
    // Both sides name the same account from now on. Without this the next start would find
    // different ids and ask again.
    account->kind.savedId(state.State()) = account->Id();
    state.State().download.OrNew().isLoggedState = true;
    StateChangedEvent::Fire();
    const int cloud = chosenClouds;
    // SaveUpload reads the file, so the new id and the reward have to be written before it starts.
    co_await game.ForceSavePlayerState();
    if (cloud != chosenClouds) co_return;
    mayUpload = true;
    // Stored in uploading so that Update sees it running and starts no second one. Reconcile needs
    // the wait to tell how it went.
    co_await (uploading = SaveUpload());
}

void DownloadController::TryClaimLoginReward() {
    bool& isClaimed = state.State().download.OrNew().loginRewardClaimed;
    // Sets the mark and looks at its old value in one step: the first call pays, later ones return
    // here. The mark is part of the save and moves with the hotel.
    if (std::exchange(isClaimed, true)) return;
    wallet.Payroll(CashData{{ItemIds::Crystals, GeneralConfigs::RewardForLoginCryst}}, {"login_reward", "login_reward"});
}

Task<> DownloadController::TellFailure(std::string text, TextParameters parameters) {
    // The failure may be found while a level or a loading scene runs, so the window waits for a
    // free screen. The run that failed doesn't wait for it.
    co_await Until([this] { return MayAsk(); });
    windows.ShowWindow<ProgressSyncFailedWindow>("cloud", text, parameters);
}

Task<> DownloadController::DebugConflict(std::string save) {
    if (!following.IsDone()) throw std::runtime_error("Another save is being looked at");
    // Held in following, so that Follow starts no run beside it. A save that can't be read makes
    // the returned task fail.
    return following = Import(std::move(save));
}

Task<> DownloadController::Import(std::string save) {
    const Shared<PlayerState> theirs = Read(save);
    if (co_await Ask(theirs) == Choice::Theirs && co_await TakeTheirs(theirs)) EventManager::Fire(System_Reload());
}

Task<> DownloadController::Hurry() {
    co_await NextFrame();   // others save on hearing the same
    co_await game.ForceSavePlayerState();
    // Set after the save: were it set before, Update could send the older file at once and use up
    // the hurry.
    isUrgent = true;
}

/// The file, not the state in memory: a lesson that is half done must not reach other devices.
Task<> DownloadController::SaveUpload() {
    // Cleared at the start, not at the end, so a save made while this runs counts as news for the
    // next upload.
    hasNews = isUrgent = false;
    // The start counts, also for an upload that fails, so a cloud that is away is tried about
    // every 30 seconds and not in each frame.
    lastUpload = Clock::RealNow();
    // The player may name another place at any time. What lies there is another hotel, until he has chosen.
    const auto isStillMeant = [this, cloud = chosenClouds] { return mayUpload && cloud == chosenClouds; };
    try {
        ISaveServer* server = ISaveServer::FirstOf(servers);
        // Before the save: what an older world still owes was marked there, and is not paid twice.
        const std::optional<std::string> world = co_await serverLine->CopyWorld();
        const std::optional<std::string> save =
            co_await InBackground([file = FileCapture(StateSaveSettings::SavePath())]() mutable { return file.Read(); });
        if (!server || !save || save->empty() || !isStillMeant()) co_return;
        // An unchanged file needs neither a look at the cloud nor a write, but the world may still
        // have news.
        if (*save != seen) {
            const std::optional<std::string> there = co_await server->Get(*account);
            if (!isStillMeant()) co_return;
            // If seen is A and B lies there, writing would wipe out B. Uploads stop instead, which
            // lets Follow start again and put the question.
            isOvertaken = there.value_or("") != seen;   // another device has been there meanwhile
            mayUpload = account->IsLogged() && !isOvertaken;
            if (!mayUpload) co_return;
            co_await server->Put(*account, *save);
            if (!isStillMeant()) co_return;
            // Noted after Put has returned, so a failed write isn't taken for what stands in the
            // cloud.
            seen = *save;
        }
        if (world && *world != seenWorld) {
            co_await server->PutWorld(*account, *world);
            if (!isStillMeant()) co_return;
            seenWorld = *world;
        }
        isKept = true;
        co_return;
    } catch (const std::exception& error) { Log::Warning("[DownloadController] SaveUpload failed: {0}", error.what()); }
    // A failure at a place that is no longer meant must not touch the flags, which belong to the
    // new one by now. Otherwise hasNews brings another try when the interval is over.
    if (!isStillMeant()) co_return;
    isKept = false;
    hasNews = true;
}

void DownloadController::OnQuit() {
    if (mayUpload) application.FinishBeforeEnd(UploadLast());
}

Task<> DownloadController::UploadLast() {
    co_await NextFrame();
    co_await game.ForceSavePlayerState();
    // If the running upload doesn't end in time, this gives up, since a second one beside it could
    // write to the same place.
    if (!co_await InTime(uploading, lastPatience)) co_return;
    co_await InTime(SaveUpload(), lastPatience);
}

}
