/*
 * Fills the union cup's two tables, one of unions and one of the members of the player's own, or
 * the panel that tells why there is no table. Changes of the cup, the network and the open tab all
 * lead to UpdateContent, which picks the contest with Shown and the panel with InfoState. A
 * changed place among the unions is played as a glide, and isMoving keeps updates from drawing
 * over it. Opened for a finished contest, the window shows the result and closes by itself.
 */
#include "tournaments/unioncup/TournamentContentManager.h"
#include "core/analytics/AnalyticsController.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/time/TimeController.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "meta/levels/LevelInPlay.h"
#include "meta/ranking/Leaderboard.h"
#include "meta/track/RedirectToPlayWindow.h"
#include "people/unions/windows/CreateUnionWindow.h"
#include "people/unions/windows/UnionFullInfoWindow.h"
#include "people/unions/windows/UnionMemberInfoWidget.h"
#include "tournaments/unioncup/UnionsTournamentWindows.h"
#include "ui/widgets/Tabs.h"
#include "ui/widgets/Variant.h"

namespace velmora {

template struct Components<TournamentContentManager, MyUnionTournamentItemWidget>;

static constexpr float secondsToRead = 2;

void MyUnionTournamentItemWidget::Describe(Fields& f) {
    LeaderboardRow::Describe(f);
    f(FIELDS(onlineStatuses));
}

void MyUnionTournamentItemWidget::Show(const Ranking::Row& row, const std::string& goal) {
    LeaderboardRow::Show(row, goal);
    const UnionPlayerInfo* member = unions.TryGetUnionPlayerInfo(row.id);
    // member is null for someone the union does not know; the status is then hidden and not
    // filled.
    onlineStatuses->SetActive(member);
    if (member) onlineStatuses->Show(ToText(OnlineStatusOf(*member, time.UnixTimeNowSeconds())));
}

void TournamentContentManager::Describe(Fields& f) {
    f(FIELDS(pageTabs, unionsPanel, myUnionPanel, infoStatesPanel, tournamentPanel, firstUnionPoint3, hadUnionPoint3, goalType,
             tournamentGoalText, leagueName, league, leaguesInfoBtn, joinUnionBtn, createUnionBtn, playBtn));
}

void TournamentContentManager::OnCreate() {
    Listen<&TournamentContentManager::OnTab>(pageTabs->OnOpen);
    Listen<&TournamentContentManager::ItemClickHandler>(unionsPanel->OnTap);
    Listen<&TournamentContentManager::OnLeagues>(leaguesInfoBtn->OnClick);
    Listen<&TournamentContentManager::OnJoinUnion>(joinUnionBtn->OnClick);
    Listen<&TournamentContentManager::OnCreateUnion>(createUnionBtn->OnClick);
    Listen<&TournamentContentManager::PlayButtonHandler>(playBtn->OnClick);
}

void TournamentContentManager::OnEnable() {
    Listen<&TournamentContentManager::UpdateContent>(cup.OnChanged);
    Listen<&TournamentContentManager::OnReachabilityChanged>(network.OnReachabilityChanged);
    // A glide cut short would have left this true, and UpdateUnions would keep turning back
    // without drawing.
    isMoving = false;
    if (!Window().Over() && cup.TournamentTimeLeft() > TimeSpan()) cup.SetAnnounceShown();   // here he reads all of it
    pageTabs->Open(int(UnionsTournamentWindowTabType::Unions));
    UnionsPageContentManagerBase::OnEnable();
    if (Window().Over()) Run(AnimCompletedTournamentAsync());
}

const ContestState* TournamentContentManager::Shown() const {
    // A window opened for a finished contest keeps to it, even if another has begun. Next comes
    // one that is ending, then the current one, then the last completed; the result is null if
    // there is none of them.
    if (const ContestState* over = Window().Over()) return over;
    if (const ContestState* ending = cup.Ending()) return ending;
    return cup.Current() ? cup.Current() : cup.LastCompleted();
}

UnionsTournamentInfoState TournamentContentManager::InfoState() const {
    using enum UnionsTournamentInfoState;
    // The first match wins, so the order is the rule: a finished result is shown even offline, and
    // an ending contest says Counting also to a player without a union. While a contest runs, one
    // who has qualified but not played still gets Qualification.
    if (Window().Over()) return None;
    if (!network.IsNetworkReachable()) return NoConnection;
    if (cup.Ending()) return Counting;
    if (!unions.IsPlayerUnionMember()) return NoUnion;
    if (!cup.Current()) return None;
    if (cup.Phase() == ContestPhase::Calculation) return Counting;
    return cup.IsQualified() && cup.HasPlayed() ? None : Qualification;
}

void TournamentContentManager::UpdateContent() {
    const ContestState* shown = Shown();
    if (!shown) return;   // its tab is about to go
    const UnionsTournamentInfoState info = InfoState();
    infoStatesPanel->SetActive(info != UnionsTournamentInfoState::None);
    infoStatesPanel->Show(ToText(info));
    firstUnionPoint3->SetActive(unions.IsCreationFree());
    hadUnionPoint3->SetActive(!unions.IsCreationFree());
    tournamentPanel->SetActive(info == UnionsTournamentInfoState::None);

    const TournamentGoalType goal = GoalOf(*shown);
    goalType->SetSprite(GoalPicture(goal));
    tournamentGoalText->SetTerm(Format("Contests/Union/Goal/{0}", goal));
    league->Show(shown->LeagueType());
    leagueName->SetTerm("Leagues/" + std::string(NameOf(shown->LeagueType())));
    // Leaves before the tables are filled, so UpdateUnions does not record a place as seen while
    // its table is hidden.
    if (info != UnionsTournamentInfoState::None) return;
    if (pageTabs->Opened() == int(UnionsTournamentWindowTabType::Unions)) UpdateUnions(*shown);
    else UpdateMyUnion(*shown);
}

/// What has changed since the last look moves before the player's eyes.
void TournamentContentManager::UpdateUnions(const ContestState& shown) {
    if (isMoving) return;
    unionsPanel->SetGoal(GoalPicture(GoalOf(shown)));
    unionsPanel->SetPrizes(cup.Prizes().OfPlaces(shown));
    unionsPanel->SetLadder(shown.Ladder());
    unionsPanel->Show(cup.Rows(shown));
    // PlaceOfMe needs the rows shown above, and the old place must be read before the new one is
    // stored. Last seen at 7 and now at 4, the row glides from 7 to 4; in a contest not looked at
    // before, both are equal and nothing moves. As the place is saved before the glide, one cut
    // short is not played again.
    LastShown<int>& seen = cup.File().Data().shownPlace;
    const int place = unionsPanel->PlaceOfMe(), before = seen.GetLastValue(shown.Id, place);
    seen.SetValue(shown.Id, place);
    cup.File().SaveData();
    if (before != place) Run(MoveAsync(before, place));
}

/// What comes meanwhile has to wait.
Task<> TournamentContentManager::MoveAsync(int from, int to) {
    isMoving = true;
    co_await unionsPanel->Glide(from, to);
    // Cleared first, or UpdateUnions would turn back at once. The update then draws what came
    // during the glide, and may start another.
    isMoving = false;
    UpdateContent();
}

/// Who has left counts, but stands here no more.
void TournamentContentManager::UpdateMyUnion(const ContestState& shown) {
    myUnionPanel->SetGoal(GoalPicture(GoalOf(shown)));
    myUnionPanel->SetPrizes(cup.Prizes().OfMembers(shown));
    std::vector<Ranking::Row> members = cup.OwnRows(shown);
    std::erase_if(members, [this](const Ranking::Row& member) { return !unions.TryGetUnionPlayerInfo(member.id); });
    myUnionPanel->Show(std::move(members));
}

/// He sees what the place of his union is worth, before that is handed out.
Task<> TournamentContentManager::AnimCompletedTournamentAsync() {
    {
        // Held for the inner block, so it is released before Hide. A glide that is under way may
        // finish first, and without an own row there is no box to animate.
        const auto moving = Window().Hold();
        co_await RealSeconds(0.7);
        while (isMoving) co_await NextFrame();
        if (const Ref<LeaderboardRow> own = unionsPanel->OwnRow()) co_await own->AnimateBox();
        co_await RealSeconds(secondsToRead);
    }
    Window().Hide();
}

void TournamentContentManager::OnTab(const int& tab) {
    const bool isOwn = tab == int(UnionsTournamentWindowTabType::MyUnion);
    analytics.SendCustomEvent("window_open", {{"name", isOwn ? "leaderboard_union_tournament_team" : "leaderboard_union_tournament"},
                                              {"type", std::string(cup.row.source)},
                                              {"source", "unions_main"}});
    // A table is filled while its tab is open, so a change of tabs has to fill the other one.
    UpdateContent();
}

void TournamentContentManager::ItemClickHandler(const Ranking::Row& row) {
    // Taps on a union do nothing while a finished contest is shown, as that window closes by
    // itself.
    if (!Window().Over() && press.IsOnline()) windows.ShowWindow<UnionFullInfoWindow>("unions", std::string(row.id));
}

void TournamentContentManager::OnLeagues() { windows.ShowWindow<UnionsTournamentLeaguesWindow>("unions"); }
void TournamentContentManager::OnCreateUnion() { windows.ShowWindow<CreateUnionWindow>("unions", false); }

void TournamentContentManager::PlayButtonHandler() {
    Window().Hide();
    GoAndPlay(level.IsNextIn(Hotels::NewestOfItsLine));
}

}
