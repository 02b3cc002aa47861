#pragma once
#include "core/IStateProvider.h"
#include "messages/DizerUzuzaData.h"
#include "messages/PlayerState.h"

namespace velmora {

/// All that the attic keeps. A reload replaces it: ask anew each time.
inline DizerUzuzaEventModelSaveData& SavedAttic(IStateProvider& state) {
    return state.State().dizerUzuza.OrNew().modelData.OrNew().currentEventSaveData.OrNew();
}

}
