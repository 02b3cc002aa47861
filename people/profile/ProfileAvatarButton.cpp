/*
 * Draws one icon in one of three states and turns a tap into one of two answers: OnSelect with the
 * icon's id, or the lock's tooltip. Set has to run before a tap can mean anything, since it stores
 * the id and switches the lock that Select asks about.
 */
#include "people/profile/ProfileAvatarButton.h"
#include "engine/Log.h"
#include "engine/asset/Texts.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "people/profile/AvatarViewController.h"
#include "people/profile/IconConfigDataSet.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "ui/tooltips/TooltipSummoner.h"

namespace velmora {

void ProfileAvatarButton::Describe(Fields& f) { f(FIELDS(button, avatar, selectObject, lockObject, newIconNotif)); }

void ProfileAvatarButton::OnCreate() { Listen<&ProfileAvatarButton::Select>(button->OnClick); }

void ProfileAvatarButton::Select() {
    if (lockObject->IsActive()) lockObject->ShowTooltip();
    else OnSelect(id);
}

void ProfileAvatarButton::Set(const IconProfileData& icon, IconButtonState state, bool isNew) {
    const bool isLocked = state == IconButtonState::Locked;
    // The node takes the icon's name as well, so a button can be found by the avatar that it
    // shows.
    button->node->name = id = icon.Name;
    button->SetSkin(isLocked ? "off" : "card");
    avatar->SetAvatar(id);
    avatar->node->alpha = isLocked ? 0.5f : 1;
    selectObject->SetActive(state == IconButtonState::Selected);
    newIconNotif->SetActive(isNew && state != IconButtonState::Selected);
    lockObject->SetActive(isLocked);
    if (isLocked) ExplainLock(icon);
}

void ProfileAvatarButton::ExplainLock(const IconProfileData& icon) {
    const HotelLocationInfosProvider* core = hotels["Core"];
    const LocationInfoRef hotel = core ? core->GetLocationInfo(icon.TechLvl) : nullptr;
    if (!hotel) return Log::Error("Location is null. OpenedLevel: {0}", icon.TechLvl.ToString());
    // Levels count from zero inside and from one on the screen: level 4 is announced as 5.
    lockObject->Init("Tooltips/AvatarLocked",
                     {{"HOTELNAME", texts.Get("Hotels/" + hotel->Name + "/Name")}, {"HOTEL_LVL", icon.TechLvl.level + 1}});
}

}
