/*
 * Lets a tester try another game version or other remote data. List shows the present state and a
 * form filled from the stored values or an example. Apply stores what was entered and quits,
 * because ForceUpdateInfoProvider reads these settings once, when it starts.
 */
#include "core/BuildConfigsSettings.h"
#include "core/debug/DebugPage.h"
#include "core/time/TimeController.h"
#include "core/utils/ApplicationDisabler.h"
#include "platform/update/ForceUpdateInfoProvider.h"
#include "platform/update/UpdateAppChecker.h"

namespace velmora {
namespace {

/// Tries what the game would ask of another version. It is asked at the next start.
class ForceUpdateDebugPanel : public DebugPage {
    struct Tried {
        std::string version, remoteData;
        void Describe(Fields& f) { f(FIELDS(version, remoteData)); }
        void Check() const {
            // An empty version fails here too, while empty remote data passes the next line.
            if (!AppVersion::Parse(version)) throw std::runtime_error("this is no version");
            // Called for its exception alone: a word without "=" or a wrong number of days is
            // refused, a wrong version or date is only logged.
            ForceUpdateRemoteData::Parse(remoteData);
        }
    };

    void List(DebugRows& rows) override {
        const bool isUnseen = checker.GetUpdateVersionKeyValue(testKey);
        rows.Text(checker.IsAppWasUpdated() ? "Updated with this start" : "The same version as last time");
        if (isUnseen) rows.Text("No tester has seen this update yet").Button("Seen", [this] { checker.ResetUpdateVersionKey(testKey); });
        const std::string said = ForceUpdateInfoProvider::DebugRemoteData.Get(), version = ForceUpdateInfoProvider::DebugAppVersion.Get();
        if (!said.empty()) {
            const ForceUpdateRemoteData data = ForceUpdateRemoteData::Parse(said);
            rows.Text("Offered from {0:dd/MM/yyyy}, demanded from {1:dd/MM/yyyy} on", data.SoftUpdateDate, data.HardUpdateDate)
                .Button("Forget and quit", [this] { Apply({}); });
        }
        // Release today, offer after two days, demand three days after that. Both versions equal
        // the build's own, so nothing is asked of it until one of them is raised or the tried
        // version lowered.
        const std::string example =
            Format("ActualAppVersion={0} MinAppVersion={0} SoftUpdateDays=2 HardUpdateDays=3 ReleaseDateDd_mm_yyyy={1:dd_MM_yyyy}",
                   build.applicationVersion, time.DateTimeNow());
        rows.Ask(
            "Apply and quit", [this](const Tried& tried) { Apply(tried); },
            Tried{version.empty() ? build.applicationVersion : version, said.empty() ? example : said});
    }
    // The Forget button passes an empty Tried: both stored texts become empty, and Find then uses
    // the real values.
    void Apply(const Tried& tried) {
        ForceUpdateInfoProvider::DebugAppVersion.Set(tried.version);
        ForceUpdateInfoProvider::DebugRemoteData.Set(tried.remoteData);
        application.Quit();
    }

    static constexpr const char* testKey = "Testers";
    ApplicationDisabler& application = Inject();
    BuildConfigsSettings& build = Inject();
    TimeController& time = Inject();
    UpdateAppChecker& checker = Inject();
};

const DebugPageEntry updatesOfTheGamePage("Updates of the game", TypeOf<ForceUpdateDebugPanel>());
}
}
