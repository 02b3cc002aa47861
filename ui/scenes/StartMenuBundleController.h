#pragma once
#include "content/bundles/DownloadBundlesListener.h"
#include "engine/object/Component.h"

namespace velmora {

class BundleSceneManager;
class BundlesController;
class Button;
class GameState;
class HotelLocationInfosFacade;
class IConfigProvider;
class Image;
class ProgressControllerFacade;
class WindowManager;
struct State_AppFocus;
struct Window_Hide;

/// The start menu's way into the current hotel: the play button, or how far the hotel's content has come.
class StartMenuBundleController : public Component {
public:
    void Describe(Fields& f) override;

    CallbackList<> OnReady;   // each time it knows the hotel
    bool IsReady() const { return bool(listener); }

protected:
    void OnCreate() override;
    void OnStart() override;

private:
    Task<> WaitForProgress();
    void OnWindowHidden(const Window_Hide& event);
    void OnAppFocus(const State_AppFocus& event);
    void InitView();
    void OnDownloadProgress(float progress);
    void Refresh();
    void OfferDownload();
    void OnClick();
    Task<> OpenHotel();

    Ref<Node> defaultButtonPanel;
    Ref<Button> playButon;
    Ref<Node> loadingProgressPanel;
    Ref<Image> progressBar;
    DownloadBundlesListenerRef listener;   // for the hotel's content
    std::string offered;                   // the hotel whose content he was asked about
    bool isOpening = false;

    BundlesController& bundles = Inject();
    BundleSceneManager& bundleScenes = Inject();
    IConfigProvider& configs = Inject();
    Lazy<GameState> state = Inject();
    WindowManager& windows = Inject();
    Lazy<ProgressControllerFacade> progress = Inject();
    Lazy<HotelLocationInfosFacade> hotels = Inject();
};

}
