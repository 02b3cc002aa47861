/*
 * Keeps the device's copy of one union's chat. History pages read from the saved cursor, messages
 * pushed over the socket and the player's own sent ones all pass through Add, which drops repeats,
 * sorts, trims and saves. Follow picks the union; until it has named one, nothing is read and
 * pushed messages are ignored.
 */
#include "people/unions/UnionChatController.h"
#include "core/analytics/AnalyticsController.h"
#include "engine/Random.h"
#include "people/names/AntimatFilter.h"
#include "people/names/Letters.h"
#include "people/names/NameHandlerHelper.h"
#include "people/unions/UnionCalls.h"
#include "platform/client/SocketAPI.h"
#include <algorithm>

namespace velmora {

UnionChatController::UnionChatController() {
    SocketAPI& socket = Inject();
    Listen<&UnionChatController::OnConnected>(socket.SocketConnected);
    Listen<&UnionChatController::OnMessage>(socket.ReceivedChannelMessage);
}

void UnionChatController::Follow(const std::string& unionId) {
    if (saved.Data().unionId == unionId) return;
    // The cursor goes too: the server numbers the messages of all unions in one row, so an old
    // cursor would skip earlier messages of the new union.
    saved.ResetData();
    saved.Set(&UnionChatPersistentData::unionId, unionId);
    OnConnected();
}

void UnionChatController::OnConnected() {
    // One reader at a time, since two would ask from the same cursor.
    if (IsChatEnabled() && !saved.Data().unionId.empty() && reading.IsDone()) reading = Read();
}

/// On from where it was read last, until there is no more.
Task<> UnionChatController::Read() {
    for (bool isMore = true; isMore;) {
        const ServerResponse<UnionChatHistory> answer = co_await calls.Send<UnionChatHistory>(
            "union_chat_history", UnionChatHistoryPayload{saved.Data().cacheableCursor, LoadingHistoryMessagesAmount});
        const UnionChatHistory& page = answer.ResponseMessage;
        if (!answer.IsSuccess() || page.unionID != saved.Data().unionId) co_return;   // he has moved meanwhile
        // A full page may have a successor. With exactly 100 messages left, one more request
        // brings an empty page and ends the loop.
        isMore = int(page.messages.size()) == LoadingHistoryMessagesAmount;
        if (page.messages.empty()) co_return;
        // Set before Add, whose save then writes cursor and messages together.
        saved.Data().cacheableCursor = page.cursor;
        Add(page.messages);
    }
}

void UnionChatController::OnMessage(const ChannelMessage& message) {
    if (!message.GroupId.empty() && message.GroupId == saved.Data().unionId) Add({message});
}

void UnionChatController::Add(std::vector<ChannelMessage> fresh) {
    auto& messages = saved.Data().messages;
    const auto isKnown = [&](const ChannelMessage& message) {
        return std::ranges::find(messages, message.MessageId, &ChannelMessage::MessageId) != messages.end();
    };
    std::erase_if(fresh, [&](const ChannelMessage& message) { return isKnown(message) || filter.Contains(message.Content); });
    std::ranges::move(fresh, std::back_inserter(messages));
    std::ranges::stable_sort(messages, {}, &ChannelMessage::CreateTime);
    if (messages.size() > LoadingHistoryMessagesAmount) messages.erase(messages.begin(), messages.end() - LoadingHistoryMessagesAmount);
    saved.SaveData();
    // Moving the elements out left the vector's size as it was, so this still tells whether
    // anything was added.
    if (!fresh.empty()) OnUnionChatMessageReceived();
}

bool UnionChatController::MaySend(std::string_view msg) const {
    return IsChatEnabled() && ToLetters(msg).size() <= MostLetters && !NameHandlerHelper::IsBlank(msg) && !filter.IsRude(msg);
}

Task<bool> UnionChatController::SendMessage(std::string msg) {
    if (!MaySend(msg)) co_return false;
    // The same text after a failure takes its old id again, by which the server recognises the
    // repeat.
    std::string id = msg == unsentText ? std::exchange(unsentId, "") : "";
    if (id.empty()) id = DrawId();
    const ServerResponse<ChannelMessage> answer = co_await calls.Send<ChannelMessage>("union_chat_write", SentUnionChatMessage{id, msg});
    if (!answer.IsSuccess()) {
        unsentText = msg;
        unsentId = id;
        co_return false;
    }
    // The same message may also come over the socket; Add knows it by its id.
    if (answer.ResponseMessage.GroupId == saved.Data().unionId) Add({answer.ResponseMessage});
    analytics.SendCustomEvent("union", {{"action", "message"}});
    co_return true;
}

std::string UnionChatController::GetChatTimeString(std::int64_t unixSeconds) {
    const DateTime written = DateTime::FromUnixSeconds(unixSeconds);
    // This means less than 24 hours ago, not the same date: at 00:10 a message from 23:50 shows as
    // "23:50".
    const bool isToday = Clock::UtcNow() - written < TimeSpan::FromDays(1);
    return written.ToLocal().ToText(isToday ? "HH:mm" : "MM.dd HH:mm");
}

}
