#include "core/IStateProvider.h"
#include "core/debug/DebugPage.h"
#include "engine/Log.h"
#include "engine/file/Base64.h"
#include "engine/ui/Clipboard.h"
#include "messages/PlayerState.h"
#include "platform/cloud/DownloadController.h"
#include "state/files/PlayerStateSaveLoader.h"

namespace velmora {
namespace {

/// The whole saved game, to be looked at or sent to somebody.
class DebugSaveExportWidget : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("{0}", StateSaveSettings::SavePath()).Button("Copy path", [] { Clipboard::Copy(StateSaveSettings::SavePath()); });
        rows.Text("Copy the saved game").Button("JSON", [this] { Export(state.State().ToJson()); }).Button("Base64", [this] {
            Export(ToBase64(state.State().ToBinary()));
        });
        rows.Text("Another one, in either form").Button("Paste", [this] {
            Task<> asked = cloud.DebugConflict(Clipboard::Paste());
            if (!asked.IsDone()) CloseScreen();
            return asked;
        });
    }
    /// It may hold what only the player should know, so the log tells its length.
    static void Export(const std::string& save) {
        Clipboard::Copy(save);
        Log::Info("Copied the saved game: {0} letters", save.size());
    }

    IStateProvider& state = Inject();
    DownloadController& cloud = Inject();
};

}

static const DebugPageEntry savedGamePage("Saved game", TypeOf<DebugSaveExportWidget>());
}
