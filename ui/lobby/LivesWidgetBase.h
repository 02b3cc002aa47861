#pragma once
#include "engine/object/Component.h"
#include "engine/time/DateTime.h"

namespace velmora {

class PrettyTimer;
class Text;
class Ticker;

/// Where a lives plate gets what it shows.
class ILivesWidgetInfoProvider {
public:
    virtual ~ILivesWidgetInfoProvider() = default;
    virtual int LivesCount() const = 0;
    virtual bool IsMaxLives() const = 0;
    virtual TimeSpan LiveRestoreTimer() const = 0;     // until the next one; nothing when all are there
    virtual TimeSpan InfiniteLivesTimer() const = 0;   // nothing: they are not without end
    CallbackList<> OnDataUpdated;
};

/// A plate with the number of lives and the time until the next. While lives are without end it shows how long that lasts.
class LivesWidgetBase : public Component {
public:
    void Describe(Fields& f) override;

protected:
    virtual ILivesWidgetInfoProvider& InfoProvider() = 0;
    void OnEnable() override;

private:
    void Refresh();

    Ticker& ticker = Inject();
    Ref<Text> count;
    Ref<PrettyTimer> livesTimer, immortalTimer;
    Ref<Node> immortalIco;
};

}
