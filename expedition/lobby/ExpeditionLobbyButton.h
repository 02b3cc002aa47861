#pragma once
#include "expedition/Expedition.h"
#include "ui/lobby/LobbyButton.h"

namespace velmora {

class ExpeditionCoreEnergy;
class ExpeditionEnergy;
class ExpeditionEntrance;
class ExpeditionMapFacade;
class ExpeditionPreviewFacade;
class NewPoints;
class PrettyTimer;
class TooltipSummoner;
class WindowManager;
struct HotelDesign_EditModeChanged;

/// Each island has a door of its own: its picture in `pictures/doors`, and its name `Doors/NAME`.
std::string DoorOf(std::string eventId);

/// An expedition's place in the lobby's columns and drawers.
class ExpeditionDisplayItem : public AlwaysDisplayItem {
public:
    void Describe(Fields& f) override;
    int DisplayPriority() const override;   // what one only hears of takes nobody's place
    std::string Door() const override;

private:
    bool isTemporary = false;
    Expeditions& expeditions = Inject();
    ExpeditionPreviewFacade& preview = Inject();
};

/// The way to the island. Its bar fills with the energy that won levels bring.
class ExpeditionLobbyButton : public LobbyButton {
public:
    void Describe(Fields& f) override;
    /// What levels have brought flies here, and is counted.
    Task<> AnimateEnergy();

protected:
    void OnEnable() override;

private:
    Task<> Answer() override;
    std::string Door() const override { return "expedition"; }   // of all islands
    bool HasPresent() override;
    bool HasNews() override;
    void UpdateProgressBar();
    void OnEditMode(const HotelDesign_EditModeChanged& e);
    Task<> TellNews();
    Task<> Tell(Ref<TooltipSummoner> tooltip);

    Ref<Node> progressBar;
    float progressBarMinFillAmount = 0.15f, progressBarMaxFillAmount = 0.85f;
    std::vector<Ref<Node>> progressBarFxs;   // shine when it is full
    Ref<PrettyTimer> timer;
    Ref<NewPoints> points;
    Ref<Node> availableNewLocationParticle;   // one may go on to the next island
    Ref<TooltipSummoner> textTooltip, energyTooltip;
    int flying = 0;   // on its way here
    bool isRenovating = false;

    Expeditions& expeditions = Inject();
    ExpeditionEnergy& energy = Inject();
    ExpeditionCoreEnergy& coreEnergy = Inject();
    WindowManager& windows = Inject();
    ExpeditionEntrance& entrance = Inject();
    ExpeditionMapFacade& map = Inject();
};

/// The way to the one that runs beside it for a short time. The first press tells of it.
class TemporaryExpeditionLobbyWidget : public LobbyButton {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    Task<> Visit();

    TemporaryExpedition& expedition = Inject();
    ExpeditionEntrance& entrance = Inject();

private:
    Task<> Answer() override;
    bool HasNews() override { return expedition.NeedShowAnnounceWindow(); }
    bool HasPresent() override;

    Ref<PrettyTimer> timerText;
    WindowManager& windows = Inject();
};

}
