#include "level/upgrades/DeliveryWindow.h"
#include "core/sound/Sound.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "level/upgrades/UpgradeSpecs.h"
#include "ui/activities/ActivityGeneratorAggregator.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<DeliveryWindow> delivery(WindowType::DeliveryWindow);
static const LobbyGenerator generator("ShowDeliveries", &LobbyGenerator::Service<ShowDeliveries>);

static constexpr float flightTime = 0.3f;
static constexpr double pauseTime = 0.3;

void DeliveredItem::Describe(Fields& f) { f(FIELDS(icon, title)); }

void DeliveredItem::Set(const UpgradesController::FinishedUpgrade& upgrade) {
    icon->SetSprite(GetUpgradePicture(upgrade.id, upgrade.tier));
    title->SetTerm("Upgrades/" + upgrade.id + "/Name");
}

void DeliveryWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(buttonOpenBox, buttonGet, content, sample, pablosText));
}

/// What the courier says to one thing is about it.
static std::string SelectTerm(const std::vector<UpgradesController::FinishedUpgrade>& upgrades) {
    if (upgrades.size() == 1) return "Upgrades/" + upgrades[0].id + "/Delivery";
    return upgrades.size() < 4 ? "Windows/Delivery/Bradly/Big" : "Windows/Delivery/Bradly/Biggest";
}

void DeliveryWindow::Setup(std::vector<UpgradesController::FinishedUpgrade> upgrades) {
    isBoxOpen = animDone = hide = false;
    for (const Ref<DeliveredItem>& item : std::exchange(pushedItems, {})) Object::Destroy(&*item->node);
    sample->SetActive(false);
    for (const UpgradesController::FinishedUpgrade& upgrade : upgrades) {
        DeliveredItem& item = Templates::Copy(*sample, *content);
        item.SetActive(true);
        item.node->scale = {};
        item.Set(upgrade);
        pushedItems.push_back(&item);
    }
    pablosText->SetTerm(SelectTerm(upgrades));
    buttonOpenBox->SetActive(true);
    buttonGet->SetActive(false);
}

void DeliveryWindow::OnEnable() {
    Listen<&DeliveryWindow::OpenBox>(buttonOpenBox->OnClick);
    Listen<&DeliveryWindow::Get>(buttonGet->OnClick);
}

void DeliveryWindow::OpenBox() {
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
        co_await RealSeconds(flightTime + (hide ? 0 : pauseTime));
    }
    animDone = true;
    if (hide) Hide();
}

void DeliveryWindow::Get() {
    hide = true;
    if (animDone) Hide();
}

std::function<void()> DeliveryWindow::CreateCommand() {
    return [this] { isBoxOpen ? Get() : OpenBox(); };
}

FocusActivity ShowDeliveries::TryGetActivity() {
    if (windows.IsBusy() || !upgrades.HasFinishedUpgrades()) return {};
    return [this] { return Unpack(); };
}

bool ShowDeliveries::CanRunningActivityNow() { return windows.IsFree(); }

Task<> ShowDeliveries::Unpack() { return windows.ShowWindowCoroutine<DeliveryWindow>("lobby", upgrades.CleanFinishedUpgrades()); }

}
