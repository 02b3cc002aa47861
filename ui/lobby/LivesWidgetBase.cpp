#include "ui/lobby/LivesWidgetBase.h"
#include "core/time/Ticker.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Text.h"

namespace velmora {

void LivesWidgetBase::Describe(Fields& f) { f(FIELDS(count, livesTimer, immortalIco, immortalTimer)); }

void LivesWidgetBase::OnEnable() {
    Listen<&LivesWidgetBase::Refresh>(ticker.OnOneSecondTickUnscaled);
    Listen<&LivesWidgetBase::Refresh>(InfoProvider().OnDataUpdated);
    Refresh();
}

/// "59:05", "01:00:00", "1:02:00:00"
static std::string TimeText(TimeSpan span) {
    std::string text = Format("{0:D2}:{1:D2}", span.Minutes(), span.Seconds());
    if (span.TotalHours() >= 1) text = Format("{0:D2}:{1}", span.Hours(), text);
    return span.Days() > 0 ? Format("{0}:{1}", span.Days(), text) : text;
}

void LivesWidgetBase::Refresh() {
    const ILivesWidgetInfoProvider& info = InfoProvider();
    bool isImmortal = info.InfiniteLivesTimer() > TimeSpan();
    count->SetActive(!isImmortal);
    livesTimer->SetActive(!isImmortal);
    immortalIco->SetActive(isImmortal);
    immortalTimer->SetActive(isImmortal);
    if (isImmortal) return immortalTimer->SetText(TimeText(info.InfiniteLivesTimer()));
    count->SetText(Format("{0}", info.LivesCount()));
    if (info.LiveRestoreTimer() > TimeSpan()) livesTimer->SetText(TimeText(info.LiveRestoreTimer()));
    else livesTimer->SetTerm("Lives/All");
}

}
