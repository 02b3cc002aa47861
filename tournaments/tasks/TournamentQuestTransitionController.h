/*
 * Declares the one entry for following a task to its place, and the question whether a task has
 * such a place, which can be asked beforehand without moving the player.
 */
#pragma once
#include "core/SceneSingleton.h"
#include "engine/object/Inject.h"
#include "meta/quests/QuestData.h"

namespace velmora {

class ExpeditionEntrance;
class LevelStarter;
class MainExpedition;
class ProgressControllerFacade;
class WindowManager;

/// Leads the player from a task to where it is done.
class TournamentQuestTransitionController : public Object {
public:
    bool HasTransitionAction(const QuestData& quest) const;
    void OnTransitionRequested(const QuestData& quest);

private:
    static std::vector<std::string> BranchesOf(const QuestData& quest);   // none: wherever he is
    Task<> OpenJournal(bool isInRightHotel);
    bool IsForNewestHotel(const QuestData& quest) const;

    // Looked up in the scene and possibly absent, unlike the injected references below, so it is
    // tested before use.
    SceneSingleton<LevelStarter> starter;
    WindowManager& windows = Inject();
    ProgressControllerFacade& progress = Inject();
    ExpeditionEntrance& island = Inject();
    MainExpedition& expedition = Inject();
};

}
