#pragma once
#include "core/SceneSingleton.h"
#include "ui/activities/LobbyStep.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class HotelDesign;
class HotelDesignEditMode;

/// Where brushes come from, for whoever has too few.
class HotelDesignBrushInfoWindow : public WindowController {};

/// This hotel can be made new. Once for each.
class HotelDesignAnnounceWindow : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Continue() { Hide(); }
    void ShowInfo();
    Ref<Button> continueButton, infoButton;
};

/// Takes the player from the lobby to the rooms, when he has called for it.
class HotelDesignEditModeActivity : public LobbyStep {
public:
    void Require() { isRequired = true; }
    void Cancel() { isRequired = false; }

    bool IsWanted() const override;
    bool IsCalledFor() const override { return true; }
    Task<> Show() override;

private:
    bool isRequired = false;
    SceneSingleton<HotelDesignEditMode> rooms;
};

}
