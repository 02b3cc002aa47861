/*
 * Keeps the player's copy of the server's union state and draws the consequences when it changes.
 * Notices, a timer and his own profile changes lead to a refresh; a changed copy goes through
 * Follow, which handles a move between unions, the chat, the price of founding, the first joining
 * reward and the statistics, in that order. Saved() belongs to the player's save, while the file
 * holds what this device knows and has shown. Reconnecting sends open claims and the score again.
 */
#include "people/unions/UnionController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/time/TimeController.h"
#include "core/utils/EnumerableExtensions.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/asset/Assets.h"
#include "messages/LocationState.h"
#include "messages/PlayerState.h"
#include "people/unions/UnionChatController.h"
#include "people/unions/UnionsSettingsDataSet.h"
#include "state/configs/SettingsEntry.h"
#include "state/progress/HotelsId.h"
#include "state/progress/LevelIdUtils.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include <filesystem>

namespace velmora {

static const SettingsEntry<UnionsSettingsDataSet> settings("UnionsSettings");
static const Installer unionsInstaller("UnionsInstaller", [](Container& c) {
    c.Single<UnionChatController>();
    c.Single<UnionController>().As<IStateControllerInterface>();
});

static constexpr int refreshSeconds = 60;   // of what happens without anybody telling: requests end, gifts run out
static constexpr const char* iconFolder = "pictures/unions/";
static constexpr const char* creationPriceId = "union_creation_price";
static constexpr const char* joiningRewardId = "union_creation_reward";
static constexpr const char* healthDonateRewardId = "health_donate_reward";

static const CashData* Find(const std::vector<CashData>& list, std::string_view id) {
    // An empty entry counts as missing, so Check refuses it as well.
    const auto* found = FindBy(list, id, &CashData::CashId);
    return !found || found->IsEmpty() ? nullptr : found;
}

// GetCreationPrice and GetRewardByType dereference what they find without a test, and rely on
// these three entries being there.
void UnionsSettingsDataSet::Check() const {
    if (!Find(Prices, creationPriceId) || !Find(Rewards, joiningRewardId) || !Find(Rewards, healthDonateRewardId))
        throw std::runtime_error("unions lack a price or a reward");
}

UnionController::UnionController()
    : gate({.key = "ZAD_Unions", .unlockLevel = [this] { return config.DataSet().UnionsSettings.UnlockLevel; }, .group = "unions"}),
      copy(gate, file, &UnionsPersistentData::unionsState, [this] { return AskState(); }),
      claims(calls, copy) {
    SocketAPI& socket = Inject();
    Ticker& ticker = Inject();
    Listen<&UnionController::OnCopyChanged>(copy.OnChanged);
    Listen<&UnionController::OnGateChanged>(gate.OnChanged);
    // A new connection is handled like an opened gate: what could not be sent before is sent now.
    Listen<&UnionController::OnGateChanged>(socket.SocketConnected);
    Listen<&UnionController::OnNews>(socket.ReceivedNotification);
    Listen<&UnionController::OnSecond>(ticker.OnOneSecondTickOnlyLobby);
    Listen<&UnionController::OnLevelEnd>();
    Listen<Profile_UserNameChanged, &UnionController::OnProfileChanged>();
    Listen<Profile_SaveChanges, &UnionController::OnProfileChanged>();
}

/// A save from elsewhere may be in another union than the one that this device knows.
void UnionController::PostLoad() {
    if (!copy.Get() || State().own.own.ID == Saved().unionId) return;
    copy.Forget();
    // Without a former role, Follow doesn't take the role in the other union for a promotion.
    file.Data().lastRole.reset();
    file.Data().isWelcomeDue = file.Data().shouldShowBecomeUnionLeaderWindow = false;
    file.SaveData();
}

state::unions::UnionData& UnionController::Saved() { return state.State().unionData.OrNew(); }

// What the server says

Task<ServerResponse<UnionsState>> UnionController::AskState() {
    ServerResponse<UnionsState> answer = co_await calls.Send<UnionsState>("union_get_state");
    // Once an answer has succeeded this stays true. SettleFounding waits for it, because a copy
    // from the file may be older than the founding.
    isStateFresh |= answer.IsSuccess();
    co_return answer;
}

const UnionsState& UnionController::State() { return copy.Known(); }

const Union* UnionController::Union() { return IsPlayerUnionMember() ? &State().own.own : nullptr; }

const std::string& UnionController::UserId() { return auth.UserId(); }

const UnionPlayerInfo* UnionController::TryGetUnionPlayerInfo(std::string_view userId) {
    const auto& players = State().unionPlayers.players;
    return FindBy(players, userId, &UnionPlayerInfo::userID);
}

// The setting hides the invitations but leaves them in the copy, so they show again when it is
// turned back on.
std::vector<UnionInvite> UnionController::Invites() { return ReceiveInvitations() ? State().invites : std::vector<UnionInvite>(); }

void UnionController::OnGateChanged() {
    // While one catch-up is running, no second one starts and sends the same claims.
    if (gate.IsOff()) copy.Forget();
    else if (gate.Works() && catchingUp.IsDone()) catchingUp = CatchUp();
}

/// What happened while the game was offline or closed.
Task<> UnionController::CatchUp() {
    co_await claims.Repeat();
    co_await SendScore();
}

void UnionController::OnNews(const ServerNotification& news) {
    const UnionNews code{news.Code};
    // Union news has the codes 10 to 22; other notifications come through the same event and are
    // left alone.
    if (code < UnionNews::JoinRequest || code > UnionNews::UserInvite || !gate.Works()) return;
    UnionSetScore scored;
    // A score notice holds all that is needed, so the copy is changed without asking the server.
    // If its content can't be parsed, the refresh at the end makes up for it.
    if (code == UnionNews::SetScore && TryParse(news.Content, scored)) {
        copy.Change([&](UnionsState& known) {
            for (auto& record : known.leaderboards.unionPlayersLeaderboard.records)
                if (record.userID == scored.userID) record.score = scored.score;
        });
        return;
    }
    UnionGiveAssist given;
    // Looked up before the refresh, in the copy that still has the request as it was. Help for
    // somebody else's request isn't reported.
    if (code == UnionNews::GiveAssist && TryParse(news.Content, given) &&
        std::ranges::any_of(State().unionAssists.requests, [&](const AssistRequest& request) {
            return request.requestID == given.requestID && request.userID == UserId();
        }))
        Report("resources_get");
    copy.Refresh();
}

/// Requests and presents end by themselves, also without a network.
void UnionController::DropExpired() {
    // What expires at second 100 is over at 100. The time is taken once, so that all three lists
    // are measured by the same moment.
    const auto isOver = [now = time.UnixTimeNowSeconds()](const auto& each) { return each.expireUnixSec <= now; };
    const AssistsState& lives = State().unionAssists;
    // This runs every second in the lobby, so it looks first and leaves the copy alone when
    // nothing has ended.
    if (std::ranges::none_of(lives.requests, isOver) && std::ranges::none_of(lives.pendingAssists, isOver) &&
        std::ranges::none_of(State().offerGifts, isOver))
        return;
    copy.Change([&](UnionsState& known) {
        std::erase_if(known.unionAssists.requests, isOver);
        std::erase_if(known.unionAssists.pendingAssists, isOver);
        std::erase_if(known.offerGifts, isOver);
    });
}

void UnionController::OnSecond() {
    DropExpired();
    // The count stands still while the gate is closed or the network is gone. Set to 60, it lets
    // the sixtieth counted second through.
    if (!gate.Works() || !network.IsNetworkReachable() || --secondsUntilRefresh > 0) return;
    secondsUntilRefresh = refreshSeconds;
    // A player without a union or a pending request has nothing to poll for.
    if (IsPlayerUnionMember() || !State().joinRequestOut.asked.ID.empty()) copy.Refresh();
    if (IsPlayerUnionMember() && claims.AreOpen()) OnGateChanged();   // an answer was lost, though the line is open
}

/// His union shows him as he is now, as soon as the server has heard of it.
void UnionController::OnProfileChanged() { secondsUntilRefresh = 2; }

void UnionController::OnCopyChanged() {
    // Follow comes first, so that listeners find the windows' flags, the chat and the payments
    // already settled.
    Follow();
    OnUnionStateUpdated();
}

/// The one place for every way into a union or out of it: an act, a leader's decision, something that happened while the game was closed.
void UnionController::Follow(bool isOwnAct) {
    // No copy means that nothing is known, not that he is in no union; going on would count as
    // leaving.
    if (!copy.Get()) return;
    const std::string& now = State().own.own.ID;
    // The new id is stored before OnMoved runs, which gets the old one. In the same union the
    // roles are compared instead: a lower value ranks higher, so only a rise to leader makes the
    // window due, not a step down.
    if (Saved().unionId != now) OnMoved(std::exchange(Saved().unionId, now), isOwnAct);
    else if (const Opt<UserUnionRole>& before = file.Data().lastRole; before && *before != Role())
        file.Set(&UnionsPersistentData::shouldShowBecomeUnionLeaderWindow, IsPlayerLeader() && Role() < *before);
    // Updated after the comparison above, which needs the former role.
    if (file.Data().lastRole != Role()) file.Set(&UnionsPersistentData::lastRole, Opt<UserUnionRole>(Role()));
    chat.Follow(now);
    // Founding is settled before the joining reward, because it marks that reward as used up: a
    // founder doesn't get it.
    SettleFounding();
    PayFirstJoining();
    TellWhatHeIs();
}

void UnionController::OnMoved(const std::string& before, bool isOwnAct) {
    StateChangedEvent::Fire();
    file.Data().shouldShowBecomeUnionLeaderWindow = false;
    // The welcome is for a member whom somebody else's decision brought in, such as an accepted
    // request, not for one who has just joined by his own act.
    file.Data().isWelcomeDue = !isOwnAct && IsPlayerUnionMember() && !IsPlayerLeader();
    // Cleared at the move; PayFirstJoining runs later in Follow and fills it in if there is a
    // reward.
    file.Data().welcomeCrystals = 0;
    file.SaveData();
    if (IsPlayerUnionMember()) {
        Report("enter");
        OnGateChanged();   // what is owed to a union goes to this one
    }
    // A direct change from one union to another gives both an entry and a leave.
    if (!before.empty()) OnLeaveUnion();
}

// Money. Each change of the wallet is saved together with the note that it was made.

const CashData& UnionController::GetCreationPrice() { return *velmora::Find(config.DataSet().Prices, creationPriceId); }

const CashData& UnionController::GetRewardByType(UnionRewardingType type) {
    const bool isJoining = type == UnionRewardingType::JoiningRewarding;
    return *velmora::Find(config.DataSet().Rewards, isJoining ? joiningRewardId : healthDonateRewardId);
}

// The first joining reward sets this flag too, so founding is free only for a player who has
// neither founded a union nor had that reward.
bool UnionController::IsCreationFree() { return !Saved().isCreatedFirstTime; }

/// The player has pressed "found" and the union is there, however long the answer took. What he can't pay now stays owed.
void UnionController::SettleFounding() {
    // While the founding call is still running, or before the server has answered once, the state
    // can't tell whether the union came about.
    if (!Saved().isFounding || isFoundingNow || !isStateFresh) return;
    // If he isn't the super admin of a union now, the founding came to nothing, and the note is
    // dropped without a charge.
    if (IsPlayerUnionMember() && Role() == UserUnionRole::SuperAdmin) {
        const std::string version = Format("{0}", state.State().stateVersion);
        // Returning here keeps isFounding set, so the payment is tried again at the next Follow.
        // IsCreationFree has to be asked before the next line changes its answer.
        if (!IsCreationFree() && (!wallet.CanAfford(GetCreationPrice()) || !wallet.Debit(GetCreationPrice(), {"union_creation", version})))
            return Log::Warning("The union {0} is not paid for yet", Saved().unionId);
        Saved().isCreatedFirstTime = Saved().isJoinedFirstTime = true;
    }
    Saved().isFounding = false;
    StateChangedEvent::Fire();
}

void UnionController::PayFirstJoining() {
    // While a founding is open the reward waits, since its settlement may rule the reward out.
    if (!IsPlayerUnionMember() || Saved().isJoinedFirstTime || Saved().isFounding || !gate.Shows()) return;
    Saved().isJoinedFirstTime = Saved().isCreatedFirstTime = true;
    const CashData& reward = GetRewardByType(UnionRewardingType::JoiningRewarding);
    wallet.Payroll(reward, {"first_union", Format("{0}", state.State().stateVersion)});
    file.Set(&UnionsPersistentData::welcomeCrystals, reward.GetCrystals());
    StateChangedEvent::Fire();
    OnJoinedFirstTime();
}

// How far the player is

std::int64_t UnionController::Level() { return LevelIdUtils::ToInt64(progress[HotelsId::CoreHotelId]->LastLocationLevelId()); }

/// For servers that compare whole levels: only his hotel shall count.
std::int64_t UnionController::EntryLevel(const velmora::Union& asked) {
    // Keeps the player's hotel and takes the union's level. At hotel 2, level 5, with hotel 2,
    // level 30 asked, this gives hotel 2, level 30, so the level within the hotel can't keep him
    // out.
    LevelId level = LevelIdUtils::FromInt64(Level());
    level.level = LevelIdUtils::FromInt64(asked.minLevel).level;
    return LevelIdUtils::ToInt64(level);
}

std::int64_t UnionController::CalcUserScore() {
    std::int64_t score = 0;
    // Adds up the level numbers of all locations in all branches, with nothing for a location
    // without a level: 3, 5 and none give 8.
    for (const std::string& branch : progress.GetAllUnlockStrategiesId())
        for (auto [index, region] : progress[branch]->Progress().regionsMap)
            for (const auto& location : region.locations) score += location.levelId ? location.levelId->level : 0;
    // A player without any level still scores 1.
    return std::max<std::int64_t>(score, 1);
}

Task<> UnionController::SendScore() {
    const std::int64_t score = CalcUserScore();
    // The save is touched only when the score has changed, but the score is sent regardless,
    // because an earlier sending may have failed.
    if (Saved().score != score) {
        Saved().score = score;
        StateChangedEvent::Fire();
    }
    if (network.IsNetworkReachable()) co_await calls.Send("union_set_score", SetUnionScorePayload{score});
}

void UnionController::OnLevelEnd(const Level_End& event) {
    if (event.Win && gate.Works()) SendScore();
}

// What the statistics hear

EventParameters UnionController::AboutUnion() {
    // Union() is null outside a union, so this has to come before it is used.
    if (!IsPlayerUnionMember()) return {};
    return {{"hotel", LevelIdUtils::FromInt64(Union()->minLevel).ToString()}, {"type", Union()->open ? "open" : "close"}};
}

void UnionController::Report(std::string action, EventParameters parameters) {
    // An "action" among the given parameters is overwritten.
    parameters["action"] = action;
    analytics.SendCustomEvent("union", std::move(parameters));
}

void UnionController::TellWhatHeIs() {
    // Indexed by the role's number, so the order must match UserUnionRole.
    static constexpr const char* roles[] = {"superadmin", "admin", "member", "joinrequest"};
    const bool isMember = IsPlayerUnionMember();
    // Outside a union the properties are set to empty text, which replaces what the last union
    // left there.
    analytics.SetUserProperty("union_id", isMember ? Union()->ID : "");
    analytics.SetUserProperty("union_type_participant", isMember ? roles[std::size_t(Role())] : "");
    analytics.SetUserProperty("union_stats", isMember ? Format("{0}", Union()->totalScore) : "");
}

// Emblems

std::vector<std::string> UnionController::GetAllIcons() {
    std::vector<std::string> ids;
    // An emblem's id is its file name without folder and extension: "pictures/unions/fox.png"
    // gives "fox", and GetIcon puts the folder back in front.
    for (const std::string& address : assets.Find(iconFolder)) ids.push_back(std::filesystem::path(address).stem().string());
    return ids;
}

std::string UnionController::GetIcon(const std::string& avatar) {
    const std::string picture = iconFolder + avatar;
    // Without an avatar, or with one that this game has no picture for, the plain shield is shown.
    return !avatar.empty() && assets.Has(picture) ? picture : "pictures/union-shield";
}

// What the player has seen and set

void UnionController::SetAnnounceShowed() {
    file.Set(&UnionsPersistentData::isAnnounceShowed, true);
    OnUnionStateUpdated();
}

void UnionController::BecomeUnionLeaderWindowShowed() { file.Set(&UnionsPersistentData::shouldShowBecomeUnionLeaderWindow, false); }

void UnionController::SetWelcomed() {
    // The file is written only if a welcome was due.
    if (file.Data().isWelcomeDue) file.Set(&UnionsPersistentData::isWelcomeDue, false);
}

void UnionController::SetReceiveInvitations(bool receive) {
    file.Set(&UnionsPersistentData::receiveInvitations, receive);
    OnUnionStateUpdated();
}

void UnionController::SetShowedLikesCount(const std::string& giftId, int likesCount) {
    // Changed in place rather than through Set, so it has to be saved explicitly.
    file.Data().iconsDictionary[giftId] = likesCount;
    file.SaveData();
}

// Chat leaves out invitations and join requests, SubMenu leaves out gifts and requests for lives,
// and another place gets both groups.
std::vector<std::string> UnionController::NewsOf(UnionNewsPlace place) {
    std::vector<std::string> ids;
    if (place != UnionNewsPlace::Chat) {
        // Sender and union together make the id, so an invitation to the same union from someone
        // else counts as news again.
        for (const UnionInvite& invite : Invites()) ids.push_back(invite.sender.userID + "_" + invite.inviting.ID);
        for (const UnionJoinRequestIn& request : State().own.joinRequests) ids.push_back(request.sender.userID);
    }
    if (place != UnionNewsPlace::SubMenu) {
        for (const OfferGift& gift : State().offerGifts) ids.push_back(gift.giftID);
        // His own requests are no news to him.
        for (const AssistRequest& request : State().unionAssists.requests)
            if (request.userID != UserId()) ids.push_back(request.requestID);
    }
    return ids;
}

bool UnionController::HasNews(UnionNewsPlace place) { return file.Data().news.HasNew(ToText(place), NewsOf(place)); }

void UnionController::MarkNewsSeen(UnionNewsPlace place) {
    // With nothing new, neither the file is written nor the listeners called, even when one of
    // them comes back here during the update.
    if (!HasNews(place)) return;
    file.Data().news.Mark(ToText(place), NewsOf(place));
    file.SaveData();
    OnUnionStateUpdated();
}

}
