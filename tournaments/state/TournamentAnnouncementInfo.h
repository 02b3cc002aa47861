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

/// Whether the player has been told of the regular tournament that runs, and whether he still should hear of it. It counts anyway.
class TournamentAnnouncementInfo : public Object {
public:
    bool WasAnnouncementShown() const;
    bool IsTooLateToAnnounce() const;
    void SetAnnouncementShown();

private:
    const DataFile<TournamentSettingsAsset> settings{"TournamentSettingsAsset"};
    IStateProvider& state = Inject();
    TournamentsUIPersistentDataProvider& seen = Inject();
    TimeController& time = Inject();
};

}
