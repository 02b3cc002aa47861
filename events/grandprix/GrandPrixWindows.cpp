/*
 * Shows the race to the player: its announcement, its board and the pages of its stars, and leads
 * from there into the hotel. Windows that need a value take it in Setup, bind their parts in
 * Describe and fill them in OnEnable. After that the announcement follows the clock, the board is
 * filled again by Refresh, and the star pages are redrawn by ShowStar. DriveGrandPrix is the
 * common way on, which the board's button also takes.
 */
#include "events/grandprix/GrandPrixWindows.h"
#include "core/SceneSingleton.h"
#include "core/sound/Sound.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "events/grandprix/GrandPrixPersistentData.h"
#include "events/grandprix/GrandPrixStarProgress.h"
#include "events/grandprix/GrandPrixTicketsModel.h"
#include "level/upgrades/JournalUpgradeBar.h"
#include "level/upgrades/UpgradeShop.h"
#include "messages/tournament-grpc-model/commons.h"
#include "meta/ranking/Leaderboard.h"
#include "tournaments/board/TournamentPrizes.h"
#include "tournaments/state/TournamentController.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/scenes/Waypoint.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/InterfaceBlocker.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<GrandPrixAnnouncementWindow> grandPrixAnnouncement;
static const WindowClass<GrandPrixCutSceneWindow> grandPrixCutScene;
static const WindowClass<GrandPrixRulesWindow> grandPrixRules;
static const WindowClass<GrandPrixTournamentWindow> grandPrixBoard;
static const WindowClass<GrandPrixCorvelUpgradeWindow> grandPrixStars;
template struct Components<GrandPrixCorvelUpgradeWindowCard>;

Task<> DriveGrandPrix() {
    GrandPrixHotel& hotel = Inject();
    if (!hotel.IsOpen()) co_return;
    // One call does one step: from outside it only sets off for the hotel and ends without waiting
    // for the arrival. It takes another call from inside to start a level.
    if (!hotel.IsInside()) co_return hotel.Enter();
    // The starter belongs to a scene and may be absent, in which case nothing happens.
    if (const SceneSingleton<LevelStarter> starter; starter) starter->StartFromMenu();
}

// It comes

void GrandPrixAnnouncementWindow::Describe(Fields& f) {
    AgreeWindowBase::Describe(f);
    f(FIELDS(timer, moveRoot));
}

void GrandPrixAnnouncementWindow::OnEnable() {
    AgreeWindowBase::OnEnable();
    // Passed as a function, so the rest is worked out from the current time: at 11:30 a start at
    // 12:00 leaves half an hour.
    timer->CountDown([this] { return hotel.Dates().startTimeUtc - hotel.Now(); });
    Run(HideTimerAtStart());
}

/// It may begin before the player's eyes.
Task<> GrandPrixAnnouncementWindow::HideTimerAtStart() {
    // Runs beside the window. If the race has begun before the window opens, the condition holds
    // at once and the timer goes away.
    co_await Until([this] { return hotel.Now() >= hotel.Dates().startTimeUtc; });
    timer->SetActive(false);
}

Task<> GrandPrixAnnouncementWindow::FlyToTile() {
    // A local of the coroutine, so it lasts through the whole flight and is released after Hide.
    InterfaceBlocker blocker;
    const std::vector<Ref<Node>> tile = Waypoint::GetAll("HairpinInnTile");
    // Without a tile on the screen, or with a hidden one, there is no flight and the window just
    // closes.
    if (!tile.empty() && tile.front()->IsActive()) {
        // The way is the difference of the two centres: from (960, 540) to a tile at (1500, 300)
        // it is (540, -240), which is added to the position of moveRoot.
        const Vec2 way = Layout::OnScreen(*tile.front()).Centre() - Layout::OnScreen(*moveRoot).Centre();
        Sound::Play(AudioEvent::ChestlootFly);
        // Only the move is awaited. Both tweens take half a second, so the window has also shrunk
        // by the time it is hidden.
        Tween::Scale(moveRoot, 0.1f, 0.5f).Ease(Ease::InQuad).Play();
        co_await Tween::Move(moveRoot, moveRoot->position + way, 0.5f).Ease(Ease::InOutSine).Play().Ended();
    }
    Hide();
}

// The board

void GrandPrixTournamentWindow::Describe(Fields& f) {
    TournamentBoardWindow::Describe(f);
    f(FIELDS(result));
}

void GrandPrixTournamentWindow::Setup(std::string tournamentId) { TournamentBoardWindow::Setup(std::move(tournamentId)); }

void GrandPrixTournamentWindow::OnEnable() {
    board->SetGoal("pictures/things/finish");
    TournamentBoardWindow::OnEnable();
}

void GrandPrixTournamentWindow::Refresh() {
    TournamentBoardWindow::Refresh();
    const int place = tournaments.GetLocalPlayerPlace(Tournament());
    // Places count from 0, and a negative one means that the player has none.
    result->SetActive(IsOver() && place >= 0);
    // The first three places, 0 to 2, get the winning words: place 2 is shown as 3, and place 3 is
    // shown as 4 with the other words. A negative place would pass the comparison too, but then
    // the line is hidden.
    result->SetTerm(place < 3 ? "TournamentGrandPriz/Result/Win" : "TournamentGrandPriz/Result/Other", {{"PLACE", place + 1}});
    for (const Ref<Button>& play : agreeButtons) play->SetActive(!IsOver() && hotel.IsOpen());
}

void GrandPrixTournamentWindow::OnAgreeButtonClick() {
    Hide();
    DriveGrandPrix();
}

// Gives a reference into the persistent data: what is written through it is kept once
// SaveLastPlace has been called.
LastShown<int>& GrandPrixTournamentWindow::LastPlace() { return seen.Seen().boardPlace; }
void GrandPrixTournamentWindow::SaveLastPlace() { seen.SaveData(); }

// The stars

void GrandPrixCorvelUpgradeWindowCard::Describe(Fields& f) { f(FIELDS(art, name, spec)); }

void GrandPrixCorvelUpgradeWindowCard::SetItem(const UpgradeItemData& station, int tier, int nextTier) {
    art->SetSprite(GetUpgradePicture(station.ItemId, tier));
    name->SetTerm("Upgrades/" + station.ItemId + "/Name");
    const std::vector<UpgradeSpec> specs = GetUpgradeSpecs(station);
    // A station may have no specs, and then its bar is hidden. Otherwise the card shows the first
    // one only.
    spec->SetActive(!specs.empty());
    if (!specs.empty()) spec->Set(specs[0], tier, nextTier);
}

void GrandPrixCorvelUpgradeWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(title, stars, cards, previousButton, nextButton));
}

// Only remembers the star. The page is drawn in OnEnable, so this has to be called before the
// window is enabled.
void GrandPrixCorvelUpgradeWindow::Setup(int star) { shown = star; }

void GrandPrixCorvelUpgradeWindow::OnEnable() {
    Listen<&GrandPrixCorvelUpgradeWindow::OnPrevious>(previousButton->OnClick);
    Listen<&GrandPrixCorvelUpgradeWindow::OnNext>(nextButton->OnClick);
    ShowStar(shown);
}

void GrandPrixCorvelUpgradeWindow::ShowStar(int star) {
    const auto& upgrades = GrandPrixProgressConfig::Get().upgrades;
    const int last = int(upgrades.size()) - 1;
    // Stars count from 0, and with five of them a wish for 7 ends at 4. The config must have at
    // least one star, since clamp needs a lower bound that is not above the upper.
    shown = std::clamp(star, 0, last);
    title->SetTerm("TournamentGrandPriz/Stars/Title", {{"STAR", shown + 1}});
    previousButton->SetActive(shown > 0);
    nextButton->SetActive(shown < last);
    // Page 1 lights stars 0 and 1 and leaves the others faint.
    for (int i = 0; i < int(stars.size()); ++i) stars[i]->alpha = i <= shown ? 1 : 0.3f;
    std::size_t used = 0;
    for (const auto& [station, tier] : upgrades[shown]) {
        const std::optional<UpgradeShop::Item> item = shop.GetItem(station);
        // A station that the shop does not know takes up no card, so no gap appears. Stations
        // beyond the last card are left out.
        if (!item || used == cards.size()) continue;
        cards[used]->SetActive(true);
        // The last page has no next star, so it is compared with itself, and tier and next tier
        // are equal.
        cards[used++]->SetItem(item->Data(), tier, upgrades[std::min(shown + 1, last)].Get(station));
    }
    // The page before may have filled more cards than this one, so the rest must be hidden each
    // time.
    for (; used < cards.size(); ++used) cards[used]->SetActive(false);
}

}
