#include "ui/lobby/LivesWidgetBase.h"
#include "core/time/Ticker.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Text.h"
#include "ui/widgets/PrettyTimer.h"

namespace velmora {

void LivesWidgetBase::Describe(Fields& f) { f(FIELDS(count, livesTimer, immortalIco, immortalTimer)); }

void LivesWidgetBase::OnEnable() {
    Listen<&LivesWidgetBase::Refresh>(ticker.OnOneSecondTickUnscaled);
    Listen<&LivesWidgetBase::Refresh>(InfoProvider().OnDataUpdated);
    Refresh();
}

void LivesWidgetBase::Refresh() {
    const ILivesWidgetInfoProvider& info = InfoProvider();
    bool isImmortal = info.InfiniteLivesTimer() > TimeSpan();
    count->SetActive(!isImmortal);
    livesTimer->SetActive(!isImmortal);
    immortalIco->SetActive(isImmortal);
    immortalTimer->SetActive(isImmortal);
    if (isImmortal) return immortalTimer->Set(info.InfiniteLivesTimer());
    count->SetText(Format("{0}", info.LivesCount()));
    if (info.LiveRestoreTimer() > TimeSpan()) livesTimer->Set(info.LiveRestoreTimer());
    else livesTimer->Set("Lives/All");
}

}
