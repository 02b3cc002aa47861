#include "tournaments/regatta/RegataWindows.h"
#include "engine/ui/ComponentTypes.h"
#include "people/unions/UnionController.h"
#include "ui/people/PlayerFace.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<RegataMainWindow> mainWindow(WindowType::RegataMainWindow);
static const WindowClass<RegataLeagueWindow> leagues(WindowType::RegataLeagueWindow);
static const WindowClass<RegataChangeLeagueWindow> change(WindowType::RegataChangeLeagueWindow);
static const WindowClass<RegataInfoWindow> rules(WindowType::RegataInfoWindow);

/// The emblem of a union where a board shows faces.
class UnionFace : public PlayerFace {
    void ShowPlayer(const std::string& avatar, const std::string&, bool) override { node->box.sprite = unions.GetIcon(avatar); }
    UnionController& unions = Inject();
};
static const bool isKnown = (ComponentTypes::Add<UnionFace>(), true);

}
