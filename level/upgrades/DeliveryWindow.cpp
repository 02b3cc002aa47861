/*
 * Lets delivered upgrades fly one by one out of a box and closes when the player takes them. Setup
 * resets the three flags and makes the item copies that FlyStuffAnim later brings into view. Taps,
 * the two buttons, the command and the timeout in Unpack all end in OpenBox or Get, and the flags
 * keep these ways from disturbing each other.
 */
#include "level/upgrades/DeliveryWindow.h"
#include "core/sound/Sound.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/asset/Texts.h"
#include "engine/record/Fields.h"
#include "engine/task/TaskGroup.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenTapTracker.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "level/upgrades/UpgradeSpecs.h"
#include "ui/tooltips/TooltipSummoner.h"
#include <algorithm>

namespace velmora {

static const WindowClass<DeliveryWindow> delivery;

static constexpr float flightTime = 0.3f;
static constexpr double pauseTime = 0.3, untilOpen = 0.8;

void DeliveredItem::Describe(Fields& f) { f(FIELDS(icon, title, tooltip)); }

void DeliveredItem::Set(const UpgradesController::FinishedUpgrade& upgrade) {
    icon->SetSprite(GetUpgradePicture(upgrade.id, upgrade.tier));
    title->SetTerm("Upgrades/" + upgrade.id + "/Name");
    tooltip->Init("Upgrades/" + upgrade.id + "/Body");
}

void DeliveryWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(buttonOpenBox, buttonGet, content, sample, pablosText));
}

// A single upgrade has lines of its own; two or three share Big, four or more Biggest.
static std::string GetCategory(const std::vector<UpgradesController::FinishedUpgrade>& upgrades) {
    if (upgrades.size() == 1) return "Upgrades/" + upgrades[0].id + "/Delivery";
    return upgrades.size() < 4 ? "Windows/Delivery/Bradly/Big" : "Windows/Delivery/Bradly/Biggest";
}

/// What the courier says to one thing is about its tier; to several it is any of his lines.
std::string DeliveryWindow::CourierTerm(const std::vector<UpgradesController::FinishedUpgrade>& upgrades) {
    const Texts& texts = Inject();
    const std::string category = GetCategory(upgrades);
    // Lines are counted from 0 up to the first gap: with keys 0, 1 and 3 the count is two.
    int lines = 0;
    while (texts.Has(Format("{0}/{1}", category, lines))) ++lines;
    if (lines == 0) {
        Log::Error("[DeliveryWindow] Couldn't find term by key {0}", category);
        return "MISSING STRING";
    }
    const int line = upgrades.size() == 1 ? std::clamp(upgrades[0].oldTier, 0, lines - 1) : Random::Shared().Int(0, lines);
    return Format("{0}/{1}", category, line);
}

void DeliveryWindow::Setup(std::vector<UpgradesController::FinishedUpgrade> upgrades) {
    isBoxOpen = animDone = hide = false;
    for (const Ref<DeliveredItem>& item : std::exchange(pushedItems, {})) Object::Destroy(&*item->node);
    sample->SetActive(false);
    for (const UpgradesController::FinishedUpgrade& upgrade : upgrades) {
        DeliveredItem& item = Templates::Copy(*sample, *content);
        item.SetActive(true);
        // Zero scale keeps the copy out of sight until FlyStuffAnim scales it to 1.
        item.node->scale = {};
        item.Set(upgrade);
        pushedItems.push_back(&item);
    }
    pablosText->SetTerm(CourierTerm(upgrades));
    buttonOpenBox->SetActive(true);
    buttonGet->SetActive(false);
}

void DeliveryWindow::OnEnable() {
    Listen<&DeliveryWindow::OpenBox>(buttonOpenBox->OnClick);
    Listen<&DeliveryWindow::Get>(buttonGet->OnClick);
    Run(Unpack());
}

/// Nobody has to open it, and one tap anywhere takes all.
Task<> DeliveryWindow::Unpack() {
    // A tap or 0.8 seconds, whichever comes first, opens the box; the tap after that takes the
    // things.
    co_await InTime(taps.WaitForTap(), untilOpen);
    OpenBox();
    co_await taps.WaitForTap();
    Get();
}

void DeliveryWindow::OpenBox() {
    // The flag is set and its old value tested in one go, so a second call does not start the
    // flight again.
    if (!std::exchange(isBoxOpen, true)) Run(FlyStuffAnim());
}

Task<> DeliveryWindow::FlyStuffAnim() {
    Sound::Play(AudioEvent::ChestOpened);
    buttonOpenBox->SetActive(false);
    buttonGet->SetActive(true);
    for (const Ref<DeliveredItem>& item : pushedItems) {
        item->node->position = {0, 240};
        Tween::Move(item->node, {}, flightTime).Ease(Ease::OutBack).Play();
        Tween::Scale(item->node, 1, flightTime).Ease(Ease::OutBack).Play();
        Sound::Play(AudioEvent::ChestlootFly);
        // A thing takes 0.6 seconds, or 0.3 once Get has set hide: taking early hurries the rest
        // but skips none.
        co_await RealSeconds(flightTime + (hide ? 0 : pauseTime));
    }
    animDone = true;
    if (hide) Hide();
}

void DeliveryWindow::Get() {
    // While things still fly this only leaves the wish, and FlyStuffAnim hides the window after
    // the last one.
    hide = true;
    if (animDone) Hide();
}

std::function<void()> DeliveryWindow::CreateCommand() {
    return [this] { isBoxOpen ? Get() : OpenBox(); };
}

}
