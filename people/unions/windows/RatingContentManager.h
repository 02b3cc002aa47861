#pragma once
#include "meta/ranking/Ranking.h"
#include "people/unions/windows/UnionEntrance.h"
#include "people/unions/windows/UnionsPageContentManagerBase.h"
#include "ui/people/PlayerFace.h"

namespace velmora {

class Leaderboard;
class SocketAPI;
class Tabs;

/// A union on a leaderboard has its emblem in place of a face.
class UnionEmblemFace : public PlayerFace {
public:
    void ShowPlayer(const std::string& avatar, const std::string& name, bool isMe) override;

private:
    UnionController& unions = Inject();
};

/// The best unions and players, in the world and in the player's language.
class RatingContentManager : public UnionsPageContentManagerBase {
public:
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void UnionStateUpdateHandler() override {}   // others' points come with the next look
    Task<> RequestUpdateAsync() override;
    void AskAgain() { Run(RequestUpdateAsync()); }   // the server is back
    void ShowWhetherItComes();
    void UpdateContent();

    void OnScope(const int&) { UpdateContent(); }
    void OnUnionTap(const Ranking::Row& row);
    void OnMemberTap(const Ranking::Row& row) { Run(InviteToUnionAsync(row.id)); }
    const PlayersLeaderboardRecord* FindMember(std::string_view id) const;
    Task<> InviteToUnionAsync(std::string id);

    UnionsStateLeaderboards ratings;
    Ref<Tabs> pageTabs, scopeTabs;
    Ref<Leaderboard> unionsPanel, membersPanel;
    Ref<Node> waitingPanel, offlinePanel;
    UnionEntrance entrance;
    SocketAPI& socket = Inject();
};

}
