/*
 * Adds a debug page with three buttons that open the show's windows directly, without the lobby's
 * conditions; the rows common to all races follow below them.
 */
#include "core/Of.h"
#include "events/petshow/PetShowWindows.h"
#include "events/race/RaceDebugPage.h"

namespace velmora {

namespace {

class PetShowDebugPage : public Of<PetShowController, RaceDebugPage> {
    void List(DebugRows& rows) override {
        rows.Button("Choose who runs", [this] { Show<PetShowEnterWindow>(); })
            .Button("Open the race", [this] { Show<PetShowMainWindow>(); })
            .Button("Open the podium", [this] { Show<PetShowNextSprintWindow>(); });
        RaceDebugPage::List(rows);
    }
};

const DebugPageEntry petShowPage("Pet show", TypeOf<PetShowDebugPage>());
}

}
