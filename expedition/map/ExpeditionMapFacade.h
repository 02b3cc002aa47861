#pragma once
#include "engine/record/Enum.h"
#include "expedition/Expedition.h"
#include "expedition/logbook/INextIsland.h"

namespace velmora {

class ExpeditionBattlePassController;
class ExpeditionReturnHotelCommand;
class ShowExpeditionMap;
class WindowManager;

ENUM(ExpeditionMapItemViewState, None, Locked, ActiveUnloaded, ActiveLoading, Active, Completed, AvailableToUnlock, ComingSoon);

struct ExpeditionMapItem {
    std::string id;
    ExpeditionMapItemViewState state{};
    bool operator==(const ExpeditionMapItem&) const = default;
};

/// The map on which the islands lie. A full logbook opens the way to the next one.
class ExpeditionMapFacade : public Object, public INextIsland {
public:
    static constexpr const char* ComingSoonId = "coming_soon";

    bool IsActive() const { return main.HasMap(); }
    std::vector<ExpeditionMapItem> Items() const;
    /// As he knows it: an island that has opened since is still closed.
    std::vector<ExpeditionMapItem> ItemsBefore() const;
    std::string NextEventId() const;    // empty: there is none yet
    bool IsNextLocationReady() const;   // he may go on to it
    bool AnyRewardAvailableToReceive() const;   // in the logbook of the island that runs
    bool HasNewEvent() const;           // an island that he has not seen on the map
    void NoteShown();

    bool LeadsOn() const override { return IsActive() && !NextEventId().empty(); }   // at the last one a chest is better than nothing
    std::optional<NextIsland> Next() const override;
    void GoThere() override;
    /// Leaves this island for the next one, once the player is in the lobby.
    void ChangeEvent();

private:
    MainExpedition& main = Inject();
    Lazy<ExpeditionBattlePassController> logbooks = Inject();
    ExpeditionReturnHotelCommand& wayHome = Inject();
    IStateProvider& state = Inject();
    WindowManager& windows = Inject();
    Lazy<ShowExpeditionMap> change = Inject();
};

}
