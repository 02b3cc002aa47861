/*
 * Registers the engine's services first and then lets InstallAll add those of the features. At the
 * end the destructor switches the stage off, which must happen in its body, as the container
 * itself is taken down only after that.
 */
#include "app/GameServices.h"
#include "core/Installer.h"
#include "engine/DesktopNotices.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Texts.h"
#include "engine/audio/Audio.h"
#include "engine/file/Preferences.h"
#include "engine/net/Http.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Input.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/ScreenTapTracker.h"

namespace velmora {

GameServices::GameServices() {
    Single<Assets>();
    Single<Texts>();
    Single<Http>();
    Single<Preferences>();
    Single<Audio>();
    Single<DesktopNotices>().As<ITickable>();
    Single<Scenes>();
    Single<Pointer>().As<ITickable>();
    Single<ScreenTapTracker>();
    Single<Input>();
    Installer::InstallAll(*this);
}

GameServices::~GameServices() {
    Get<Scenes>().Stage().SetActive(false);   // what stands there says goodbye to services that still live
}

}
