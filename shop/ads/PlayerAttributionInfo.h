#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "shop/ads/AdvertisingPersistentData.h"

namespace velmora {

class AnalyticsController;
class IGameServiceController;
class IRemoteSettingsProvider;
struct AdInfoDataSet;
template <class T> class ApplicationConfig;

/// Which campaign brought the player here, as a short tag: ads may be limited in another way for those who came by it.
/// On this machine only server_data.json beside the saves, or a tester, can name one.
class PlayerAttributionInfo : public Object {
public:
    PlayerAttributionInfo();

    const std::vector<std::string>& CampaignsTags() const;
    const std::string& CurrentCampaignTag() const { return currentCampaignTag; }
    Task<> WaitForCampaignTagAsync() { return ready; }
    CallbackList<> OnCampaignTagChanged;

    /// The name of the campaign, as whoever counts installations gives it.
    void ParseAttributionCampaign(std::string name);

    bool AutoTagEnabled() { return saved.Data().autoTagTcpiEnabled; }
    void SetAutoTagEnabled(bool isOn);   // a campaign for trying
    std::string GetDebugInfo();

private:
    Task<> ParseCampaignTagAsync(std::string name);

    ApplicationConfig<AdInfoDataSet>& config = Inject();
    AdvertisingPersistentDataProvider& saved = Inject();
    IGameServiceController& platform = Inject();
    IRemoteSettingsProvider& remoteSettings = Inject();
    AnalyticsController& analytics = Inject();
    std::string campaignName, currentCampaignTag, overridedTag;
    Task<> ready;
};

/// What a remote setting makes of a tag: "A1 > X9; B2 > Y7".
std::string GetCurrentAdsCampaignTag(std::string tag, std::string_view overrides);

}
