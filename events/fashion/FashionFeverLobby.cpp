/*
 * Drives what the event shows in the lobby: story scenes, the bar of likes with its chests, two
 * buttons, and the steps that come up by themselves. Each step pairs a test, IsDue, with a Show
 * that does the work. What the player has already been shown is kept per event id in the seen
 * data, which the story, the bar and the free buff step read, change and save. The step for the
 * bar leads to Play, which hands each chest to GiveChest, and that tells the scene, takes the
 * chest and pays it.
 */
#include "events/fashion/FashionFeverLobby.h"
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "core/events/StateEvents.h"
#include "core/sound/Sound.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "events/fashion/FashionFeverShopWindow.h"
#include "events/fashion/FashionFeverTasksWindow.h"
#include "events/fashion/FashionFeverUIPersistentData.h"
#include "events/fashion/FashionFeverWindows.h"
#include "messages/FashionFeverProfileData.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "meta/rewards/RewardedMilestonesProgressBarView.h"
#include "meta/schedule/LiveEventActivities.h"
#include "state/wallet/BuffController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

template struct Components<FashionFeverChestWidgetView, FashionFeverDailyQuestsWidget, FashionFeverEventShopWidget>;

// The story

static constexpr const char *KnowsTheCritic = "fashion_fever_knows_the_critic", *WasThere = "fashion_fever_starting_tutor_completed_once",
                            *IsTaught = "fashion_fever_starting_tutor_completed_in_current_event";

/// In his first season he hears the beginning, whenever that is. In each he is told again what there is.
void FashionFeverStory::BeginEvent() {
    // The taught flag starts anew with each event, but KnowsTheCritic is never cleared here. It is
    // set only if WasThere was stored before this start, so a player in his first event keeps the
    // full story until the next one begins.
    auto& flags = event.Saved().tutors;
    flags[IsTaught] = false;
    if (const bool* wasThere = flags.Find(WasThere); wasThere && *wasThere) flags[KnowsTheCritic] = true;
}

// Gives the text key of a scene, or an empty string for none. A newcomer has a scene for each
// house, so hotel 1 with "Open" gives FashionFever/Story/VillaVoile/Open. Who knows the critic
// gets at most two seasonal scenes, and none in spring; a setting other than spring or summer
// counts as autumn.
std::string FashionFeverStory::Scene(int hotel, std::string_view part) const {
    static constexpr const char* houses[] = {"ThimbleHouse", "VillaVoile", "GrandVelvet"};
    const LiveopsConfigData* season = event.CurrentEventConfig();
    const bool* knows = event.Saved().tutors.Find(KnowsTheCritic);
    // Keeps the index within the three houses. It also catches the -1 that CurrentHotel gives when
    // the player is elsewhere.
    if (!season || hotel < 0 || hotel > 2) return "";
    if (!knows || !*knows) return Format("FashionFever/Story/{0}/{1}", houses[hotel], part);
    // With three hotels, "Open" is told only at hotel 0 and "Chest" only at hotel 2.
    const bool isTold = hotel == (part == "Open" ? 0 : event.HotelsCount() - 1);   // one scene at the beginning, one at the end
    if (!isTold || season->settingId == "spring") return "";
    return Format("FashionFever/Story/{0}/{1}", season->settingId == "summer" ? "Summer" : "Autumn", part);
}

std::string FashionFeverStory::Opening() const {
    // Once the time is over no opening is due, even if it was never told.
    const std::string scene = event.IsRunning() ? Scene(event.CurrentHotel(), "Open") : "";
    return scene.empty() || Contains(seen.Of(event.EventId()).stories, scene) ? "" : scene;
}

Task<> FashionFeverStory::TellOpening() {
    const std::string scene = Opening();
    if (scene.empty()) co_return;
    // Noted and saved before the window opens, so a scene that is broken off isn't told again.
    // Opening must be asked before this, since from here on it returns an empty string.
    seen.Of(event.EventId()).stories.push_back(scene);
    seen.SaveData();
    co_await windows->ShowWindowCoroutine<FashionFeverStartCutsceneWindow>("fashion_fever", event.CurrentHotel(), scene);
}

Task<> FashionFeverStory::TellChest(int hotel) {
    // Nothing is noted for these scenes. GiveChest tells them before it takes the chest, so if the
    // game stops in between, the scene comes again along with the chest.
    const std::string scene = Scene(hotel, "Chest");
    if (!scene.empty()) co_await windows->ShowWindowCoroutine<FashionFeverWinCutsceneWindow>("fashion_fever", hotel, scene);
}

// Likes

void FashionFeverChestWidgetView::Describe(Fields& f) { f(FIELDS(bar)); }

// The bar has to start below each waiting chest, or it would not pass that chest's mark on the
// way. With a target of 100, 120 likes seen and a score of 130, it starts at 99 while the chest
// waits, and at 120 once it is taken.
int FashionFeverChestWidgetView::LastSeen() const {
    int last = std::min(seen.Of(event.EventId()).likes, event.Score());
    for (int chest = 0; chest < event.HotelsCount(); ++chest)
        if (event.IsAvailableToReceive(chest)) last = std::min(last, event.Marks()[chest].target - 1);
    return last;
}

// A waiting chest can be news even when no likes are new, because LastSeen goes below its target.
bool FashionFeverChestWidgetView::HasNews() const { return event.IsRunning() && LastSeen() != event.Score(); }

/// Each house adds an instrument.
void FashionFeverChestWidgetView::OnEnable() {
    Refresh();
    Sound::PlayMusicStep(AudioEvent::Music_Fashion, event.CurrentHotel());
}

void FashionFeverChestWidgetView::Refresh() {
    // Without marks there is no last target to take as the length of the bar, and back() on an
    // empty vector is undefined.
    if (event.HotelsCount() == 0) return;
    std::vector<RewardMilestone> marks;
    for (int chest = 0; chest < event.HotelsCount(); ++chest)
        marks.push_back({.targetScore = float(event.Marks()[chest].target),
                         .isReceived = event.IsReceived(chest),
                         .tooltip = "FashionFever/Likes",
                         .reward = event.RewardOf(chest),
                         .picture = HatBox(chest)});
    const float total = marks.back().targetScore;
    bar->RefreshView(std::move(marks), total, float(LastSeen()));
}

Task<> FashionFeverChestWidgetView::Play() {
    // Puts the bar back to what was last seen, so that the change has a start to run from.
    Refresh();
    // The score is fixed before the first wait, so likes that arrive during the show stay news for
    // the next one. The count of new likes uses the saved number and not LastSeen: when only a
    // chest waits, the bar moves but the count is 0.
    const int now = event.Score(), before = seen.Of(event.EventId()).likes;
    co_await bar->ShowProgressChange(
        float(now), [this](int chest) { return GiveChest(chest); }, std::max(now - before, 0));
    // Stored only after the show has ended, so one that was cut short is played again.
    seen.Of(event.EventId()).likes = now;
    seen.SaveData();
}

/// It is the player's before its window opens, so that it opens once.
Task<> FashionFeverChestWidgetView::GiveChest(int chest) {
    if (!event.IsAvailableToReceive(chest)) co_return;
    co_await story.TellChest(chest);
    // RewardOf swaps clothes and faces already owned for currency, so it is read before the chest
    // is taken and paid. Afterwards its own contents could count as owned.
    const CashData reward = event.RewardOf(chest);
    // The state may have changed while the scene was on, so the test is made again. Unless Receive
    // succeeds, nothing is paid.
    if (!event.IsAvailableToReceive(chest) || !event.Receive(chest)) co_return;
    co_await awards.GivingOutAwardAsync({.CashData = reward, .AnalyticsSource = "FashionFeverChestWidget"});
    if (chest == event.HotelsCount() - 1) co_await windows.ShowWindowCoroutine<FashionFeverWinWindow>("fashion_fever");
}

// Buttons

void FashionFeverDailyQuestsWidget::Describe(Fields& f) {
    LobbyButton::Describe(f);
    f(FIELDS(doubled));
}

Task<> FashionFeverDailyQuestsWidget::Answer() { return windows.ShowWindowCoroutine<FashionFeverTasksWindow>("fashion_fever"); }

bool FashionFeverDailyQuestsWidget::HasPresent() {
    const BuffController& buffs = Inject();
    // The sign is set along the way, so it is as fresh as the last time the button asked for its
    // present.
    doubled->SetActive(buffs.IsBuffActive(BuffName::FashionFeverWechselMultFree));
    return event.IsRunning() && tasks.HasPresents();
}

void FashionFeverEventShopWidget::Describe(Fields& f) {
    LobbyButton::Describe(f);
    f(FIELDS(newGoods));
}

Task<> FashionFeverEventShopWidget::Answer() { return windows.ShowWindowCoroutine<FashionFeverShopWindow>("fashion_fever"); }

bool FashionFeverEventShopWidget::HasPresent() {
    // This call is made for the sign; the answer to the button itself stays false.
    newGoods->SetActive(shop.HasNews());
    return false;   // nothing to take
}

// What the lobby shows by itself

namespace {

/// On the way there: today each task pays double.
class FashionDoubledSign : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(sign)); }

private:
    void OnEnable() override { Run(Watch()); }
    Task<> Watch() {
        // The wait stands in the loop's step, so the first look comes at once and the later ones a
        // second apart. That way the sign also goes when the buff or the event runs out.
        for (;; co_await RealSeconds(1)) sign->SetActive(weeks.IsRunning() && buffs.IsBuffActive(BuffName::FashionFeverWechselMultFree));
    }
    Ref<Node> sign;
    FashionFeverModel& weeks = Inject();
    BuffController& buffs = Inject();
};
// The value itself means nothing: the comma expression is there to register the component type
// while statics are initialised.
const bool isDoubledSignKnown = (ComponentTypes::Add<FashionDoubledSign>(), true);

struct FashionFeverAnnouncementActivity : ActivityOf<FashionFeverModel, AnnounceWindowActivity, FashionFeverAnnouncementWindow> {};

/// Tells that they are over, once the player has all that was his.
class FashionFeverEndActivity : public LiveEventActivity {
    LiveEvent& Event() const override { return *weeks; }
    bool IsDue() const override { return weeks->IsEndDue(); }
    Task<> Show() override {
        co_await windows.ShowWindowCoroutine<FashionFeverEndWindow>("lobby");
        // Asked again, because things can change while the window is open. Only this call lets the
        // event finish.
        if (weeks->IsEndDue()) weeks->HandleEndShown();
    }
    Lazy<FashionFeverModel> weeks = Inject();
};

class FashionFeverStoryActivity : public LiveEventActivity {
    LiveEvent& Event() const override { return *weeks; }
    // TellOpening notes the scene before it shows it, so this turns false by itself and the step
    // doesn't repeat.
    bool IsDue() const override { return !story->Opening().empty(); }
    Task<> Show() override { return story->TellOpening(); }
    Lazy<FashionFeverModel> weeks = Inject();
    Lazy<FashionFeverStory> story = Inject();
};

class FashionFeverOpenChestWidget : public LiveEventActivity {
    LiveEvent& Event() const override { return *weeks; }
    // The view is a component of a scene and may not be there, so it is tested before use.
    bool IsDue() const override { return view && view->HasNews(); }
    Task<> Show() override { return view->Play(); }
    Lazy<FashionFeverModel> weeks = Inject();
    SceneSingleton<FashionFeverChestWidgetView> view;
};

/// Once for each such day.
class FashionFeverFreeBuffActivity : public LiveEventActivity {
    LiveEvent& Event() const override { return *weeks; }
    bool IsDue() const override {
        // The value of the activation last shown is compared with the saved one: the same
        // activation is shown once, and one with another value is due again.
        return weeks->IsRunning() && buffs->IsBuffActive(BuffName::FashionFeverWechselMultFree) &&
               seen->Of(weeks->EventId()).freeBuff != weeks->Saved().wechselBuffFreeActivationSpanTicks;
    }
    Task<> Show() override {
        seen->Of(weeks->EventId()).freeBuff = weeks->Saved().wechselBuffFreeActivationSpanTicks;
        seen->SaveData();
        return windows.ShowWindowCoroutine<FashionFeverFreeBuffWindow>("lobby");
    }
    Lazy<FashionFeverModel> weeks = Inject();
    Lazy<BuffController> buffs = Inject();
    Lazy<FashionFeverUIPersistentDataProvider> seen = Inject();
};

const Installer fashionFeverLobby("FashionFeverLobby", [](Container& c) {
    c.Single<FashionFeverStory>();
    // The story listens for the start of the event from its constructor. Built only on first use,
    // it could miss that start and leave the flags as they were.
    AtStart<FashionFeverStory>(c);
    LobbySteps<FashionFeverAnnouncementActivity, FashionFeverEndActivity, FashionFeverStoryActivity, FashionFeverOpenChestWidget,
               FashionFeverFreeBuffActivity>::Bind(c);
});
}

}
