#pragma once
#include "messages/MoneyboxState.h"
#include "shop/TimedOffer.h"
#include "shop/moneybox/MoneyBoxesDataSet.h"
#include "state/wallet/OneItemWallet.h"

namespace velmora {

class AnalyticsController;
class SuperHardLevelController;
class WalletController;
struct Level_End;
struct LevelInfo;
template <class T> class ApplicationConfig;

/// A piggy bank: each level drops crystals into it, and who buys it gets them.
class MoneyboxController : public TimedOffer {
public:
    using CurrentMoneybox = state::offers::CurrentMoneybox;
    explicit MoneyboxController(ApplicationConfig<MoneyBoxesDataSet>& config = Inject());

    CurrentMoneybox& Current() const;
    const MoneyBoxGroup* GetGroup() const;   // of the player's box; none when he has none
    const MoneyBoxSetting* FindSettings() const;
    bool CanBeBought() const { return GetGroup() && Current().collectedCrystals >= GetGroup()->milestone; }
    /// What such a level would add to an empty box.
    static int CalculateWinFakeCrystals(const MoneyBoxGroup& group, const LevelInfo& level);

    /// What winning the level before the player would add, and losing it. A full box takes nothing.
    int NextCrystals(bool isWon) const;
    /// The lobby shall show the box by itself.
    bool IsWindowDue() const { return IsRunning() && GetGroup() && Current().windowShouldBeShown; }
    void OnWindowShown();

    int EarnedCrystals = 0;   // with the last level, until the lobby has shown it
    int PrevCrysts = 0;       // as the player last saw the box

    void List(std::vector<Offer>& offers) override;
    std::vector<RunningOffer> Running() override;
    OfferPtr Find(std::string_view offerId) override;
    void ModifyReward(const Offer& offer, CashData& reward) override;
    void OfferPurchased(const Offer& offer) override;

private:
    std::string& ScheduleId() const override { return Current().moneyboxId; }
    Message* Record() const override { return &Current(); }
    Values<std::string>& Showed() const override;
    bool Begin(const LiveopsConfigData& next) override;
    void End() override;
    bool MustStay() const override;

    int Gain(const LevelInfo& level, bool isWon) const;
    void OnLevelEnd(const Level_End& event);
    void OnStateLoaded();
    void TellEnd(std::string result);

    const MoneyBoxesDataSet& boxes;
    SuperHardLevelController& levels = Inject();
    WalletController& wallet = Inject();
    AnalyticsController& analytics = Inject();
};

/// The crystals in the box are an item: rewards may hold some. Without a box nobody keeps them.
class FakeCrystalsExternalWallet : public OneItemWallet {
public:
    FakeCrystalsExternalWallet() : OneItemWallet(std::string(ItemIds::FakeCrystals)) {}
    int Count() const override { return box.Current().collectedCrystals; }
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) override {
        if (box.GetGroup()) OneItemWallet::Payroll(reward, message, target);
    }
    std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget& target) override {
        return box.GetGroup() ? OneItemWallet::GetItemCount(itemId, target) : std::nullopt;
    }

private:
    void Save(int count) override { box.Current().collectedCrystals = count; }
    MoneyboxController& box = Inject();
};

}
