/*
 * Declares the birthday event and its reward window. The controller decides from schedule,
 * settings and saved state whether a present is due, and hands the window a model whose receipt
 * leads back to it. The window itself adds a delayed effect.
 */
#pragma once
#include "meta/rewards/BonusesWindowController.h"
#include "meta/schedule/LiveEvent.h"

namespace velmora {

class WalletController;
struct TovanAnniversaryDataSet;
namespace state::tovan_fifth_anniversary {
struct TovanFifthAnniversary;
}

/// The birthday of the house: while it lasts, everybody who comes gets one present.
class TovanAnniversaryFeatureController : public LiveEvent {
public:
    TovanAnniversaryFeatureController();
    // Reward relies on the last condition, because it reads through Settings without asking again.
    bool HasReward() const { return IsActive() && !IsTimeOver() && Settings(); }
    BonusesWindowModel Reward();

private:
    state::tovan_fifth_anniversary::TovanFifthAnniversary& Saved() const;
    // Naming the struct here also declares it in the namespace, so its definition can stay in the
    // source file.
    const struct EventSettings* Settings() const;
    bool ReceiveReward(const std::string& eventId, const CashData& reward);

    EventSchedulerProfile SavedScheduler(state::PlayerState& state) const override;
    bool IsFinished(const std::string& eventId) const override;
    void TimeOver() override { NotifyCanFinishEvent(); }
    void ForgetEvents() override;

    const TovanAnniversaryDataSet& data;
    WalletController& wallet = Inject();
};

class TovanAnniversaryRewardWindow : public BonusesWindowController {
public:
    void Describe(Fields& f) override;

protected:
    // Off before the window appears; LaunchSpecialEffect switches it on later.
    void OnStartShowWindow() override { specialEffect->SetActive(false); }
    void HandleWindowShown() override { Run(LaunchSpecialEffect()); }

private:
    Task<> LaunchSpecialEffect();

    Ref<Node> specialEffect;
    float delayBeforeTriggerSpecialEffect = 0.3f;
};

}
