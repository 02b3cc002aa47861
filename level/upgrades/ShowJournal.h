#pragma once
#include "core/events/WindowEvents.h"
#include "engine/object/Inject.h"
#include "ui/IJournalUIProvider.h"
#include "ui/activities/LegacyActivity.h"

namespace velmora {

class PlayButtonWidgetControllerProvider;
class RecommendationController;
class WindowManager;

/// After a level, and in a hotel that the player has just entered, opens the journal when he can pay what is advised.
class ShowJournal : public RequirableActivityGenerator {
public:
    ShowJournal();
    FocusActivity TryGetActivity() override;
    bool CanRunningActivityNow() override;

protected:
    Task<> Activity() override;

private:
    void AskLater() { Require(false); }
    void OnWindowShow(const Window_Show& event);

    PlayButtonWidgetControllerProvider& play = Inject();
    RecommendationController& recommendations = Inject();
    WindowManager& windows = Inject();
};

/// Opens it because somebody has asked for it, whether anything can be bought or not.
class ShowJournalByButton : public RequirableActivityGenerator, public IJournalUIProvider {
public:
    ShowJournalByButton();
    void RequireJournal() override { Require(false); }
    bool CanRunningActivityNow() override;

protected:
    Task<> Activity() override;

private:
    WindowManager& windows = Inject();
};

}
