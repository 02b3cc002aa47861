#pragma once
#include "engine/asset/Texts.h"
#include "ui/bundles/BundleErrorViewAgregator.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class Text;

/// Content can't be used. Names the hotels that it belongs to, and offers another try. Without a list there is nothing to try again.
class LoadBundleFailedWindow : public WindowController {
public:
    using Listeners = BundleErrorViewAgregator::Listeners;

    void Setup() { Setup({}); }
    void Setup(Listeners failed);
    void Describe(Fields& f) override;
    std::function<void()> CreateCommand() override;

protected:
    void OnEnable() override;
    /// For the "{0}" of its text; empty: the text for an unknown reason is shown.
    virtual std::string Detail() const;

    Listeners failedListeners;
    Texts& texts = Inject();

private:
    void OnClickTryAgain();
    void OnClickCancel();

    std::string infoTerm = "Bundles/WindowMysteriousError/Background", plainTerm = "Bundles/WindowMysteriousError/Body";
    Ref<Text> infoText;
    Ref<Button> reloadButton, tryLaterButton, closeButton;
    BundleErrorViewAgregator& errors = Inject();
};

/// Content did not come over the network.
class BundleNetworkErrorWindow : public LoadBundleFailedWindow {};

/// Content finds no room on the device: tells how many megabytes are missing. Without a list it is the save that finds none.
class BundleDiskSpaceErrorWindow : public LoadBundleFailedWindow {
protected:
    std::string Detail() const override;
};

}
