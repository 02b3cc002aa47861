#pragma once
#include "people/unions/InventedUnions.h"
#include "people/unions/UnionCalls.h"
#include "platform/server/ServerAnswer.h"

namespace velmora {

/// The unions on the server, as the rows need them that answer to calls (UnionServer.cpp, UnionLives.cpp, UnionRatings.cpp,
/// UnionChatServer.cpp).
class UnionWorld {
public:
    explicit UnionWorld(ServerPlayer& caller);

    struct Seat {
        std::string home;   // the union's id
        UserUnionRole role{};
    };
    struct Member : UnionPerson {
        UserUnionRole role{};
    };

    // Who is where
    std::optional<Seat> FindSeat(const std::string& player);
    Seat NeedSeat();                                        // the caller's
    Seat NeedLeader();                                      // the caller's, who must lead it
    std::vector<Member> Members(const std::string& home);   // leaders first, then by score
    std::vector<std::string> RealMembers(const std::string& home);
    UnionPerson FindPerson(const std::string& id);   // without an id when there is none
    PlayerBaseInfo Introduce(const std::string& id);

    Union Show(const std::string& home);                                 // without an id when there is none
    std::vector<Union> ShowAll(const std::vector<std::string>& homes);   // those that are there
    UnionsState StateOf(const std::string& player);
    UnionPlayersList Show(const std::vector<Member>& members);
    UnionPlayersLeaderboard Rank(const std::vector<Member>& members);

    // Coming and going
    void NeedRoom(const std::string& home);
    void Join(const std::string& player, const std::string& home, UserUnionRole role = UserUnionRole::Member);
    void Leave(const std::string& player);
    void SetScore(std::int64_t score);   // the caller's

    AssistsState Assists(const std::string& player, const std::string& home);
    std::vector<AssistRequest> Requests(const std::string& home);
    std::vector<OfferGift> Gifts(const std::string& home);

    /// What invented people have answered since somebody looked last.
    void LetInventedAct(const std::string& home);
    template <Described T> void TellMembers(const std::string& home, UnionNews code, const T& content) {
        for (const std::string& member : RealMembers(home)) caller.Tell(member, int(code), content);
    }

    ServerPlayer& caller;
    ServerWorld& world;
    const std::int64_t now;

private:
    void LetInventedGive(const std::string& home);
};

/// For what the caller's game did not know yet: it asks for the state anew.
[[noreturn]] void RefuseNow(const std::string& why);

}
