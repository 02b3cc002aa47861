/*
 * Takes the automated player away from the core hotel for a few levels and back again. WantsToGo
 * decides by the number of levels whether a trip or the way home is due, and GoThere taps the
 * button for it. When a map or a hotel's window then opens, Answer and AnswerMap carry on from
 * there. They share the set of seen doors and the level at which he came. WantsToGo keeps that
 * level up to date, so GoThere calls it first.
 */
#include "debug/bot/DoorsAutoBot.h"
#include "debug/bot/BotJournal.h"
#include "engine/Random.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"
#include "hotels/map/HotelMapOpenHotelWindow.h"
#include "hotels/map/HotelMapsWindow.h"
#include "hotels/map/HotelsMapDataProvider.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/lobby/EventLobby.h"
#include "ui/lobby/LobbyButton.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/widgets/ItemsDisplayLimiter.h"
#include <algorithm>

namespace velmora {

static constexpr int levelsAway = 2, mostMapTaps = 20;
static constexpr std::string_view mapButton = "hotelChooserWidget";
static constexpr std::string_view passingHouses[] = {"sparkler-hill", "castle-ebb", "hairpin-inn", "fashion",
                                                     "cruise",        "luna-park",  "otto"};
/// He goes there when there is something to do, or never.
static constexpr std::string_view otherErrands[] = {"",         "house", "renovation", "island", "television",
                                                    "marathon", "xmas",  "halloween",  "easter"};

bool DoorsAutoBot::IsAway() { return events->IsInside() || !progress->TargetBranchIsCore(); }

/// "cake! season*": one has something to take, one has news.
void DoorsAutoBot::NoteDoors() {
    if (!lobby || Clock::RealNow() < looksAgainAt) return;
    // Allows one look in a real second at most, though WantsToGo calls this each time.
    looksAgainAt = Clock::RealNow() + 1;
    std::string doors;
    if (const Ref<LobbyButton> emblem = Emblem()) doors = emblem->Door() + (emblem->HasNews() ? "* " : " ");
    // News outranks a present, so a door with both gets just the star.
    for (const Ref<RestrictedDisplayItemBase>& each : lobby->node->FindAll<RestrictedDisplayItemBase>(false))
        if (each->TakesRoom() && !each->Door().empty()) doors += each->Door() + (each->HasNews() ? "* " : each->HasPresent() ? "! " : " ");
    // The last look is replaced each time, and a row is written only when the new one differs from
    // it.
    if (std::exchange(noted, doors) != doors) journal.Send("Doors", doors);
}

/// The club's stands in neither column.
Ref<LobbyButton> DoorsAutoBot::Emblem() const {
    if (!lobby) return {};
    for (const Ref<LobbyButton>& each : lobby->node->FindAll<LobbyButton>(false))
        if (each->IsActive() && each->Door() == "clubs") return each;
    return {};
}

bool DoorsAutoBot::HasEmblemNews() const {
    const Ref<LobbyButton> emblem = Emblem();
    return emblem && emblem->HasNews();
}

bool DoorsAutoBot::WantsToGo(int levels) {
    NoteDoors();
    // A cameAt below zero means that he is at home. The first call away stores the level and puts
    // the branch's id among the seen, where AnswerMap looks before it picks a hotel.
    if (!IsAway()) cameAt = -1;
    else if (cameAt < 0) cameAt = levels, seen.insert(std::string(progress->CurrentProgress().Id()));
    // Having come at level 7 he wants home at 9. At home NextDoor is asked only whether there is
    // one; it picks partly at random, so GoThere may get another.
    return cameAt < 0 ? nextDoor.IsDue(levels) && (NextDoor() || !seen.contains("map") || HasEmblemNews()) : levels >= cameAt + levelsAway;
}

bool DoorsAutoBot::GoThere(int levels) {
    if (!WantsToGo(levels)) return false;
    if (IsAway()) {
        const bool isAtIt = wayHome.Try(levels, GoHome());
        // The stay is counted anew: if this happens at level 9, the way home is due again at 11.
        if (!isAtIt) cameAt = levels;   // he stays for some more
        return isAtIt;
    }
    if (HasEmblemNews()) {
        // The emblem is not added to the seen, so later news can bring him back.
        const bool hasGone = TapButton(scenes->Stage(), *Emblem());
        if (hasGone) journal.Send("DoorOpened", "clubs");
        return nextDoor.Try(levels, hasGone);
    }
    const bool seeksMap = !seen.contains("map") && Random::Shared().Int(0, 4) == 0;
    const Ref<RestrictedDisplayItemBase> next = seeksMap ? Ref<RestrictedDisplayItemBase>() : NextDoor();
    const std::string door = next ? next->Door() : "map";
    const bool hasGone = next ? TapButton(scenes->Stage(), *next->node->Find<Button>(false)) : TapByName(scenes->Stage(), mapButton);
    // Try stands before next so that it is called for the map too. For the map the result is false
    // either way, so it is crossed off after one attempt; a lobby door stays until it was tapped
    // or Try gives false.
    const bool isAtIt = nextDoor.Try(levels, hasGone) && next;
    if (hasGone || !isAtIt) seen.insert(door);
    if (hasGone) journal.Send("DoorOpened", door), mapTaps = mostMapTaps;
    return hasGone || isAtIt;
}

bool DoorsAutoBot::GoHome() {
    mapTaps = mostMapTaps;
    const auto tap = [this](std::string_view button) { return TapByName(scenes->Stage(), button); };
    // Outside an event this opens the map, where AnswerMap then heads for the core hotel.
    return events->IsInside() ? tap("exitButton") || tap("homeButton") : tap(mapButton);
}

/// To what has begun; often to a house that will be gone soon; else where something waits to be taken, or anywhere.
Ref<RestrictedDisplayItemBase> DoorsAutoBot::NextDoor() const {
    if (!lobby) return {};
    std::vector<Ref<RestrictedDisplayItemBase>> doors = lobby->node->FindAll<RestrictedDisplayItemBase>(false);
    std::erase_if(doors, [this](const Ref<RestrictedDisplayItemBase>& each) {
        // Doors without a button are dropped here, which lets GoThere dereference the button it
        // finds.
        const Ref<Button> button = each->node->Find<Button>(false);
        return std::ranges::count(otherErrands, each->Door()) || seen.contains(each->Door()) || !each->TakesRoom() || !button ||
               !button->IsInteractable();
    });
    if (doors.empty()) return {};
    const auto begun = std::ranges::find_if(doors, [](const auto& each) { return each->HasNews(); });
    if (begun != doors.end()) return *begun;
    const auto passing = std::ranges::find_if(doors, [](const auto& each) { return std::ranges::count(passingHouses, each->Door()) > 0; });
    if (passing != doors.end() && Random::Shared().Int(0, 2) == 0) return *passing;
    const auto giving = std::ranges::find_if(doors, [](const auto& each) { return each->HasPresent(); });
    return giving != doors.end() ? *giving : Random::Shared().ElementOf(doors);
}

bool DoorsAutoBot::Answer(WindowController& window) {
    if (window.Is<HotelMapOpenHotelWindow>()) return TapByName(scenes->Stage(), "openHotelButton");
    auto* road = dynamic_cast<HotelMapsWindow*>(&window);
    return road && (!road->CanInteract() || AnswerMap(*road));   // while it unfolds he waits
}

/// Home, or to a special hotel that he has or can open.
bool DoorsAutoBot::AnswerMap(HotelMapsWindow& road) {
    std::string_view wanted = IsAway() ? HotelsId::CoreHotelId : "";
    std::string hotel = IsAway() ? map->GetActualLocationName(wanted) : "";
    // Once hotel is set, as on the way home, no further branch is tried. Otherwise the first
    // branch with a hotel to open wins, and within it the last such hotel, as the inner loop runs
    // on.
    for (std::string_view branch : {HotelsId::BonusHotelId, HotelsId::AlternativeHotelId, HotelsId::RenovationHotelId}) {
        if (!hotel.empty() || seen.contains(std::string(branch)) || !map->IsProgressBranchAvailableToShown(branch)) continue;
        ExternalBranchHotelFacadeBase& special = *ExternalBranchHotelFacadeBase::Find(branch);
        for (const LocationInfoRef& info : map->GetAvailableToShownLocationInfos(branch))
            if (special.HasTicket(info->Name) || special.CanAffordHotel(info->Name)) wanted = branch, hotel = info->Name;
    }
    if (hotel.empty()) return false;
    // Tapping a tab ends this call; the hotel itself is tapped in a later one, when the right
    // screen is active.
    if (road.GetActiveScreen()->ProgressBranchId() != wanted) {
        const Ref<HotelMapsTab> tab = road.FindTab(wanted);
        return tab && TapButton(scenes->Stage(), *tab);
    }
    // Only taps that succeed are counted: from 20, the first 19 give true and the twentieth gives
    // false, so he does not count a hotel that stays shut as answered for ever.
    return TapByName(scenes->Stage(), hotel) && --mapTaps > 0;   // one that he has just opened takes a moment
}

}
