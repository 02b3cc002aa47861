#pragma once
#include "ui/windows/AgreeWindowBase.h"

namespace velmora {

class EventLobby;
class LunaParkModel;
class PrettyTimer;

/// Tells that the park is open. Its button leads there.
class LunaParkAnnouncementWindow : public AgreeWindowBase {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void OnAgreeButtonClick() override;

private:
    Ref<PrettyTimer> timer;
    LunaParkModel& park = Inject();
    EventLobby& eventLobby = Inject();
};

/// The car has come to the road's end.
class LunaParkEndWinWindow : public AgreeWindowBase {};
/// The park has closed before.
class LunaParkEndLoseWindow : public AgreeWindowBase {};

/// What wins and losses do to the car.
class LunaParkRulesWindow : public WindowController {};

}
