/*
 * Defines plain messages about an expedition's map, regions, quests and resources, some with data
 * and some with nothing but their type.
 */
#pragma once
#include "core/Lent.h"
#include "engine/draw/Geometry.h"
#include "engine/object/Object.h"
#include <string>

namespace velmora {

class ExpeditionZoneGroup;
class ISelectableMapObject;
class LocationResource;

struct ExpeditionResourceChange {
    /* The full name is needed because the field bears the name of its type and hides it inside the
       struct. */
    Lent<velmora::LocationResource> LocationResource;
    int Amount = 0;
    std::string Source, SubSource;
};
struct ExpeditionCraftResourceReceived {};
struct Expedition_Click_On_Map_Point { Vec2 ScreenPoint; };
struct Expedition_Quest_TriggerProgressChanged {};
struct Expedition_Region_Changed { Ref<velmora::ExpeditionZoneGroup> ExpeditionZoneGroup; };
struct OnSelectMapObjectEvent {
    enum class SelectMapObjectState { Start, Selected, Lock, TutorLock };
    Ref<ISelectableMapObject> SelectableMapObject;
    SelectMapObjectState State{};
};

}
