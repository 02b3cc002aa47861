#pragma once
#include "ui/lobby/LobbyButton.h"
#include "ui/widgets/IFlyingResourceTarget.h"

namespace velmora {

class IconAvatarDataProvider;
class LocksController;
class ProfileController;
class TooltipSummoner;
class WindowManager;

/// The player's face in the lobby, which opens his profile. Faces that he wins fly here.
class ProfileWidget : public LobbyButton, public IFlyingResourceTarget {
public:
    void Describe(Fields& f) override;

    bool Takes(std::string_view itemId) const override;
    Vec2 Position() const override;
    void Release(int) override { RefreshDot(); }
    using Button::Release;

protected:
    void OnEnable() override;
    Task<> Answer() override;
    bool HasPresent() override { return false; }
    bool HasDot() override;   // he has a new face

private:
    void RefreshLock();

    Ref<TooltipSummoner> tooltip;   // covers the button while the profile is locked
    IconAvatarDataProvider& avatarIconProvider = Inject();
    LocksController& locksController = Inject();
    ProfileController& profile = Inject();
    WindowManager& windows = Inject();
};

}
