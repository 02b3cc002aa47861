#pragma once
#include "core/SceneSingleton.h"
#include "core/StateController.h"
#include "engine/asset/Texts.h"
#include "engine/message/Records.h"
#include "engine/object/Inject.h"
#include "engine/record/Enum.h"
#include "engine/task/Result.h"
#include "platform/cloud/ISaveServer.h"
#include "state/IHotelChoice.h"

namespace velmora {

namespace state {
struct PlayerState;
}
using state::PlayerState;

class AnalyticsController;
class ApplicationDisabler;
class CloudAccount;
class CloudAccounts;
class GameState;
class ISceneLoader;
class IStateProvider;
class MainMenuController;
class Preferences;
class ProgressControllerFacade;
class Scenes;
class ScenesLoadingController;
class ServerLine;
class WalletController;
class WindowManager;

/// None: he has named none. Looking: nobody knows yet what lies there, or the player has not answered.
/// Damaged and Newer: a copy lies there that this game can't read, and does not write over.
ENUM(CloudState, None, Looking, Kept, Away, Damaged, Newer);

/// Keeps the player's hotel in step with his cloud. Nothing goes up before the copy there was looked at in this run;
/// where that comes from another device or is ahead, the player says which hotel he wants to keep.
class DownloadController : public StateControllerBase, public IHotelChoice {
public:
    DownloadController();
    void Init() override;
    void PostLoad() override;
    void Update() override;

    /// His answer.
    void ResolveConflictOurs() { answer.Set(Choice::Ours); }
    void ResolveConflictTheirs() { answer.Set(Choice::Theirs); }

    /// The player has named another place, or none any more.
    void OnCloudChosen();
    /// The present for whoever keeps his hotel in a cloud: once.
    bool IsLoginRewardClaimed() const;

    bool HasCloud() const { return ISaveServer::FirstOf(servers); }
    /// How it is with the player's cloud, in the words of the settings and of their window.
    CloudState State() const;
    /// The file there that can't be read. Empty: there is none, or it is no file of his.
    std::string DamagedFile() const;
    /// What is saved on this device goes up by itself.
    bool IsInStep() const { return mayUpload && isKept; }
    bool IsHotelSettled() const override { return mayUpload || !HasCloud(); }
    /// For testers: as if this save had come from the cloud. Fails for what is none.
    Task<> DebugConflict(std::string save);

private:
    enum class Choice { Ours, Theirs };

    void Follow();
    Task<> FollowAnew();
    void OnLogout();
    Task<> FollowNow();
    Task<> Import(std::string save);
    Task<bool> LogIn();
    Task<> Reconcile();
    Task<std::optional<std::string>> Download();
    Shared<PlayerState> Read(const std::string& save, bool mayStillArrive = false);
    bool CheckConflict(PlayerState& theirs) const;

    Task<Choice> Ask(Shared<PlayerState> theirs);
    Task<Shared<PlayerState>> AsItIsNow(Shared<PlayerState> shown, Choice choice);
    bool MayAsk() const;
    bool IsInMenu() const;
    Task<bool> TakeTheirs(Shared<PlayerState> theirs);
    Task<> Bind(bool isNewThere);
    void TryClaimLoginReward();
    Task<> TellFailure(std::string text, TextParameters parameters = {});
    Task<std::optional<std::string>> WorldThere();

    void OnSaved() { hasNews = true; }
    void OnLevelEnd();
    Task<> Hurry();
    void OnQuit();
    Task<> SaveUpload();
    Task<> UploadLast();

    GameState& game = Inject();
    IStateProvider& state = Inject();
    CloudAccounts& accounts = Inject();
    All<ISaveServer> servers = Inject();
    Preferences& preferences = Inject();
    AnalyticsController& analytics = Inject();
    ApplicationDisabler& application = Inject();
    WalletController& wallet = Inject();
    WindowManager& windows = Inject();
    Scenes& scenes = Inject();
    ScenesLoadingController& loading = Inject();
    Lazy<ISceneLoader> sceneLoader = Inject();
    Lazy<ProgressControllerFacade> progress = Inject();
    Lazy<ServerLine> serverLine = Inject();
    SceneSingleton<MainMenuController> lobby;

    Task<> following, uploading, telling;
    Result<Choice> answer;
    CloudAccount* account = nullptr;
    std::string seen;        // what stands in the cloud, as far as this run knows
    std::string seenWorld;   // the same of the small world
    std::string refused;     // a copy there that makes no sense here
    bool isFromNewer = false;
    bool mayUpload = false, hasNews = false, isUrgent = false;
    bool isKept = false;        // the last upload has arrived
    bool isOvertaken = false;   // he is asked in the next lobby
    double lastUpload = 0;
    int chosenClouds = 0;
};

}
