#pragma once
#include "engine/object/Inject.h"

namespace velmora {

/// The way into the journal, where a hotel is made finer.
class IJournalUIProvider {
public:
    /// For whoever leads the player there: it opens as soon as the lobby shows nothing else.
    static void ShowJournal() {
        All<IJournalUIProvider> journals = Inject();   // one, or none in a small test
        for (IJournalUIProvider& journal : journals) journal.RequireJournal();
    }

    virtual ~IJournalUIProvider() = default;
    virtual void RequireJournal() = 0;
};

}
