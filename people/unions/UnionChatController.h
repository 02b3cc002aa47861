#pragma once
#include "core/files/PersistentDataProvider.h"
#include "platform/client/ServerCalls.h"

namespace velmora {

class AnalyticsController;
class AntimatFilter;
class SocketAPI;

struct UnionChatPersistentData : PersistentDataBase {
    static constexpr std::string_view File = "UnionChatData";
    static constexpr int LocalVersion = 0;

    std::string unionId;                    // whose chat it is
    std::string cacheableCursor;            // up to where it was read
    std::vector<ChannelMessage> messages;   // the oldest first
    void Describe(Fields& f) { f(FIELDS(unionId, cacheableCursor, messages)); }
};

/// What the members of the player's union write to each other. It follows him from union to union.
class UnionChatController : public Object {
public:
    static constexpr int LoadingHistoryMessagesAmount = 100;   // that are kept

    static constexpr std::size_t MostLetters = 200;

    UnionChatController();

    bool IsChatEnabled() const { return auth.IsChatEnabled(); }
    /// The oldest first; also without a network. Their Content is what was typed. What the reader's filter finds isn't among them.
    const std::vector<ChannelMessage>& Messages() { return saved.Data().messages; }
    CallbackList<> OnUnionChatMessageReceived;   // one or several, his own too

    bool MaySend(std::string_view msg) const;   // nothing empty, too long or rude, and only where there is a chat
    /// False: it was not sent, and belongs back into the line. Sent again, it stands there once.
    Task<bool> SendMessage(std::string msg);

    /// "17:05", and with the day when that is more than a day ago.
    static std::string GetChatTimeString(std::int64_t unixSeconds);

    /// For the union's controller: this is the player's union now, or none.
    void Follow(const std::string& unionId);

private:
    Task<> Read();
    void OnConnected();
    void OnMessage(const ChannelMessage& message);
    void Add(std::vector<ChannelMessage> fresh);

    PersistentDataProvider<UnionChatPersistentData> saved;
    ServerCalls calls;
    Task<> reading;
    std::string unsentText, unsentId;
    AnalyticsController& analytics = Inject();
    AntimatFilter& filter = Inject();
    GameServerAuth& auth = Inject();
};

}
