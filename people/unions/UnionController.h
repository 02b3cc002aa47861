#pragma once
#include "core/StateController.h"
#include "core/analytics/EventParameters.h"
#include "people/unions/UnionCalls.h"
#include "people/unions/UnionClaims.h"
#include "people/unions/UnionsPersistentData.h"
#include "state/progress/LevelId.h"

namespace velmora {

class AnalyticsController;
class Assets;
class CashData;
class GameState;
class INetworkInfoProvider;
class IStateProvider;
class ProgressControllerFacade;
class Texts;
class TimeController;
class UnionChatController;
class WalletController;
struct Level_End;
struct UnionsSettingsDataSet;
template <class T> class ApplicationConfig;

enum class UnionRewardingType { JoiningRewarding, HealthDonate };
/// Where news are marked. Once it was open, its own and the lobby's dot are gone.
ENUM(UnionNewsPlace, MainWindow, SubMenu, Chat);

/// The player's union as the server told it last, all others, and everything that can be done there.
///
/// An act is a task that ends with whether it was done. It tells nobody why not: without a network that is the reason, else something
/// went wrong, and what is shown has been asked anew. All acts stand in UnionActs.cpp.
class UnionController : public StateControllerBase {
public:
    UnionController();
    void PostLoad() override;

    // Whether unions run and may be seen. `Gate().OnChanged` tells.
    OnlineGate& Gate() { return gate; }
    bool IsFeatureAvailable() const { return gate.Works(); }
    bool IsFeatureUIAvailable() const { return gate.Shows(); }
    bool IsAnnounceShowed() { return file.Data().isAnnounceShowed; }
    void SetAnnounceShowed();

    // What the server said last. Ask anew each time; OnUnionStateUpdated comes once a frame in the lobby.
    const UnionsState& State();   // an empty one before the first answer
    bool IsPlayerUnionMember() { return !State().own.own.ID.empty(); }
    const velmora::Union* Union();   // none while he has none
    UserUnionRole Role() { return State().own.role; }
    bool IsPlayerLeader() { return Union() && IsLeader(Role()); }
    const std::string& UserId();   // as the server knows the player
    const UnionPlayerInfo* TryGetUnionPlayerInfo(std::string_view userId);
    std::vector<UnionInvite> Invites();   // none while the player wants none
    Task<bool> UpdateStateAsync() { return copy.Refresh(); }
    CallbackList<> OnUnionStateUpdated;

    CallbackList<> OnLeaveUnion;        // also when he was sent away
    CallbackList<> OnJoinedFirstTime;   // and has been paid for it
    bool ShouldShowBecomeUnionLeaderWindow() { return file.Data().shouldShowBecomeUnionLeaderWindow; }
    void BecomeUnionLeaderWindowShowed();
    /// Somebody has let him in meanwhile, and he hasn't heard of it.
    bool IsWelcomeDue() { return file.Data().isWelcomeDue && IsPlayerUnionMember() && Saved().isJoinedFirstTime; }
    int WelcomeCrystals() { return file.Data().welcomeCrystals; }
    void SetWelcomed();

    // Emblems: what the avatar of a union means
    std::vector<std::string> GetAllIcons();           // all that a leader may choose
    std::string GetIcon(const std::string& avatar);   // its picture; a blank shield where this game doesn't know it

    // Finding one
    Task<std::vector<velmora::Union>> GetRecommendedUnionsAsync(int limit);   // that he may join, in random order
    Task<Opt<UnionInfo>> GetUnionInfoAsync(std::string id, bool ignoreCache = false);
    Task<Opt<velmora::Union>> FindUnionByIdAsync(std::string id);
    Task<Opt<velmora::Union>> FindUnionByTagAsync(std::string tag);
    Task<FindUnionResponse> FindUnionsAsync(int limit, std::string cursor, std::string name);
    Task<FindUnionResponse> FindUnionsAsync(int limit, std::string cursor, std::string langTag, bool searchPrivate, bool searchOpen);
    bool MayJoin(const velmora::Union& asked) { return asked.Admits(Level()); }

    // Coming and going
    const CashData& GetCreationPrice();
    bool IsCreationFree();   // his first one
    enum class Creation { Created, Failed, NotPaid };
    /// Pays once it is there. Who can't is shown the bank.
    Task<Creation> PayAndCreateUnion(CreateUnionPayload asked);
    /// An open one is joined at once; a closed one is asked, and stands in `State().joinRequestOut` until a leader answers.
    Task<bool> JoinUnionAsync(velmora::Union asked);
    Task<bool> UnionCancelJoin();
    Task<bool> LeaveUnionAsync();
    Task<bool> AnswerInviteAsync(velmora::Union inviting, bool accepted);
    bool ReceiveInvitations() { return file.Data().receiveInvitations; }
    void SetReceiveInvitations(bool receive);

    // Living in it
    bool MayInviteFrom(const std::string& unionId);   // into a closed one only leaders invite
    Task<bool> InviteToUnionAsync(std::string receiverID);
    Task<bool> AskAssistAsync(bool battlePassActive);                 // for lives; from State().unionAssists.requestAvailUnixSec on
    Task<bool> GiveAssistAsync(std::string requestID);                // one life, for which he is paid GetRewardByType(HealthDonate)
    Task<bool> TakeAssistAsync(std::vector<std::string> assistIDs);   // and he has these lives
    const CashData& GetRewardByType(UnionRewardingType type);
    Task<Opt<UnionsStateLeaderboards>> GetUnionLeaderboardsAsync();
    /// What a purchase brings for the others. Owed until the server has it: without a network, and while he is in no union.
    Task<bool> UnionOfferGiftAsync(std::string offerId);
    /// Pays the reward of a gift that another member's purchase brought.
    Task<bool> UnionOfferGiftReceiveAsync(std::string giftId, CashData reward);
    int GetShowedLikesCount(const std::string& giftId) { return file.Data().iconsDictionary.Get(giftId); }
    void SetShowedLikesCount(const std::string& giftId, int likesCount);

    // For leaders; the server refuses others
    enum class JoinAnswer { Answered, Failed, JoinRequestNotFound };
    Task<JoinAnswer> AnswerJoinRequestAsync(std::string userID, bool accepted);
    Task<bool> KickUnionUsersAsync(std::vector<std::string> userIDs);
    Task<bool> SetUnionOwnerAsync(std::string userId);
    /// What stays empty stays as it is, but for the description.
    Task<bool> UpdateUnionAsync(bool newOpen, std::string newName, std::string newDescription, std::string newAvatar,
                                std::optional<LevelId> newMinLevel);

    // Red dots
    bool HasNews(UnionNewsPlace place);
    bool IsNews(UnionNewsPlace place, const std::string& id) { return file.Data().news.HasNew(ToText(place), {id}); }
    void MarkNewsSeen(UnionNewsPlace place);

    /// What the statistics hear of his union with most that is done there.
    EventParameters AboutUnion();

private:
    /// Another union's data, good for a minute.
    template <class T> struct Remembered {
        T data;
        double until = 0;   // real seconds
    };

    state::unions::UnionData& Saved();
    std::int64_t Level();   // the furthest, packed
    std::int64_t EntryLevel(const velmora::Union& asked);
    std::int64_t CalcUserScore();

    Task<ServerResponse<UnionsState>> AskState();
    void OnCopyChanged();
    void OnGateChanged();
    void OnNews(const ServerNotification& news);
    void OnSecond();
    void DropExpired();
    void OnLevelEnd(const Level_End& event);
    void OnProfileChanged();
    Task<> CatchUp();
    Task<> SendScore();

    void Follow(bool isOwnAct = false);
    void OnMoved(const std::string& before, bool isOwnAct);
    void SettleFounding();
    void PayFirstJoining();

    Task<bool> Act(std::string action, Task<ServerResponse<>> call);
    Task<bool> Enter(std::string action, Task<ServerResponse<JoinUnionResponse>> call);
    Task<FindUnionResponse> Find(FindUnionPayload asked, std::string searchBy);
    Task<bool> Found(CreateUnionPayload asked);
    void Report(std::string action) { Report(std::move(action), AboutUnion()); }
    void Report(std::string action, EventParameters parameters);
    void TellWhatHeIs();
    std::vector<std::string> NewsOf(UnionNewsPlace place);

    ApplicationConfig<UnionsSettingsDataSet>& config = Inject();
    PersistentDataProvider<UnionsPersistentData> file;
    ServerCalls calls;
    OnlineGate gate;
    ServerCopy<UnionsState> copy;
    UnionClaims claims;
    std::map<std::string, Remembered<UnionInfo>> unionInfo;
    bool isFoundingNow = false;
    bool isStateFresh = false;   // asked for since the game began, and since the player founded a union
    int secondsUntilRefresh = 0;
    Task<> catchingUp;

    AnalyticsController& analytics = Inject();
    Assets& assets = Inject();
    GameServerAuth& auth = Inject();
    GameState& game = Inject();
    INetworkInfoProvider& network = Inject();
    ProgressControllerFacade& progress = Inject();
    IStateProvider& state = Inject();
    Texts& texts = Inject();
    TimeController& time = Inject();
    UnionChatController& chat = Inject();
    WalletController& wallet = Inject();
};

}
