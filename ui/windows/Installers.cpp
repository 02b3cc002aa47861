#include "core/Installer.h"
#include "engine/object/Container.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const Installer windows("WindowsInstaller", [](Container& c) { c.Single<WindowManager>(); });

}
