#pragma once
#include "core/Lent.h"
#include "engine/object/Object.h"
#include <string>

namespace velmora {

class DizerUzuzaCloud;
class DizerUzuzaOrderWidget;
class IChip;

// A ChipId names the kind of a chip.
struct BoardFull {};
struct ChipCreated { std::string ChipId; };
struct ChipDestroyed {
    Ref<IChip> Chip;
    bool FreeCell = false;   // the board empties the chip's cell
};
struct ChipDropped { Ref<IChip> Chip, Dropper; };
struct ChipUnBubbled { Ref<IChip> Chip; };
struct ChipWasCondemnedToDeath { Ref<IChip> Chip; };   // kept for an order, gone when it is served
struct OnCellFreed { std::string ChipId; };
struct CloudGroupClosed { Lent<DizerUzuzaCloud> Cloud; };
struct CloudsUpdated {};
struct CustomerArrivedMessage { Ref<DizerUzuzaOrderWidget> CustomerWidget; };

}
