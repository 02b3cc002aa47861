/*
 * Fills the page of the player's own union and carries out what its leader decides about a member.
 * Each state update copies the members with their scores into one sorted vector, from which the
 * list fills its rows. A row's click starts a coroutine that checks the connection, asks for
 * confirmation and then sends the request through press.
 */
#include "people/unions/windows/MyUnionContentManager.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/RichTextHelper.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Text.h"
#include "people/unions/windows/UnionMemberInfoWidget.h"
#include <algorithm>

namespace velmora {

template struct Components<MyUnionContentManager>;

static constexpr std::size_t mostWithFurniture = 2;   // it stands where the second row begins

void MyUnionContentManager::Describe(Fields& f) { f(FIELDS(membersCounter, helpText, scoreText, lounge, inviteHint, list, memberItem)); }

// Brings nothing back to the caller: what is shown is read from unions in UnionStateUpdateHandler.
Task<> MyUnionContentManager::RequestUpdateAsync() { co_await unions.UpdateStateAsync(); }

/// The leader first, then who has done most.
void MyUnionContentManager::UnionStateUpdateHandler() {
    const Union* home = unions.Union();
    // Without a union the page keeps what it showed before.
    if (!home) return;
    membersCounter->SetText(Format("{0}/{1}", home->currentCount, home->maxCount));
    helpText->SetText(Format("{0}", home->weeklyAssistsCount));
    scoreText->SetText(Format("{0}", home->totalScore));

    // The vector must be complete and sorted before list->Show, because the rows find their member
    // by index in it.
    members.clear();
    for (const UnionPlayerInfo& player : unions.State().unionPlayers.players)
        members.push_back({player, ScoreOf(unions.State().leaderboards, player.userID)});
    // Pairs compare the role first, lower values in front, and then the negated score. With equal
    // roles, scores 300 and 120 become -300 and -120, so 300 comes first. Full ties keep the order
    // in which the players arrived.
    std::ranges::stable_sort(members, {}, [](const PlayerInfo& each) { return std::pair(each.playerInfo.role, -each.score); });
    lounge->SetActive(members.size() <= mostWithFurniture);
    // One member gives both the lounge and the hint, two give the lounge alone, and three or more
    // give neither.
    inviteHint->SetActive(members.size() == 1);
    list->Show<UnionMemberInfoWidget>(int(members.size()), *memberItem,
                                      [this](UnionMemberInfoWidget& row, int index) { Fill(row, members[std::size_t(index)]); });
}

void MyUnionContentManager::Fill(UnionMemberInfoWidget& row, const PlayerInfo& member) {
    // The leader's own row gets no actions either, so he can neither remove himself nor hand the
    // union to himself here.
    const bool mayManage = unions.IsPlayerLeader() && !IsLeader(member.playerInfo.role);
    row.Show(member.playerInfo, member.score, mayManage ? UnionMemberActions::Manage : UnionMemberActions::None);
    Listen<&MyUnionContentManager::MakeSuperAdmin>(row.MakeSuperAdminClick);
    Listen<&MyUnionContentManager::Kick>(row.KickMemberClick);
}

/// The question goes when the member does.
Task<ConfirmationWindow::Answer> MyUnionContentManager::AskAbout(UnionPlayerInfo member, std::string question, std::string first,
                                                                 std::string second) {
    // The player must be in a union, since its emblem and name are read at once. This is a plain
    // function and no coroutine, so its parameters are gone when it returns the task; that is why
    // IsStillAsked carries its own copy of the id. Rich text is taken out of the nickname so that
    // its markup can't change the look of the question.
    return ConfirmationWindow::Ask(windows,
                                   {.Sprite = unions.GetIcon(unions.Union()->avatar),
                                    .Header = unions.Union()->name,
                                    .Info = std::move(question),
                                    .InfoParameters = {{"ALLY_NICKNAME", RemoveRichText(member.displayName)}},
                                    .FirstButton = std::move(first),
                                    .SecondButton = std::move(second),
                                    .IsStillAsked = [this, id = member.userID] { return unions.TryGetUnionPlayerInfo(id) != nullptr; }});
}

// The member comes by value because the coroutine sleeps while the question is open, and the row
// or the vector may have changed by then. The lambda may refer to this copy, which lives until the
// awaited request ends.
Task<> MyUnionContentManager::MakeSuperAdminAsync(UnionPlayerInfo member) {
    if (!press.IsOnline()) co_return;
    const auto answer = co_await AskAbout(member, "Clans/WindowMakeLead/Desc", "QuitGame/ButtonYes", "QuitGame/ButtonNo");
    if (answer == ConfirmationWindow::Answer::First)
        co_await press.Ask(node, [this, &member] { return unions.SetUnionOwnerAsync(member.userID); });
}

Task<> MyUnionContentManager::KickMemberAsync(UnionPlayerInfo member) {
    if (!press.IsOnline()) co_return;
    const auto answer = co_await AskAbout(member, "Clans/WindowDelete/Desc", "QuitGame/ButtonNo", "Clans/Clan/PlayerMenu/DeletePlayer");
    // Here the second button removes the member and the first one keeps him, the reverse of the
    // order in MakeSuperAdminAsync. Closing the window without a choice removes nobody.
    if (answer == ConfirmationWindow::Answer::Second)
        co_await press.Ask(node, [this, &member] { return unions.KickUnionUsersAsync({member.userID}); });
}

}
