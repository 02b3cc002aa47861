#pragma once
#include "content/bundles/DownloadBundlesListener.h"
#include "engine/asset/Texts.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class Image;
class Text;

/// Whoever wants to go to a hotel that is not on the device sees it come. He goes there only if he has waited: `BundleSceneManager::Fetch`.
/// When it fails, another window says why, and offers to try again.
class HotelDownloadPopup : public WindowController {
public:
    void Setup(DownloadBundlesListenerRef download, std::shared_ptr<bool> hasArrived);
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Load();
    void Refresh();
    void OnProgress(float progress);
    void OnComplete(const BundleErrorInfo& error);
    void GiveUp() { Hide(); }

    DownloadBundlesListenerRef loadBundleListener;
    std::shared_ptr<bool> hasArrived;
    Ref<Text> InfoText;
    Ref<Node> LoadPanel, ProgressPanel, truck;
    Ref<Image> ProgressBar;
    Ref<Button> LoadButton, CancelButton;
    Texts& texts = Inject();
};

class BundleAchievementsPopup : public HotelDownloadPopup {};   // a trophy is won there
class BundleBonusesPopup : public HotelDownloadPopup {};        // a present leads there
class BundleLocSwitchPopup : public HotelDownloadPopup {};      // the story goes on there

}
