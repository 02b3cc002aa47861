#pragma once
#include "engine/time/DateTime.h"
#include "state/wallet/ItemIds.h"
#include "ui/widgets/BalanceWidget.h"

namespace velmora {

class PrettyTimer;
class Texts;
class Ticker;
class TooltipSummoner;

/// Where a lives plate gets what it shows.
class ILivesWidgetInfoProvider {
public:
    virtual ~ILivesWidgetInfoProvider() = default;
    virtual int LivesCount() const = 0;
    virtual bool IsMaxLives() const = 0;
    virtual TimeSpan LiveRestoreTimer() const = 0;     // until the next one; nothing when all are there
    virtual TimeSpan InfiniteLivesTimer() const = 0;   // nothing: they are not without end
    virtual std::string Tooltips() const { return "Tooltips/Lives"; }   // what its tooltips are called
    mutable CallbackList<> OnDataUpdated;              // whoever may look may also listen
};

/// A plate with the number of lives and the time until the next. While lives are without end it shows how long that lasts.
class LivesWidgetBase : public BalanceWidget {
public:
    void Describe(Fields& f) override;
    bool Takes(std::string_view itemId) const override { return itemId == ItemIds::LiveItemId; }

protected:
    virtual const ILivesWidgetInfoProvider& InfoProvider() const = 0;
    int ActualBalance() const override { return InfoProvider().LivesCount(); }
    void OnEnable() override;
    /// Says in words what the plate shows.
    Ref<TooltipSummoner> Tooltip() const;

private:
    void Refresh();
    void Explain();

    Ticker& ticker = Inject();
    Texts& texts = Inject();
    Ref<PrettyTimer> livesTimer, immortalTimer;
    Ref<Node> immortalIco;
};

}
