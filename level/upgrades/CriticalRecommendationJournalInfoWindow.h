#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

class RecommendationController;

/// Explains once what it means that an upgrade is overdue.
class CriticalRecommendationJournalInfoWindow : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Accept();

    Ref<Button> acceptButton;
    RecommendationController& recommendations = Inject();
};

}
