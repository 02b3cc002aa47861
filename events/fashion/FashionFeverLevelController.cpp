#include "engine/ui/ComponentTypes.h"
#include "level/session/LevelController.h"

namespace velmora {

/// A level of the Fashion Weeks. A lost one brings nothing.
class FashionFeverLevelController : public LevelController {
    int CoinsForLoose() const override { return 0; }
};
template struct Components<FashionFeverLevelController>;

}
