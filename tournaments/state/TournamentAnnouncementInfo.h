#pragma once
#include "engine/asset/DataFile.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"

namespace velmora {

class IStateProvider;
class TimeController;
class TournamentsUIPersistentDataProvider;

struct TournamentSettingsAsset {
    static constexpr std::string_view folder = "tournaments";
    int minMinutesToShowAnnouncement = 5;   // with less left, a tournament is not worth a window
    void Describe(Fields& f) { f(FIELDS(minMinutesToShowAnnouncement)); }
};

/// Whether the player knows of the regular tournament that runs, and whether he still should hear of it.
class TournamentAnnouncementInfo : public Object {
public:
    bool WasAnnouncementShown() const;
    /// He has stood on a board before: his levels count from the beginning, for the lobby may have more important news for days.
    bool KnowsTournaments() const;
    bool IsTooLateToAnnounce() const;
    void SetAnnouncementShown();

private:
    const DataFile<TournamentSettingsAsset> settings{"TournamentSettingsAsset"};
    IStateProvider& state = Inject();
    TournamentsUIPersistentDataProvider& seen = Inject();
    TimeController& time = Inject();
};

}
