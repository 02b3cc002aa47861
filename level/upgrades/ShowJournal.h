#pragma once
#include "core/events/WindowEvents.h"
#include "engine/object/Inject.h"
#include "ui/IJournalUIProvider.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

class IConcentratedDevelopment;
class PlayButtonWidgetControllerProvider;
class RecommendationController;

/// After a level, and in a hotel that the player has just entered, opens the journal when he can pay what is advised.
class ShowJournal : public RequiredStep {
public:
    ShowJournal();
    /// Asked when its turn comes: by then the level has paid.
    bool IsWanted() const override;
    bool IsCalledFor() const override { return false; }

protected:
    Task<> Activity() override;

private:
    void AskLater() { Require(false); }
    void OnWindowShow(const Window_Show& event);

    IConcentratedDevelopment& switchboard = Inject();
    PlayButtonWidgetControllerProvider& play = Inject();
    RecommendationController& recommendations = Inject();
};

/// Opens it because somebody has asked for it, whether anything can be bought or not.
class ShowJournalByButton : public RequiredStep, public IJournalUIProvider {
public:
    ShowJournalByButton();
    void RequireJournal() override { Require(false); }

protected:
    Task<> Activity() override;
};

}
