#pragma once
#include "meta/lives/LivesModel.h"
#include "ui/lobby/LivesWidgetBase.h"

namespace velmora {

/// The plate of the lives that the levels of an event cost. The event binds its model `.As<LivesModel>()`.
class LivesModelWidget : public LivesWidgetBase {
protected:
    const ILivesWidgetInfoProvider& InfoProvider() const override { return lives; }

private:
    LivesModel& lives = Inject();
};

}
