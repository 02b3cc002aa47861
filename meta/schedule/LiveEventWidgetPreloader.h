#pragma once
#include "engine/ui/Templates.h"
#include "ui/widgets/WidgetPreloaderBase.h"

namespace velmora {

/// The place of a live event's widget in the lobby, which comes, changes its look and goes with the event:
/// `struct LunaParkWidgetPreloader : LiveEventWidgetPreloader<LunaParkModel, LunaParkLobbyWidget> { ... };`
template <class Event, class Widget> class LiveEventWidgetPreloader : public WidgetPreloaderBase {
protected:
    std::string CurrentSkinId() const override { return event.SkinId(); }
    Node& CreateInstance() override { return *Templates::MakeView<Widget>(*node).node; }
    void OnEnable() override {
        Listen<&LiveEventWidgetPreloader::CheckWidgetLoad>(event.OnDataUpdated);
        Listen<&LiveEventWidgetPreloader::CheckWidgetLoad>(event.OnActiveChanged);
        CheckWidgetLoad();
    }

    Event& event = Inject();
};

}
