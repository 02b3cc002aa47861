#pragma once
#include "ui/external/ExternalWidgets.h"

namespace velmora {

class Button;
class DeliveryInfoProvider;

/// After a won level: a delivery waits. Its button leads to the journal, where it is unpacked.
class DeliveryWinWindowWidget : public ExternalWidgetView {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void OpenJournal();
    Ref<Button> button;
};

class DeliveryWinWindowWidgetController : public IExternalWidget {
public:
    std::string_view WidgetType() const override { return "Delivery"; }
    bool CheckCanBeShowed(WidgetPlace place) override;
    std::string GetTemplate(WidgetPlace) override { return "widgets/DeliveryWinWindowWidget"; }

private:
    DeliveryInfoProvider& deliveries = Inject();
};

}
