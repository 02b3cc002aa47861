/*
 * Draws one member of a union, with his score, help and online status, and offers what the viewer
 * may do with him. The owner of the row passes the actions to Show, and these decide which buttons
 * the tooltip has and whether the row can be tapped at all. A button's press goes through Do,
 * which closes the tooltip and hands the member to the matching callback list. OnlineStatusOf and
 * ScoreOf stand apart from the widget and work on records alone.
 */
#include "people/unions/windows/UnionMemberInfoWidget.h"
#include "core/time/TimeController.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "people/unions/UnionController.h"
#include "ui/people/NameText.h"
#include "ui/people/PlayerFace.h"
#include "ui/tooltips/ShowableTooltipWidget.h"
#include "ui/widgets/Variant.h"
#include <algorithm>

namespace velmora {

template struct Components<UnionMemberInfoWidget>;

static constexpr std::int64_t LongOfflineMinutes = 10080;   // a week

UnionOnlineStatusType OnlineStatusOf(const UnionPlayerInfo& player, std::int64_t now) {
    using enum UnionOnlineStatusType;
    if (player.online) return Online;
    // The limit is 10080 * 60 = 604800 seconds: seen exactly that long ago is already
    // OfflineLongTime, one second less is Offline. A time of 0 means none is known and gives
    // Offline, not an absence since 1970.
    return player.onlineUnixSec > 0 && now - player.onlineUnixSec >= LongOfflineMinutes * 60 ? OfflineLongTime : Offline;
}

std::int64_t ScoreOf(const UnionsStateLeaderboards& leaderboards, std::string_view userId) {
    const auto& records = leaderboards.unionPlayersLeaderboard.records;
    // Null if the leaderboard has no record with this userID.
    const auto* found = FindBy(records, userId, &UnionPlayerLeaderboardRecord::userID);
    return found ? found->score : 0;
}

void UnionMemberInfoWidget::Describe(Fields& f) {
    f(FIELDS(avatar, playerName, scoreText, help, unionOwnerIcon, ownFrame, onlineStatuses, tooltip, makeSuperAdminButton, kickMemberButton,
             inviteButton));
}

void UnionMemberInfoWidget::OnCreate() {
    if (const Ref<Button> row = node->Get<Button>()) Listen<&UnionMemberInfoWidget::Tap>(row->OnClick);
    Listen<&UnionMemberInfoWidget::MakeSuperAdmin>(makeSuperAdminButton->OnClick);
    Listen<&UnionMemberInfoWidget::Kick>(kickMemberButton->OnClick);
    Listen<&UnionMemberInfoWidget::Invite>(inviteButton->OnClick);
}

void UnionMemberInfoWidget::Show(const UnionPlayerInfo& shown, std::int64_t score, UnionMemberActions possible) {
    // Has to be compared before the fields are overwritten. A row given to another member must not
    // keep the tooltip of the former one, while a mere refresh of the same member leaves it open.
    if (shown.userID != player.userID || possible != actions) tooltip->FastHide();
    player = shown;
    actions = possible;
    const bool isMe = player.userID == unions.UserId();
    avatar->ShowPlayer(player.avatar, player.displayName, isMe);
    playerName->ShowName(player.displayName);
    scoreText->SetText(Format("{0}", score));
    help->SetText(Format("{0}", player.givenWeeklyAssists));
    unionOwnerIcon->SetActive(player.role == UserUnionRole::SuperAdmin);
    ownFrame->SetActive(isMe);
    // Worked out at the moment of drawing, so it does not age by itself between two calls of Show.
    onlineStatuses->Show(ToText(OnlineStatusOf(player, time.UnixTimeNowSeconds())));
    makeSuperAdminButton->SetActive(actions == UnionMemberActions::Manage);
    kickMemberButton->SetActive(actions == UnionMemberActions::Manage);
    inviteButton->SetActive(actions == UnionMemberActions::Invite);
    // With None the tooltip would open without a button in it, so the row does not react.
    if (const Ref<Button> row = node->Get<Button>()) row->SetInteractable(actions != UnionMemberActions::None);
}

void UnionMemberInfoWidget::Tap() {
    if (actions != UnionMemberActions::None) tooltip->Toggle(0);
}

void UnionMemberInfoWidget::Do(CallbackList<UnionPlayerInfo>& action) {
    tooltip->Hide();
    // Listeners get the member of the last Show, so a row used again speaks for whom it shows now.
    action(player);
}

}
