/*
 * Keeps the progress of achievements in the preferences and shows a desktop notice when one
 * becomes complete, behind the interface that the container hands out.
 */
#include "core/Installer.h"
#include "engine/DesktopNotice.h"
#include "engine/asset/Texts.h"
#include "engine/file/Preferences.h"
#include "engine/object/Container.h"
#include "engine/object/Inject.h"
#include "platform/IGameServicesPlatform.h"
#include <algorithm>
#include <cmath>

namespace velmora {

namespace {

constexpr int whole = 1000;

/// A desktop has no such list: the game keeps one on this device, and the desktop tells when something on it is complete.
class DesktopGameServices : public IGameServicesPlatform {
public:
    void SetAchievementProgress(const std::string& id, float progress, const std::string& name) override {
        // Kept as whole thousandths: 0.25 is 250, and anything above 1 counts as 1000. Only a
        // number higher than the saved one goes on, so progress does not fall and completing it
        // again brings no second notice.
        const int now = int(std::lround(std::clamp(progress, 0.0f, 1.0f) * whole)), before = preferences.GetInt(KeyOf(id));
        if (now <= before) return;
        preferences.SetInt(KeyOf(id), now);
        if (now == whole) ShowDesktopNotice(texts.Get("Achievements/Notice"), name);
    }
    float GetAchievementProgress(const std::string& id) const override { return float(preferences.GetInt(KeyOf(id))) / whole; }

private:
    static std::string KeyOf(const std::string& id) { return "Achievement_" + id; }

    Preferences& preferences = Inject();
    Texts& texts = Inject();
};

const Installer installer("GameServicesPlatformFactory", [](Container& c) { c.Single<DesktopGameServices>().As<IGameServicesPlatform>(); });

}

}
