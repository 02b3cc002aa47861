/*
 * Shows a number: the target amount less what is retained. UpdateForce counts towards a new value
 * while the component runs, and otherwise sets it at once. Retain changes the remembered number
 * but not the text; Release writes the text and pulses the target.
 */
#include "ui/widgets/BanknotesBalanceWidgetBase.h"
#include "core/utils/TweenExtension.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include <numbers>

namespace velmora {

static constexpr float countSeconds = 1, waves = 10, waveHeight = 0.09f;

void BanknotesBalanceWidgetBase::Describe(Fields& f) { f(FIELDS(amountText, flyingResourceTarget)); }

void BanknotesBalanceWidgetBase::OnEnable() { Show(GetTargetAmount() - retainedAmount); }

void BanknotesBalanceWidgetBase::UpdateForce() {
    const int amount = GetTargetAmount() - retainedAmount;
    if (amount != currentAmount && IsRunning()) CountTo(amount);
    else Show(amount);
}

void BanknotesBalanceWidgetBase::CountTo(int amount) {
    auto step = [this, from = currentAmount, amount](float way) {
        // Ten full sine waves: the scale swings between 0.91 and 1.09 and is back at 1 when way is
        // 1.
        const float scale = 1 + waveHeight * std::sin(way * waves * 2 * std::numbers::pi_v<float>);
        flyingResourceTarget->scale = {scale, scale};
        currentAmount = from + int(float(amount - from) * way);
        amountText->SetText(Format("{0}", currentAmount));
    };
    income.Replace(Tween::Value(0, 1, countSeconds, step).Ease(Ease::Linear).Scaled().For(this));
}

void BanknotesBalanceWidgetBase::Show(int amount) {
    income.Kill();
    currentAmount = amount;
    amountText->SetText(Format("{0}", amount));
}

Vec2 BanknotesBalanceWidgetBase::Position() const { return Layout::OnScreen(*flyingResourceTarget).Centre(); }

void BanknotesBalanceWidgetBase::Retain(int amount) {
    retainedAmount += amount;
    income.Kill();
    // With 100 shown, 50 more earned and 50 retained, this stays 100, so UpdateForce finds nothing
    // to count up.
    currentAmount = GetTargetAmount() - retainedAmount;
}

void BanknotesBalanceWidgetBase::Release(int amount) {
    retainedAmount -= amount;
    Show(GetTargetAmount() - retainedAmount);
    pulse.Replace(DoFastPulseScale(flyingResourceTarget));
}

}
