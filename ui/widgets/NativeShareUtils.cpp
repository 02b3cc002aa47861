/*
 * Offers sharing through IShare with what a desktop has, and is bound to that interface by the
 * installer at the end.
 */
#include "core/Installer.h"
#include "core/utils/IShare.h"
#include "engine/Log.h"
#include "engine/file/File.h"
#include "engine/net/Browser.h"
#include "engine/object/Container.h"
#include "engine/ui/Clipboard.h"
#include "ui/widgets/ToastNotifications.h"

namespace velmora {

/// On a desktop a text goes into the clipboard, and a file shows in its folder.
class NativeShareUtils : public IShare {
public:
    // Reports success without asking the clipboard; the toast is what tells the player.
    bool ShareText(const std::string& text) override {
        Clipboard::Copy(text);
        toasts.Invoke("Captions/Copied");
        return true;
    }
    bool ShareFile(const std::string& path) override {
        // The comma logs the error and then returns false, so no folder is opened for a missing
        // file.
        if (!HasFile(path)) return Log::Error("There is no file to share: {0}", path), false;
        return ShowFolderOf(path);
    }

private:
    ToastNotificationsModel& toasts = Inject();
};

static const Installer nativeShareUtilsInstaller("NativeShareUtils", [](Container& c) { c.Single<NativeShareUtils>().As<IShare>(); });
}
