#include "core/Installer.h"
#include "engine/object/Container.h"
#include "meta/progression/ProgressControllerFacade.h"
#include "state/progress/HotelLocationInfosFacade.h"

namespace velmora {

static const Installer progress("ProgressInstaller", [](Container& c) {
    c.Single<ProgressControllerFacade>().As<IProgressControllerFacade>();
    c.Single<HotelLocationInfosFacade>();
});

}
