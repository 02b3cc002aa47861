/*
 * Carries out joining, withdrawing, leaving and inviting for the window that holds it, and tells
 * the outcome in toasts. Join goes through its checks in order: the connection, a request already
 * standing, MayEnter on the listed union, the question about the present one, and MayEnter again
 * on a fresh record just before sending. Whether the join worked is then read from the
 * controller's state. Leave puts the same question through AgreesToLeave.
 */
#include "people/unions/windows/UnionEntrance.h"
#include "people/unions/UnionController.h"
#include "tournaments/contest/UnionContests.h"
#include "ui/widgets/ToastNotifications.h"
#include "ui/windows/ConfirmationWindow.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static constexpr float refusalSeconds = 2.5f;

bool UnionEntrance::MayEnter(const Union& wanted) {
    // One reason is told at a time: a full union that also wants a later hotel speaks of the
    // hotel.
    if (!unions.MayJoin(wanted)) return toasts.Invoke("Clans/HaveNoHotel/Tooltip", {}, refusalSeconds), false;
    if (wanted.IsFull()) return toasts.Invoke("Clans/Hint/NoPlace", {}, refusalSeconds), false;
    return true;
}

Task<bool> UnionEntrance::Join(Ref<Node> place, Union wanted) {
    if (!press.IsOnline()) co_return false;
    // A second press on a union already asked means taking the request back, so this comes before
    // the checks for entering.
    if (unions.State().joinRequestOut.asked.ID == wanted.ID) {
        const bool isWithdrawn = co_await press.Ask(place, [this] { return unions.UnionCancelJoin(); });
        if (isWithdrawn) toasts.Invoke("Clans/Request/Withdrawn", {}, refusalSeconds);
        co_return isWithdrawn;
    }
    // MayEnter goes first, so that nobody is asked to give up his union for one that would refuse
    // him.
    if (!MayEnter(wanted) || !co_await AgreesToLeave()) co_return false;
    // The result is dropped on purpose: JoinAsItIsNow also answers true after a refusal, so the
    // state has to tell what came of it.
    co_await press.Ask(place, [this, &wanted] { return JoinAsItIsNow(wanted); });
    const bool isAsked = unions.State().joinRequestOut.asked.ID == wanted.ID;
    if (isAsked) toasts.Invoke("Clans/Request/Sent", {}, refusalSeconds);
    co_return isAsked || (unions.Union() && unions.Union()->ID == wanted.ID);
}

/// It may have filled up, or want a later hotel, since it was listed.
Task<bool> UnionEntrance::JoinAsItIsNow(Union wanted) {
    const Opt<UnionInfo> info = co_await unions.GetUnionInfoAsync(wanted.ID, true);
    if (!info) co_return false;
    // The player has had his toast by now, so this counts as answered, though nothing was sent.
    if (!MayEnter(info->shown)) co_return true;
    co_return co_await unions.JoinUnionAsync(info->shown);
}

/// Whoever goes last leaves an empty house behind, others perhaps their points.
Task<bool> UnionEntrance::AgreesToLeave() {
    if (!unions.Union()) co_return true;
    // A copy, since the controller's union may change or go while the question stands open.
    const Union home = *unions.Union();
    const bool isLast = unions.Role() == UserUnionRole::SuperAdmin && home.currentCount < 2;
    // With 40 points in a running contest the warning counts 40; outside one it is 0 and the plain
    // text is used. Being last outweighs both.
    const int points = tournament.Phase() == ContestPhase::Running ? tournament.Score() : 0;
    const auto answer = co_await ConfirmationWindow::Ask(
        windows, {.Sprite = unions.GetIcon(home.avatar),
                  .Header = home.name,
                  .Info = isLast       ? "Clans/Clan/LeaveHead/Text"
                          : points > 0 ? "Clans/LeaveClan/ActiveEvent/Warning"
                                       : "Clans/Clan/Leave/Text",
                  .InfoParameters = {{"count", points}},
                  .FirstButton = "Clans/Button/Stay",
                  .SecondButton = "Clans/Button/Leave",
                  .IsStillAsked = [this, id = home.ID] { return unions.Union() && unions.Union()->ID == id; }});
    if (answer != ConfirmationWindow::Answer::Second) co_return false;
    // He may have lost this union while he thought it over, and his yes was for this one.
    co_return unions.Union() && unions.Union()->ID == home.ID;
}

Task<bool> UnionEntrance::Leave(Ref<Node> place) {
    if (!co_await AgreesToLeave()) co_return false;
    const bool hasLeft = co_await press.Ask(place, [this] { return unions.LeaveUnionAsync(); });
    if (hasLeft) toasts.Invoke("Clans/Clan/Leave/Hint", {}, refusalSeconds);
    co_return hasLeft;
}

Task<> UnionEntrance::Invite(Ref<Node> place, std::string playerId) {
    if (co_await press.Ask(place, [this, &playerId] { return unions.InviteToUnionAsync(playerId); }))
        toasts.Invoke("Clans/Invite/Sent", {}, refusalSeconds);
}

}
