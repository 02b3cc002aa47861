#pragma once
#include "core/SceneSingleton.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

/// Plays what a view of this scene has to tell: `struct July4ShowRoad : ShowNewsOf<RoadView> {};`
template <class View> struct ShowNewsOf : LobbyStep {
    bool IsWanted() const override { return view && view->node->IsActive() && view->HasNews(); }
    Task<> Show() override { return view ? view->Play() : Task<>(); }
    SceneSingleton<View> view;
};

}
