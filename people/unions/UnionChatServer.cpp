/*
 * Stores the unions' chat in one table and answers the two calls for writing and reading it. Both
 * take the union from the caller's seat, not from what he sends. A written message is stored, old
 * ones are cut off and then the members are told; reading pages forward by the row number, which
 * is also the cursor.
 */
#include "people/names/NameHandlerHelper.h"
#include "people/unions/UnionChatController.h"
#include "people/unions/UnionWorld.h"
#include "platform/server/ServerRules.h"
#include <charconv>

namespace velmora {

static constexpr int mostKept = 500;   // of a union's chat

// An id need only be unique for its sender. AUTOINCREMENT doesn't reuse the numbers of deleted
// rows, so a reader's cursor stays valid after old messages are cut off.
static const ServerTable messages(
    "unionmessage",
    "CREATE TABLE IF NOT EXISTS unionMessage (number INTEGER PRIMARY KEY AUTOINCREMENT, id TEXT NOT NULL, "
    "home TEXT NOT NULL REFERENCES unions(id) ON DELETE CASCADE, sender TEXT NOT NULL, name TEXT NOT NULL, since INTEGER NOT NULL, "
    "text TEXT NOT NULL, UNIQUE (sender, id)) STRICT;"
    "CREATE INDEX IF NOT EXISTS unionMessages ON unionMessage (home, number);");

static const ServerAnswer write("union_chat_write", [](ServerPlayer& caller, const SentUnionChatMessage& asked) {
    UnionWorld unions(caller);
    const std::string home = unions.NeedSeat().home;
    CheckTyped(asked.msg, UnionChatController::MostLetters);
    CheckPace(caller, "union_chat_write", 30, 60);
    if (asked.id.empty() || asked.id.size() > 64 || NameHandlerHelper::IsBlank(asked.msg))
        throw RpcException(RpcStatus::InvalidArgument, "that is no message");
    const ChannelMessage message{.ChannelId = home,
                                 .GroupId = home,
                                 .MessageId = asked.id,
                                 .SenderId = caller.id,
                                 .UserName = unions.Introduce(caller.id).displayName,
                                 .Content = asked.msg,
                                 .CreateTime = caller.now};
    // Sent again, because the answer was lost.
    if (!caller.world.Do("INSERT INTO unionMessage (id, home, sender, name, since, text) VALUES (?, ?, ?, ?, ?, ?) ON CONFLICT DO NOTHING",
                         asked.id, home, caller.id, message.UserName, caller.now, asked.msg))
        return message;
    // Offset 500 finds the 501st newest message, and that one and older ones go. With 500 or fewer
    // the subquery gives NULL and nothing is deleted.
    caller.world.Do(
        "DELETE FROM unionMessage WHERE home = ?1 AND number <= "
        "(SELECT number FROM unionMessage WHERE home = ?1 ORDER BY number DESC LIMIT 1 OFFSET ?2)",
        home, mostKept);
    for (const std::string& member : unions.RealMembers(home)) caller.Tell(member, ChannelMessage::Notice, message);
    return message;
});

static const ServerAnswer history("union_chat_history", [](ServerPlayer& caller, const UnionChatHistoryPayload& asked) {
    UnionChatHistory page{.unionID = UnionWorld(caller).NeedSeat().home, .cursor = asked.cursor};
    std::int64_t known = 0;
    // An empty or unreadable cursor leaves 0, which reads from the oldest message kept.
    std::from_chars(asked.cursor.data(), asked.cursor.data() + asked.cursor.size(), known);
    // The cursor's own message is excluded, so pages don't overlap. A limit of 0 becomes 1, and
    // 500 becomes 100.
    for (auto& [number, id, sender, name, since, text] :
         caller.world.Find<std::int64_t, std::string, std::string, std::string, std::int64_t, std::string>(
             "SELECT number, id, sender, name, since, text FROM unionMessage WHERE home = ? AND number > ? ORDER BY number LIMIT ?",
             page.unionID, known, std::clamp(asked.limit, 1, 100))) {
        page.messages.push_back({page.unionID, page.unionID, "", id, sender, name, 0, text, since});
        page.cursor = Format("{0}", number);
    }
    // Without new messages the caller gets his own cursor back.
    return page;
});

}
