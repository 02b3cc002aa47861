#include "ui/lobby/LivesWidgetBase.h"
#include "core/time/Ticker.h"
#include "engine/record/Fields.h"
#include "engine/ui/Text.h"
#include "ui/widgets/PrettyTimer.h"

namespace velmora {

void LivesWidgetBase::Describe(Fields& f) {
    BalanceWidget::Describe(f);
    f(FIELDS(livesTimer, immortalIco, immortalTimer));
}

void LivesWidgetBase::OnEnable() {
    BalanceWidget::OnEnable();
    Listen<&LivesWidgetBase::Refresh>(ticker.OnOneSecondTickUnscaled);
    Listen<&LivesWidgetBase::Refresh>(InfoProvider().OnDataUpdated);
    Refresh();
}

void LivesWidgetBase::Refresh() {
    const ILivesWidgetInfoProvider& info = InfoProvider();
    bool isImmortal = info.InfiniteLivesTimer() > TimeSpan();
    balanceText->SetActive(!isImmortal);
    livesTimer->SetActive(!isImmortal);
    immortalIco->SetActive(isImmortal);
    immortalTimer->SetActive(isImmortal);
    if (isImmortal) return immortalTimer->Set(info.InfiniteLivesTimer());
    UpdateBalance();
    if (info.LiveRestoreTimer() > TimeSpan()) livesTimer->Set(info.LiveRestoreTimer());
    else livesTimer->Set("Lives/All");
}

}
