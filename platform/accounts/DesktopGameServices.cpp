#include "core/Installer.h"
#include "core/device/DeviceInfo.h"
#include "engine/DesktopNotices.h"
#include "engine/asset/Texts.h"
#include "engine/file/Preferences.h"
#include "engine/object/Container.h"
#include "engine/object/Inject.h"
#include "platform/IGameServicesPlatform.h"
#include "platform/accounts/ILoginService.h"
#include "platform/cloud/FolderSaveServer.h"
#include <algorithm>
#include <cmath>

namespace velmora {

namespace {

constexpr int whole = 1000;

/// A desktop has no such list: the game keeps one on this device, and the desktop tells when something on it is complete.
/// Its user is the player, who is known by that name as soon as there is a cloud.
class DesktopGameServices : public Object, public IGameServicesPlatform, public ILoginService {
public:
    std::string_view Account() const override { return "GameServices"; }
    bool IsAvailable() const override { return ISaveServer::FirstOf(clouds); }
    Task<std::string> LogIn(bool) override { co_return DeviceUser(); }

    Task<std::string> GetPicture() override { return FolderSaveServer::GetPicture(preferences); }

    void SetAchievementProgress(const std::string& id, float progress, const std::string& name) override {
        const int now = int(std::lround(std::clamp(progress, 0.0f, 1.0f) * whole));
        if (now <= preferences.GetInt("Achievement_" + id)) return;
        preferences.SetInt("Achievement_" + id, now);
        if (now == whole) desktop.Show(texts.Get("Achievements/Notice"), name);
    }

private:
    DesktopNotices& desktop = Inject();
    Preferences& preferences = Inject();
    Texts& texts = Inject();
    All<ISaveServer> clouds = Inject();
};

const Installer gameServicesPlatformFactoryInstaller("GameServicesPlatformFactory", [](Container& c) {
    c.Single<DesktopGameServices>().As<IGameServicesPlatform, ILoginService>();
});
}

}
