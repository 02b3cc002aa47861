#include "hotels/map/HotelChooserWidget.h"
#include "core/IStateProvider.h"
#include "core/events/StateEvents.h"
#include "engine/ui/ComponentTypes.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "hotels/map/ShowHotelChooserWindow.h"
#include "messages/PlayerState.h"
#include "messages/ProgressState.h"

namespace velmora {

static const bool isKnown = (ComponentTypes::Add<HotelChooserWidget>(), true);

void HotelChooserWidget::OnCreate() {
    LobbyButton::OnCreate();
    Listen<StateChangedEvent, &HotelChooserWidget::ShowWhenKnown>();
    ShowWhenKnown();
}

/// A lesson that was cut off does not come again, but the way to the other hotels has to be there.
void HotelChooserWidget::ShowWhenKnown() { SetActive(state.State().progress.OrNew().hotelChooserTutorShown || saved.HasFeatureTutorShown()); }

Task<> HotelChooserWidget::Answer() {
    map.Require(true);
    return {};
}

}
