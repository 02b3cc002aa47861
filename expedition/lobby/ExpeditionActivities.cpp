/*
 * Queues an expedition's announcement and its ending among the lobby's activities. The ending is
 * shared by the main and the temporary expedition, which differ in the window they show. A saved
 * flag splits it into two stages, so it can come up once to tell the player and again to let the
 * event finish.
 */
#include "expedition/lobby/ExpeditionWindows.h"
#include "meta/schedule/LiveEventActivities.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

namespace {

/// Where islands lie on a map, ExpeditionMapStartEventActivity tells of them.
struct ExpeditionStartEventActivityGenerator : ActivityOf<MainExpedition, AnnounceWindowActivity, ExpeditionAnnounceWindow> {
    bool IsDue() const override { return !Event().HasMap() && AnnounceWindowActivity::IsDue(); }
};

/// Tells that the boat has left. What the player had reached is handed out after it; then the expedition may end.
template <class E> class ExpeditionEndActivity : public LiveEventActivity {
    LiveEvent& Event() const override { return *expedition; }
    bool IsDue() const override {
        // Due while the player hasn't been told, and after that as soon as nothing is owed. In
        // between, told but still owed something, it stays silent.
        return expedition->IsActive() && expedition->IsTimeOver() &&
               (!expedition->GetFlag(Expedition::OverToldFlag) || !expedition->Owed());
    }
    Task<> Show() override {
        if (!expedition->GetFlag(Expedition::OverToldFlag)) {
            co_await ShowWindow(expedition->SkinId());
            // The expedition may have ended while the window was open, so it is asked again.
            if (expedition->IsActive()) expedition->SetFlag(Expedition::OverToldFlag);
        }
        // With the flag now set, IsDue holds only if nothing is owed. Otherwise a later Show skips
        // the window and comes straight here.
        if (IsDue()) expedition->NotifyCanFinishEvent();
    }
    virtual Task<> ShowWindow(std::string skinId) = 0;

    Lazy<E> expedition = Inject();
};

struct ExpeditionEndEventActivityGenerator : ExpeditionEndActivity<MainExpedition> {
    Task<> ShowWindow(std::string skinId) override { return windows.ShowWindowCoroutine<ExpeditionOverWindow>("lobby", skinId); }
};
struct TemporaryExpeditionEndEventActivityGenerator : ExpeditionEndActivity<TemporaryExpedition> {
    Task<> ShowWindow(std::string skinId) override {
        return windows.ShowWindowCoroutine<ExpeditionEndWindow>("lobby", skinId, ExpeditionEndWindowState::TemporaryEventFinished);
    }
};

const LobbySteps<ExpeditionStartEventActivityGenerator, ExpeditionEndEventActivityGenerator, TemporaryExpeditionEndEventActivityGenerator>
    activities;

}

}
