/*
 * Clears the request of a required step before or after its showing, and collects binders until
 * BindAll runs them.
 */
#include "ui/activities/LobbyStep.h"
#include "engine/AtEnd.h"

namespace velmora {

void RequiredStep::Require(bool cancel) {
    cancelOnTried = cancel;
    isRequired = true;
}

Task<> RequiredStep::Show() {
    if (cancelOnTried) {
        // Cleared first, so a Require made during Activity stays for another showing.
        isRequired = false;
        co_return co_await Activity();
    }
    AtEnd answered([this] { isRequired = false; });
    co_await Activity();
}

static std::vector<void (*)(Container&)>& Binders() {
    // Created at first use, so static objects in other files may register in whatever order they
    // start.
    static std::vector<void (*)(Container&)> all;
    return all;
}

LobbySteps<>::LobbySteps(void (*bind)(Container&)) { Binders().push_back(bind); }

void LobbySteps<>::BindAll(Container& c) {
    for (auto* bind : Binders()) bind(c);
}

}
