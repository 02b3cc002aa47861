/*
 * Draws a lives plate from whatever InfoProvider returns. A refresh comes on enabling, on each
 * unscaled second and when the provider reports a change, and it updates tooltip and plate
 * together. Endless lives take precedence over the count and the timer in both.
 */
#include "ui/lobby/LivesWidgetBase.h"
#include "core/time/Ticker.h"
#include "core/time/TimeSpanExtensions.h"
#include "engine/record/Fields.h"
#include "engine/ui/Text.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/widgets/PrettyTimer.h"

namespace velmora {

void LivesWidgetBase::Describe(Fields& f) {
    BalanceWidget::Describe(f);
    f(FIELDS(livesTimer, immortalIco, immortalTimer));
}

void LivesWidgetBase::OnEnable() {
    BalanceWidget::OnEnable();
    Listen<&LivesWidgetBase::Refresh>(ticker.OnOneSecondTickUnscaled);
    // The provider is asked for here once, so a derived class must have settled on it before this
    // runs.
    Listen<&LivesWidgetBase::Refresh>(InfoProvider().OnDataUpdated);
    Refresh();
}

Ref<TooltipSummoner> LivesWidgetBase::Tooltip() const { return node->Get<TooltipSummoner>(); }

void LivesWidgetBase::Explain() {
    const ILivesWidgetInfoProvider& info = InfoProvider();
    const Ref<TooltipSummoner> tooltip = Tooltip();
    if (!tooltip) return;
    // Tested first, because endless lives may go along with a running restore timer.
    if (info.InfiniteLivesTimer() > TimeSpan()) return tooltip->ForceUpdateText(info.Tooltips() + "/Immortal");
    if (info.LiveRestoreTimer() <= TimeSpan()) return tooltip->ForceUpdateText(info.Tooltips() + "/All");
    tooltip->ForceUpdateText(info.Tooltips() + "/Timer", {{"TIME", ToPrettyLocalizedSeconds(info.LiveRestoreTimer(), texts)}});
}

void LivesWidgetBase::Refresh() {
    Explain();
    const ILivesWidgetInfoProvider& info = InfoProvider();
    bool isImmortal = info.InfiniteLivesTimer() > TimeSpan();
    // All four are switched before the early return below, so that a plate coming out of endless
    // lives gets its count and timer back.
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
