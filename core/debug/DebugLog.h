#pragma once
#include "core/debug/CheaterInfoProvider.h"
#include "engine/Log.h"

namespace velmora {

/// What only developers want to read: in the players' game it is not written.
template <class... A> void DebugLog(PatternFor<A...> text, const A&... a) {
    if (CheaterInfoProvider::IsPossibleInBuild()) Log::Info(text, a...);
}

}
