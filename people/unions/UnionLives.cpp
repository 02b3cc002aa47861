/*
 * Keeps what the members of a union give each other: lives that one of them asks for, and gifts
 * that a purchase brings to the others. All calls but the taking of lives find the caller's union
 * first, check the wish against what Requests, Assists or Gifts read, add a row and tell the
 * members. Nothing is deleted here when its time is up; the queries leave out what is too old.
 * Invented members take part as well: their own requests are worked out from the clock, while the
 * lives they give to players are stored like anybody's.
 */
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "engine/Random.h"
#include "people/unions/UnionWorld.h"
#include <algorithm>

namespace velmora {

static constexpr int livesForARequest = 5;
static constexpr std::int64_t requestSeconds = 86400, giftSeconds = 3 * 86400;
static constexpr std::int64_t pauseSeconds = 4 * 3600,
                              shortPauseSeconds = 2 * 3600;   // between two requests; shorter with the season's ticket
static constexpr std::int64_t clocksDiffer = 60;              // what is later comes from a clock that was wrong
static constexpr std::int64_t inventedRound = 5 * 3600;       // in which one of the invented asks for lives
static constexpr std::size_t mostAmongThem = 3;               // that they give each other: something is left for the player

// An assist names its request without a foreign key, since that may be an invented one that has no
// row; so a given life also outlasts its request and the union. Requests and gifts are tied to
// their union and go with it. The UNIQUE pairs hold even if a check before the insert is
// forgotten: one life per giver and request, one gift per presenter and purchase.
static const ServerTable lives(
    "unionlives",
    "CREATE TABLE IF NOT EXISTS unionAssistRequest (id TEXT PRIMARY KEY, player TEXT NOT NULL, "
    "home TEXT NOT NULL REFERENCES unions(id) ON DELETE CASCADE, since INTEGER NOT NULL, next INTEGER NOT NULL) STRICT;"
    "CREATE INDEX IF NOT EXISTS unionAssistRequests ON unionAssistRequest (home);"
    "CREATE TABLE IF NOT EXISTS unionAssist (id TEXT PRIMARY KEY, request TEXT NOT NULL, giver TEXT NOT NULL, receiver TEXT NOT NULL, "
    "since INTEGER NOT NULL, taken INTEGER NOT NULL DEFAULT 0, UNIQUE (request, giver)) STRICT;"
    "CREATE INDEX IF NOT EXISTS unionAssistsFor ON unionAssist (receiver);"
    "CREATE INDEX IF NOT EXISTS unionAssistsOf ON unionAssist (giver, since);"
    "CREATE TABLE IF NOT EXISTS unionGift (id TEXT PRIMARY KEY, home TEXT NOT NULL REFERENCES unions(id) ON DELETE CASCADE, "
    "offer TEXT NOT NULL, presenter TEXT NOT NULL, purchase TEXT NOT NULL, since INTEGER NOT NULL, UNIQUE (presenter, purchase)) STRICT;"
    "CREATE TABLE IF NOT EXISTS unionGiftTaken (gift TEXT NOT NULL REFERENCES unionGift(id) ON DELETE CASCADE, player TEXT NOT NULL, "
    "PRIMARY KEY (gift, player)) STRICT;");

/// Requests of invented members are no rows: they follow from the time, and so do the lives that others of them give.
static void AddInvented(UnionWorld& unions, const std::string& home, std::vector<AssistRequest>& requests) {
    std::vector<UnionWorld::Member> invented = unions.Members(home);
    std::erase_if(invented, [](const UnionWorld::Member& member) { return !InventedUnion::HomeOf(member.id); });
    // One alone would have nobody to give to him.
    if (invented.size() < 2) return;
    // The asker and the givers are picked by index, so the order has to be the same at each call.
    std::ranges::sort(invented, {}, &UnionWorld::Member::id);
    // Takes the rounds that began within the last day, so none of their requests has ended. With
    // now = 1000000 these are 913600 / 18000 + 1 = 51 up to 1000000 / 18000 = 55.
    for (std::int64_t round = (unions.now - requestSeconds) / inventedRound + 1; round <= unions.now / inventedRound; ++round) {
        AssistRequest request{.requestID = Format("{0}/{1}", home, round), .requestedCount = livesForARequest};
        // The id is made of union and round, and all whims below are drawn from it. Round 55
        // begins at 990000; with a whim of 12000 its request is due at 1002000 and is skipped
        // until then.
        request.createdUnixSec = round * inventedRound + WhimOf(request.requestID, inventedRound);
        request.expireUnixSec = request.createdUnixSec + requestSeconds;
        if (request.createdUnixSec > unions.now) continue;
        const std::size_t who = std::size_t(WhimOf(request.requestID + "who", int(invented.size())));
        request.userID = invented[who].id;
        std::int64_t gives = request.createdUnixSec;
        // Counting on from the asker and staying below the size, this meets neither him nor
        // anybody twice: of three members with who = 2, the givers are 0 and 1. Their times add
        // up, so each gives after the one before.
        for (std::size_t i = 1; i <= mostAmongThem && i < invented.size(); ++i) {
            gives += WhimOf(Format("{0}.{1}", request.requestID, i), 3 * 3600);
            if (gives <= unions.now) request.assistantIDs.push_back(invented[(who + i) % invented.size()].id);
        }
        requests.push_back(std::move(request));
    }
}

// Running requests of the union, the stored ones first and the invented after them, each with
// those who have given so far.
std::vector<AssistRequest> UnionWorld::Requests(const std::string& home) {
    std::vector<AssistRequest> requests;
    for (const auto& [id, player, since] : world.Find<std::string, std::string, std::int64_t>(
             "SELECT id, player, since FROM unionAssistRequest WHERE home = ? AND since BETWEEN ? AND ? ORDER BY since", home,
             now - requestSeconds, now + clocksDiffer))
        requests.push_back({id, player, AssistanceItem::live, livesForARequest, since, since + requestSeconds});
    AddInvented(*this, home, requests);
    // Has to come after AddInvented: what a player gives to an invented member is stored under the
    // invented request's id, and is added here to the givers that were worked out.
    for (AssistRequest& request : requests)
        for (std::string& giver :
             world.Find<std::string>("SELECT giver FROM unionAssist WHERE request = ? ORDER BY since", request.requestID))
            request.assistantIDs.push_back(std::move(giver));
    return requests;
}

// Only the requests depend on the union. Lives waiting for the player and the time of his next
// request are looked up by player, so they stay with him when he changes unions.
AssistsState UnionWorld::Assists(const std::string& player, const std::string& home) {
    AssistsState state{.requests = Requests(home)};
    for (const auto& [id, giver, since] : world.Find<std::string, std::string, std::int64_t>(
             "SELECT id, giver, since FROM unionAssist WHERE receiver = ? AND taken = 0 AND since > ? ORDER BY since", player,
             now - giftSeconds))
        state.pendingAssists.push_back({id, Introduce(giver), since + giftSeconds});
    // A row dated more than a minute ahead is passed over, else a clock that was once wrong could
    // keep him from asking for long.
    if (const auto next = world.First<std::int64_t>("SELECT max(next) FROM unionAssistRequest WHERE player = ? AND since <= ?", player,
                                                    now + clocksDiffer))
        state.requestAvailUnixSec = *next;
    return state;
}

// Checks nothing itself: callers see to it that the request still lacks lives and that this giver
// hasn't given yet, or the insert breaks the UNIQUE pair.
static void Give(UnionWorld& unions, const std::string& giver, const AssistRequest& request) {
    unions.world.Do("INSERT INTO unionAssist (id, request, giver, receiver, since) VALUES (?, ?, ?, ?, ?)", DrawId(), request.requestID,
                    giver, request.userID, unions.now);
}

/// Some minutes after being asked, one after another.
void UnionWorld::LetInventedGive(const std::string& home) {
    std::vector<AssistRequest> requests = Requests(home);
    // Lives among the invented are worked out in AddInvented; stored as well, they would count
    // twice.
    std::erase_if(requests, [](const AssistRequest& request) { return bool(InventedUnion::HomeOf(request.userID)); });
    if (requests.empty()) return;
    const std::vector<Member> members = Members(home);
    for (AssistRequest& request : requests) {
        std::int64_t gives = request.createdUnixSec;
        for (const Member& member : members) {
            if (!InventedUnion::HomeOf(member.id)) continue;
            // Each one's time is reckoned from that of the one before, so it must move on even for
            // a member who has given already, which is why that check comes after it.
            gives = AnswersAt(member.id, gives);
            if (gives > now || int(request.assistantIDs.size()) >= request.requestedCount) break;
            if (std::ranges::find(request.assistantIDs, member.id) != request.assistantIDs.end()) continue;
            Give(*this, member.id, request);
            // Keeps the count right within this pass: with two givers so far, at most three more
            // are added to a request for five.
            request.assistantIDs.push_back(member.id);
        }
    }
}

static const ServerAnswer ask("union_ask_assist", [](ServerPlayer& caller, const RequestAssistPayload& asked) {
    UnionWorld unions(caller);
    const std::string home = unions.NeedSeat().home;
    if (unions.Assists(caller.id, home).requestAvailUnixSec > caller.now) RefuseNow("it is too early to ask again");
    const std::int64_t pause = asked.battlePassActive ? shortPauseSeconds : pauseSeconds;
    // The pause is fixed in the row when he asks: at 12:00 without the ticket it is 16:00, even if
    // he gets the ticket at 13:00. A request runs for a day, so he can have several open at once.
    caller.world.Do("INSERT INTO unionAssistRequest VALUES (?, ?, ?, ?, ?)", DrawId(), caller.id, home, caller.now, caller.now + pause);
    unions.TellMembers(home, UnionNews::AskAssist, UnionChange{caller.id});
    return unions.Assists(caller.id, home);
});

// Who asks again, because the answer was lost, hears first that it is done: requests end, and he may have left meanwhile.

static const ServerAnswer give("union_give_assist", [](ServerPlayer& caller, const GiveAssistPayload& asked) {
    UnionWorld unions(caller);
    // The assistID asked for is the id of a request here, not that of a stored life.
    if (caller.world.First<int>("SELECT 1 FROM unionAssist WHERE request = ? AND giver = ?", asked.assistID, caller.id))
        throw RpcException(RpcStatus::AlreadyExists, "the player has given him one already");
    const std::string home = unions.NeedSeat().home;
    // Looking among the running requests of his own union covers invented ones too, and refuses
    // those that have ended or belong to another union.
    const std::vector<AssistRequest> requests = unions.Requests(home);
    const auto* request = FindBy(requests, asked.assistID, &AssistRequest::requestID);
    if (!request) RefuseNow("nobody in the union asks for that");
    if (request->userID == caller.id) RefuseNow("the user can not give an assist to himself");
    if (int(request->assistantIDs.size()) >= request->requestedCount) RefuseNow("he has all that he asked for");
    Give(unions, caller.id, *request);
    unions.TellMembers(home, UnionNews::GiveAssist, UnionGiveAssist{caller.id, request->requestID});
});

/// All of them, or none.
static const ServerAnswer take("union_take_assists", [](ServerPlayer& caller, const TakeAssistPayload& asked) {
    int taken = 0;
    for (const std::string& id : asked.assistIDs) {
        // A life he has taken is found however old it is, so that a repeated call hears "already"
        // and not that nobody gave it.
        const auto row = caller.world.First<int>("SELECT taken FROM unionAssist WHERE id = ? AND receiver = ? AND (taken = 1 OR since > ?)",
                                                 id, caller.id, caller.now - giftSeconds);
        if (!row) RefuseNow("nobody has given him that");
        taken += *row;
        // Marked before the outcome is known, so "none" depends on a refusal undoing the whole
        // call. An id listed twice is found taken the second time: 0 + 1 is neither 0 nor 2, and
        // the call is refused.
        caller.world.Do("UPDATE unionAssist SET taken = 1 WHERE id = ?", id);
    }
    if (taken == 0) return;
    if (taken == int(asked.assistIDs.size())) throw RpcException(RpcStatus::AlreadyExists, "he has them already");
    RefuseNow("he has some of them already");
});

// Gifts of the last three days, oldest first, each with those who have taken it; a gift isn't used
// up by that.
std::vector<OfferGift> UnionWorld::Gifts(const std::string& home) {
    std::vector<OfferGift> gifts;
    for (const auto& [id, offer, presenter, since] : world.Find<std::string, std::string, std::string, std::int64_t>(
             "SELECT id, offer, presenter, since FROM unionGift WHERE home = ? AND since > ? ORDER BY since", home, now - giftSeconds)) {
        OfferGift& gift = gifts.emplace_back(id, offer, Introduce(presenter), since, since + giftSeconds);
        gift.receivedPlayers = world.Find<std::string>("SELECT player FROM unionGiftTaken WHERE gift = ?", id);
    }
    return gifts;
}

static const ServerAnswer offerGift("union_offer_gift", [](ServerPlayer& caller, const UnionOfferGiftPayload& asked) {
    UnionWorld unions(caller);
    const std::string home = unions.NeedSeat().home;
    if (asked.offerID.empty() || asked.purchaseID.empty() || asked.offerID.size() + asked.purchaseID.size() > 200)
        throw RpcException(RpcStatus::InvalidArgument, "that is no purchase");
    // Asked by presenter and not by union, so a purchase whose gift still stands can't bring
    // another one elsewhere.
    if (caller.world.First<int>("SELECT 1 FROM unionGift WHERE presenter = ? AND purchase = ?", caller.id, asked.purchaseID))
        throw RpcException(RpcStatus::AlreadyExists, "this purchase has brought its gift");
    caller.world.Do("INSERT INTO unionGift VALUES (?, ?, ?, ?, ?, ?)", DrawId(), home, asked.offerID, caller.id, asked.purchaseID,
                    caller.now);
    unions.TellMembers(home, UnionNews::OfferGift, UnionChange{caller.id});
});

static const ServerAnswer receiveGift("union_offer_gift_receive", [](ServerPlayer& caller, const UnionOfferGiftReceivePayload& asked) {
    UnionWorld unions(caller);
    // Comes before the union and the age of the gift are looked at, so a repeated call gets the
    // same answer after the gift has ended or he has left.
    if (caller.world.First<int>("SELECT 1 FROM unionGiftTaken WHERE gift = ? AND player = ?", asked.giftID, caller.id))
        throw RpcException(RpcStatus::AlreadyExists, "he has it already");
    const std::string home = unions.NeedSeat().home;
    const std::vector<OfferGift> gifts = unions.Gifts(home);
    const auto* gift = FindBy(gifts, asked.giftID, &OfferGift::giftID);
    if (!gift) RefuseNow("there is no such gift");
    if (gift->presenter.userID == caller.id) RefuseNow("it is for the others");
    caller.world.Do("INSERT INTO unionGiftTaken VALUES (?, ?)", gift->giftID, caller.id);
    unions.TellMembers(home, UnionNews::OfferGift, UnionChange{caller.id});
});

}
