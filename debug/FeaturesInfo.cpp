/*
 * Tells for each feature on the board whether it may run and what holds it back. The gates are
 * registered under one interface and the page receives them together, so it asks them all without
 * knowing their kinds. A gate answers with a word: an empty one means that it has nothing to say,
 * "OK" lets the feature pass, and others are shown. The remote gate has to wait for its answer, so
 * its word can change from one listing to the next.
 */
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/debug/ConcentratedDevelopment.h"
#include "core/debug/DebugPage.h"
#include "core/debug/IFeatureGate.h"
#include "core/device/FeatureAvailability.h"
#include "core/settings/RemoteSwitch.h"
#include "core/utils/JsonParseHelper.h"
#include "core/utils/StringUtils.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "meta/schedule/LiveEvent.h"

namespace velmora {
namespace {

class SwitchboardGate : public IFeatureGate {
    std::string_view GateName() const override { return "switchboard"; }
    std::string Status(std::string_view feature) override {
        if (!board.IsFeatureAffected(feature)) return "";
        return board.IsFeatureAllowed(feature) ? "OK" : "Disabled";
    }
    ConcentratedDevelopment& board = Inject();
};

class MemoryGate : public IFeatureGate {
    std::string_view GateName() const override { return "memory"; }
    std::string Status(std::string_view feature) override {
        if (!device.IsFeatureAffected(feature)) return "";
        return device.IsFeatureAvailable(feature) ? "OK" : "Disabled";
    }
    FeatureAvailability& device = Inject();
};

class DependenciesGate : public IFeatureGate {
    std::string_view GateName() const override { return "dependencies"; }
    // The feature is not looked at: the answer is the same for all of them.
    std::string Status(std::string_view) override { return dependencies.AreReady() ? "OK" : "NotReady"; }
    DependenciesOfOptionalFeatures& dependencies = Inject();
};

/// What was said about the feature from outside.
class RemoteGate : public Object, public IFeatureGate {
    struct GenericRemoteData {
        Opt<bool> enabled, paused;
        void Describe(Fields& f) { f(FIELDS(enabled, paused)); }
    };
    std::string_view GateName() const override { return "remote"; }
    std::string Status(std::string_view feature) override {
        if (RemoteSwitch::IsAsleep(feature)) return "Asleep";
        // The entry is made before the request starts, so a feature is asked about once, however
        // often the page is listed. The map is read again at the end, because the answer may
        // already have come during Ask.
        auto [status, isNew] = statuses.try_emplace(std::string(feature), "Requesting");
        if (isNew) Ask(status->first);
        return statuses[std::string(feature)];
    }
    // The name is taken by value, since the task needs it after the wait. If the request throws,
    // the error is logged and "Unreadable" stays as the status.
    Task<> Ask(std::string feature) {
        std::string status = "Unreadable";
        try {
            status = Read(co_await remoteSettings.GetStringAsync(feature));
        } catch (const std::exception&) { Log::Exception(); }
        statuses[feature] = status;
    }
    // Small letters make "Enabled" fit the field enabled. Disabled outranks paused: enabled false
    // with paused true gives "Disabled", enabled true with paused true gives "Paused", and paused
    // false alone gives "OK". Data with neither field is "UncommonData".
    static std::string Read(const std::string& text) {
        GenericRemoteData data;
        if (text.empty()) return "";
        if (!TryParse(ToLower(text), data)) return "Unreadable";
        if (!data.enabled && !data.paused) return "UncommonData";
        if (data.enabled && !*data.enabled) return "Disabled";
        return data.paused && *data.paused ? "Paused" : "OK";
    }
    std::map<std::string, std::string> statuses;
    IRemoteSettingsProvider& remoteSettings = Inject();
};

/// Whether an event's pictures are here. It may run all the same: they come when it does.
class ContentGate : public IFeatureGate {
    std::string_view GateName() const override { return "content"; }
    bool CanStop() const override { return false; }
    std::string Status(std::string_view feature) override {
        // A feature belongs to an event if it is the event's name with RemoteData behind it.
        // "NotReady" is left for an event whose schedule says that it is on while it is not active
        // itself.
        for (LiveEvent& event : events)
            if (feature == Format("{0}RemoteData", event.FeatureName()))
                return event.IsActive() || !event.Scheduler().IsEventActive() ? "OK" : "NotReady";
        return "";
    }
    All<LiveEvent> events = Inject();
};

/// For each feature whether it may run, and else what stops it.
class FeaturesInfoDebug : public DebugPage {
    void List(DebugRows& rows) override {
        for (const FeatureParameters& feature : board.Allows()) {
            bool isAllOk = true;
            std::string all;
            for (IFeatureGate& gate : gates) {
                const std::string status = gate.Status(feature.key);
                // A gate that cannot stop a feature still has its word shown. A memory gate that
                // refuses gives "Offers: X, memory: Disabled", while content that is late gives
                // "Offers: OK, content: NotReady".
                isAllOk &= status.empty() || status == "OK" || !gate.CanStop();
                if (!status.empty() && status != "OK") all += Format(", {0}: {1}", gate.GateName(), status);
            }
            DebugRow& row = rows.Text("{0}: {1}{2}", feature.key, isAllOk ? "OK" : "X", all);
            if (!board.Active()) continue;
            // The button keeps copies of the key and of the opposite value, so it does not depend
            // on the loop's feature when it is pressed.
            row.Button(feature.Allowed ? "Turn off" : "Turn on", [this, key = feature.key, allowed = !feature.Allowed] {
                board.ChangeFeatureAllowed(key, allowed);
                board.SaveSettings();
            });
        }
    }
    ConcentratedDevelopment& board = Inject();
    All<IFeatureGate> gates = Inject();
};

// The page finds gates by their interface, so a new one needs As<IFeatureGate> to be asked.
const Installer featureGatesInstaller("FeatureGates", [](Container& c) {
    c.Single<SwitchboardGate>().As<IFeatureGate>();
    c.Single<MemoryGate>().As<IFeatureGate>();
    c.Single<RemoteGate>().As<IFeatureGate>();
    c.Single<DependenciesGate>().As<IFeatureGate>();
    c.Single<ContentGate>().As<IFeatureGate>();
});
}

static const DebugPageEntry whyFeaturesRestPage("Why features rest", TypeOf<FeaturesInfoDebug>());
}
