#pragma once
#include "core/network/NetworkController.h"
#include "engine/Log.h"

/// What happens to catalogs, downloads and assets stands in the log under one name.
namespace velmora::ContentLog {

template <class... A> std::string Line(PatternFor<A...> text, const A&... a) { return "[AddressablesAssetProvider] " + Format(text, a...); }
template <class... A> void Info(PatternFor<A...> text, const A&... a) { Log::Write(LogLevel::Info, Line(text, a...)); }
template <class... A> void Error(PatternFor<A...> text, const A&... a) { Log::Write(LogLevel::Error, Line(text, a...)); }

/// What a missing network explains is no error.
template <class... A> void ErrorWhenOnline(PatternFor<A...> text, const A&... a) {
    NetworkController& network = Inject();
    if (network.IsNetworkReachable()) Error(text, a...);
}

}
