#pragma once
#include "core/StateController.h"

namespace velmora {

class AnalyticsController;
struct Window_Hide;
struct Window_Show;

/// Tells which windows the player sees, in the words that the statistics have had from the first version on.
class AnalyticsControllerOld : public StateControllerBase {
public:
    void Init() override;

private:
    void OnWindowShow(const Window_Show& event);
    void OnWindowHide(const Window_Hide& event);

    AnalyticsController& analytics = Inject();
    bool initialized = false;
};

}
