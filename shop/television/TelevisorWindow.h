#pragma once
#include "ui/lobby/LobbyButton.h"
#include "ui/widgets/WidgetPreloaderBase.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class AdButton;
class AnimatedProgressBar;
class GivingOutAwardsController;
class ItemWidgetSimple;
class PrettyTimer;
class ResourceFlyingController;
class TelevisorController;
class TelevisorControllerBase;
class Text;
class TooltipSummoner;
class UniqueHotelTVController;
class WindowManager;
struct TrackMark;

/// A present in a television's row.
class TelevisorWindowProgressBarItem : public Component {
public:
    void Describe(Fields& f) override;
    void InitItem(const TrackMark& mark, bool isChest);
    void SetState(bool isReceived);
    void SetGlow(bool isNear) { glow->SetActive(isNear); }
    /// Its items fly to where they are counted, or pop up.
    void StartRewardAnimations();

private:
    Ref<ItemWidgetSimple> item;
    Ref<Node> checkMark, glow;
    ResourceFlyingController& flying = Inject();
};

/// A television with a row of presents under its picture. What ads have opened is taken one after another while one looks.
class TelevisorWindowBase : public WindowController {
public:
    void Describe(Fields& f) override;
    void Setup();
    std::function<void()> CreateCommand() override;
    void BackgroundClicked() override {
        if (!isLocked) WindowController::BackgroundClicked();
    }

protected:
    void OnEnable() override;
    void OnDisable() override { Lock(false); }

private:
    virtual TelevisorControllerBase& Televisor() const = 0;
    virtual std::string AnalyticsSource() const = 0;
    void OnRefreshed();
    void ShowAd();
    Task<> GiveWhatIsOpen();
    Task<> Give(int mark);
    void Lock(bool locks);

    Ref<AnimatedProgressBar> progressBar;
    Ref<TelevisorWindowProgressBarItem> itemSample, chestSample;
    std::vector<Ref<TelevisorWindowProgressBarItem>> items;
    Ref<Node> itemsRoot;
    Ref<AdButton> showAdButton;
    Ref<Text> infoText;
    bool isLocked = false;
    GivingOutAwardsController& awards = Inject();
};

class TelevisorWindow : public TelevisorWindowBase {
    TelevisorControllerBase& Televisor() const override;
    std::string AnalyticsSource() const override { return "televisor_ad_reward"; }
    TelevisorController& televisor = Inject();
};

class UniqueHotelTVWindow : public TelevisorWindowBase {
    TelevisorControllerBase& Televisor() const override;
    std::string AnalyticsSource() const override { return "unique_hotel_tv_ad_reward"; }
    UniqueHotelTVController& televisor = Inject();
};

/// The television in the lobby, or on the map: the time until the next ad, or a dot when there is one. While there is nothing to see or
/// to take it has a lock, which tells why.
class TelevisorWidgetScript : public LobbyButton {
public:
    void Describe(Fields& f) override;

private:
    Task<> Answer() override;
    bool HasPresent() override;
    void ShowLock();
    const TelevisorControllerBase& Shown() const;

    bool isUniqueHotel = false;
    Ref<PrettyTimer> timer;
    Ref<TooltipSummoner> lock;
    TelevisorController& televisor = Inject();
    UniqueHotelTVController& uniqueHotelTV = Inject();
    WindowManager& windows = Inject();
};

/// Holds it as long as the player has such a television.
class TelevisorWidgetController : public WidgetPreloaderBase {
public:
    void Describe(Fields& f) override;

private:
    bool IsFeatureActive() const override;
    std::string CurrentSkinId() const override { return "televisor"; }
    Node& CreateInstance() override;
    void OnEnable() override;

    bool isUniqueHotel = false;
    TelevisorController& televisor = Inject();
    UniqueHotelTVController& uniqueHotelTV = Inject();
};

}
