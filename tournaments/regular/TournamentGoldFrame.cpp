/*
 * Switches one node on or off. It looks once when enabled, and again whenever tournament data
 * change or a tournament starts.
 */
#include "core/events/FeatureEvents.h"
#include "engine/object/Component.h"
#include "engine/ui/ComponentTypes.h"
#include "meta/levels/LevelInPlay.h"
#include "tournaments/state/TournamentController.h"

namespace velmora {

/// Frames the lobby's play button in gold, as long as the next level counts in a tournament.
class TournamentGoldFrame : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(goldFrame)); }

protected:
    void OnEnable() override {
        Listen<TournamentDataUpdated, &TournamentGoldFrame::Refresh>();
        Listen<TournamentStarted, &TournamentGoldFrame::Refresh>();
        Refresh();
    }

private:
    void Refresh() {
        bool counts = tournaments.TournamentIsOnUI() && tournaments.IsScoreIncreaseAllowed();
        // One mode is enough: those that outrank the regular tournament light the frame even when
        // that one does not count.
        for (const TournamentMode* mode : TournamentMode::All())
            counts |= mode->outranksRegular && tournaments.IsScoreIncreaseAllowed(*mode);
        // A level in an older hotel gets no frame, whatever tournaments are running.
        goldFrame->SetActive(counts && level.IsNextIn(Hotels::NewestOfItsLine));
    }

    Ref<Node> goldFrame;
    TournamentController& tournaments = Inject();
    LevelInPlay& level = Inject();
};

template struct Components<TournamentGoldFrame>;
}
