#include "people/unions/UnionChatController.h"
#include "core/analytics/AnalyticsController.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/Random.h"
#include "people/names/AntimatFilter.h"
#include "people/names/NameHandlerHelper.h"
#include "people/unions/UnionCalls.h"
#include "platform/client/SocketAPI.h"
#include <algorithm>

namespace velmora {

UnionChatController::UnionChatController() {
    SocketAPI& socket = Inject();
    Listen<&UnionChatController::OnConnected>(socket.SocketConnected);
    Listen<&UnionChatController::OnNews>(socket.ReceivedNotification);
}

void UnionChatController::Follow(const std::string& unionId) {
    if (saved.Data().unionId == unionId) return;
    saved.ResetData();
    saved.Set(&UnionChatPersistentData::unionId, unionId);
    OnConnected();
}

void UnionChatController::OnConnected() {
    if (!saved.Data().unionId.empty() && reading.IsDone()) reading = Read();
}

/// On from where it was read last, until there is no more.
Task<> UnionChatController::Read() {
    for (bool isMore = true; isMore;) {
        const ServerResponse<UnionChatHistory> answer = co_await calls.Send<UnionChatHistory>(
            "union_chat_history", UnionChatHistoryPayload{saved.Data().cacheableCursor, LoadingHistoryMessagesAmount});
        const UnionChatHistory& page = answer.ResponseMessage;
        if (!answer.IsSuccess() || page.unionID != saved.Data().unionId) co_return;   // he has moved meanwhile
        isMore = int(page.messages.size()) == LoadingHistoryMessagesAmount;
        if (page.messages.empty()) co_return;
        saved.Data().cacheableCursor = page.cursor;
        Add(page.messages);
    }
}

void UnionChatController::OnNews(const ServerNotification& news) {
    ReceivedUnionChatMessage message;
    if (UnionNews(news.Code) == UnionNews::ChatMessage && TryParse(news.Content, message) && message.groupId == saved.Data().unionId)
        Add({message});
}

void UnionChatController::Add(std::vector<ReceivedUnionChatMessage> fresh) {
    auto& messages = saved.Data().messages;
    const auto isKnown = [&](const ReceivedUnionChatMessage& message) {
        return std::ranges::find(messages, message.messageId, &ReceivedUnionChatMessage::messageId) != messages.end();
    };
    std::erase_if(fresh, [&](const ReceivedUnionChatMessage& message) { return isKnown(message) || filter.Contains(message.content); });
    std::ranges::move(fresh, std::back_inserter(messages));
    std::ranges::stable_sort(messages, {}, &ReceivedUnionChatMessage::createTimeUnixSec);
    if (messages.size() > LoadingHistoryMessagesAmount) messages.erase(messages.begin(), messages.end() - LoadingHistoryMessagesAmount);
    saved.SaveData();
    if (!fresh.empty()) OnUnionChatMessageReceived();
}

bool UnionChatController::MaySend(std::string_view msg) const {
    return msg.size() <= MostMessageBytes && !NameHandlerHelper::IsBlank(msg) && !filter.IsRude(msg);
}

Task<bool> UnionChatController::SendMessage(std::string msg) {
    if (!MaySend(msg)) co_return false;
    if (std::exchange(unsentText, msg) != msg || unsentId.empty()) unsentId = DrawId();
    const ServerResponse<ReceivedUnionChatMessage> answer =
        co_await calls.Send<ReceivedUnionChatMessage>("union_chat_write", SentUnionChatMessage{unsentId, msg});
    if (!answer.IsSuccess()) co_return false;
    if (unsentText == msg) unsentId.clear();
    if (answer.ResponseMessage.groupId == saved.Data().unionId) Add({answer.ResponseMessage});
    analytics.SendCustomEvent("union", {{"action", "message"}});
    co_return true;
}

}
