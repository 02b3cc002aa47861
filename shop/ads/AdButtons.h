#pragma once
#include "engine/ui/Button.h"
#include "messages/AdTypes.h"

namespace velmora {

class AdsController;
class AdsGiveRewardController;
class PrettyTimer;

/// Offers an ad, and is there only while one can be watched. Who places it listens to OnClick and asks for the ad.
class AdvertisingButton : public Button {
public:
    static constexpr PartLook look = PartLook::Widget;
    void Describe(Fields& f) override;
    void Set(AdTypes type);
    /// Whether its window has a place for it now.
    void SetActiveExternal(bool isWanted);

protected:
    void OnCreate() override;
    virtual void Refresh();

    AdTypes adType{};
    AdsController& ads = Inject();

private:
    bool isActiveExternal = true;
};

/// The same, but it stays while there is no ad, and tells when the next one comes.
class AdButton : public AdvertisingButton {
public:
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;
    void Refresh() override;

private:
    Ref<Node> caption;
    Ref<PrettyTimer> timer;
};

/// A life for an ad, wherever a template places it.
class RestoreLiveButton : public AdvertisingButton {
protected:
    void OnCreate() override;

private:
    void Restore();
    AdsGiveRewardController& rewards = Inject();
};

}
