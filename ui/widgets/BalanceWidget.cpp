/*
 * Shows a balance less what is still flying towards the plate. Retain and ClearRetained write the
 * new number at once, while Release and ordinary changes count to it. The target is kept in
 * balance and the number on display in shown, so a new count starts from wherever the last one had
 * got to.
 */
#include "ui/widgets/BalanceWidget.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "ui/widgets/BalanceWidgetRetainedStorage.h"

namespace velmora {

void BalanceWidget::Describe(Fields& f) { f(FIELDS(button, balanceText, icon)); }

void BalanceWidget::OnEnable() {
    Listen<&BalanceWidget::Beat>(button->OnClick);
    Listen<&BalanceWidget::OnRetainedChanged>(storage.Changed);
    ShowAtOnce();
}

int BalanceWidget::VisibleBalance() const {
    int hidden = retained;
    for (const auto& [itemId, count] : storage.Counts())
        if (Takes(itemId)) hidden += count;
    // With 120 owned, 15 retained here and 5 in the storage it shows 100, and never less than 0.
    return std::max(0, ActualBalance() - hidden);
}

void BalanceWidget::OnRetainedChanged(const std::string& itemId, int) {
    if (Takes(itemId)) UpdateBalance();
}

void BalanceWidget::ShowAtOnce() {
    counting.Kill();
    balance = VisibleBalance();
    Show(float(balance));
}

void BalanceWidget::Retain(int amount) {
    retained += amount;
    ShowAtOnce();
}

void BalanceWidget::Release(int amount) {
    retained -= amount;
    CountOn();
}

void BalanceWidget::ClearRetained() {
    retained = 0;
    ShowAtOnce();
}

Vec2 BalanceWidget::Position() const { return Layout::OnScreen(*icon).Centre(); }

void BalanceWidget::UpdateBalance() {
    // From 50, Retain(10) shows 40; the payment to 60 puts back 50 at once, and Release(10) counts
    // to 60.
    if (retained > 0) ShowAtOnce();   // it may be paid just after it has set off
    else CountOn();
}

void BalanceWidget::CountOn() {
    const int now = VisibleBalance();
    // A disabled plate skips the count and catches up in OnEnable.
    if (now == balance || !IsRunning()) return;
    balance = now;
    counting.Replace(Tween::Value(shown, float(now), 0.6f, [this](float number) { Show(number); }).For(this));
    Beat();
}

std::string BalanceWidget::Written(int number) const { return Format("{0}", number); }

void BalanceWidget::Show(float number) {
    shown = number;
    balanceText->SetText(Written(int(std::lround(number))));
}

void BalanceWidget::Beat() {
    Tween::Punch(icon, 0.25f, 0.5f, 3).Play();
}

}
