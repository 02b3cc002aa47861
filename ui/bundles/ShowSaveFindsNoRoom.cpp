/*
 * Offers the disk space window for the save itself, without a list, which leaves the player just
 * the close button.
 */
#include "ui/bundles/ShowSaveFindsNoRoom.h"
#include "engine/file/File.h"
#include "state/files/PlayerStateSaveLoader.h"
#include "ui/activities/LobbyStep.h"
#include "ui/bundles/BundleErrorWindows.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

bool ShowSaveFindsNoRoom::IsWanted() const { return !isTold && FoundNoRoom(StateSaveSettings::SavePath()); }

Task<> ShowSaveFindsNoRoom::Show() {
    // Set before the window opens, so the step isn't wanted again meanwhile.
    isTold = true;
    return windows.ShowWindowCoroutine<BundleDiskSpaceErrorWindow>("save");
}

}
