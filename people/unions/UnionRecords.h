#pragma once
#include "engine/record/Fields.h"
#include "state/progress/LevelIdUtils.h"

namespace velmora {

// What the server knows about unions, as it sends it. Ids are its own; a text "avatar" of a player is an AvatarInfo, that of a union the
// name of an emblem. Times are seconds since 1970, levels are packed by LevelIdUtils.

enum class UserUnionRole { SuperAdmin, Admin, Member, JoinRequest };
inline bool IsLeader(UserUnionRole role) { return role <= UserUnionRole::Admin; }
enum class AssistanceItem { live };

struct Union {
    std::string ID, name, tag, description, avatar;
    bool open = false;   // else one asks to be let in
    int currentCount = 0, maxCount = 0;
    float activity = 0;          // messages and lives given, for each member and day
    std::int64_t minLevel = 0;   // from which one may join
    int weeklyAssistsCount = 0;
    std::int64_t totalScore = 0;   // of all members

    bool IsFull() const { return currentCount >= maxCount; }
    /// The hotel decides, not the level in it.
    bool Admits(std::int64_t level) const {
        using namespace LevelIdUtils;
        return HotelOf(FromInt64(level)) >= HotelOf(FromInt64(minLevel));
    }
    void Describe(Fields& f) {
        f(FIELDS(ID, name, tag, description, avatar, open, currentCount, maxCount, activity, minLevel, weeklyAssistsCount, totalScore));
    }
};

struct PlayerBaseInfo {
    std::string userID, displayName, avatar;
    void Describe(Fields& f) { f(FIELDS(userID, displayName, avatar)); }
};
struct UnionJoinRequestIn {
    PlayerBaseInfo sender;
    std::int64_t score = 0;
    void Describe(Fields& f) { f(FIELDS(sender, score)); }
};
struct UnionJoinRequestOut {
    Union asked;
    void Describe(Fields& f) { f("union", asked); }
};
struct UnionInvite {
    PlayerBaseInfo sender;
    Union inviting;
    void Describe(Fields& f) { f("sender, union", sender, inviting); }
};

/// The player's own one.
struct UserUnion {
    Union own;   // without an ID while he has none
    UserUnionRole role = UserUnionRole::Member;
    std::vector<UnionJoinRequestIn> joinRequests;
    void Describe(Fields& f) { f("union, role, joinRequests", own, role, joinRequests); }
};
struct UnionPlayerInfo {
    std::string userID, avatar, displayName;
    UserUnionRole role = UserUnionRole::Member;
    int givenWeeklyAssists = 0;
    bool online = false;
    std::int64_t onlineUnixSec = 0;   // when he was last seen
    void Describe(Fields& f) { f(FIELDS(userID, avatar, displayName, role, givenWeeklyAssists, online, onlineUnixSec)); }
};
struct UnionPlayersList {
    std::vector<UnionPlayerInfo> players;
    void Describe(Fields& f) { f(FIELDS(players)); }
};
struct UnionsList {
    std::vector<Union> unions;
    void Describe(Fields& f) { f(FIELDS(unions)); }
};

/// A member asks for lives.
struct AssistRequest {
    std::string requestID, userID;
    AssistanceItem item{};
    int requestedCount = 0;
    std::int64_t createdUnixSec = 0, expireUnixSec = 0;
    std::vector<std::string> assistantIDs;   // who gave one
    void Describe(Fields& f) { f(FIELDS(requestID, userID, item, requestedCount, createdUnixSec, expireUnixSec, assistantIDs)); }
};
/// Given to the player, and not yet taken.
struct PendingAssist {
    std::string ID;
    PlayerBaseInfo sender;
    std::int64_t expireUnixSec = 0;
    AssistanceItem item{};
    void Describe(Fields& f) { f(FIELDS(ID, sender, expireUnixSec, item)); }
};
struct AssistsState {
    std::vector<AssistRequest> requests;
    std::vector<PendingAssist> pendingAssists;
    std::int64_t requestAvailUnixSec = 0;   // from then on he may ask again
    void Describe(Fields& f) { f(FIELDS(requests, pendingAssists, requestAvailUnixSec)); }
};
/// What a member's purchase brought for all the others.
struct OfferGift {
    std::string giftID, offerID;
    PlayerBaseInfo presenter;
    std::int64_t createdUnixSec = 0, expireUnixSec = 0;
    std::vector<std::string> receivedPlayers;
    void Describe(Fields& f) { f(FIELDS(giftID, offerID, presenter, createdUnixSec, expireUnixSec, receivedPlayers)); }
};

// Ratings. Ranks count from 0.
struct PlayersLeaderboardRecord {
    std::string userID, avatar, displayName;
    std::int64_t rank = 0, score = 0;
    std::string unionName, unionID;
    void Describe(Fields& f) { f(FIELDS(userID, avatar, displayName, rank, score, unionName, unionID)); }
};
struct PlayersLeaderboard {
    std::vector<PlayersLeaderboardRecord> firstRecords, aroundRecords;   // the best, and those next to the player
    void Describe(Fields& f) { f(FIELDS(firstRecords, aroundRecords)); }
};
struct UnionsLeaderboardRecord {
    Union unionInfo;
    std::int64_t score = 0, rank = 0;
    void Describe(Fields& f) { f(FIELDS(unionInfo, score, rank)); }
};
struct UnionsLeaderboard {
    std::vector<UnionsLeaderboardRecord> firstRecords, aroundRecords;
    void Describe(Fields& f) { f(FIELDS(firstRecords, aroundRecords)); }
};
struct UnionPlayerLeaderboardRecord {
    std::string userID;
    std::int64_t score = 0, rank = 0;
    void Describe(Fields& f) { f(FIELDS(userID, score, rank)); }
};
struct UnionPlayersLeaderboard {
    std::vector<UnionPlayerLeaderboardRecord> records;
    void Describe(Fields& f) { f(FIELDS(records)); }
};
struct UnionsStateLeaderboards {
    PlayersLeaderboard regionalPlayersLeaderboard, worldPlayersLeaderboard;   // a region is a language
    UnionsLeaderboard regionalUnionsLeaderboard, worldUnionsLeaderboard;
    UnionPlayersLeaderboard unionPlayersLeaderboard;
    void Describe(Fields& f) {
        f(FIELDS(regionalPlayersLeaderboard, worldPlayersLeaderboard, regionalUnionsLeaderboard, worldUnionsLeaderboard,
                 unionPlayersLeaderboard));
    }
};

/// All that anybody may know of one union.
struct UnionInfo {
    Union shown;
    UnionPlayersList unionPlayers;
    UnionsStateLeaderboards leaderboards;   // only that of its members
    void Describe(Fields& f) { f("union, unionPlayers, leaderboards", shown, unionPlayers, leaderboards); }
};

/// All that the player sees of unions.
struct UnionsState {
    UserUnion own;
    UnionPlayersList unionPlayers;
    UnionsStateLeaderboards leaderboards;
    AssistsState unionAssists;
    UnionsList recommendedUnions;
    std::vector<UnionInvite> invites;
    UnionJoinRequestOut joinRequestOut;
    std::vector<OfferGift> offerGifts;
    void Describe(Fields& f) {
        f("union, unionPlayers, leaderboards, unionAssists, recommendedUnions, invites, joinRequestOut, offerGifts", own, unionPlayers,
          leaderboards, unionAssists, recommendedUnions, invites, joinRequestOut, offerGifts);
    }
};

}
