/*
 * Carries out what a player does with unions by calls to the server, and changes the local copy of
 * the state from its answers and not beforehand. Act asks for the state anew, while Enter finds it
 * in the answer itself. Assists and gifts that give something go through `claims` instead.
 * Founding is noted in the save before its call goes out, because it costs something and the
 * answer may be lost. Successful acts are reported to the statistics.
 */
#include "core/EventManager.h"
#include "core/device/DeviceInfo.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "engine/AtEnd.h"
#include "engine/Random.h"
#include "engine/asset/Texts.h"
#include "people/names/NameHandlerHelper.h"
#include "people/unions/UnionController.h"
#include "state/GameState.h"
#include "state/progress/LevelIdUtils.h"
#include "state/wallet/WalletController.h"
#include "ui/IBankUIProvider.h"

// What a player can do with unions: the acts of UnionController.
namespace velmora {

static constexpr double rememberedSeconds = 60;

/// What is shown is asked anew after a success, and when the server knows better. Without a name it is reported by whoever acts.
Task<bool> UnionController::Act(std::string action, Task<ServerResponse<>> call) {
    const RpcStatus status = (co_await call).Status();
    // The result follows the act's own status: a refresh that fails does not turn a success into a
    // failure.
    if (status == RpcStatus::OK || status == RpcStatus::FailedPrecondition) co_await copy.Refresh();
    if (status != RpcStatus::OK) co_return false;
    if (!action.empty()) Report(action);
    co_return true;
}

/// An act whose answer is the new state, in whichever union the player is now.
Task<bool> UnionController::Enter(std::string action, Task<ServerResponse<JoinUnionResponse>> call) {
    ServerResponse<JoinUnionResponse> answer = co_await call;
    if (answer.Status() == RpcStatus::FailedPrecondition) co_await copy.Refresh();
    if (!answer.IsSuccess()) co_return false;
    // The answer brings the state with it, so no second call is needed. After a failure other than
    // FailedPrecondition the copy stays as it was.
    copy.Take(std::move(answer.ResponseMessage.unionsState));
    Follow(true);
    if (!action.empty()) Report(action);
    co_return true;
}

// Finding one

Task<std::vector<Union>> UnionController::GetRecommendedUnionsAsync(int limit) {
    ServerResponse<UnionsList> answer =
        co_await calls.Send<UnionsList>("union_get_recommended", GetRecommendedUnionsPayload{.minLevel = Level(), .limit = limit});
    co_return std::move(answer.ResponseMessage.unions);
}

Task<Opt<UnionInfo>> UnionController::GetUnionInfoAsync(std::string id, bool ignoreCache) {
    // Each call clears out whatever has expired, not just the union asked for, so the map does not
    // keep every union that was ever looked at.
    std::erase_if(unionInfo, [](const auto& each) { return each.second.until < Clock::RealNow(); });
    // `ignoreCache` skips only the reading: the fresh answer is still remembered for the next 60
    // seconds.
    if (const auto known = unionInfo.find(id); known != unionInfo.end() && !ignoreCache) co_return known->second.data;
    const ServerResponse<UnionInfo> answer = co_await calls.Send<UnionInfo>("union_info", UnionInfoPayload{id});
    // A failure is not remembered, so the next call asks the server again.
    if (!answer.IsSuccess()) co_return Opt<UnionInfo>();
    unionInfo[id] = {answer.ResponseMessage, Clock::RealNow() + rememberedSeconds};
    co_return answer.ResponseMessage;
}

Task<FindUnionResponse> UnionController::Find(FindUnionPayload asked, std::string searchBy) {
    ServerResponse<FindUnionResponse> answer = co_await calls.Send<FindUnionResponse>("union_find", asked);
    // A search by id passes no `searchBy`, and its event then carries what AboutUnion tells
    // instead.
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
    // Both or neither means no filter and goes out as -1. Otherwise 1 asks for open unions and 0
    // for closed ones.
    const int open = searchPrivate == searchOpen ? -1 : searchOpen;
    return Find({.limit = limit, .cursor = cursor, .langTag = langTag, .open = open}, "lang_tag_and_open");
}

// Coming and going

Task<UnionController::Creation> UnionController::PayAndCreateUnion(CreateUnionPayload asked) {
    // isFoundingNow turns away a second tap while the first still waits for the server, which
    // could otherwise found and charge twice.
    if (IsPlayerUnionMember() || isFoundingNow) co_return Creation::Failed;
    // The wallet is only looked into here; nothing is taken before it is known whether the union
    // is there.
    if (!IsCreationFree() && !wallet.CanAfford(GetCreationPrice())) {
        IBankUIProvider::ShowBank("union_creation");
        co_return Creation::NotPaid;
    }
    // The score is set here whatever the caller gave; the language only where he left it empty.
    asked.ownerScore = CalcUserScore();
    if (asked.langTag.empty()) asked.langTag = LanguageCode(texts.Language());
    if (!co_await Found(std::move(asked))) co_return Creation::Failed;
    Follow();
    SettleFounding();
    // Found says that the state is known, not that there is a union: a refusal by the server gets
    // this far too. So the membership decides.
    if (!IsPlayerUnionMember()) co_return Creation::Failed;
    Report("create");
    co_return Creation::Created;
}

/// True when the state says whether the union is there. Else that is found out later, and paid then.
Task<bool> UnionController::Found(CreateUnionPayload asked) {
    isFoundingNow = true;
    AtEnd done([this] { isFoundingNow = false; });
    // The note must be saved before the call goes out. If the game dies in between, a later start
    // can still see that a founding was under way. When saving fails, nothing has been sent yet,
    // so the note is taken back.
    Saved().isFounding = true;
    StateChangedEvent::Fire();
    if (!co_await game.ForceSavePlayerState()) {
        Saved().isFounding = false;
        co_return false;
    }
    ServerResponse<JoinUnionResponse> answer = co_await calls.Send<JoinUnionResponse>("union_create", asked);
    // A refusal is an answer as well. Only a lost one leaves open whether the union exists, and
    // then the refresh has to tell. If that fails too, `isFounding` stays set in the save and the
    // question remains for later.
    isStateFresh = !answer.IsLost();
    if (answer.IsSuccess()) copy.Take(std::move(answer.ResponseMessage.unionsState));
    co_return isStateFresh || co_await copy.Refresh();
}

Task<bool> UnionController::JoinUnionAsync(velmora::Union asked) {
    // Taken before the call, as afterwards the state may speak of the new union.
    const EventParameters before = AboutUnion();
    // Joining changes its members, so what was remembered about it would be out of date.
    unionInfo.erase(asked.ID);
    const std::string former = Saved().unionId;
    if (!co_await Enter("", calls.Send<JoinUnionResponse>("union_join", JoinUnionPayload{asked.ID, EntryLevel(asked), CalcUserScore()})))
        co_return false;
    // A successful call may leave the player where he was, as when a closed union first has to
    // answer his request. So "leave" is reported only if he had a union and is no longer in it.
    if (!former.empty() && Saved().unionId != former) Report("leave", before);
    co_return true;
}

Task<bool> UnionController::UnionCancelJoin() { return Act("", calls.Send("union_cancel_join")); }

Task<bool> UnionController::LeaveUnionAsync() {
    // Once he has left, the state no longer tells which union it was.
    const EventParameters before = AboutUnion();
    const bool hasLeft = co_await Act("", calls.Send("union_leave"));
    if (hasLeft) Report("leave", before);
    co_return hasLeft;
}

Task<bool> UnionController::AnswerInviteAsync(velmora::Union inviting, bool accepted) {
    return Enter(accepted ? "answer_invite_approve" : "answer_invite_reject",
                 calls.Send<JoinUnionResponse>("union_answer_invite",
                                               AnswerInvitePayload{inviting.ID, accepted, CalcUserScore(), EntryLevel(inviting)}));
}

// Living in it

bool UnionController::MayInviteFrom(const std::string& unionId) {
    const velmora::Union* home = Union();
    // Nobody is invited from the player's own union into it again, and from a closed union only
    // its leader may invite.
    return home && home->ID != unionId && (home->open || IsPlayerLeader());
}

Task<bool> UnionController::InviteToUnionAsync(std::string receiverID) {
    return Act("invite", calls.Send("union_invite", InviteToUnionPayload{receiverID}));
}

Task<bool> UnionController::AskAssistAsync(bool battlePassActive) {
    // Too early a request is turned down here without a call.
    if (time.UnixTimeNowSeconds() < State().unionAssists.requestAvailUnixSec) co_return false;
    ServerResponse<AssistsState> answer =
        co_await calls.Send<AssistsState>("union_ask_assist", RequestAssistPayload{AssistanceItem::live, battlePassActive});
    if (!answer.IsSuccess()) co_return false;
    // The answer holds only the assists, so the rest of the known state stays untouched.
    copy.Change([&](UnionsState& known) { known.unionAssists = answer.ResponseMessage; });
    Report("get_help");
    co_return true;
}

Task<bool> UnionController::GiveAssistAsync(std::string requestID) {
    // Helping rewards the helper, so it goes out as a claim that carries the reward, and not
    // through Act.
    UnionClaim claim;
    claim.call = "union_give_assist";
    claim.ids = {requestID};
    claim.reward = ToJson(GetRewardByType(UnionRewardingType::HealthDonate));
    claim.source = "union_health_donate";
    if (!co_await claims.Claim(std::move(claim))) co_return false;
    Report("help", {});
    Report("resources_spend");
    co_return true;
}

Task<bool> UnionController::TakeAssistAsync(std::vector<std::string> assistIDs) {
    if (assistIDs.empty()) co_return false;
    UnionClaim claim;
    claim.call = "union_take_assists";
    claim.ids.assign(assistIDs.begin(), assistIDs.end());
    // One life for each assist: three ids give 3.
    claim.lives = int(assistIDs.size());
    co_return co_await claims.Claim(std::move(claim));
}

Task<bool> UnionController::UnionOfferGiftAsync(std::string offerId) {
    UnionClaim claim;
    claim.call = "union_offer_gift";
    // The id is drawn anew at each call of this method, so buying the same offer twice makes two
    // purchases.
    claim.ids = {offerId, DrawId()};   // the purchase: it gives once, however often it is sent
    return claims.Owe(claim);
}

Task<bool> UnionController::UnionOfferGiftReceiveAsync(std::string giftId, CashData reward) {
    UnionClaim claim;
    claim.call = "union_offer_gift_receive";
    claim.ids = {giftId};
    // The offer behind the gift is looked up in the known state. If the gift is not there, the
    // claim goes out with its id alone.
    for (const OfferGift& gift : State().offerGifts)
        if (gift.giftID == giftId) claim.ids.Add(gift.offerID);
    claim.reward = ToJson(reward);
    claim.source = "union_purchase_present";
    return claims.Claim(std::move(claim));
}

Task<Opt<UnionsStateLeaderboards>> UnionController::GetUnionLeaderboardsAsync() {
    ServerResponse<GetUnionLeaderboardsResponse> answer = co_await calls.Send<GetUnionLeaderboardsResponse>("union_get_leaderboards");
    if (!answer.IsSuccess()) co_return Opt<UnionsStateLeaderboards>();
    co_return std::move(answer.ResponseMessage.leaderboards);
}

// For leaders

Task<UnionController::JoinAnswer> UnionController::AnswerJoinRequestAsync(std::string userID, bool accepted) {
    const RpcStatus status = (co_await calls.Send("union_answer_join_request", AnswerJoinRequestPayload{userID, accepted})).Status();
    // Refreshed whatever the status: after NotFound, too, the list of requests on the screen is
    // out of date.
    co_await copy.Refresh();
    if (status == RpcStatus::NotFound) co_return JoinAnswer::JoinRequestNotFound;
    if (status != RpcStatus::OK) co_return JoinAnswer::Failed;
    Report(accepted ? "answer_join_approve" : "answer_join_reject");
    co_return JoinAnswer::Answered;
}

Task<bool> UnionController::KickUnionUsersAsync(std::vector<std::string> userIDs) {
    return Act("exclude", calls.Send("union_users_kick", KickGroupUsersParams{std::move(userIDs)}));
}

Task<bool> UnionController::SetUnionOwnerAsync(std::string userId) {
    return Act("assign", calls.Send("union_set_owner", SetUnionOwnerPayload{userId}));
}

/// As the statistics name it.
static std::string ChangesOf(const Union& before, const UpdateUnionPayload& now) {
    // The names are joined by commas in the order of this table: a new name and a new logo give
    // "change_name,change_logo".
    std::string changes;
    for (const auto& [isChanged, name] : {std::pair(now.name != before.name, "change_name"),
                                          {now.description != before.description, "change_description"},
                                          {now.avatar != before.avatar, "change_logo"},
                                          {now.open != before.open, "change_open"},
                                          {now.minLevel != before.minLevel, "change_min_hotel"}})
        if (isChanged) changes += (changes.empty() ? "" : ",") + std::string(name);
    return changes;
}

Task<bool> UnionController::UpdateUnionAsync(bool newOpen, std::string newName, std::string newDescription, std::string newAvatar,
                                             std::optional<LevelId> newMinLevel) {
    if (!IsPlayerUnionMember()) co_return false;
    const velmora::Union now = *Union();
    // The call carries all the fields, so it starts from the present ones, and a name or avatar
    // left empty keeps its old value.
    UpdateUnionPayload asked{now.name, now.description, now.avatar, newOpen, now.minLevel};
    if (!newName.empty()) asked.name = newName;
    // Unlike the name, a description can be cleared: an empty one goes out as a single space.
    // Where the old and the new are both blank it is left alone, or "" against " " would count as
    // a change.
    if (!NameHandlerHelper::IsBlank(newDescription) || !NameHandlerHelper::IsBlank(now.description))
        asked.description = newDescription.empty() ? " " : newDescription;
    if (!newAvatar.empty()) asked.avatar = newAvatar;
    // Only the hotel counts: another level in the same hotel keeps the old minimum and is no
    // change.
    if (newMinLevel && LevelIdUtils::HotelOf(*newMinLevel) != LevelIdUtils::HotelOf(LevelIdUtils::FromInt64(now.minLevel)))
        asked.minLevel = LevelIdUtils::ToInt64(*newMinLevel);
    const std::string changes = ChangesOf(now, asked);
    // Without a change nothing is sent, and the caller gets false just as after a failure.
    if (changes.empty() || !co_await Act("", calls.Send("union_update", asked))) co_return false;
    // Read after Act has refreshed the state, so the event describes the union as it is now.
    EventParameters parameters = AboutUnion();
    parameters["type"] = newOpen ? "open" : "closed";
    parameters["changes"] = changes;
    Report("edit", parameters);
    co_return true;
}

}
