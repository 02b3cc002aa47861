// The lobby of the race's house, and what the ordinary one tells of the race.
#include "core/Installer.h"
#include "core/Of.h"
#include "core/SceneSingleton.h"
#include "core/events/FeatureEvents.h"
#include "core/events/WalletEvents.h"
#include "core/time/Ticker.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "events/grandprix/GrandPrixConfigDataSet.h"
#include "events/grandprix/GrandPrixPersistentData.h"
#include "events/grandprix/GrandPrixPersonalRewards.h"
#include "events/grandprix/GrandPrixServerDataModel.h"
#include "events/grandprix/GrandPrixStarProgress.h"
#include "events/grandprix/GrandPrixTicketsModel.h"
#include "events/grandprix/GrandPrixWindows.h"
#include "messages/tournament-grpc-model/commons.h"
#include "meta/lessons/TutorialSkip.h"
#include "state/wallet/BuffController.h"
#include "tournaments/board/TournamentPrizes.h"
#include "tournaments/local/PersonalRewardsBar.h"
#include "tournaments/local/SmallLeaderboard.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentData.h"
#include "ui/activities/ActivitiesController.h"
#include "ui/activities/LobbyStep.h"
#include "ui/activities/LobbyVisit.h"
#include "ui/activities/ShowNewsOf.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/widgets/ItemPicture.h"
#include "ui/widgets/PrettyTimer.h"

namespace velmora {

using namespace TournamentDataUtils;

// What the player has seen belongs to one event. When the id changes, say from "gp1" to "gp2",
// everything is reset and the new id is saved at once. Reading through here, and not through
// Data(), keeps marks of the last race out of this one. The answer is a reference: whoever changes
// it must call SaveData himself.
GrandPrixPersistentDataBase& GrandPrixPersistentDataProvider::Seen() {
    const std::string id = hotel->Dates().eventId;
    // An empty id means that the dates are not there, not that a new event has come. Without this
    // test the marks would be wiped each time that happens.
    if (!id.empty() && Data().eventId != id) {
        ResetData();
        Data().eventId = id;
        SaveData();
    }
    return Data();
}

namespace {

// The last shown score of the presents is kept with the other marks of the event, so it starts
// afresh with the next one.
class GrandPrixChestWidget : public Of<GrandPrixPersonalRewardsModel, PersonalRewardsBar> {
    LastShown<int>& Shown() const override { return seen.Seen().presentsScore; }
    void SaveShown() override { seen.SaveData(); }
    GrandPrixPersistentDataProvider& seen = Inject();
};

/// No more points are taken, and the results are not there yet.
bool IsBeingCounted(const Shared<Tournament>& board) { return board && board->status != TournamentStatus::Progress; }

// It gives the small leaderboard its rows and remembers which place and score the player last saw
// there, so that a change can be told from what is already known.
class TableResultButton : public TournamentPersonalLeaderboardSmallWindow {
    // While the results are being counted it shows no rows, just as without a race, so a place
    // that may still change is not taken for news.
    std::vector<Ranking::Row> Rows() const override {
        const auto board = race.ActiveTournament();
        return board && !IsBeingCounted(board) ? ConvertToPositionedLeaderBoard(*board) : std::vector<Ranking::Row>();
    }
    // The marks are kept by tournament id. A tournament that was never seen answers -1 for the
    // place, which no real place can be, as they count from 0.
    SeenPlace Seen() const override {
        const std::string id = IdOf(race.ActiveTournament());
        return {seen.Seen().tablePlace.GetLastValue(id, -1), seen.Seen().tableScore.GetLastValue(id)};
    }
    // Both marks are written before the one save, so place and score are stored together.
    void SetSeen(SeenPlace now) override {
        const std::string id = IdOf(race.ActiveTournament());
        seen.Seen().tablePlace.SetValue(id, now.place);
        seen.Seen().tableScore.SetValue(id, now.score);
        seen.SaveData();
    }
    void ShowLeaderBoard() override {
        if (const auto board = race.ActiveTournament()) windows.ShowWindow<GrandPrixTournamentWindow>("lobby", IdOf(board));
    }
    GrandPrixServerDataModel& race = Inject();
    GrandPrixPersistentDataProvider& seen = Inject();
    WindowManager& windows = Inject();
};

/// On the tile of the inn: the player's place, then that the results are added up. It says when tickets have come back.
class GrandPrixLobbyButton : public Component {
    void Describe(Fields& f) override { f(FIELDS(placeBack, place, calculation, tooltip)); }
    // The place changes only with new data, so that has an event. Whether the lobby is quiet is
    // asked again every second.
    void OnEnable() override {
        Listen<TournamentDataUpdated, &GrandPrixLobbyButton::Refresh>();
        Listen<&GrandPrixLobbyButton::TellOfTickets>(ticker.OnOneSecondTickOnlyLobby);
        Refresh();
    }
    void Refresh() {
        const auto board = race.ActiveTournament();
        // Places count from 0 and -1 means none, so the first is shown as 1. Without a place the
        // badge is hidden, and the text it gets then is not seen.
        const int now = board ? PlaceOfMe(ConvertToPositionedLeaderBoard(*board)) : -1;
        placeBack->SetActive(now >= 0 && !IsBeingCounted(board));
        place->SetText(Format("{0}", now + 1));
        calculation->SetActive(IsBeingCounted(board));
    }
    /// Each of these states once, when the lobby is quiet.
    void TellOfTickets() {
        const TicketsCountState now = tickets.CountState();
        // When the lobby is busy it leaves without noting the state, so the next tick tries again
        // and the news is only delayed.
        if (now == lastShownTooltip || !tickets.HaveComeBack() || windows.IsBusy() || activities->IsActivityRunning()) return;
        lastShownTooltip = now;
        tooltip->Init(Format("Tooltips/GrandPrixLobbyButton/TicketsRestored/{0}", now));
        tooltip->ShowTooltip();
        tooltip->Reset();   // a tap goes to the tile
    }
    // It is static because the button is made anew with the lobby, and a member would forget what
    // was said. Only the last state is kept, and the zero value counts as said from the beginning.
    static inline TicketsCountState lastShownTooltip{};   // as long as the game runs
    Ref<Node> placeBack, calculation;
    Ref<Text> place;
    Ref<TooltipSummoner> tooltip;
    GrandPrixServerDataModel& race = Inject();
    GrandPrixTicketsModel& tickets = Inject();
    WindowManager& windows = Inject();
    Ticker& ticker = Inject();
    Lazy<ActivitiesController> activities = Inject();
};

/// How long the race still lasts; then that the results are added up.
class GrandPrixEndTimerWidget : public Component {
    void Describe(Fields& f) override { f(FIELDS(timer, calculation)); }
    void OnEnable() override {
        // The timer gets a function and not a number, so it can follow an end that the server
        // moves.
        timer->CountDown([this] { return race.EventEndTimeSpan(); });
        Listen<TournamentDataUpdated, &GrandPrixEndTimerWidget::Refresh>();
        Refresh();
    }
    void Refresh() {
        // Just one of the two is visible. The timer takes its state from the other one, so this
        // line has to come first.
        calculation->SetActive(IsBeingCounted(race.ActiveTournament()));
        timer->SetActive(!calculation->IsActiveSelf());
    }
    Ref<PrettyTimer> timer;
    Ref<Node> calculation;
    GrandPrixServerDataModel& race = Inject();
};

/// The stars of the house. Each fills on the way to it; a tap tells what it brings.
class CorvelWidget : public Component {
    void Describe(Fields& f) override { f(FIELDS(stars, filled)); }
    void OnEnable() override {
        for (const Ref<Button>& star : stars) Listen<&CorvelWidget::OnTap>(star->OnClick);
        Listen<GrandPrixStarProgressPointsChanged, &CorvelWidget::Refresh>();
        // On entry the stars stand at their value without moving. The number is kept as the
        // starting point of the next change.
        Show(shown = Stars());
    }
    // The whole part counts the stars already won and the fraction is the way to the next. With
    // CurrentMilestone at 1 and a quarter of the way done this gives 2.25. After the last star the
    // fraction is left out.
    float Stars() const {
        const Milestones now = progress.Milestones();
        return float(now.CurrentMilestone() + 1) + (now.MaximalMilestoneReached() ? 0 : now.CurrentMilestoneProgress());
    }
    void Refresh() { Run(Advance()); }
    Task<> Advance() {
        // The new value is stored before the animation begins, so a second change during it starts
        // from this one's goal and does not repeat the way.
        const float from = shown, to = shown = Stars();
        co_await Tween::Value(from, to, 1, [this](float now) { Show(now); }).For(this).Play().Ended();
        const int whole = int(to);
        // A star jumps only when a whole number is passed: from 1.8 to 2.3 it is the second, from
        // 1.2 to 1.6 none. If several are passed at once, only the highest one jumps. The upper
        // limit guards against more milestones than there are stars in the layout.
        if (whole > int(from) && whole <= int(stars.size())) Tween::Punch(stars[whole - 1]->node, 0.5f, 0.7f).Play();
    }
    void Show(float now) {
        // Each picture takes its own share of the number: 2.25 fills the first two and a quarter
        // of the third.
        for (int i = 0; i < int(filled.size()); ++i) filled[i]->SetFill(std::clamp(now - float(i), 0.f, 1.f));
    }
    void OnTap() { windows.ShowWindow<GrandPrixCorvelUpgradeWindow>("lobby", progress.Milestones().CurrentMilestone()); }

    std::vector<Ref<Button>> stars;
    std::vector<Ref<Image>> filled;
    float shown = 0;
    GrandPrixStarProgress& progress = Inject();
    WindowManager& windows = Inject();
};

/// One of the advantages that last as long as the race.
class GrandPrixBuffWidgetItem : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(image, text, tooltip)); }
    // The copy comes from a hidden prototype, so it is switched on here, after its picture, text
    // and tooltip are set.
    void SetData(const std::string& picture, const std::string& value, const std::string& term) {
        image->SetSprite(picture);
        text->SetText(value);
        tooltip->Init(term);
        SetActive(true);
    }

private:
    Ref<Image> image;
    Ref<Text> text;
    Ref<TooltipSummoner> tooltip;
};

class GrandPrixBuffWidget : public Component {
    void Describe(Fields& f) override { f(FIELDS(prototype)); }
    void OnEnable() override {
        prototype->SetActive(false);
        Listen<Buff_HadSet, &GrandPrixBuffWidget::CreateItems>();
        CreateItems();
    }
    // The items are built anew at every change of a buff, so nothing has to be matched with what
    // stood there before. The list is emptied first, and an item whose node has already gone is
    // passed over.
    void CreateItems() {
        for (const Ref<GrandPrixBuffWidgetItem>& old : std::exchange(items, {}))
            if (old) old->node->Destroy();
        int room = 0;
        // The two ticket buffs share one item that shows their sum. With a setting of 2 and both
        // active it says "+4"; with neither there is no item.
        for (const BuffName more : {BuffName::GrandprixTicketsIncrease, BuffName::GrandprixTicketsSecondIncrease})
            if (buffs.IsBuffActive(more)) room += settings.DataSet().ticketsIncreaseBuffValue;
        if (room > 0) Add(BuffName::GrandprixTicketsIncrease, Format("+{0}", room), "GrandprixTicketsIncrease");
        if (buffs.IsBuffActive(BuffName::GrandPrixGoldenOrdersInfinite))
            Add(BuffName::GrandPrixGoldenOrdersInfinite, "∞", "GrandprixGuestGold");
        if (buffs.IsBuffActive(BuffName::OvertimeInfinite))
            Add(BuffName::OvertimeInfinite, Format("+{0}", settings.DataSet().overtimeInfiniteBuffPowerSeconds), "AutoOvertime");
    }
    void Add(BuffName buff, const std::string& value, std::string_view term) {
        GrandPrixBuffWidgetItem& item = Templates::Copy(*prototype, *node);
        item.SetData(ItemPicture(ItemIds::BuffItemIds().Get(buff)), value, Format("AB and PR/Autoboosters/Tooltip/{0}", term));
        items.push_back(&item);
    }

    Ref<GrandPrixBuffWidgetItem> prototype;
    std::vector<Ref<GrandPrixBuffWidgetItem>> items;
    BuffController& buffs = Inject();
    ApplicationConfig<GrandPrixConfigDataSet>& settings = Inject();
};

// What the lobbies do by themselves

class GrandPrixActivity : public LobbyStep {
protected:
    GrandPrixServerDataModel& race = Inject();
    GrandPrixHotel& hotel = Inject();
    GrandPrixPersistentDataProvider& seen = Inject();
};

/// A day before.
class ShowAnnouncementWindowActivityGenerator : public GrandPrixActivity {
    DateTime Ends() const override { return hotel.Dates().startTimeUtc; }
    // Until the server's data is known nothing is announced, and the mark in Seen() keeps it to
    // once an event.
    bool IsWanted() const override {
        return race.IsKnown() && hotel.Phase() == GameEventPhase::Announce && !seen.Seen().isAnnouncementWindowShowed;
    }
    Task<> Show() override {
        // The mark is saved before the window opens, so a game closed in the middle of it does not
        // announce the race again.
        seen.Seen().isAnnouncementWindowShowed = true;
        seen.SaveData();
        return windows.ShowWindowCoroutine<GrandPrixAnnouncementWindow>("lobby");
    }
};

/// When it has begun: who drives for us, and there one is.
class ShowCutSceneWindowActivityGenerator : public GrandPrixActivity {
    DateTime Ends() const override { return race.EndDateTimeUtc(); }
    // The house must be open too, as the press on its tile may lead straight into it.
    bool IsWanted() const override { return hotel.IsOpen() && race.NeedShowAnnounceWindow(); }
    Task<> Show() override {
        // It is read before the window is awaited, as it may have changed by the time the window
        // closes.
        const bool isCalledFor = activities->IsCalledFor();
        co_await windows.ShowWindowCoroutine<GrandPrixCutSceneWindow>("lobby");
        // Unlike the announcement, this one is noted only after the window has closed.
        race.HandleAnnounceShown();
        if (isCalledFor) hotel.Enter();   // the press on its tile meant that
    }
    Lazy<ActivitiesController> activities = Inject();
};

struct GrandPrixAddTableScore : ShowNewsOf<TableResultButton> {};
struct GrandPrixShowChestWinsReward : ShowNewsOf<GrandPrixChestWidget> {};

/// The race is over: its board hands out the prize, wherever the player is.
class GrandPrixTournamentActivityGenerator : public GrandPrixActivity {
    // A prize may still be owed after the window was shown, so the visit's own mark keeps the step
    // from coming again at once.
    bool IsWanted() const override { return !visit.isOver && race.OwesPrize(); }
    /// Who closes the board too early gets it all the same.
    Task<> Show() override {
        visit.isOver = true;
        // The id is copied before waiting, since the completed race in the model may change while
        // the window is open. So the prizes paid are those of the board that was shown.
        const std::string id = IdOf(race.CompletedTournament());
        co_await windows.ShowWindowCoroutine<GrandPrixTournamentWindow>("lobby", id);
        co_await prizes.PayAll(id);
    }
    OnceAVisit visit;
    TournamentPrizes& prizes = Inject();
};

// A new step or component of the lobby has to be named here, the steps for the lobby's own
// sequence and the components so that layouts can create them.
const Installer grandPrixLobby("GrandPrixLobby", [](Container& c) {
    LobbySteps<ShowAnnouncementWindowActivityGenerator, ShowCutSceneWindowActivityGenerator, GrandPrixAddTableScore,
               GrandPrixShowChestWinsReward, GrandPrixTournamentActivityGenerator>::Bind(c);
    ComponentTypes::Add<GrandPrixChestWidget, TableResultButton, GrandPrixLobbyButton, GrandPrixEndTimerWidget, CorvelWidget,
                        GrandPrixBuffWidgetItem, GrandPrixBuffWidget>();
});

}

// It leaves the same marks as the two steps that introduce the race, so that neither the
// announcement nor the cut scene comes up afterwards. While the race is not known it changes
// nothing and answers false.
static bool SkipGrandPrix() {
    GrandPrixServerDataModel& race = Inject();
    GrandPrixPersistentDataProvider& seen = Inject();
    if (!race.IsKnown()) return false;
    seen.Seen().isAnnouncementWindowShowed = true;
    seen.SaveData();
    race.HandleAnnounceShown();
    return true;
}
static const TutorialSkip skipGrandPrix("GrandPrix", {.level = &LevelAt<0, 1, 34>, .skip = &SkipGrandPrix});

}
