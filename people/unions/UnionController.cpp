#include "people/unions/UnionController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/device/DeviceInfo.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/time/TimeController.h"
#include "core/utils/JsonParseHelper.h"
#include "core/utils/StringUtils.h"
#include "engine/AtEnd.h"
#include "engine/Random.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Texts.h"
#include "messages/LocationState.h"
#include "messages/PlayerState.h"
#include "people/names/NameHandlerHelper.h"
#include "people/unions/UnionChatController.h"
#include "people/unions/UnionsSettingsDataSet.h"
#include "state/GameState.h"
#include "state/configs/SettingsEntry.h"
#include "state/progress/HotelsId.h"
#include "state/progress/IProgressControllerFacade.h"
#include "state/progress/LevelIdUtils.h"
#include "state/wallet/LivesController.h"
#include "state/wallet/WalletController.h"
#include "ui/IBankUIProvider.h"
#include <filesystem>

namespace velmora {

static const SettingsEntry<UnionsSettingsDataSet> settings("UnionsSettings");
static const Installer installer("UnionsInstaller", [](Container& c) {
    c.Single<UnionChatController>();
    c.Single<UnionController>().As<IStateControllerInterface>();
});

static constexpr int refreshSeconds = 60;   // of what happens without anybody telling: requests end, gifts run out
static constexpr double rememberedSeconds = 60;
static constexpr const char* iconFolder = "pictures/unions/";
static constexpr const char* creationPriceId = "union_creation_price";
static constexpr const char* joiningRewardId = "union_creation_reward";
static constexpr const char* offerGiftCall = "union_offer_gift";
static constexpr const char* healthDonateRewardId = "health_donate_reward";

static const CashData* Find(const std::vector<CashData>& list, std::string_view id) {
    const auto found = std::ranges::find(list, id, &CashData::CashId);
    return found == list.end() || found->IsEmpty() ? nullptr : &*found;
}

void UnionsSettingsDataSet::Check() const {
    if (!Find(Prices, creationPriceId) || !Find(Rewards, joiningRewardId) || !Find(Rewards, healthDonateRewardId))
        throw std::runtime_error("unions lack a price or a reward");
}

/// Why the server has refused; Unavailable when it may have heard nothing, or its answer was lost.
static RpcStatus StatusOf(const ServerResponse<>& answer) {
    if (answer.IsSuccess()) return RpcStatus::OK;
    try {
        if (answer.Exception) std::rethrow_exception(answer.Exception);
    } catch (const RpcException& refused) { return refused.StatusCode; } catch (const std::exception&) {
    }
    return RpcStatus::Unavailable;
}
static bool IsLost(RpcStatus status) {
    using enum RpcStatus;
    return status == Unavailable || status == DeadlineExceeded || status == Cancelled || status == Unknown || status == Internal ||
           status == Unauthenticated;
}

UnionController::UnionController()
    : gate({.key = "ZAD_Unions", .unlockLevel = [this] { return config.DataSet().UnionsSettings.UnlockLevel; }, .group = "unions"}),
      copy(gate, file, &UnionsPersistentData::unionsState, [this] { return AskState(); }) {
    SocketAPI& socket = Inject();
    Ticker& ticker = Inject();
    Listen<&UnionController::OnCopyChanged>(copy.OnChanged);
    Listen<&UnionController::OnGateChanged>(gate.OnChanged);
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
    file.Data().lastRole.reset();
    file.Data().isWelcomeDue = file.Data().shouldShowBecomeUnionLeaderWindow = false;
    file.SaveData();
}

state::unions::UnionData& UnionController::Saved() { return state.State().unionData.OrNew(); }

// What the server says.

Task<ServerResponse<UnionsState>> UnionController::AskState() {
    ServerResponse<UnionsState> answer = co_await calls.Send<UnionsState>("union_get_state");
    isStateFresh |= answer.IsSuccess();
    co_return answer;
}

const UnionsState& UnionController::State() {
    static const UnionsState none;
    const UnionsState* known = copy.Get();
    return known ? *known : none;
}

const Union* UnionController::Union() { return IsPlayerUnionMember() ? &State().own.own : nullptr; }

const std::string& UnionController::UserId() { return auth.UserId(); }

const UnionPlayerInfo* UnionController::TryGetUnionPlayerInfo(std::string_view userId) {
    const auto& players = State().unionPlayers.players;
    const auto found = std::ranges::find(players, userId, &UnionPlayerInfo::userID);
    return found == players.end() ? nullptr : &*found;
}

std::vector<UnionInvite> UnionController::Invites() { return ReceiveInvitations() ? State().invites : std::vector<UnionInvite>(); }

void UnionController::OnGateChanged() {
    if (gate.IsOff()) copy.Forget();
    else if (gate.Works() && catchingUp.IsDone()) catchingUp = CatchUp();
}

/// What happened while the game was offline or closed.
Task<> UnionController::CatchUp() {
    const List<UnionClaim> due = Saved().claims;
    for (UnionClaim& claim : due) co_await Settle(claim, true);
    co_await SendScore();
}

void UnionController::OnNews(const ServerNotification& news) {
    const UnionNews code{news.Code};
    if (code < UnionNews::JoinRequest || code > UnionNews::UserInvite || !gate.Works()) return;
    UnionSetScore scored;
    if (code == UnionNews::SetScore && TryParse(news.Content, scored)) {
        copy.Change([&](UnionsState& known) {
            for (auto& record : known.leaderboards.unionPlayersLeaderboard.records)
                if (record.userID == scored.userID) record.score = scored.score;
        });
        return;
    }
    UnionGiveAssist given;
    if (code == UnionNews::GiveAssist && TryParse(news.Content, given) &&
        std::ranges::any_of(State().unionAssists.requests, [&](const AssistRequest& request) {
            return request.requestID == given.requestID && request.userID == UserId();
        }))
        Report("resources_get", AboutUnion());
    copy.Refresh();
}

/// Requests and presents end by themselves, also without a network.
void UnionController::DropExpired() {
    const auto isOver = [now = time.UnixTimeNowSeconds()](const auto& each) { return each.expireUnixSec <= now; };
    const AssistsState& lives = State().unionAssists;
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
    if (!gate.Works() || !network.IsNetworkReachable() || --secondsUntilRefresh > 0) return;
    secondsUntilRefresh = refreshSeconds;
    if (IsPlayerUnionMember() || !State().joinRequestOut.asked.ID.empty()) copy.Refresh();
    if (IsPlayerUnionMember() && Saved().claims.size() > 0) OnGateChanged();   // an answer was lost, though the line is open
}

/// His union shows him as he is now, as soon as the server has heard of it.
void UnionController::OnProfileChanged() { secondsUntilRefresh = 2; }

void UnionController::OnCopyChanged() {
    Follow();
    OnUnionStateUpdated();
}

/// The one place for every way into a union or out of it: an act, a leader's decision, something that happened while the game was closed.
void UnionController::Follow(bool isOwnAct) {
    if (!copy.Get()) return;
    const std::string& now = State().own.own.ID;
    if (Saved().unionId != now) OnMoved(std::exchange(Saved().unionId, now), isOwnAct);
    else if (const Opt<UserUnionRole>& before = file.Data().lastRole; before && *before != Role())
        file.Set(&UnionsPersistentData::shouldShowBecomeUnionLeaderWindow, IsPlayerLeader() && Role() < *before);
    if (file.Data().lastRole != Role()) file.Set(&UnionsPersistentData::lastRole, Opt<UserUnionRole>(Role()));
    chat.Follow(now);
    SettleFounding();
    PayFirstJoining();
    TellWhatHeIs();
}

void UnionController::OnMoved(const std::string& before, bool isOwnAct) {
    StateChangedEvent::Fire();
    file.Data().shouldShowBecomeUnionLeaderWindow = false;
    file.Data().isWelcomeDue = !isOwnAct && IsPlayerUnionMember() && !IsPlayerLeader();
    file.Data().welcomeCrystals = 0;
    file.SaveData();
    if (IsPlayerUnionMember()) {
        Report("enter", AboutUnion());
        OnGateChanged();   // what is owed to a union goes to this one
    }
    if (!before.empty()) OnLeaveUnion();
}

// Money. Each change of the wallet is saved together with the note that it was made.

const CashData& UnionController::GetCreationPrice() { return *velmora::Find(config.DataSet().Prices, creationPriceId); }

const CashData& UnionController::GetRewardByType(UnionRewardingType type) {
    const bool isJoining = type == UnionRewardingType::JoiningRewarding;
    return *velmora::Find(config.DataSet().Rewards, isJoining ? joiningRewardId : healthDonateRewardId);
}

bool UnionController::IsCreationFree() { return !Saved().isCreatedFirstTime; }

/// The player has pressed "found" and the union is there, however long the answer took. What he can't pay now stays owed.
void UnionController::SettleFounding() {
    if (!Saved().isFounding || isFoundingNow || !isStateFresh) return;
    if (IsPlayerUnionMember() && Role() == UserUnionRole::SuperAdmin) {
        const std::string version = Format("{0}", state.State().stateVersion);
        if (!IsCreationFree() && (!wallet.CanAfford(GetCreationPrice()) || !wallet.Debit(GetCreationPrice(), {"union_creation", version})))
            return Log::Warning("The union {0} is not paid for yet", Saved().unionId);
        Saved().isCreatedFirstTime = Saved().isJoinedFirstTime = true;
    }
    Saved().isFounding = false;
    StateChangedEvent::Fire();
}

void UnionController::PayFirstJoining() {
    if (!IsPlayerUnionMember() || Saved().isJoinedFirstTime || Saved().isFounding || !gate.Shows()) return;
    Saved().isJoinedFirstTime = Saved().isCreatedFirstTime = true;
    const CashData& reward = GetRewardByType(UnionRewardingType::JoiningRewarding);
    wallet.Payroll(reward, {"first_union", Format("{0}", state.State().stateVersion)});
    file.Set(&UnionsPersistentData::welcomeCrystals, reward.GetCrystals());
    StateChangedEvent::Fire();
    OnJoinedFirstTime();
}

/// What has just been noted is on the disk before the server hears of it.
Task<bool> UnionController::Save() {
    StateChangedEvent::Fire();
    return game.ForceSavePlayerState();
}

/// Something that the server does once and that pays the player. It is noted before it is sent, and sent until there is an answer.
Task<bool> UnionController::Claim(UnionClaim claim) {
    if (!network.IsNetworkReachable()) co_return false;
    const Shared<UnionClaim> noted = Saved().claims.Add(claim.Clone());
    if (co_await Save()) co_return co_await Settle(noted, false);
    Saved().claims.Remove(*noted);
    co_return false;
}

Task<bool> UnionController::Settle(Shared<UnionClaim> claim, bool isRepeated) {
    const std::vector<std::string> ids(claim->ids.begin(), claim->ids.end());
    Task<ServerResponse<>> call;
    if (claim->call == "union_take_assists") call = calls.Send(claim->call, TakeAssistPayload{ids});
    else if (claim->call == "union_give_assist") call = calls.Send(claim->call, GiveAssistPayload{ids.at(0)});
    else if (claim->call == offerGiftCall) call = calls.Send(claim->call, UnionOfferGiftPayload{ids.at(0), ids.at(1)});
    else call = calls.Send(claim->call, UnionOfferGiftReceivePayload{ids.at(0)});
    const RpcStatus status = StatusOf(co_await call);
    if (IsLost(status)) co_return false;
    if (status == RpcStatus::FailedPrecondition && claim->call == offerGiftCall) co_return false;   // there will be another union
    // Done already: by the call whose answer was lost.
    const bool isDone = status == RpcStatus::OK || (isRepeated && status == RpcStatus::AlreadyExists);
    if (!Saved().claims.Remove(*claim)) co_return false;   // paid meanwhile, or another player's save is here
    if (isDone) Pay(*claim);
    StateChangedEvent::Fire();
    co_await copy.Refresh();
    co_return isDone;
}

void UnionController::Pay(const UnionClaim& claim) {
    CashData reward;
    const std::string about = claim.ids.size() > 1 ? claim.ids[1] : Format("{0}", state.State().stateVersion);   // the offer that gives it
    if (TryParse(claim.reward, reward)) wallet.Payroll(reward, {claim.source, about});
    if (claim.lives > 0) lives.AddLives(claim.lives);
}

// Acts.

/// The union's own data are told with most acts.
EventParameters UnionController::AboutUnion() {
    if (!IsPlayerUnionMember()) return {};
    return {{"hotel", LevelIdUtils::FromInt64(Union()->minLevel).ToString()}, {"type", Union()->open ? "open" : "close"}};
}

void UnionController::Report(std::string action, EventParameters parameters) {
    parameters["action"] = action;
    analytics.SendCustomEvent("union", std::move(parameters));
}

void UnionController::TellWhatHeIs() {
    static constexpr const char* roles[] = {"superadmin", "admin", "member", "joinrequest"};
    const bool isMember = IsPlayerUnionMember();
    analytics.SetUserProperty("union_id", isMember ? Union()->ID : "");
    analytics.SetUserProperty("union_type_participant", isMember ? roles[std::size_t(Role())] : "");
    analytics.SetUserProperty("union_stats", isMember ? Format("{0}", Union()->totalScore) : "");
}

/// What is shown is asked anew after a success, and when the server knows better.
Task<bool> UnionController::Act(std::string action, Task<ServerResponse<>> call) {
    const RpcStatus status = StatusOf(co_await call);
    if (status == RpcStatus::OK || status == RpcStatus::FailedPrecondition) co_await copy.Refresh();
    if (status != RpcStatus::OK) co_return false;
    if (!action.empty()) Report(action, AboutUnion());
    co_return true;
}

/// An act whose answer is the new state, in whichever union the player is now.
Task<bool> UnionController::Enter(std::string action, Task<ServerResponse<JoinUnionResponse>> call) {
    ServerResponse<JoinUnionResponse> answer = co_await call;
    if (!answer.IsSuccess()) {
        if (StatusOf(answer) == RpcStatus::FailedPrecondition) co_await copy.Refresh();
        co_return false;
    }
    copy.Take(std::move(answer.ResponseMessage.unionsState));
    Follow(true);
    if (!action.empty()) Report(action, AboutUnion());
    co_return true;
}

std::int64_t UnionController::Level() { return LevelIdUtils::ToInt64(progress[HotelsId::CoreHotelId]->LastLocationLevelId()); }

/// The hotel decides, not the level in it.
bool UnionController::MayJoin(const velmora::Union& asked) {
    const LevelId own = LevelIdUtils::FromInt64(Level()), least = LevelIdUtils::FromInt64(asked.minLevel);
    return std::tie(own.region, own.location) >= std::tie(least.region, least.location);
}

std::int64_t UnionController::EntryLevel(const velmora::Union& asked) {
    LevelId level = LevelIdUtils::FromInt64(Level());
    level.level = LevelIdUtils::FromInt64(asked.minLevel).level;
    return LevelIdUtils::ToInt64(level);
}

Task<bool> UnionController::JoinUnionAsync(velmora::Union asked) {
    const EventParameters before = AboutUnion();
    unionInfo.erase(asked.ID);
    unionsInfo.erase(asked.ID);
    const std::string former = Saved().unionId;
    if (!co_await Enter("", calls.Send<JoinUnionResponse>("union_join", JoinUnionPayload{asked.ID, EntryLevel(asked), CalcUserScore()})))
        co_return false;
    if (!former.empty() && Saved().unionId != former) Report("leave", before);
    co_return true;
}

Task<bool> UnionController::UnionCancelJoin() { return Act("", calls.Send("union_cancel_join")); }

Task<bool> UnionController::LeaveUnionAsync() {
    const EventParameters before = AboutUnion();
    const bool hasLeft = co_await Act("", calls.Send("union_leave"));
    if (hasLeft) Report("leave", before);
    co_return hasLeft;
}

Task<UnionController::Creation> UnionController::PayAndCreateUnion(CreateUnionPayload asked) {
    if (IsPlayerUnionMember() || isFoundingNow) co_return Creation::Failed;
    if (!IsCreationFree() && !wallet.CanAfford(GetCreationPrice())) {
        IBankUIProvider::ShowBank("union_creation");
        co_return Creation::NotPaid;
    }
    asked.ownerScore = CalcUserScore();
    if (asked.langTag.empty()) asked.langTag = LanguageCode(texts.Language());
    {
        isFoundingNow = true;
        AtEnd done([this] { isFoundingNow = false; });
        Saved().isFounding = true;
        if (!co_await Save()) co_return Saved().isFounding = false, Creation::Failed;
        ServerResponse<JoinUnionResponse> answer = co_await calls.Send<JoinUnionResponse>("union_create", asked);
        isStateFresh = !IsLost(StatusOf(answer));
        if (answer.IsSuccess()) copy.Take(std::move(answer.ResponseMessage.unionsState));
        // An answer that was lost: the state says whether the union is there. Without one this is found out later.
        else if (!isStateFresh && !co_await copy.Refresh()) co_return Creation::Failed;
    }
    Follow();
    SettleFounding();
    if (!IsPlayerUnionMember()) co_return Creation::Failed;
    Report("create", AboutUnion());
    co_return Creation::Created;
}

Task<bool> UnionController::AnswerInviteAsync(velmora::Union inviting, bool accepted) {
    return Enter(accepted ? "answer_invite_approve" : "answer_invite_reject",
                 calls.Send<JoinUnionResponse>("union_answer_invite",
                                               AnswerInvitePayload{inviting.ID, accepted, CalcUserScore(), EntryLevel(inviting)}));
}

Task<bool> UnionController::InviteToUnionAsync(std::string receiverID) {
    return Act("invite", calls.Send("union_invite", InviteToUnionPayload{receiverID}));
}

Task<bool> UnionController::KickUnionUsersAsync(std::vector<std::string> userIDs) {
    return Act("exclude", calls.Send("union_users_kick", KickGroupUsersParams{std::move(userIDs)}));
}

Task<bool> UnionController::SetUnionOwnerAsync(std::string userId) {
    return Act("assign", calls.Send("union_set_owner", SetUnionOwnerPayload{userId}));
}

Task<UnionController::JoinAnswer> UnionController::AnswerJoinRequestAsync(std::string userID, bool accepted) {
    const RpcStatus status = StatusOf(co_await calls.Send("union_answer_join_request", AnswerJoinRequestPayload{userID, accepted}));
    co_await copy.Refresh();
    if (status == RpcStatus::NotFound) co_return JoinAnswer::JoinRequestNotFound;
    if (status != RpcStatus::OK) co_return JoinAnswer::Failed;
    Report(accepted ? "answer_join_approve" : "answer_join_reject", AboutUnion());
    co_return JoinAnswer::Answered;
}

Task<bool> UnionController::UpdateUnionAsync(bool newOpen, std::string newName, std::string newDescription, std::string newAvatar,
                                             std::optional<LevelId> newMinLevel) {
    if (!IsPlayerUnionMember()) co_return false;
    const velmora::Union now = *Union();
    UpdateUnionPayload asked{now.name, now.description, now.avatar, newOpen, now.minLevel};
    std::string changes;
    const auto note = [&changes](const char* name) { changes += (changes.empty() ? "" : ",") + std::string(name); };
    const auto change = [&note](auto& field, const auto& value, const char* name) {
        if (field == value) return;
        field = value;
        note(name);
    };
    if (!newName.empty()) change(asked.name, newName, "change_name");
    if (!NameHandlerHelper::IsBlank(newDescription) || !NameHandlerHelper::IsBlank(now.description))
        change(asked.description, newDescription.empty() ? " " : newDescription, "change_description");
    if (!newAvatar.empty()) change(asked.avatar, newAvatar, "change_logo");
    if (newOpen != now.open) note("change_open");
    const LevelId least = LevelIdUtils::FromInt64(now.minLevel);
    if (newMinLevel && std::tie(newMinLevel->region, newMinLevel->location) != std::tie(least.region, least.location))
        change(asked.minLevel, LevelIdUtils::ToInt64(*newMinLevel), "change_min_hotel");
    if (changes.empty() || !co_await Act("", calls.Send("union_update", asked))) co_return false;
    EventParameters parameters = AboutUnion();
    parameters["type"] = newOpen ? "open" : "closed";
    parameters["changes"] = changes;
    Report("edit", parameters);
    co_return true;
}

Task<bool> UnionController::AskAssistAsync(bool battlePassActive) {
    if (time.UnixTimeNowSeconds() < State().unionAssists.requestAvailUnixSec) co_return false;
    ServerResponse<AssistsState> answer =
        co_await calls.Send<AssistsState>("union_ask_assist", RequestAssistPayload{AssistanceItem::live, battlePassActive});
    if (!answer.IsSuccess()) co_return false;
    copy.Change([&](UnionsState& known) { known.unionAssists = answer.ResponseMessage; });
    Report("get_help", AboutUnion());
    co_return true;
}

Task<bool> UnionController::GiveAssistAsync(std::string requestID) {
    UnionClaim claim;
    claim.call = "union_give_assist";
    claim.ids.Add(requestID);
    claim.reward = ToJson(GetRewardByType(UnionRewardingType::HealthDonate));
    claim.source = "union_health_donate";
    if (!co_await Claim(std::move(claim))) co_return false;
    Report("help", {});
    Report("resources_spend", AboutUnion());
    co_return true;
}

Task<bool> UnionController::TakeAssistAsync(std::vector<std::string> assistIDs) {
    if (assistIDs.empty()) co_return false;
    UnionClaim claim;
    claim.call = "union_take_assists";
    for (const std::string& id : assistIDs) claim.ids.Add(id);
    claim.lives = int(assistIDs.size());
    co_return co_await Claim(std::move(claim));
}

Task<bool> UnionController::UnionOfferGiftAsync(std::string offerId) {
    UnionClaim claim;
    claim.call = offerGiftCall;
    claim.ids.Add(offerId);
    claim.ids.Add(DrawId());   // the purchase: it gives once, however often it is sent
    const Shared<UnionClaim> noted = Saved().claims.Add(claim.Clone());
    StateChangedEvent::Fire();
    return Settle(noted, true);
}

Task<bool> UnionController::UnionOfferGiftReceiveAsync(std::string giftId, CashData reward) {
    UnionClaim claim;
    claim.call = "union_offer_gift_receive";
    claim.ids.Add(giftId);
    for (const OfferGift& gift : State().offerGifts)
        if (gift.giftID == giftId) claim.ids.Add(gift.offerID);
    claim.reward = ToJson(reward);
    claim.source = "union_purchase_present";
    return Claim(std::move(claim));
}

Task<Opt<UnionsStateLeaderboards>> UnionController::GetUnionLeaderboardsAsync() {
    ServerResponse<GetUnionLeaderboardsResponse> answer = co_await calls.Send<GetUnionLeaderboardsResponse>("union_get_leaderboards");
    if (!answer.IsSuccess()) co_return Opt<UnionsStateLeaderboards>();
    co_return std::move(answer.ResponseMessage.leaderboards);
}

// Other unions.

Task<std::vector<Union>> UnionController::GetRecommendedUnionsAsync(int limit) {
    ServerResponse<UnionsList> answer =
        co_await calls.Send<UnionsList>("union_get_recommended", GetRecommendedUnionsPayload{.minLevel = Level(), .limit = limit});
    co_return std::move(answer.ResponseMessage.unions);
}

Task<std::vector<Union>> UnionController::GetUnionsInfoAsync(std::vector<std::string> ids) {
    std::erase_if(unionsInfo, [](const auto& each) { return each.second.until < Clock::RealNow(); });
    UnionsInfoPayload unknown;
    std::ranges::copy_if(ids, std::back_inserter(unknown.unions), [this](const std::string& id) { return !unionsInfo.contains(id); });
    if (!unknown.unions.empty()) {
        const ServerResponse<FindUnionResponse> answer = co_await calls.Send<FindUnionResponse>("unions_info", unknown);
        for (const velmora::Union& each : answer.ResponseMessage.unionsList.unions)
            unionsInfo[each.ID] = {each, Clock::RealNow() + rememberedSeconds};
    }
    std::vector<velmora::Union> found;
    for (const std::string& id : ids)
        if (const auto known = unionsInfo.find(id); known != unionsInfo.end()) found.push_back(known->second.data);
    co_return found;
}

Task<Opt<UnionInfo>> UnionController::GetUnionInfoAsync(std::string id, bool ignoreCache) {
    std::erase_if(unionInfo, [](const auto& each) { return each.second.until < Clock::RealNow(); });
    if (const auto known = unionInfo.find(id); known != unionInfo.end() && !ignoreCache) co_return known->second.data;
    const ServerResponse<UnionInfo> answer = co_await calls.Send<UnionInfo>("union_info", UnionInfoPayload{id});
    if (!answer.IsSuccess()) co_return Opt<UnionInfo>();
    unionInfo[id] = {answer.ResponseMessage, Clock::RealNow() + rememberedSeconds};
    co_return answer.ResponseMessage;
}

Task<FindUnionResponse> UnionController::Find(FindUnionPayload asked, std::string searchBy) {
    ServerResponse<FindUnionResponse> answer = co_await calls.Send<FindUnionResponse>("union_find", asked);
    if (answer.IsSuccess()) Report("search", searchBy.empty() ? AboutUnion() : EventParameters{{"search_by", searchBy}});
    co_return std::move(answer.ResponseMessage);
}

static Opt<Union> FirstOf(const FindUnionResponse& found) {
    return found.unionsList.unions.empty() ? Opt<Union>() : found.unionsList.unions.front();
}
Task<Opt<Union>> UnionController::FindUnionByIdAsync(std::string id) { co_return FirstOf(co_await Find({.id = id}, "")); }
Task<Opt<Union>> UnionController::FindUnionByTagAsync(std::string tag) { co_return FirstOf(co_await Find({.tag = tag}, "tag")); }

Task<FindUnionResponse> UnionController::FindUnionsAsync(int limit, std::string cursor, std::string name) {
    return Find({.name = name, .limit = limit, .cursor = cursor}, "name");
}

Task<FindUnionResponse> UnionController::FindUnionsAsync(int limit, std::string cursor, std::string langTag, bool searchPrivate,
                                                         bool searchOpen) {
    const int open = searchPrivate == searchOpen ? -1 : searchOpen;
    return Find({.limit = limit, .cursor = cursor, .langTag = langTag, .open = open}, "lang_tag_and_open");
}

// How far the player is in all hotels.

std::int64_t UnionController::CalcUserScore() {
    std::int64_t score = 0;
    for (const std::string& branch : progress.GetAllUnlockStrategiesId())
        for (auto [index, region] : progress[branch]->Progress().regionsMap)
            for (const auto& location : region.locations) score += location.levelId ? location.levelId->level : 0;
    return std::max<std::int64_t>(score, 1);
}

Task<> UnionController::SendScore() {
    const std::int64_t score = CalcUserScore();
    if (Saved().score != score) {
        Saved().score = score;
        StateChangedEvent::Fire();
    }
    if (network.IsNetworkReachable()) co_await calls.Send("union_set_score", SetUnionScorePayload{score});
}

void UnionController::OnLevelEnd(const Level_End& event) {
    if (event.Win && gate.Works()) SendScore();
}

std::vector<std::string> UnionController::GetAllIcons() {
    std::vector<std::string> ids;
    for (const std::string& address : assets.Find(iconFolder)) ids.push_back(std::filesystem::path(address).stem().string());
    return ids;
}

std::string UnionController::GetIcon(const std::string& avatar) {
    const std::string picture = iconFolder + avatar;
    return !avatar.empty() && assets.Has(picture) ? picture : "pictures/union-shield";
}

// What the player has seen and set.

void UnionController::SetAnnounceShowed() {
    file.Set(&UnionsPersistentData::isAnnounceShowed, true);
    OnUnionStateUpdated();
}

void UnionController::BecomeUnionLeaderWindowShowed() { file.Set(&UnionsPersistentData::shouldShowBecomeUnionLeaderWindow, false); }

void UnionController::SetWelcomed() {
    if (file.Data().isWelcomeDue) file.Set(&UnionsPersistentData::isWelcomeDue, false);
}

void UnionController::SetReceiveInvitations(bool receive) {
    file.Set(&UnionsPersistentData::receiveInvitations, receive);
    OnUnionStateUpdated();
}

void UnionController::SetShowedLikesCount(const std::string& giftId, int likesCount) {
    file.Data().iconsDictionary[giftId] = likesCount;
    file.SaveData();
}

std::vector<std::string> UnionController::NewsOf(UnionNewsPlace place) {
    std::vector<std::string> ids;
    if (place != UnionNewsPlace::Chat) {
        for (const UnionInvite& invite : Invites()) ids.push_back(invite.sender.userID + "_" + invite.inviting.ID);
        for (const UnionJoinRequestIn& request : State().own.joinRequests) ids.push_back(request.sender.userID);
    }
    if (place != UnionNewsPlace::SubMenu) {
        for (const OfferGift& gift : State().offerGifts) ids.push_back(gift.giftID);
        for (const AssistRequest& request : State().unionAssists.requests)
            if (request.userID != UserId()) ids.push_back(request.requestID);
    }
    return ids;
}

bool UnionController::HasNews(UnionNewsPlace place) { return file.Data().news.HasNew(ToText(place), NewsOf(place)); }

void UnionController::MarkNewsSeen(UnionNewsPlace place) {
    if (!HasNews(place)) return;
    file.Data().news.Mark(ToText(place), NewsOf(place));
    file.SaveData();
    OnUnionStateUpdated();
}

}
