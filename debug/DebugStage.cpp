/*
 * Lets a tester change the running level from rows of buttons and switches. List builds the rows
 * from the present state: speed, bot, frozen orders and golden orders are offered even without a
 * level, while the rest needs one that is being played. A row part that can be pulled carries two
 * functions, one that finds the nodes it may act on and one that acts on a single node. End
 * finishes a level once, and the level events heard by Renew make it ready again.
 */
#include "core/EventManager.h"
#include "core/debug/DebugPage.h"
#include "core/events/LevelEvents.h"
#include "core/events/WalletEvents.h"
#include "core/time/PauseController.h"
#include "debug/bot/AutoBot.h"
#include "engine/Log.h"
#include "engine/tree/BehaviorTree.h"
#include "level/boosters/DjinnController.h"
#include "level/boosters/Djinnable.h"
#include "level/boosters/GuestBoosterController.h"
#include "level/boosters/RocketBooster.h"
#include "level/boosters/SuperDjinnBooster.h"
#include "level/goals/ObjectivesController.h"
#include "level/goals/ObjectivesRewardController.h"
#include "level/people/Guest.h"
#include "level/people/Servant.h"
#include "level/session/DebugLevelSettings.h"
#include "level/session/LevelController.h"
#include "level/stations/Item.h"
#include "level/streak/WinStreakController.h"
#include "meta/lessons/ScreenLock.h"
#include "meta/lessons/TutorScreen.h"
#include "ui/windows/WindowManager.h"
#include <cmath>
#include <numbers>

namespace velmora {
namespace {

/// The running level: won, lost, faster or slower at a press. What is pulled from its row onto a guest happens to him alone.
class DebugStage : public DebugPage {
    struct TimeLeft {
        int seconds = 30;
        // What this throws becomes the page's message: 0 seconds pass, -1 does not.
        void Check() const {
            if (seconds < 0) throw std::runtime_error("at least 0 seconds");
        }
        void Describe(Fields& f) { f(FIELDS(seconds)); }
    };

    void OnCreate() override {
        Listen<Level_Prepare, &DebugStage::Renew>();
        Listen<Game_SecondChanceUsed, &DebugStage::Renew>();
    }
    // A new level or a second chance may be ended again; without this, End would ignore the press.
    void Renew() { winOrLoseOnce = false; }

    void List(DebugRows& rows) override {
        ListSpeeds(rows);
        rows.Switch("Plays by itself", bot.IsActive(), [this](bool on) {
            // With the clock at x2 the bot aims at 2; with the clock standing at 0 it aims at 1,
            // since 0 would be no speed to play at.
            if (on) bot.Params.SetTargetTimeScale(Clock::Scale() > 0 ? Clock::Scale() : 1);
            bot.SetActive(on);
        });
        rows.Switch("Orders stand still", DebugLevelSettings::AreOrdersFrozen(), &DebugLevelSettings::SetOrdersFrozen);
        rows.Switch("Nothing is forbidden", DebugLevelSettings::ShouldIgnoreForceEndObjectives(),
                    &DebugLevelSettings::SetIgnoreForceEndObjectives);
        rows.Text("Golden orders to come: {0}", golden.GoldenOrdersLeft).Button("+3", [this] { golden.GoldenOrdersLeft += 3; });
        // The rows below reach into the level, so they are left out until one is played. The cast
        // to void lets the row be added and the method left in one statement.
        if (!level || !level->IsPlaying()) return void(rows.Text("No level is played"));
        rows.Text("Level").Button("Win", [this] { End(true); }).Button("Lose", [this] { End(false); });
        ListTime(rows);
        ListGuests(rows);
        rows.Text("Djinn").Pull(
            "Djinni.", [] { return NodesOf(Djinnable::All(), [](Djinnable&) { return true; }); },
            [this](Node& thing) { djinn->DjinnIt(*thing.Get<Djinnable>()); });
        using enum BoosterName;
        DebugRow& called = rows.Text("Called guests");
        for (const auto& [guest, name] :
             {std::pair(GuestGoldenOrder, "Golden"), {GuestDoubleIncome, "Rich"}, {GuestJokerSuite, "Any suite"}})
            called.Button(name, [this, guest = guest] {
                if (guests.CanUse(guest)) EventManager::Fire(Booster_Spent{guest});   // nobody has paid for it
            });
        rows.Text("Things in hands").Button("Are some upside down?", &DebugStage::DebugTrackHandsWhichAreInverted);
    }

    static void DebugTrackHandsWhichAreInverted() {
        for (Servant* servant : Servant::EnabledServants())
            for (const ItemType& type : servant->CarriedItemTypes())
                if (const Ref<Item> item = servant->FindItem(type); item && IsPointedDownwards(*item->node))
                    Log::Error("Item is pointed downwords. {0}. Could be false-positive error.", item->node->name);
    }
    // Turns add up from the item to its root, so a hand at 90 and an item at 90 make 180. The
    // cosine falls below -0.7 from about 135 degrees on, whichever way round: 180 gives -1 and
    // counts, 90 gives 0 and does not, and full turns change nothing.
    static bool IsPointedDownwards(const Node& item) {
        float turn = 0;
        for (const Node* each = &item; each; each = each->Parent()) turn += each->turn;
        return std::cos(turn * std::numbers::pi_v<float> / 180) < -0.7f;
    }

    void ListSpeeds(DebugRows& rows) {
        DebugRow& row = rows.Text("Speed: {0}", Clock::Scale());
        for (float scale : {0.1f, 0.5f, 1.f, 2.f, 5.f, 10.f}) row.Button(Format("x{0}", scale), [this, scale] { SetTimeScale(scale); });
    }
    // A busy window, a shown lesson or a pause leaves the speed as it is. The bot has a target of
    // its own, which is set along with the clock so that the two agree.
    void SetTimeScale(float scale) {
        if (windows.IsBusy() || (tutor && tutor->IsShown()) || pause.IsPaused()) return;
        if (Clock::Scale() == scale) return Log::Info("TimeScale is already set to: {0}", scale);
        Clock::SetScale(scale);
        bot.Params.SetTargetTimeScale(scale);
    }

    void ListTime(DebugRows& rows) {
        ITimeObjective& time = objectives.TimeObjective;
        rows.Text("Time left: {0:F0}", time.TimeLeft()).Button("+30", [&time] { time.AddTime(30); }).Button("-30", [&time] {
            time.AddTime(-30);
        });
        // AddTime takes a difference: with 90 seconds left and 30 wanted, it adds -60.
        rows.Ask<TimeLeft>("Set time", [&time](const TimeLeft& wanted) { time.AddTime(float(wanted.seconds) - time.TimeLeft()); }, {});
    }

    template <class T, class Fits> static std::vector<Ref<Node>> NodesOf(const std::vector<T*>& all, Fits fits) {
        std::vector<Ref<Node>> nodes;
        for (T* each : all)
            if (fits(*each)) nodes.push_back(each->node);
        return nodes;
    }
    // The actions in ListGuests use the order without testing it, so a guest who has none must not
    // get into this list.
    static std::vector<Ref<Node>> WaitingGuests() {
        return NodesOf(Guest::EnabledGuests(), [](Guest& g) { return g.Order() && g.Order()->State() == Order_State::SERVABLE; });
    }
    static void ListGuests(DebugRows& rows) {
        // The action is a plain function pointer, so what is given here cannot capture anything
        // and has just the guest to work on.
        auto pull = [](DebugRow& row, std::string caption, void (*act)(Guest&)) {
            row.Pull(std::move(caption), &WaitingGuests, [act](Node& node) { act(*node.Get<Guest>()); });
        };
        DebugRow& moods = rows.Text("Orders");
        pull(moods, "Green", [](Guest& guest) { guest.Order()->Decay(Order_Speed::FAST); });
        pull(moods, "Yellow", [](Guest& guest) { guest.Order()->Decay(Order_Speed::MEDIUM); });
        pull(moods, "Red", [](Guest& guest) { guest.Order()->Decay(Order_Speed::SLOW); });
        pull(moods, "Expire.", [](Guest& guest) { guest.Order()->Expire(); });
        pull(moods, "Force Complete.", [](Guest& guest) {
            if (guest.RoutineBehavior) guest.RoutineBehavior->Send(SuperDjinnBooster::ForceComplete);
        });
        pull(moods, "Rocket.", [](Guest& guest) { RocketBooster::Use(guest); });
    }

    // The exchange lets one press through until Renew. The lesson and the locks go first; a win
    // then raises the scores before EndNow, so that whatever the end of time sets off finds the
    // goals met.
    void End(bool win) {
        if (std::exchange(winOrLoseOnce, true)) return;
        if (tutor) tutor->HideTutor();
        ScreenLock::FreeAll();
        if (win) ReachGoals();
        objectives.TimeObjective.EndNow();
        if (win) EventManager::Fire(Objective_Update{ObjectiveType::None});
    }
    void ReachGoals() {
        const LevelInfo* info = level->FindActualLevelInfo();
        if (!info) return;
        // Scores are raised, never lowered: with a goal of 500, 300 becomes 500 and 620 stays. A
        // raised Key goal is written to MatchKey too.
        for (const auto& [type, amount] : info->Scores())
            if (amount > rewards.TotalReward[type]) {
                rewards.TotalReward.Set(type, amount);
                if (type == ObjectiveType::Key) rewards.TotalReward.Set(ObjectiveType::MatchKey, amount);
            }
    }

    bool winOrLoseOnce = false;
    ObjectivesController& objectives = Inject();
    ObjectivesRewardController& rewards = Inject();
    PauseController& pause = Inject();
    AutoBot& bot = Inject();
    WinStreakController& golden = Inject();
    WindowManager& windows = Inject();
    SceneSingleton<LevelController> level;
    SceneSingleton<TutorScreen> tutor;
    SceneSingleton<DjinnController> djinn;
    GuestBoosterController& guests = Inject();
};

}

static const DebugPageEntry levelPage("Level", TypeOf<DebugStage>());
}
