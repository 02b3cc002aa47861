/*
 * Gives testers a chat by room name, with the server's half and the game's page side by side.
 * Entering a room stores one row for the player in debugRoom; writing looks up the sender's row
 * and tells everybody whose row names the same room. The page picks these notices out of the
 * socket's channel messages by their room name, and keeps them until a room is entered again.
 */
#include "core/debug/DebugPage.h"
#include "people/names/AntimatFilter.h"
#include "people/unions/UnionChatController.h"
#include "platform/client/SocketAPI.h"
#include "platform/server/ServerAnswer.h"

namespace velmora {
namespace {

struct ChatRoom {
    std::string Name;
    void Describe(Fields& f) { f(FIELDS(Name)); }
    void Check() const {
        if (Name.empty()) throw std::runtime_error("GroupId is empty! Let's try to input some name!");
    }
};
struct ChatWords {
    std::string Text;
    void Describe(Fields& f) { f(FIELDS(Text)); }
    void Check() const {
        if (Text.empty()) throw std::runtime_error("Message is empty! Let's try to input something!");
    }
};

const ServerTable rooms("dbgroom", "CREATE TABLE IF NOT EXISTS debugRoom (player TEXT PRIMARY KEY, room TEXT NOT NULL) STRICT");

const ServerAnswer enter("dbg_chat_enter", [](ServerPlayer& caller, const ChatRoom& asked) {
    // The player is the primary key, so a new room replaces the old one and nobody is in two at
    // once.
    caller.world.Do("INSERT OR REPLACE INTO debugRoom VALUES (?, ?)", caller.id, asked.Name);
});

const ServerAnswer write("dbg_chat_write", [](ServerPlayer& caller, const ChatWords& asked) {
    // The sender's own row matches too, so his words come back to him like everybody else's and
    // Send needn't add them to the page. For a caller without a row the inner SELECT gives NULL,
    // which equals nothing, so nobody is told.
    for (const auto& [player, room] : caller.world.Find<std::string, std::string>(
             "SELECT player, room FROM debugRoom WHERE room = (SELECT room FROM debugRoom WHERE player = ?)", caller.id))
        caller.Tell(
            player, ChannelMessage::Notice,
            ChannelMessage{.ChannelId = room, .RoomName = room, .SenderId = caller.id, .Content = asked.Text, .CreateTime = caller.now});
});

/// A room of any name, in which testers hear each other without a union.
class DebugChatView : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Ask<ChatRoom>("Connect", [this](const ChatRoom& asked) { return Enter(asked); });
        if (room.empty()) return;
        rows.Ask<ChatWords>("Send", [this](const ChatWords& words) { return Send(words); });
        for (const ChannelMessage& message : messages)
            rows.Text("{0} {1}: {2}", UnionChatController::GetChatTimeString(message.CreateTime), message.SenderId, message.Content);
    }
    void OnEnable() override { Listen<&DebugChatView::OnMessage>(socket.ReceivedChannelMessage); }
    void OnMessage(const ChannelMessage& message) {
        if (!room.empty() && message.RoomName == room) messages.push_back(message);
    }
    // `asked` is taken by value, since the coroutine goes on after the form's reference may have
    // gone.
    Task<bool> Enter(ChatRoom asked) {
        if (!(co_await calls.Send("dbg_chat_enter", asked)).IsSuccess()) co_return false;
        // Set only after the server's yes: a failed attempt leaves the old room and its messages
        // as they were.
        room = asked.Name;
        messages.clear();
        co_return true;
    }
    Task<bool> Send(ChatWords words) {
        if (filter.IsRude(words.Text)) throw std::runtime_error("Message contains unwanted words! Let's try to be more censored!");
        co_return (co_await calls.Send("dbg_chat_write", words)).IsSuccess();
    }

    std::string room;
    std::vector<ChannelMessage> messages;
    ServerCalls calls;
    SocketAPI& socket = Inject();
    AntimatFilter& filter = Inject();
};

}

static const DebugPageEntry chatRoomsPage("Chat rooms", TypeOf<DebugChatView>());
}
