/*
 * Lets testers found, fill, age and delete unions, with the server's answers first and the debug
 * pages after them. The buttons send their calls through UnionsPageBase::Do, which then refreshes
 * the player's own union state and reloads what the page shows. The pages nest: the list of unions
 * opens the members of one, and a member opens a page of his own. On the server some answers write
 * straight into the tables and others go through UnionWorld; time passes by moving stored moments
 * back, not by touching a clock.
 */
#include "core/debug/DebugPage.h"
#include "engine/Format.h"
#include "engine/Random.h"
#include "people/unions/UnionController.h"
#include "people/unions/UnionWorld.h"
#include "platform/server/Rivals.h"
#include "state/progress/LevelIdUtils.h"

namespace velmora {
namespace {

constexpr int day = 86400;

struct DebugCreateUnionsPayload {
    bool Open = true;
    LevelId MinLevel;
    int UnionsCount = 1;
    std::int64_t Scores = 1;
    void Describe(Fields& f) { f(FIELDS(Open, MinLevel, UnionsCount, Scores)); }
    void Check() const {
        if (UnionsCount < 1 || UnionsCount > 10 || Scores < 1) throw std::runtime_error("1 to 10 unions, with a score of 1 at least");
    }
};
struct DebugAddUsersToUnionPayload {
    std::string UnionID;
    int UsersCount = 5;
    std::int64_t UsersScores = 20;
    void Describe(Fields& f) { f(FIELDS(UnionID, UsersCount, UsersScores)); }
    void Check() const {
        if (UsersCount < 1 || UsersCount > 10 || UsersScores < 1) throw std::runtime_error("1 to 10 members, with a score of 1 at least");
    }
};
struct DebugSetUserScorePayload {
    std::string UserID;
    std::int64_t UserScore = 0;
    void Describe(Fields& f) { f(FIELDS(UserID, UserScore)); }
    void Check() const {
        if (UserScore < 1) throw std::runtime_error("a score of 1 at least");
    }
};

// The server's side.

/// Somebody whom nobody plays, though the server takes him for real.
std::string MakeUser(UnionWorld& unions, std::int64_t score) {
    // The drawn id also goes to InventRivals, whose one rival lends his name and avatar. The
    // player keeps the drawn id, not that of the rival.
    const std::string id = DrawId();
    const Rival rival = InventRivals(id, 1).front();
    unions.world.Do("INSERT INTO player (id, login, since, name, avatar, language) VALUES (?, ?, ?, ?, ?, 'en')", id, DrawId(), unions.now,
                    rival.name, rival.avatar);
    // Two values serve twice: `first` starts equal to `score`, and `seen` equal to `since`.
    unions.world.Do("INSERT INTO unionScore (player, score, since, seen, first) VALUES (?1, ?2, ?3, ?3, ?2)", id, score, unions.now);
    return id;
}

const ServerAnswer createUnions("union_dbg_create_unions", [](ServerPlayer& caller, const DebugCreateUnionsPayload& asked) {
    UnionWorld unions(caller);
    for (int i = 0; i < asked.UnionsCount; ++i) {
        const std::string id = DrawId();
        // ?1 is used twice: as the id, and in the third column as its first ten letters in
        // capitals. The name takes four of them, so an id that begins with 3f2a gives "Test3f2a".
        caller.world.Do("INSERT INTO unions VALUES (?1, ?2, upper(substr(?1, 1, 10)), 'For testers', 'crown', ?3, 'en', ?4, ?5)", id,
                        "Test" + id.substr(0, 4), asked.Open, LevelIdUtils::ToInt64(asked.MinLevel), caller.now);
        // One invented user joins at once as SuperAdmin, so the new union has a leader from the
        // start.
        unions.Join(MakeUser(unions, asked.Scores), id, UserUnionRole::SuperAdmin);
    }
});
const ServerAnswer deleteUnion("union_dbg_delete_unions", [](ServerPlayer& caller, const UnionInfoPayload& asked) {
    // Invented unions are read from a config file, so deleting a row could not make them go.
    if (InventedUnion::Find(asked.id)) RefuseNow("this one was there before anybody came");
    caller.world.Do("DELETE FROM unions WHERE id = ?", asked.id);
});
const ServerAnswer addUsers("union_dbg_add_users_to_union", [](ServerPlayer& caller, const DebugAddUsersToUnionPayload& asked) {
    UnionWorld unions(caller);
    for (int i = 0; i < asked.UsersCount; ++i) {
        // Asked before each one and not once for all, since the join before it has taken a place.
        unions.NeedRoom(asked.UnionID);
        unions.Join(MakeUser(unions, asked.UsersScores), asked.UnionID);
    }
});
// The payload is that of the change of owner, borrowed for its userId.
const ServerAnswer deleteUser("union_dbg_delete_users_from_union",
                              [](ServerPlayer& caller, const SetUnionOwnerPayload& asked) { UnionWorld(caller).Leave(asked.userId); });
const ServerAnswer setUserScore("union_dbg_set_user_score", [](ServerPlayer& caller, const DebugSetUserScorePayload& asked) {
    // This is only an update: for a user without a row in unionScore nothing is written.
    caller.world.Do("UPDATE unionScore SET score = ? WHERE player = ?", asked.UserScore, asked.UserID);
});

const ServerAnswer plusDay("union_dbg_activity_plus_day", [](ServerPlayer& caller) {
    // The caller needs a seat, and only his union ages. Each moment moves back by 86400 seconds,
    // so a request that could be repeated in 20 hours could have been repeated 4 hours ago, while
    // the clock stays the same for everybody else.
    const std::string home = UnionWorld(caller).NeedSeat().home;
    // Assists are found by the giver's present membership, so one from somebody who has since left
    // the union does not age.
    caller.world.Do("UPDATE unionAssist SET since = since - ?1 WHERE giver IN (SELECT player FROM unionMember WHERE home = ?2)", day, home);
    caller.world.Do("UPDATE unionAssistRequest SET since = since - ?1, next = next - ?1 WHERE home = ?2", day, home);
    caller.world.Do("UPDATE unionGift SET since = since - ? WHERE home = ?", day, home);
});
const ServerAnswer addPendingAssist("union_dbg_add_pending_assist", [](ServerPlayer& caller) {
    // The last of the listed members plays the giver, so the caller must be in a union for this.
    const std::string giver = UnionWorld(caller).Members(UnionWorld(caller).NeedSeat().home).back().id;
    const std::string id = DrawId();
    // ?1 fills both the id and the request: no row is written to unionAssistRequest, and the
    // assist points to a request that nobody made.
    caller.world.Do("INSERT INTO unionAssist (id, request, giver, receiver, since) VALUES (?1, ?1, ?2, ?3, ?4)", id, giver, caller.id,
                    caller.now);
});
const ServerAnswer resetAssistTimer("union_dbg_reset_assist_timer", [](ServerPlayer& caller) {
    // A `next` of 0 lies long before any present time, so the wait for another request is over.
    caller.world.Do("UPDATE unionAssistRequest SET next = 0 WHERE player = ?", caller.id);
});

// The pages.

class UnionsPageBase : public DebugPage {
protected:
    // The order matters: first the answer, then the player's state, then the page's own data, so
    // that both are read after the change. This happens after a refusal too, and only the result
    // tells the two apart.
    Task<bool> Do(Task<ServerResponse<>> call) {
        const bool isDone = (co_await call).IsSuccess();
        co_await unions.UpdateStateAsync();
        Reload();
        co_return isDone;
    }
    virtual void Reload() = 0;

    UnionController& unions = Inject();
    ServerCalls calls;
};

class DebugUserPanel : public UnionsPageBase {
public:
    void Setup(UnionPlayerLeaderboardRecord record) { member = record; }

private:
    void List(DebugRows& rows) override {
        rows.Ask<DebugSetUserScorePayload>(
            "Set the score", [this](const DebugSetUserScorePayload& asked) { return Do(calls.Send("union_dbg_set_user_score", asked)); },
            {member.userID, member.score});
        rows.Button("Delete", [this] { return Do(calls.Send("union_dbg_delete_users_from_union", SetUnionOwnerPayload{member.userID})); });
    }
    // There is nothing to fetch: `member` is a copy from the list, so the form goes on offering
    // the score with which the page was opened.
    void Reload() override {}

    UnionPlayerLeaderboardRecord member;
};

/// The members of one union.
class DebugUsersListPanel : public UnionsPageBase {
public:
    void Setup(std::string id) {
        unionId = std::move(id);
        Reload();
    }

private:
    void List(DebugRows& rows) override {
        rows.Text("{0}: {1} members", shown.shown.name, shown.shown.currentCount).Button("Delete this union", [this] {
            return Do(calls.Send("union_dbg_delete_unions", UnionInfoPayload{unionId}));
        });
        rows.Ask<DebugAddUsersToUnionPayload>(
            "Add users", [this](const DebugAddUsersToUnionPayload& asked) { return Do(calls.Send("union_dbg_add_users_to_union", asked)); },
            {.UnionID = unionId});
        for (const UnionPlayerLeaderboardRecord& record : shown.leaderboards.unionPlayersLeaderboard.records) {
            const auto player = std::ranges::find(shown.unionPlayers.players, record.userID, &UnionPlayerInfo::userID);
            rows.Open<DebugUserPanel>(Format("{0}, {1}", player->displayName, record.score), record);
        }
    }
    // The page may be enabled before Setup has named a union. Then there is nothing to ask for
    // yet, and Setup does the first load; later enablings load anew.
    void OnEnable() override {
        if (!unionId.empty()) Reload();
    }
    // Load is not awaited, so the page keeps its old data until the answer is in.
    void Reload() override { Load(); }
    Task<> Load() {
        // The `true` goes past the memory of GetUnionInfoAsync, or a change made just now could
        // stay unseen for up to a minute.
        const Opt<UnionInfo> found = co_await unions.GetUnionInfoAsync(unionId, true);
        // When no union comes back, an empty record replaces the old members, so a deleted union
        // does not linger on the page.
        shown = found ? *found : UnionInfo();
    }

    std::string unionId;
    UnionInfo shown;
};

/// The player's union, and all others on the server.
class DebugUnionsPanel : public UnionsPageBase {
    void List(DebugRows& rows) override {
        rows.Text("Unions {0} and {1}", unions.IsFeatureAvailable() ? "work" : "rest",
                  unions.IsFeatureUIAvailable() ? "show" : "are hidden");
        // The server looks for the caller's seat when a day passes or a life is given, so these
        // buttons are offered to members only.
        if (const Union* own = unions.Union()) {
            rows.Text("{0}, role {1}", own->name, int(unions.Role()))
                .Button("A day later", [this] { return Do(calls.Send("union_dbg_activity_plus_day")); })
                .Button("Get a life", [this] { return Do(calls.Send("union_dbg_add_pending_assist")); })
                .Button("Ask again", [this] { return Do(calls.Send("union_dbg_reset_assist_timer")); });
        } else rows.Text("User not is union member");
        rows.Ask<DebugCreateUnionsPayload>(
            "Create", [this](const DebugCreateUnionsPayload& asked) { return Do(calls.Send("union_dbg_create_unions", asked)); });
        for (const Union& each : all.unionsList.unions)
            rows.Open<DebugUsersListPanel>(Format("{0}{1}", each.name, each.open ? "" : ", closed"), each.ID)
                .Picture(unions.GetIcon(each.avatar));
    }
    void OnEnable() override { Reload(); }
    void Reload() override { Load(); }
    // At most 100 unions are asked for, and no further page is fetched.
    Task<> Load() { all = co_await unions.FindUnionsAsync(100, "", ""); }

    FindUnionResponse all;
};

}

static const DebugPageEntry unionsPage("Unions", TypeOf<DebugUnionsPanel>());
}
