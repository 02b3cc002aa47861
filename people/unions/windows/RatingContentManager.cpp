/*
 * Shows the leaderboards of unions and players, for the world or for the region, and lets the
 * player open a union or invite a player from them. One request brings both scopes into ratings,
 * so a change of scope redraws from memory without asking the server. Until something has come,
 * one of two panels tells whether it is on its way or the connection is down. A tap on a player
 * looks him up in ratings again, asks for confirmation and hands his id to entrance.
 */
#include "people/unions/windows/RatingContentManager.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/RichTextHelper.h"
#include "meta/ranking/Leaderboard.h"
#include "people/unions/windows/UnionFullInfoWindow.h"
#include "platform/client/SocketAPI.h"
#include "ui/widgets/Tabs.h"
#include "ui/windows/ConfirmationWindow.h"

namespace velmora {

template struct Components<RatingContentManager, UnionEmblemFace>;

// The picture is an emblem id, which GetIcon turns into a sprite; the name and the mark for the
// player himself are not used.
void UnionEmblemFace::ShowPlayer(const std::string& avatar, const std::string&, bool) { node->box.sprite = unions.GetIcon(avatar); }

void RatingContentManager::Describe(Fields& f) { f(FIELDS(pageTabs, scopeTabs, unionsPanel, membersPanel, waitingPanel, offlinePanel)); }

void RatingContentManager::OnCreate() {
    for (const Ref<Leaderboard>& board : {unionsPanel, membersPanel}) board->SetGoal("pictures/icons/star");
    Listen<&RatingContentManager::OnScope>(scopeTabs->OnOpen);
    Listen<&RatingContentManager::OnUnionTap>(unionsPanel->OnTap);
    Listen<&RatingContentManager::OnMemberTap>(membersPanel->OnTap);
}

void RatingContentManager::OnEnable() {
    // A new connection asks for the ratings again, while a lost one just changes which panel is
    // shown.
    Listen<&RatingContentManager::AskAgain>(socket.SocketConnected);
    Listen<&RatingContentManager::ShowWhetherItComes>(socket.SocketClosed);
    UnionsPageContentManagerBase::OnEnable();
    pageTabs->Open(0);
    scopeTabs->Open(0);
}

Task<> RatingContentManager::RequestUpdateAsync() {
    // Comes before the wait, so that the right panel is up while the request runs.
    ShowWhetherItComes();
    const Opt<UnionsStateLeaderboards> fresh = co_await unions.GetUnionLeaderboardsAsync();
    // After a failure the earlier ratings and their rows stay as they are.
    if (!fresh) co_return;
    ratings = *fresh;
    ShowWhetherItComes();
    UpdateContent();
}

void RatingContentManager::ShowWhetherItComes() {
    // The world list of players stands for the whole answer: while it is empty, the ratings count
    // as not yet come. Then exactly one of the two panels is shown, and otherwise neither.
    const bool isMissing = ratings.worldPlayersLeaderboard.firstRecords.empty();
    waitingPanel->SetActive(isMissing && socket.IsConnected());
    offlinePanel->SetActive(isMissing && !socket.IsConnected());
}

/// The best, and those around the player when he is not among them.
template <class Record> static std::vector<Record> AllOf(const std::vector<Record>& first, const std::vector<Record>& around) {
    // Puts the two lists end to end without sorting or removing repeats, so they must already be
    // in order and share no record. Ten best and five around the player give fifteen rows.
    std::vector<Record> all = first;
    all.insert(all.end(), around.begin(), around.end());
    return all;
}

void RatingContentManager::UpdateContent() {
    // Tab 0 is the world, and any other tab is the region.
    const bool isWorld = scopeTabs->Opened() == 0;
    std::vector<Ranking::Row> rows;
    const UnionsLeaderboard& homes = isWorld ? ratings.worldUnionsLeaderboard : ratings.regionalUnionsLeaderboard;
    for (const UnionsLeaderboardRecord& record : AllOf(homes.firstRecords, homes.aroundRecords)) {
        const Union& shown = record.unionInfo;
        rows.push_back({.id = shown.ID,
                        .name = shown.name,
                        .avatar = shown.avatar,
                        .score = int(record.score),
                        .isMe = unions.Union() && unions.Union()->ID == shown.ID,
                        .place = int(record.rank),
                        .note = Format("{0}/{1}", shown.currentCount, shown.maxCount)});
    }
    // The exchange hands the rows over and leaves a vector known to be empty for the players
    // below. A plain move would promise no such thing.
    unionsPanel->Show(std::exchange(rows, {}));
    const PlayersLeaderboard& players = isWorld ? ratings.worldPlayersLeaderboard : ratings.regionalPlayersLeaderboard;
    for (const PlayersLeaderboardRecord& record : AllOf(players.firstRecords, players.aroundRecords))
        rows.push_back({.id = record.userID,
                        .name = record.displayName,
                        .avatar = record.avatar,
                        .score = int(record.score),
                        .isMe = record.userID == unions.UserId(),
                        .place = int(record.rank),
                        .note = record.unionName});
    membersPanel->Show(std::move(rows));
}

void RatingContentManager::OnUnionTap(const Ranking::Row& row) {
    if (press.IsOnline()) windows.ShowWindow<UnionFullInfoWindow>("unions", std::string(row.id));
}

// Looks in the world before the region, and among the best before those around the player, so the
// first match wins. The pointer leads into ratings and holds until they are replaced; null means
// that nobody has this id.
const PlayersLeaderboardRecord* RatingContentManager::FindMember(std::string_view id) const {
    for (const PlayersLeaderboard* board : {&ratings.worldPlayersLeaderboard, &ratings.regionalPlayersLeaderboard})
        for (const auto* records : {&board->firstRecords, &board->aroundRecords})
            if (const auto* found = FindBy(*records, id, &PlayersLeaderboardRecord::userID)) return found;
    return nullptr;
}

Task<> RatingContentManager::InviteToUnionAsync(std::string id) {
    const PlayersLeaderboardRecord* player = FindMember(id);
    // The null check must come first, as the next test reads the player's union.
    if (!player || !unions.MayInviteFrom(player->unionID) || !press.IsOnline()) co_return;
    const auto answer =
        co_await ConfirmationWindow::Ask(windows, {.Sprite = unions.GetIcon(unions.Union()->avatar),
                                                   .Header = unions.Union()->name,
                                                   .Info = "Clans/ClanRating/Invite",
                                                   .InfoParameters = {{"ALLY_NICKNAME", RemoveRichText(player->displayName)}},
                                                   .FirstButton = "QuitGame/ButtonNo",
                                                   .SecondButton = "Clans/Clan/PlayerMenu/Invite",
                                                   .IsStillAsked = [&unions = unions] { return unions.IsPlayerUnionMember(); }});
    // After the question the code goes by the id and no longer by the pointer, since fresh ratings
    // may have come in the meantime. Just the second button invites.
    if (answer == ConfirmationWindow::Answer::Second) co_await entrance.Invite(node, id);
}

}
