#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Button;
class TcfConsentController;
class Toggle;

/// The question about advertisements, as a part of a window. Who submits it as it first stands agrees to all; behind its button he chooses.
class TcfConsentChoice : public Component {
public:
    void Describe(Fields& f) override;
    void ShowDetails();
    void Submit();

protected:
    void OnCreate() override;

private:
    void OnAdsSwitched(const bool& on);
    void OnPersonalizedSwitched(const bool& on);

    Ref<Node> notice, preferences;
    Ref<Button> detailsButton;
    Ref<Toggle> goalCookiesView, goalPersonalizedAdsView;
    TcfConsentController& consent = Inject();
};

}
