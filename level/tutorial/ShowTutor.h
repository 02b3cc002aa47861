#pragma once
#include "ui/activities/LobbyStep.h"

namespace velmora {

class GivingOutAwardsController;
class HotelLocationInfosFacade;
class IConcentratedDevelopment;
class ProgressControllerFacade;
struct LevelInfo;

/// The lobby's lesson that the next level names: once after the win before it, or at each visit.
class ShowTutor : public LobbyStep {
public:
    bool IsWanted() const override { return !FindTutor().empty(); }
    Task<> Show() override;

private:
    std::string FindTutor() const;
    const LevelInfo* NextLevel() const;

    Lazy<GivingOutAwardsController> awards = Inject();
    Lazy<HotelLocationInfosFacade> hotels = Inject();
    IConcentratedDevelopment& switchboard = Inject();
    ProgressControllerFacade& progress = Inject();
};

}
