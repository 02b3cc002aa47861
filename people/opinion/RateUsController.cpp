/*
 * Decides whether the player is asked for his opinion, in which way and when. After loading, the
 * way comes from the tester's choice or the remote setting, its bundle is fetched, and only then
 * are the triggers set to work. A trigger that fires makes the answer of CanShowRateUsActivity
 * known to listeners, and the lobby step asks for that answer again before it opens the window.
 * Until a way is chosen the type stays None, and with None no window opens.
 */
#include "people/opinion/RateUsController.h"
#include "content/bundles/BundlesController.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/debug/DebugLog.h"
#include "core/time/TimeController.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "engine/asset/Texts.h"
#include "engine/net/Browser.h"
#include "engine/object/Container.h"
#include "people/opinion/RateUsWindows.h"
#include "people/vote/CustomTriggers.h"
#include "state/configs/SettingsEntry.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/activities/LobbyStep.h"
#include "ui/activities/LobbyVisit.h"
#include "ui/widgets/ToastNotifications.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

/// The ways of asking: what each needs, and its window.
struct Question {
    RateUsType type;
    const char* bundles;
    void (*open)(WindowManager& windows, const std::string& source);
};
constexpr Question questions[] = {
    {RateUsType::Simple, "RateUsSimple",
     [](WindowManager& windows, const std::string& source) { windows.ShowWindow<RateUsSimpleWindow>(source); }},
    {RateUsType::WithFeedback, "RateUsWithFeedback",
     [](WindowManager& windows, const std::string& source) { windows.ShowWindow<RateUsWithChoosingRateWindow>(source); }},
};

struct RateUsRemoteData {
    std::string RateUs;   // the name of a way, however it is written, or its number
    void Describe(Fields& f) { f(FIELDS(RateUs)); }

    RateUsType Type() const {
        // With Simple as number 1, "simple", "SIMPLE" and "1" all mean Simple. Text that fits no
        // row ends as None, so a misspelt setting asks nobody.
        for (const Question& each : questions)
            if (ToLower(RateUs) == ToLower(ToText(each.type)) || RateUs == std::to_string(int(each.type))) return each.type;
        return RateUsType::None;
    }
};

class ShowRateUs : public LobbyStep {
    bool IsWanted() const override { return rateUsController.CanShowRateUsActivity().CanShow; }
    Task<> Show() override {
        rateUsController.ShowRateUsWindow({"RateUsActivity", rateUsController.CanShowRateUsActivity().TriggerId});
        co_await NextFrame();
    }

    RateUsController& rateUsController = Inject();
};

const SettingsEntry<RateUsDataSet> settings("RateUsSettings");
const Installer rateUsInstaller("RateUsInstaller", [](Container& c) {
    c.Single<CooldownRateUsController>();
    c.Single<RateUsController>().As<IStateControllerInterface>();
    c.Single<RateUsAnalyticsController>().As<IStateControllerInterface>();
    c.Single<ShowRateUs>().As<LobbyStep>();
});
}

const TesterSetting<RateUsType> RateUsController::DebugRateUsType("RateUs_DebugType", RateUsType::None,
                                                                  "How players are asked for their opinion, whatever its setting says");

// The rest between two questions

/// A clock that was set back makes nobody wait longer than the whole time.
bool CooldownRateUsController::IsCooldownActive() {
    // With a length of 3600 seconds and an end at 20:00, a clock put back to 15:00 gives 16:00 as
    // the latest end, and that is saved in place of 20:00.
    const DateTime now = time.DateTimeNow(), latest = now + TimeSpan::FromSeconds(saved.Data().cooldown);
    if (CooldownEndDate() > latest) saved.Set(&RateUsCooldownPersistentData::endCooldownTicks, latest.Ticks());
    return CooldownEndDate() > now;
}

void CooldownRateUsController::ApplyCooldown(std::string_view id) {
    const auto& all = config.DataSet().rateUsConfig.CooldownConfigs;
    const auto found = std::ranges::find(all, id, [](const CooldownConfig& each) { return std::string_view(each.Id); });
    if (found == all.end()) return Log::Error("Cooldown config {0} not found", id);
    const DateTime end = time.DateTimeNow() + TimeSpan::FromSeconds(found->Cooldown);
    // IsCooldownActive may pull the saved end nearer, so it runs before the ends are compared and
    // before the length is replaced. With a day left, a new rest of an hour changes nothing.
    if (IsCooldownActive() && end <= CooldownEndDate()) return;
    // Length and end belong together: if a week's end were saved with the old length of a day,
    // IsCooldownActive would cut the rest to a day.
    saved.Data().cooldown = found->Cooldown;
    saved.Set(&RateUsCooldownPersistentData::endCooldownTicks, end.Ticks());
}

// The question

RateUsController::~RateUsController() = default;

void RateUsController::PostLoad() {
    if (!std::exchange(hasBegun, true)) Initialize();
}

Task<RateUsType> RateUsController::WantedType() {
    // The remote setting is asked even when a tester has chosen, since Initialize looks at
    // IsRefused afterwards: a refusal outweighs his choice too.
    const SwitchState state = co_await remote.Ask();
    const RateUsType chosen = DebugRateUsType.Get();
    if (chosen != RateUsType::None) co_return chosen;
    RateUsRemoteData said;
    if (state != SwitchState::On || !remote.Read(said)) co_return RateUsType::None;
    co_return said.Type();
}

Task<> RateUsController::Initialize() {
    const RateUsType wanted = co_await WantedType();
    if (remote.IsRefused()) co_return;
    // If the bundle doesn't arrive, type stays None and the completed event isn't raised, so no
    // window opens without its bundle. For None no row fits, and the start still counts as
    // completed.
    for (const Question& question : questions)
        if (question.type == wanted && !co_await bundles.DownloadBundlesForKeyAsync(question.bundles)) co_return;
    // Set before the triggers are made active, since CanShowRateUsActivity says no while it is
    // None, and before the event, whose listeners read it.
    type = wanted;
    if (type != RateUsType::None) WatchTriggers();
    isInitialized = true;
    InitializeCompletedEvent();
}

void RateUsController::WatchTriggers() {
    const auto create = [this](const std::string& id, std::vector<Owned<ITrigger>>& all, bool isResetOnExecute) {
        if (Owned<ITrigger> trigger = triggers.TryCreateTrigger(id, isResetOnExecute)) all.push_back(std::move(trigger));
        else Log::Error("Trigger with id {0} not found.", id);
    };
    const TriggerConfig& wanted = config.DataSet().rateUsConfig.TriggerConfig;
    for (const std::string& id : wanted.ResetCooldownTriggers) create(id, resetCooldownTriggers, true);
    // Not reset when they fire: CanShowRateUsActivity must still find them completed when the
    // lobby asks later.
    for (const DisplayRateUsTriggerConfig& each : wanted.DisplayRateUsTriggers) create(each.TriggerId, displayRateUsWindowTriggers, false);
    for (const Owned<ITrigger>& trigger : resetCooldownTriggers)
        Listen<&RateUsController::OnResetCooldownTriggerExecuteEvent>(trigger->TriggerExecuteEvent);
    for (const Owned<ITrigger>& trigger : displayRateUsWindowTriggers)
        Listen<&RateUsController::CheckShowRateUsActivity>(trigger->TriggerExecuteEvent);
    Listen<&RateUsController::ResetDisplayState>(visit.OnAllShown);
    // Comes last, so that a trigger which fires as soon as it is active already has its listener,
    // and both lists are full.
    for (const auto* all : {&resetCooldownTriggers, &displayRateUsWindowTriggers})
        for (const Owned<ITrigger>& trigger : *all) trigger->SetActive(true);
}

void RateUsController::OnResetCooldownTriggerExecuteEvent() {
    cooldown.ResetCooldown();
    CheckShowRateUsActivity();
}

RateUsShowArgs RateUsController::CanShowRateUsActivity() const {
    if (type == RateUsType::None || cooldown.IsCooldownActive()) return {};
    if (!progress.IsLevelReached(config.DataSet().rateUsConfig.UnlockLevelId(), HotelsId::CoreHotelId)) return {};
    for (const Owned<ITrigger>& trigger : displayRateUsWindowTriggers)
        if (trigger->IsCompleted()) return {true, trigger->TriggerId};
    return {};
}

void RateUsController::CheckShowRateUsActivity() {
    const RateUsShowArgs now = CanShowRateUsActivity();
    DebugLog("[RateUs] Can show activity: {0} triggerId: {1}", now.CanShow, now.TriggerId);
    ActivityShowStateChangeEvent(now);
}

void RateUsController::ShowRateUsWindow(const ShowRateUsWindowArgs& args) {
    const auto* question = FindBy(questions, type, &Question::type);
    if (!question) return;
    // Has to precede the window, which reports itself shown as it opens, with the trigger id that
    // the statistics take from this event. Cooldown and level aren't looked at here, so the button
    // can ask without waiting for them.
    PreShowRateUsEvent(args);
    question->open(windows, args.AnalyticsFlowSource);
    for (const Owned<ITrigger>& trigger : displayRateUsWindowTriggers) trigger->ResetTriggerState();
}

/// The visit of the lobby is over, and with it the good moment.
void RateUsController::ResetDisplayState() {
    // Matched by id and not by position, because an id without a trigger was skipped when the list
    // was built, which shifts those after it.
    for (const DisplayRateUsTriggerConfig& each : config.DataSet().rateUsConfig.TriggerConfig.DisplayRateUsTriggers)
        for (const Owned<ITrigger>& trigger : displayRateUsWindowTriggers)
            if (trigger->TriggerId == each.TriggerId && !each.ResetDisplayTriggerAfterShowWindow) trigger->ResetTriggerState();
}

void RateUsController::GoToStoreForFeedback() {
    if (type == RateUsType::None) return;
    cooldown.ApplyCooldown(CooldownRateUsController::GoToStoreCooldownId);
    toasts.Invoke("Windows/RateUs/Thanks", {}, 3);
    if (texts.Has("Links/Review")) OpenInBrowser(texts.Get("Links/Review"));
}

// What the statistics hear

RateUsAnalyticsController::RateUsAnalyticsController() {
    Listen<&RateUsAnalyticsController::OnPreShow>(rateUsController.PreShowRateUsEvent);
}

void RateUsAnalyticsController::Send(std::string_view name) {
    // The source is the trigger id from the last PreShowRateUsEvent, empty when the button opened
    // the window. The letter raises no such event and so keeps the source of the question before
    // it.
    analytics.SendCustomEvent(name, {{"source", triggerIdForShow}, {"type", ToText(rateUsController.CurrentRateUsType())}});
}

}
