#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "expedition/lobby/ExpeditionEntrance.h"
#include "expedition/lobby/ExpeditionLobbyButton.h"
#include "expedition/map/ExpeditionMapWindow.h"
#include "meta/schedule/LiveEventWidgetPreloader.h"

namespace velmora {

/// The short expedition's island lies a little away from the others, and does what its door does.
class TemporaryExpeditionMapWidget : public TemporaryExpeditionLobbyWidget {
public:
    void Describe(Fields& f) override {
        TemporaryExpeditionLobbyWidget::Describe(f);
        f(FIELDS(icon, descriptionText));
    }

protected:
    void OnEnable() override {
        icon->SetSprite("pictures/expedition/" + expedition.SkinId());
        descriptionText->SetTerm(ExpeditionMapWindow::TitleOf(expedition.EventId()));
        LobbyButton::OnEnable();
    }

private:
    /// The map stays open when he has only read the letter.
    Task<> Answer() override {
        const Ref<WindowController> map = node->FindAbove<WindowController>();
        co_await Visit();
        if (!entrance.IsGoing()) co_return;
        co_await Until([map] { return !map || map->IsShown(); });   // it comes back from behind the letter
        if (map) map->Hide();
    }

    Ref<Image> icon;
    Ref<Text> descriptionText;
};

struct TemporaryExpeditionMapWidgetController : LiveEventWidgetPreloader<TemporaryExpedition, TemporaryExpeditionMapWidget> {
    bool IsFeatureActive() const override { return event.IsOpen(); }
};

template struct Components<TemporaryExpeditionMapWidgetController>;

}
