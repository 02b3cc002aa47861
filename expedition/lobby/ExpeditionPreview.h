#pragma once
#include "core/settings/RemoteSwitch.h"
#include "hotels/map/HotelPreviewWindow.h"
#include "ui/lobby/LobbyButton.h"

namespace velmora {

class MainExpedition;
struct ExpeditionEventModelConfig;

/// Some levels before the first island opens, its door stands in the lobby, and tells how far it still is.
class ExpeditionPreviewFacade : public Object {
public:
    bool IsActive() const;
    std::string EventId() const;   // to which it will lead
    std::string SkinId() const;
    std::vector<HotelUnlockProgress> GetUnlockProgress() const;

private:
    const ExpeditionEventModelConfig& Config() const;
    MainExpedition& main = Inject();
    ProgressControllerFacade& progress = Inject();
};

class ExpeditionTeaserWidget : public LobbyButton {
    void OnEnable() override;
    Task<> Answer() override;
    bool HasPresent() override { return false; }
    ExpeditionPreviewFacade& preview = Inject();
    WindowManager& windows = Inject();
};

/// The hotels on the way there.
class ExpeditionPreviewWindow : public WindowController {
public:
    void Setup();
    void Describe(Fields& f) override;

private:
    Ref<Image> picture;
    std::vector<Ref<HotelPreviewHotelProgressWidget>> hotelProgressWidgets;
    ExpeditionPreviewFacade& preview = Inject();
};

}
