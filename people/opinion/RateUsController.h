#pragma once
#include "core/StateController.h"
#include "core/debug/TesterSetting.h"
#include "core/settings/RemoteSwitch.h"
#include "engine/object/Owned.h"
#include "engine/time/DateTime.h"
#include "people/opinion/RateUsDataSet.h"

namespace velmora {

class AnalyticsController;
class BundlesController;
class CustomTriggerFactory;
class ITrigger;
class LobbyVisit;
class ProgressControllerFacade;
class Texts;
class TimeController;
class ToastNotificationsModel;
class WindowManager;
template <class T> class ApplicationConfig;

/// A plain question, or a choice after which an unhappy player can write to the house.
ENUM(RateUsType, None, Simple, WithFeedback);

struct RateUsShowArgs {
    bool CanShow = false;
    std::string TriggerId;   // why now
};
struct ShowRateUsWindowArgs {
    std::string AnalyticsFlowSource, TriggerId;
};

/// After each answer the player is left in peace for a while.
class CooldownRateUsController : public Object {
public:
    static constexpr std::string_view CloseRateUsWindowCooldownId = "default_user", GoToStoreCooldownId = "rater_user",
                                      SendFeedbackCooldownId = "feedback_user", RepliedLaterCooldownId = "reply_later_user";

    bool IsCooldownActive();
    DateTime CooldownEndDate() { return DateTime(saved.Data().endCooldownTicks); }
    /// Never ends a longer one before its time.
    void ApplyCooldown(std::string_view id);
    void ResetCooldown() { saved.Set(&RateUsCooldownPersistentData::endCooldownTicks, 0); }

private:
    PersistentDataProvider<RateUsCooldownPersistentData> saved;
    ApplicationConfig<RateUsDataSet>& config = Inject();
    TimeController& time = Inject();
};

/// Asks the player for his opinion when something good has just happened to him, and seldom.
class RateUsController : public StateControllerBase {
public:
    ~RateUsController() override;

    /// In place of what the remote setting says, from the next start on.
    static const TesterSetting<RateUsType> DebugRateUsType;

    CallbackList<> InitializeCompletedEvent;
    CallbackList<RateUsShowArgs> ActivityShowStateChangeEvent;
    CallbackList<ShowRateUsWindowArgs> PreShowRateUsEvent;

    bool IsInitialized() const { return isInitialized; }
    RateUsType CurrentRateUsType() const { return type; }
    RateUsShowArgs CanShowRateUsActivity() const;
    void ShowRateUsWindow(const ShowRateUsWindowArgs& args);
    /// He likes it: thanks him, and shows where he can tell others.
    void GoToStoreForFeedback();

    void PostLoad() override;

private:
    Task<> Initialize();
    Task<RateUsType> WantedType();
    void WatchTriggers();
    void CheckShowRateUsActivity();
    void OnResetCooldownTriggerExecuteEvent();
    void ResetDisplayState();

    bool hasBegun = false, isInitialized = false;
    RateUsType type{};
    std::vector<Owned<ITrigger>> displayRateUsWindowTriggers, resetCooldownTriggers;
    RemoteSwitch remote{"RateUsRemoteData", SwitchState::Asleep, "RateUs"};
    ApplicationConfig<RateUsDataSet>& config = Inject();
    CooldownRateUsController& cooldown = Inject();
    CustomTriggerFactory& triggers = Inject();
    BundlesController& bundles = Inject();
    ProgressControllerFacade& progress = Inject();
    LobbyVisit& visit = Inject();
    WindowManager& windows = Inject();
    ToastNotificationsModel& toasts = Inject();
    Texts& texts = Inject();
};

/// Tells how players answer, and after what they were asked.
class RateUsAnalyticsController : public StateControllerBase {
public:
    RateUsAnalyticsController();

    const std::string& TriggerIdForShow() const { return triggerIdForShow; }
    void RateUsShown() { Send("rate_us_shown"); }
    void RateUsConfirmed() { Send("rate_us_confirmed"); }
    void RateUsRejected() { Send("rate_us_rejected"); }
    void RateUsFeedbackSent() { Send("rate_us_feedback_sent"); }

private:
    void OnPreShow(const ShowRateUsWindowArgs& args) { triggerIdForShow = args.TriggerId; }
    void Send(std::string_view name);

    std::string triggerIdForShow;
    RateUsController& rateUsController = Inject();
    AnalyticsController& analytics = Inject();
};

}
