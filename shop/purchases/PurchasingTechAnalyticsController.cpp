/*
 * Collects the steps of one purchase as text parameters and sends them as a single technical event
 * when the purchase succeeds, fails or its window closes. The handlers put their values through
 * Add into one saved entry, which OnPurchaseStarted empties first and SendEvent takes out at the
 * end. As the entry lives in persistent data, the constructor can send what an earlier session
 * left before it starts to listen.
 */
#include "shop/purchases/PurchasingTechAnalyticsController.h"
#include "core/Installer.h"
#include "core/analytics/TechAnalyticsSender.h"
#include "core/events/PurchaseEvents.h"
#include "core/events/StateEvents.h"
#include "core/events/WindowEvents.h"
#include "engine/object/Container.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class OfferWindow;
class ShopWindow;

static const Installer purchasingTechAnalyticsControllerInstaller("PurchasingTechAnalyticsController", [](Container& c) {
    c.Single<PersistentDataProvider<PurchasingAnalyticsPersistentData>>();
    c.Single<PurchasingTechAnalyticsController>().As<IStateControllerInterface>();
});

static const std::string audit = "purchasing_audit";
static constexpr std::size_t longestMessage = 100;

static std::int64_t Now() { return Clock::UtcNow().ToLocal().UnixMilliseconds(); }

PurchasingTechAnalyticsController::PurchasingTechAnalyticsController() {
    SendEvent();   // of a purchase during which the game ended
    Listen<&PurchasingTechAnalyticsController::OnPurchaseStarted>();
    Listen<&PurchasingTechAnalyticsController::OnAppFocus>();
    Listen<PurchasePayoutsCredited, &PurchasingTechAnalyticsController::OnPayoutsCredited>();
    Listen<PurchaseFinished, &PurchasingTechAnalyticsController::OnPurchaseFinished>();
    Listen<&PurchasingTechAnalyticsController::OnPurchasingError>();
    Listen<&PurchasingTechAnalyticsController::OnWindowHide>();
}

// The data is saved only once offer_id is in it, so a change of focus outside a purchase stays in
// memory. At the start of a purchase the level waits for the offer_id that follows and is saved
// with it.
void PurchasingTechAnalyticsController::Add(const std::string& name, const TextArgument& value) {
    auto& parameters = saved.Data().techEventSerializableParamsDict[audit];
    parameters[name] = FormatWith("{0}", {value});
    if (parameters.Has("offer_id")) saved.SaveData();
}

void PurchasingTechAnalyticsController::OnPurchaseStarted(const PurchaseStarted& event) {
    // Drops focus times noted before this purchase; they would otherwise be measured against the
    // new start_time.
    saved.Data().techEventSerializableParamsDict[audit].Clear();
    Add("level", progress.CurrentProgress().CurrentLevelId().ToString());
    Add("offer_id", event.OfferId);
    Add("internal_product_id", event.PriceId);
    Add("start_time", Now());
    Add("source", event.Source);
    Add("window", event.Window.Name());
}

void PurchasingTechAnalyticsController::OnAppFocus(const State_AppFocus& event) {
    // A later change of focus overwrites an earlier one of the same kind, so the last leaving and
    // the last return count.
    Add(event.Focus ? "focus_restore_time" : "focus_loose_time", Now());
}

void PurchasingTechAnalyticsController::OnPayoutsCredited() { Add("payout_status", true); }

void PurchasingTechAnalyticsController::OnPurchaseFinished() {
    Add("transaction_status", "success");
    SendEvent();
}

void PurchasingTechAnalyticsController::OnPurchasingError(const PurchasingError& event) {
    Add("transaction_status", event.Status);
    Add("error_message", event.Message.substr(0, longestMessage));
    SendEvent();
}

void PurchasingTechAnalyticsController::OnWindowHide(const Window_Hide& event) {
    // A purchase still open here is sent without a transaction_status. One already sent has left
    // the entry empty, and SendEvent returns early.
    if (event.Window->Is<ShopWindow>() || event.Window->Is<OfferWindow>()) SendEvent();
}

/// How long it took, when the player was away in the store meanwhile.
void PurchasingTechAnalyticsController::SendEvent() {
    auto parameters = std::exchange(saved.Data().techEventSerializableParamsDict[audit], {});
    std::optional<std::int64_t> times[3];
    static constexpr std::string_view timeNames[] = {"start_time", "focus_loose_time", "focus_restore_time"};
    for (int i = 0; i < 3; ++i) {
        if (const std::string* text = parameters.Find(timeNames[i])) times[i] = std::strtoll(text->c_str(), nullptr, 10);
        // The raw times never go out, only the differences below. Removing them also makes an
        // entry of nothing but focus times count as empty.
        parameters.Remove(timeNames[i]);
    }
    if (parameters.IsEmpty()) return;
    EventParameters told;
    for (const auto& [name, value] : parameters) told[name] = value;
    // With start 1000, focus lost at 3000, back at 9000 and sending at 10000, time_spent is 9000,
    // app_focus_loose 2000 and app_focus_restore 8000. If one time is missing, none of these
    // fields is told.
    if (times[0] && times[1] && times[2]) {
        told["is_timeout"] = false;
        told["time_spent"] = Now() - *times[0];
        told["app_focus_loose"] = *times[1] - *times[0];
        told["app_focus_restore"] = *times[2] - *times[0];
    }
    sender.SendEvent({audit, audit, "PurchasingTechEvents"}, std::move(told));
    // Saves the emptied entry, or the next start would send the same purchase again.
    saved.SaveData();
}

}
