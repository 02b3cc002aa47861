/*
 * Turns a request for a hint into things on the screen: Show reports it, puts rings on the targets
 * and, if a character is given, a cloud above him. Rings and clouds come from pools, are pinned to
 * a node and then made active, and HideAll gives them all back.
 */
#include "level/help/HintController.h"
#include "core/EventManager.h"
#include "core/events/TutorialEvents.h"
#include "core/sound/Sound.h"
#include "core/utils/ObjectPool.h"
#include "engine/ui/ComponentTypes.h"
#include "level/help/Hint.h"
#include "level/people/BaseCharacter.h"
#include "ui/widgets/CanvasPin.h"

namespace velmora {

template struct Components<HintController, DoubleCloudBubble>;

void HintController::Describe(Fields& f) { f(FIELDS(pings, clouds, doubleClouds, customHints)); }
void DoubleCloudBubble::Describe(Fields& f) { f(FIELDS(Images)); }

void HintController::HideAll() {
    for (const Ref<ObjectPool>& pool : {pings, clouds, doubleClouds}) pool->ReturnAll();
}

void HintController::Show(const HintParams& params) {
    SceneSingleton<HintController> controller;
    if (params.Hint.empty() || !controller) return;
    EventManager::Fire(Game_HintShown{params.Hint, params.Character ? params.Character->node->name : "none"});
    // Targets given by the caller replace the search by key, and get a ring even if their hint has
    // showRing off.
    if (!params.Targets.empty()) {
        for (const Ref<velmora::Hint>& target : params.Targets)
            if (target) controller->ShowPing(target->node);
    } else {
        for (velmora::Hint* hint : velmora::Hint::All())
            if (hint->Key() == params.Hint && hint->ShowsRing()) controller->ShowPing(hint->node);
    }
    if (params.Character) controller->ShowCloud(params);
}

void HintController::ShowPing(const Ref<Node>& target) {
    Ref<Interactable> station = target->Get<Interactable>();
    Node& ring = pings->Get();
    // The ring goes to the station's marker if it has one, otherwise to the node itself.
    ring.Get<CanvasPin>()->SetTarget(station && station->markerTransform ? station->markerTransform : target);
    ring.SetActive(true);
}

void HintController::ShowCloud(const HintParams& params) {
    // Needs exactly two sprites and no custom icon. A custom icon wins even over two sprites, and
    // with one or three sprites the single cloud shows the icon of the key.
    const bool isDouble = params.CustomIcon.empty() && params.Sprites.size() == 2;
    Node& cloud = (isDouble ? doubleClouds : clouds)->Get();
    if (isDouble) {
        const auto& images = cloud.Get<DoubleCloudBubble>()->Images;
        // The bubble must have at least two images, or at() throws.
        for (std::size_t i = 0; i < 2; ++i) images.at(i)->SetSprite(params.Sprites[i]);
    } else cloud.FindNode("content")->box.sprite = params.CustomIcon.empty() ? GetCloudIcon(params.Hint) : params.CustomIcon;
    const Ref<Node>& pin = params.Character->bubblePin;
    cloud.Get<CanvasPin>()->SetTarget(pin ? pin : params.Character->node);
    // Made active after the picture and the pin are set, so that a cloud from the pool doesn't
    // appear with what it had before.
    cloud.SetActive(true);
    Sound::Play(AudioEvent::ErrorFullHands);
}

std::string HintController::GetCloudIcon(const std::string& key) const {
    // Custom pictures come first, so an entry here also overrides the icon of an item with the
    // same key.
    if (const std::string* custom = customHints.Find(key)) return *custom;
    return ItemType(key).Icon();
}

}
