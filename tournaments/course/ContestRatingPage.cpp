#include "tournaments/course/ContestRatingPage.h"
#include "core/network/INetworkInfoProvider.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "meta/ranking/Leaderboard.h"
#include "meta/ranking/LeaderboardRow.h"
#include "ui/widgets/Tabs.h"
#include <algorithm>

namespace velmora {

template struct Components<ContestRatingPage>;
static constexpr std::int64_t lastRankInWords = 999;
static constexpr float secondsToRead = 2;

void ContestRatingPage::Describe(Fields& f) { f(FIELDS(kinds, lists, boards, noteText)); }

ContestList ContestRatingPage::Opened() const { return kinds.at(std::size_t(lists->Opened())); }
Leaderboard& ContestRatingPage::Board() const { return *boards.at(std::size_t(lists->Opened())); }

/// Who helps his union, or has just done so, looks at his own name first.
void ContestRatingPage::OnEnable() {
    Listen<&ContestRatingPage::OnListOpened>(lists->OnOpen);
    Listen<&ContestRatingPage::Refresh>(network.OnReachabilityChanged);
    const bool isMember = Window().Over() || Window().contest.IsQualified();
    lists->Open(kinds.back() == ContestList::Members && isMember ? 1 : 0);
    ContestPageView::OnEnable();
    if (Window().Over() && Opened() == ContestList::Members) Run(ShowPrize());
}

/// At the end of a contest each member sees what his own place is worth, before that is handed out.
Task<> ContestRatingPage::ShowPrize() {
    co_await RealSeconds(0.5f);
    if (const Ref<LeaderboardRow> own = Board().OwnRow()) co_await own->AnimateBox();
    co_await RealSeconds(secondsToRead);
    if (Opened() == ContestList::Members) Window().Hide();   // else he looks at the others, and closes it himself
}

void ContestRatingPage::Refresh() {
    const ContestState* shown = Window().Shown();
    if (kinds.back() == ContestList::Members) lists->ShowButton(1, shown && !shown->UnionUsersLeaderboard.empty());
    if (Opened() != ContestList::Members) LoadMissing();
    else if (shown) ShowMembers(*shown);
}

void ContestRatingPage::OnListOpened() {
    if (Opened() == ContestList::Members) Refresh();
    else Run(loading = Load());
}

/// There was no network, or nobody knew yet which contest takes place.
void ContestRatingPage::LoadMissing() {
    if (noteText->IsActive() && loading.IsDone()) Run(loading = Load());
}

/// Who hasn't helped yet wins nothing, however few are before him.
void ContestRatingPage::ShowMembers(const ContestState& contest) {
    std::vector<Ranking::Row> members = Window().contest.OwnRows(contest);
    std::map<int, CashData> prizes = Window().contest.Prizes().OfMembers(contest);
    const auto idle = std::ranges::find_if(members, [](const Ranking::Row& member) { return member.score < 1; });
    if (idle != members.end()) prizes.erase(prizes.lower_bound(idle->place), prizes.end());
    Board().SetPrizes(std::move(prizes));
    Show(std::move(members));
}

/// The newest wish counts, however late the answer to an older one comes.
Task<> ContestRatingPage::Load() {
    const int own = ++request;
    Board().SetActive(false);
    Note("Contests/Rating/Wait");
    const std::optional<ContestLists::Rating> rating =
        co_await (Opened() == ContestList::Region ? Window().contest.lists.GetRegionalRating() : Window().contest.lists.GetGlobalRating());
    if (own != request) co_return;
    if (!rating) co_return Note(network.IsNetworkReachable() ? "Contests/Rating/None" : "Contests/Rating/Offline");
    std::vector<Ranking::Row> rows;
    const auto add = [&](const GlobalRatingLeaderboardItem& item) {
        rows.push_back({.id = item.Id,
                        .name = item.DisplayName,
                        .avatar = item.Avatar,
                        .score = int(item.Score),
                        .isMe = item.Id == rating->OwnerRecord.Id,
                        .place = int(std::clamp<std::int64_t>(item.Rank, 1, lastRankInWords)) - 1});
    };
    for (const GlobalRatingLeaderboardItem& item : rating->Records) add(item);
    if (!rating->OwnerRecord.Id.empty() && IndexOfMe(rows) < 0) add(rating->OwnerRecord);
    Show(std::move(rows));
}

void ContestRatingPage::Show(std::vector<Ranking::Row> rows) {
    noteText->SetActive(false);
    Board().SetActive(true);
    Board().Show(std::move(rows));
}

void ContestRatingPage::Note(std::string_view term) {
    noteText->SetActive(true);
    noteText->SetTerm(std::string(term));
}

}
