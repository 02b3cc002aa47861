#pragma once

namespace velmora {

class IProgressControllerFacade;

}

/// For features that reward only what is played in the core hotels.
namespace velmora::ProgressControllerExtension {

/// Not in the lobby of a grand prix or another event.
bool IsInCoreHotel(IProgressControllerFacade& progress);
/// In the newest hotel, where the player has still something to win; the level that just ended counts as well.
bool IsActualCoreLevelForRewarding(IProgressControllerFacade& progress);

}
