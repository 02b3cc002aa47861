/*
 * Declares the page of the player's own union, which keeps a sorted copy of the members and lets
 * the leader hand over the union or remove somebody.
 */
#pragma once
#include "people/unions/windows/UnionsPageContentManagerBase.h"
#include "ui/windows/ConfirmationWindow.h"

namespace velmora {

class ScrollList;
class Text;
class UnionMemberInfoWidget;

/// The board of keys: a hook for each member of the player's union.
class MyUnionContentManager : public UnionsPageContentManagerBase {
public:
    void Describe(Fields& f) override;

private:
    // A member joined with his score, which comes from the leaderboards and not from the player's
    // record.
    struct PlayerInfo {
        UnionPlayerInfo playerInfo;
        std::int64_t score = 0;
    };
    void UnionStateUpdateHandler() override;
    Task<> RequestUpdateAsync() override;
    void Fill(UnionMemberInfoWidget& row, const PlayerInfo& member);
    // The click lends a reference, and the coroutine takes its own copy before it first waits.
    void MakeSuperAdmin(const UnionPlayerInfo& member) { MakeSuperAdminAsync(member); }
    void Kick(const UnionPlayerInfo& member) { KickMemberAsync(member); }
    Task<> MakeSuperAdminAsync(UnionPlayerInfo member);
    Task<> KickMemberAsync(UnionPlayerInfo member);
    Task<ConfirmationWindow::Answer> AskAbout(UnionPlayerInfo member, std::string question, std::string first, std::string second);

    // Rebuilt on each state update; row indexes refer to this order.
    std::vector<PlayerInfo> members;
    Ref<Text> membersCounter, helpText, scoreText;
    Ref<Node> lounge, inviteHint;
    Ref<ScrollList> list;
    Ref<UnionMemberInfoWidget> memberItem;
};

}
