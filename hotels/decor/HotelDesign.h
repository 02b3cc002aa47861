#pragma once
#include "core/StateController.h"
#include "core/settings/RemoteSwitch.h"
#include "engine/object/Owned.h"
#include "hotels/decor/HotelDesignInfo.h"
#include "ui/place/FurnishedPlace.h"

namespace velmora {

class AnalyticsController;
class IExternalWalletController;
class IStateProvider;
class IObjectivesRewardController;
class ProgressControllerFacade;
class WalletController;
struct Ads_RewardedEvent;
struct Level_End;
namespace state::hotel_design {
struct HotelDesignData;
struct HotelDesignHotelData;
}

/// A shabby hotel becomes new, room by room. Every guest who leaves a won level smiling brings a brush, and brushes pay for looks. So many
/// new looks bring a present.
///
/// As a FurnishedPlace it is the hotel where the player is.
class HotelDesign : public StateControllerBase, public FurnishedPlace {
public:
    HotelDesign();

    /// None where the player is, or the feature rests.
    const HotelDesignInfo* Here() const;
    const HotelDesignInfo* Of(const std::string& hotel) const;   // also while it rests
    const std::vector<HotelDesignInfo>& Hotels() const { return data.hotels; }

    // The rooms
    std::vector<PlacedThing> Things() const override;
    std::string Picture(const std::string& room, const std::string& look) const override;
    std::pair<AudioEvent, int> SoundOf(const std::string& look) const override;   // with each the violin gets a bar further
    bool Buy(const std::string& room, const std::string& look) override;
    /// The one that is saved, else the first. It writes nothing: one that the data lack may be back tomorrow.
    const InteriorStateData& Shown(const HotelDesignInfo& hotel, const InteriorData& room) const;
    /// What it can become now; none while another room has to come first.
    const InteriorStateData* Next(const HotelDesignInfo& hotel, const InteriorData& room) const;
    bool IsReached(const HotelDesignInfo& hotel, const std::string& look) const;
    void SetLook(const HotelDesignInfo& hotel, const InteriorData& room, const InteriorStateData& look);
    bool CanAffordAny() const;
    bool IsAllNew(const HotelDesignInfo& hotel) const;

    // Presents on the way
    int Progress(const HotelDesignInfo& hotel) const;   // new looks
    bool IsReceived(const HotelDesignInfo& hotel, const DesignMilestoneData& milestone) const;
    /// What has been paid since this was asked last, to be shown.
    CashData TakePresents() { return std::exchange(presents, {}); }

    // Brushes
    int Brushes(const std::string& hotel) const;
    int BrushesHere() const;
    void SetBrushes(const std::string& hotel, int count, const WalletFlowMessage& message);
    /// Smiles bring brushes here: there is still something to be made new.
    bool AreBrushesEarned() const;
    int LastEarnedLevelBrushes() const;   // of the level that is played, or the last one

    /// Something that is shown only once, in this hotel or in any.
    bool IsDone(const std::string& scenario, const std::string& hotel = "") const;
    void SetDone(const std::string& scenario, const std::string& hotel = "");

    void PostLoad() override { Start(); }

private:
    Task<> Start();
    std::string CurrentHotel() const;
    state::hotel_design::HotelDesignData& Saved() const;
    state::hotel_design::HotelDesignHotelData& Saved(const std::string& hotel) const;
    void PayPresents(const HotelDesignInfo& hotel);
    void TellChange();
    void Tell() { OnChanged(); }
    void OnLevelStarted();
    void OnLevelReset();
    void OnLevelEnd(const Level_End& level);
    void OnAd(const Ads_RewardedEvent& ad);
    void Earn(const char* source);

    RemoteSwitch remote{"HotelDesignRemoteData"};
    const HotelDesignDataSet& data;
    Owned<IExternalWalletController> items;
    CashData presents;
    bool isBrushLevel = false;
    int earned = 0;
    AnalyticsController& analytics = Inject();
    ProgressControllerFacade& progress = Inject();
    IStateProvider& state = Inject();
    Lazy<IObjectivesRewardController> levelRewards = Inject();
    WalletController& wallet = Inject();
};

}
