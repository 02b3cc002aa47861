#pragma once
#include "core/StateController.h"
#include "core/kinds/ObjectiveType.h"
#include "core/settings/RemoteSwitch.h"
#include "engine/object/Owned.h"
#include "hotels/decor/HotelDecorsDataSet.h"

namespace velmora {

class AnalyticsController;
class BundlesController;
class IStateProvider;
class ObjectiveSkinController;
class OneItemWallet;
class ProgressControllerFacade;
class WalletController;
namespace state::hotel_decors {
struct HotelDecorsData;
}

/// Planes and airships over the hotels. Who has bought one keeps it; from then on the levels of that hotel bring more of one thing.
///
/// The remote setting "HotelDecorsSettings" turns them on. While it says "paused", those that he has still fly, without a bonus, and he
/// gets back what they cost.
class HotelDecors : public StateControllerBase {
public:
    HotelDecors();

    bool IsEnabled() const { return IsActive() || remote.State() == SwitchState::Paused; }
    bool IsActive() const { return remote.State() == SwitchState::On; }   // they can be bought, and bring something
    bool HasPictures() const;
    CallbackList<> OnChanged;   // any answer here; the player is in another hotel

    bool Has(const DecorModel& decor) const;
    /// Of the hotel where the player is, whether he has it or not. None while the feature sleeps.
    const DecorModel* Here() const;
    const DecorModel* FlyingHere() const;   // he has it
    const CashData* PriceOf(const DecorModel& decor) const { return data.GetDecorPrice(decor); }
    /// Pays and gives it. False when the player can't, or has it.
    bool Buy(const DecorModel& decor, const std::string& source);

    /// What a hotel's levels are multiplied with now; none without a decor.
    const DecorModel* BonusOf(const std::string& hotel) const;
    const DecorModel* BonusHere() const;
    int Multiply(ObjectiveType reward, int amount) const;
    int Multiply(DecorBonusType type, int amount) const;

    /// It has flown in before the player's eyes.
    bool IsPlayFirstAnimForDecor(const DecorModel& decor) const;
    void SetPlayFirstAnimForDecor(const DecorModel& decor);

    /// What he paid for those that bring nothing for now. Given back once.
    CashData Compensation() const;
    void Compensate();

    void ResetAll();   // for testers: as if he had never had one

    void PostLoad() override { Start(); }

private:
    class Purse;
    Task<> Start();
    state::hotel_decors::HotelDecorsData& Saved() const;
    std::string CurrentHotel() const;
    std::vector<const DecorModel*> ToCompensate() const;
    void SetHas(const DecorModel& decor, bool has);
    void TellChange();
    void OnHotel() { OnChanged(); }

    RemoteSwitch remote{"HotelDecorsSettings"};
    const HotelDecorsDataSet& data;
    std::vector<Owned<OneItemWallet>> purses;
    AnalyticsController& analytics = Inject();
    BundlesController& bundles = Inject();
    ProgressControllerFacade& progress = Inject();
    IStateProvider& state = Inject();
    Lazy<ObjectiveSkinController> skins = Inject();
    WalletController& wallet = Inject();
};

std::string DecorPicture(const DecorModel& decor);
std::string DecorName(const DecorModel& decor);
/// "x2 likes"
std::string DecorBonusText(const DecorBonusModel& bonus);

}
