#include "hotels/special/TournamentsBonusHotelRewardsController.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "hotels/special/ExternalBranchHotelFacade.h"

namespace velmora {

static const Installer tournamentsBonusHotelRewardsInstaller("TournamentsBonusHotelRewards",
                                                             [](Container& c) { c.Single<TournamentsBonusHotelRewardsController>(); });

bool TournamentsBonusHotelRewardsController::IsEventActive() const { return IsEnabled() && hotels.IsEventActive(); }

/// Shows a line as long as tournaments have such keys, where it is told how one comes by them.
class TournamentKeysHint : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(line)); }

protected:
    void OnEnable() override { line->SetActive(keys.IsEventActive()); }

private:
    Ref<Node> line;
    TournamentsBonusHotelRewardsController& keys = Inject();
};
template struct Components<TournamentKeysHint>;
}
