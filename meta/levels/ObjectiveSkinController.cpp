/*
 * Picks one look for the level's objectives from the reskins that are active, and derives the
 * picture file and the text keys from it. The choice is kept in currentSkin and looked up again
 * when a reskin fires DataUpdated. Switchers in the scene listen to the controller in turn and
 * turn on the node that belongs to the look.
 */
#include "meta/levels/ObjectiveSkinController.h"
#include "core/Installer.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include <algorithm>

namespace velmora {

template struct Components<ObjectiveSkinSwitcher>;
static const Installer objectiveSkinControllerInstaller("ObjectiveSkinController",
                                                        [](Container& c) { c.Single<ObjectiveSkinController>(); });

// FindSkin walks the reskins while currentSkin is being initialized, so the header has to declare
// reskins before currentSkin.
ObjectiveSkinController::ObjectiveSkinController() : currentSkin(FindSkin()) {
    for (IObjectiveReskin& each : reskins) Listen<&ObjectiveSkinController::Refresh>(each.DataUpdated);
}

// The outer loop goes over the looks, not the reskins, so the order in this list decides and the
// order of registration does not. A new look has to be added here, or it is never chosen.
ObjectivesConfigType ObjectiveSkinController::FindSkin() const {
    for (ObjectivesConfigType skin : {ObjectivesConfigType::TopGrade, ObjectivesConfigType::HotelDesign})
        for (const IObjectiveReskin& each : reskins)
            if (each.Skin() == skin && each.IsActive()) return skin;
    return ObjectivesConfigType::Default;
}

void ObjectiveSkinController::Refresh() {
    if (std::exchange(currentSkin, FindSkin()) != currentSkin) DataUpdated();
}

// HotelDesign shares the file of the default look; it differs in the words for smiles.
std::string ObjectiveSkinController::CurrentConfigKey() const {
    return currentSkin == ObjectivesConfigType::TopGrade ? "Objectives_topgrade" : "ObjectivesBase";
}

std::string ObjectiveSkinController::GoalTerm(ObjectiveType type) const {
    if (type == ObjectiveType::Smile && currentSkin == ObjectivesConfigType::TopGrade) return "TopGrade/NewFeedback";
    if (type == ObjectiveType::Smile && currentSkin == ObjectivesConfigType::HotelDesign) return "RenovationHotel/LevelAid/HotelBrush";
    return Format("Objectives/New{0}", type);
}

/// What has more than one side is told in short.
std::string ObjectiveSkinController::TooltipTerm(ObjectiveType type) const {
    if (type == ObjectiveType::Smile && currentSkin == ObjectivesConfigType::TopGrade) return "TopGrade/StartLevel/Hostess/Hint";
    if (type == ObjectiveType::Smile && currentSkin == ObjectivesConfigType::HotelDesign) return "RenovationHotel/LevelPoint/HotelBrush";
    // These three use the short text: Likes gives Objectives/BriefDescr/Likes, while a type
    // outside the list has its key directly under Objectives.
    const bool isBrief = type == ObjectiveType::Likes || type == ObjectiveType::Smile || type == ObjectiveType::MatchKey;
    return Format("Objectives/{0}{1}", isBrief ? "BriefDescr/" : "", type);
}

void ObjectiveSkinSwitcher::Entry::Describe(Fields& f) { f(FIELDS(Skin, Shown)); }
void ObjectiveSkinSwitcher::Describe(Fields& f) { f(FIELDS(skinsDict)); }

void ObjectiveSkinSwitcher::OnEnable() {
    Listen<&ObjectiveSkinSwitcher::Refresh>(objectiveSkinController.DataUpdated);
    // The signal tells of later changes, so the look that holds already is applied here.
    Refresh();
}

Ref<Node> ObjectiveSkinSwitcher::Find(ObjectivesConfigType skin) const {
    const auto* found = FindBy(skinsDict, skin, &Entry::Skin);
    return found ? found->Shown : Ref<Node>();
}

void ObjectiveSkinSwitcher::Refresh() {
    Ref<Node> shown = Find(objectiveSkinController.CurrentSkin());
    // A look without an entry, or with an empty node in it, falls back to the default. If that is
    // missing too, shown stays empty and the loop turns off each node listed.
    if (!shown) shown = Find(ObjectivesConfigType::Default);
    for (const Entry& each : skinsDict)
        if (each.Shown) each.Shown->SetActive(each.Shown == shown);
}

}
