/*
 * Shows the money box outside its own window: on the lobby tile, as a small picture, and as
 * counters in the windows around a level. The numbers come from the controller. PrevCrysts is what
 * the player last saw and Current() what is really in the box, and the tile's animation leads from
 * the one to the other. For the level windows, MoneyboxExternalWidget first decides whether a
 * place gets a counter and then names its template; the view's Said() supplies the text.
 */
#include "shop/moneybox/MoneyboxWidgets.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/events/WalletEvents.h"
#include "core/sound/Sound.h"
#include "engine/animator/Animator.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "shop/moneybox/MoneyboxController.h"
#include <algorithm>

namespace velmora {

template struct Components<CurrentFakeCrystalsWidget, MoneyboxOfferWidget, MoneyboxPreloaderX2SuperHardRewardTooltip, MoneyboxPlayWidget,
                           MoneyboxWinWidget, MoneyboxLoseWidget>;
static const Installer moneyboxExternalWidgetInstaller("MoneyboxExternalWidget",
                                                       [](Container& c) { c.Single<MoneyboxExternalWidget>().As<IExternalWidget>(); });

// In the lobby

void CurrentFakeCrystalsWidget::Describe(Fields& f) { f(FIELDS(amount, showFull, onEnableUpdate)); }

void CurrentFakeCrystalsWidget::OnEnable() {
    if (onEnableUpdate) SetCrysts(moneybox.Current().collectedCrystals);
}

void CurrentFakeCrystalsWidget::SetCrysts(int crysts) {
    // While no box runs, the text stays as it is.
    if (!moneybox.IsRunning()) return;
    const MoneyBoxGroup* group = moneybox.GetGroup();
    // With a limit of 30, 29 shows as a number and 30 as the term, provided showFull is set.
    if (group && crysts >= group->limit && showFull) amount->SetTerm("Lives/All");
    else amount->SetText(std::to_string(crysts));
}

void MoneyboxOfferWidget::Describe(Fields& f) { f(FIELDS(animator, flying, earnedCrysts, currentFakeCrystalsWidget)); }

void MoneyboxOfferWidget::OnEnable() {
    Listen<MoneyboxCurrencyIncome, &MoneyboxOfferWidget::OnIncome>();
    flying->SetActive(false);
    SetWaving();
    // Starts from the old amount, so that the income still has something to add when it lands.
    currentFakeCrystalsWidget->SetCrysts(moneybox.PrevCrysts);
}

// From here on the present amount counts as seen. MoneyboxWindow starts from the same field, so it
// will not play this income again.
void MoneyboxOfferWidget::OnDestroy() { moneybox.PrevCrysts = moneybox.Current().collectedCrystals; }

/// It can be bought, and wants to be seen.
void MoneyboxOfferWidget::SetWaving() { animator->Play(moneybox.CanBeBought() ? "wobble" : "float"); }

void MoneyboxOfferWidget::OnIncome() {
    // The amount goes along by value, because the lobby step sets EarnedCrystals to zero right
    // after firing the event, while the animation is still running.
    if (moneybox.EarnedCrystals > 0) Run(PlayIncome(moneybox.EarnedCrystals));
}

Task<> MoneyboxOfferWidget::PlayIncome(int earned) {
    static constexpr Vec2 from{-420, -60};
    // Read afresh, as the window may have moved PrevCrysts on since OnEnable.
    currentFakeCrystalsWidget->SetCrysts(moneybox.PrevCrysts);
    earnedCrysts->SetText(Format("+{0}", earned));
    flying->SetActive(true);
    flying->alpha = 1;
    flying->position = from;
    flying->scale = {};
    Tween::Scale(flying, 1, 0.2f).Ease(Ease::OutBack).Play();
    co_await RealSeconds(0.6);
    co_await Tween::Jump(flying, {}, 150, 1, 0.55f).Play().Ended();
    flying->SetActive(false);
    Sound::Play(AudioEvent::ChestLanding);
    Tween::Punch(node, 0.25f, 0.5f, 3).Play();
    // The new crystals may have reached the milestone, which changes the animation.
    SetWaving();
    currentFakeCrystalsWidget->SetCrysts(moneybox.Current().collectedCrystals);
}

// Around a level

void MoneyboxLevelWidget::Describe(Fields& f) { f(FIELDS(counter)); }
void MoneyboxLevelWidget::OnEnable() { counter->SetText(Said()); }

std::string MoneyboxPlayWidget::Said() const { return Format("+{0}", moneybox.NextCrystals(true)); }
std::string MoneyboxWinWidget::Said() const { return std::to_string(moneybox.EarnedCrystals); }
std::string MoneyboxLoseWidget::Said() const {
    // What a loss costs is the gap between both outcomes: 10 for a win and 2 for a loss give "-8".
    return Format("-{0}", moneybox.NextCrystals(true) - moneybox.NextCrystals(false));
}

bool MoneyboxWidgetPreloaderBase::IsFeatureActive() const { return moneybox.IsRunning() && moneybox.GetGroup(); }

Node& MoneyboxWidgetPreloaderBase::CreateInstance() {
    Node& piglet = node->AddChild("piglet");
    piglet.box.sprite = moneybox.FindSettings() ? moneybox.FindSettings()->image : "";
    piglet.box.size = {72, 60};
    return piglet;
}

/// A full box has nothing to say, and one that is nearly full loses nothing.
bool MoneyboxExternalWidget::CheckCanBeShowed(WidgetPlace place) {
    // The level is over here, so what it brought counts; NextCrystals speaks of a level still to
    // be played.
    if (place == WidgetPlace::WinWindow) return moneybox.EarnedCrystals > 0;
    if (place == WidgetPlace::PlayWindow) return moneybox.NextCrystals(true) > 0;
    // This leans on the order of WidgetPlace: moving its values changes which places show the
    // loss.
    return place > WidgetPlace::PlayWindow && place != WidgetPlace::SecondChanceTooltip &&
           moneybox.NextCrystals(true) > moneybox.NextCrystals(false);
}

std::string MoneyboxExternalWidget::GetTemplate(WidgetPlace place) {
    if (place == WidgetPlace::PlayWindow) return "widgets/MoneyboxPlayWidget";
    return place == WidgetPlace::WinWindow ? "widgets/MoneyboxWinWidget" : "widgets/MoneyboxLoseWidget";
}

}
