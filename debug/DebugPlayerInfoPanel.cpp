/*
 * A debug page with the application version, the player's identifiers and the time of
 * installation. The identifiers are gathered into one text while their rows are made, so that one
 * button can copy them together. It keeps no state of its own and reads the injected services at
 * each listing.
 */
#include "core/BuildConfigsSettings.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/IStateProvider.h"
#include "core/debug/DebugPage.h"
#include "core/device/DeviceInfo.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "engine/ui/Clipboard.h"
#include "messages/PlayerState.h"
#include "platform/accounts/UserIdSaveDataProvider.h"
#include "state/PlayerStateUtils.h"

namespace velmora {
namespace {

/// Who the player is to the services, and since when.
class DebugPlayerInfoPanel : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("v{0}", build.applicationVersion);
        std::string all;
        // The first element names the pair type, which the two in plain braces take over.
        for (const auto& [caption, value] : {std::pair<std::string, std::string>("User ID: ", user.UserId()),
                                             {"Testing tag: ", settings.TestingToken()},
                                             {"Device ID: ", DeviceId()}}) {
            // The button holds its own copy of the value, as the pairs are gone after the loop.
            rows.Text("{0}{1}", caption, value).Button("Copy", [value] { Clipboard::Copy(value); });
            // The line break goes before each entry but the first, so the copied text doesn't end
            // with an empty line.
            all += (all.empty() ? "" : "\n") + caption + value;
        }
        rows.Button("Copy all", [all] { Clipboard::Copy(all); });
        const DateTime installed = ToDateTime(state.State().installDate);
        const TimeSpan age = PlayerStateUtils::ElapsedSinceInstall(state.State(), time.DateTimeNowUtc());
        // Whole days from the first day on, hours before that: 26 hours show as "1 d", 23 hours as
        // "23 h".
        rows.Text("InstallTime {0}", age.Days() >= 1 ? Format("{0} d", age.Days()) : Format("{0} h", age.Hours()));
        // The saved date itself, without the calculation behind the age above.
        rows.Text("RealInstallTime: {0:yyyy-MM-dd HH:mm:ss}", installed);
    }

    UserIdSaveDataProvider& user = Inject();
    IRemoteSettingsProvider& settings = Inject();
    BuildConfigsSettings& build = Inject();
    TimeController& time = Inject();
    IStateProvider& state = Inject();
};

}

static const DebugPageEntry playerPage("Player", TypeOf<DebugPlayerInfoPanel>());
}
