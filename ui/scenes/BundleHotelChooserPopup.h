#pragma once
#include "content/bundles/DownloadBundlesListener.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class Text;
struct State_AppFocus;

/// How much there is to fetch, as players read it: a begun one counts.
int MegabytesOf(const DownloadBundlesListener& download);

/// Asks before a hotel's content is fetched. That goes on after it has closed.
class BundleHotelChooserPopup : public WindowController {
public:
    void Setup(DownloadBundlesListenerRef download, bool canCancel);
    void Describe(Fields& f) override;

    Ref<Button> LoadButton;

protected:
    void OnEnable() override;

private:
    void Load();
    void Cancel() { Hide(); }
    void OnFocus(const State_AppFocus& event);

    DownloadBundlesListenerRef loadBundleListener;
    bool canCancel = true;
    Ref<Text> InfoText;
    Ref<Button> CancelButton;
};

/// The same in the start menu, about the hotel that the player is in.
class BundleStartMenuPopup : public BundleHotelChooserPopup {};

}
