#pragma once
#include "engine/object/Component.h"
#include "people/unions/UnionRecords.h"

namespace velmora {

class Button;
class NameText;
class PlayerFace;
class ShowableTooltipWidget;
class Text;
class TimeController;
class UnionController;
class Variant;

/// When somebody was last in his hotel.
ENUM(UnionOnlineStatusType, OfflineLongTime, Offline, Online);
UnionOnlineStatusType OnlineStatusOf(const UnionPlayerInfo& player, std::int64_t now);
/// 0 for who is in no rating yet.
std::int64_t ScoreOf(const UnionsStateLeaderboards& leaderboards, std::string_view userId);

/// What whoever looks may do with a member of a union.
enum class UnionMemberActions { None, Invite, Manage };

/// A member of a union. A tap on him shows what can be done.
class UnionMemberInfoWidget : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const UnionPlayerInfo& player, std::int64_t score, UnionMemberActions actions);

    CallbackList<UnionPlayerInfo> MakeSuperAdminClick, KickMemberClick, InviteToUnionClick;

protected:
    void OnCreate() override;

private:
    void Tap();
    void MakeSuperAdmin() { Do(MakeSuperAdminClick); }
    void Kick() { Do(KickMemberClick); }
    void Invite() { Do(InviteToUnionClick); }
    void Do(CallbackList<UnionPlayerInfo>& action);

    UnionPlayerInfo player;
    UnionMemberActions actions{};
    Ref<PlayerFace> avatar;
    Ref<NameText> playerName;
    Ref<Text> scoreText, help;
    Ref<Node> unionOwnerIcon, ownFrame;
    Ref<Variant> onlineStatuses;
    Ref<ShowableTooltipWidget> tooltip;
    Ref<Button> makeSuperAdminButton, kickMemberButton, inviteButton;
    TimeController& time = Inject();
    UnionController& unions = Inject();
};

}
