#pragma once
#include "people/unions/UnionRecords.h"
#include "platform/server/GameServer.h"

namespace velmora {

// What the game asks the server about unions, by the names of the calls in UnionServer.cpp, and what it is told unasked.

struct UnionsInfoPayload {
    std::vector<std::string> unions;
    void Describe(Fields& f) { f(FIELDS(unions)); }
};
struct UnionInfoPayload {
    std::string id;
    void Describe(Fields& f) { f(FIELDS(id)); }
};
struct CreateUnionPayload {
    std::string name, description, avatar;
    bool open = true;
    std::string langTag;         // the player's, when empty
    std::int64_t minLevel = 0;   // packed by LevelIdUtils
    std::int64_t ownerScore = 0;
    void Describe(Fields& f) { f(FIELDS(name, description, avatar, open, langTag, minLevel, ownerScore)); }
};
struct UpdateUnionPayload {
    std::string name, description, avatar;
    bool open = false;
    std::int64_t minLevel = 0;
    void Describe(Fields& f) { f(FIELDS(name, description, avatar, open, minLevel)); }
};
struct KickGroupUsersParams {
    std::vector<std::string> userIDs;
    void Describe(Fields& f) { f(FIELDS(userIDs)); }
};
struct SetUnionOwnerPayload {
    std::string userId;
    void Describe(Fields& f) { f(FIELDS(userId)); }
};

/// Of id, tag and name only one is filled. It may be open ones only (1), closed ones only (0), or any (-1).
struct FindUnionPayload {
    std::string id, tag, name;
    int limit = 1;
    std::string cursor, langTag;
    int open = -1;
    void Describe(Fields& f) { f(FIELDS(id, tag, name, limit, cursor, langTag, open)); }
};
/// One page of a search; the cursor gives the next one.
struct FindUnionResponse {
    UnionsList unionsList;
    std::string cursor;   // empty: there are no more
    void Describe(Fields& f) { f(FIELDS(unionsList, cursor)); }
};
struct GetRecommendedUnionsPayload {
    std::int64_t minLevel = 0;   // the player's level: he may join them
    int offset = 0, limit = 0;
    void Describe(Fields& f) { f(FIELDS(minLevel, offset, limit)); }
};

struct JoinUnionPayload {
    std::string unionID;
    std::int64_t userLevel = 0, userScore = 0;
    void Describe(Fields& f) { f(FIELDS(unionID, userLevel, userScore)); }
};
struct JoinUnionResponse {
    UnionsState unionsState;
    void Describe(Fields& f) { f(FIELDS(unionsState)); }
};
struct AnswerJoinRequestPayload {
    std::string userID;
    bool accepted = false;
    void Describe(Fields& f) { f(FIELDS(userID, accepted)); }
};
struct AnswerInvitePayload {
    std::string unionID;
    bool accepted = false;
    std::int64_t userScore = 0, userLevel = 0;
    void Describe(Fields& f) { f(FIELDS(unionID, accepted, userScore, userLevel)); }
};
struct InviteToUnionPayload {
    std::string receiverID;
    void Describe(Fields& f) { f(FIELDS(receiverID)); }
};
struct SetUnionScorePayload {
    std::int64_t score = 0;
    void Describe(Fields& f) { f(FIELDS(score)); }
};

struct RequestAssistPayload {
    AssistanceItem item{};
    bool battlePassActive = false;
    void Describe(Fields& f) { f(FIELDS(item, battlePassActive)); }
};
struct GiveAssistPayload {
    std::string assistID;
    void Describe(Fields& f) { f(FIELDS(assistID)); }
};
struct TakeAssistPayload {
    std::vector<std::string> assistIDs;
    void Describe(Fields& f) { f(FIELDS(assistIDs)); }
};
struct UnionOfferGiftPayload {
    std::string offerID, purchaseID;   // a purchase gives once
    void Describe(Fields& f) { f(FIELDS(offerID, purchaseID)); }
};
struct UnionOfferGiftReceivePayload {
    std::string giftID;
    void Describe(Fields& f) { f(FIELDS(giftID)); }
};
struct GetUnionLeaderboardsResponse {
    UnionsStateLeaderboards leaderboards;
    void Describe(Fields& f) { f(FIELDS(leaderboards)); }
};

struct SentUnionChatMessage {
    std::string id;   // drawn by the sender, so that a message that is sent again stands there once
    std::string msg;
    void Describe(Fields& f) { f(FIELDS(id, msg)); }
};
struct UnionChatHistoryPayload {
    std::string cursor;   // of what is known already
    int limit = 0;
    void Describe(Fields& f) { f(FIELDS(cursor, limit)); }
};
struct UnionChatHistory {
    std::string unionID, cursor;
    std::vector<ChannelMessage> messages;   // the oldest first
    void Describe(Fields& f) { f(FIELDS(unionID, cursor, messages)); }
};

/// What members are told, as the Code of a ServerNotification.
enum class UnionNews {
    JoinRequest = 10,
    JoinAnswer,
    PlayerJoin,
    PlayerLeave,
    AskAssist,
    GiveAssist,
    SetScore,
    Repaired,
    Kick,
    AdminChanged,
    Update,
    OfferGift,
    UserInvite
};
struct UnionGiveAssist {
    std::string assistantID, requestID;
    void Describe(Fields& f) { f(FIELDS(assistantID, requestID)); }
};
struct UnionSetScore {
    std::string userID;
    std::int64_t score = 0;
    void Describe(Fields& f) { f(FIELDS(userID, score)); }
};
/// What the others need not know more about: they ask for the state.
struct UnionChange {
    std::string userID;
    void Describe(Fields& f) { f(FIELDS(userID)); }
};

}
