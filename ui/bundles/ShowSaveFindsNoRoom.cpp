#include "ui/bundles/ShowSaveFindsNoRoom.h"
#include "engine/file/File.h"
#include "state/files/PlayerStateSaveLoader.h"
#include "ui/activities/ActivityGeneratorAggregator.h"
#include "ui/bundles/BundleErrorWindows.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const LobbyGenerator generator("ShowSaveFindsNoRoom", &LobbyGenerator::Service<ShowSaveFindsNoRoom>);

FocusActivity ShowSaveFindsNoRoom::TryGetActivity() {
    if (isTold || !FoundNoRoom(StateSaveSettings::SavePath())) return {};
    return [this] { return Tell(); };
}

Task<> ShowSaveFindsNoRoom::Tell() {
    isTold = true;
    return windows.ShowWindowCoroutine<BundleDiskSpaceErrorWindow>("save");
}

}
