#include "events/holidays/HolidayRoom.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/events/FeatureEvents.h"
#include "core/sound/Sound.h"
#include "engine/object/Container.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "messages/HolidayState.h"
#include "messages/HolidayUpgradeState.h"
#include "meta/lessons/Lesson.h"
#include "meta/lessons/Talk.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "meta/rewards/RewardedMilestonesProgressBarView.h"
#include "shop/OffersController.h"
#include "shop/book/MultiOfferWindow.h"
#include "ui/scenes/BundleSceneManager.h"
#include "ui/tooltips/ShowableTooltipWidget.h"
#include "ui/widgets/ItemPicture.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/BackButtonController.h"
#include "ui/windows/TournamentInfoWindow.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

template struct Components<HolidaysCurrencyWidget, HolidayRoomHammerButton, HolidayRoomUpgradeObject, HolidayRoomUpgradePreview,
                           HolidayRoomVariantsLayout, HolidayRoomSceneManager>;

// Toys

std::string HolidaysCurrencyWidget::CurrencyName() const {
    const Holiday* holiday = holidays.CurrentHoliday();
    return holiday && !holiday->currenciesList.empty() ? holiday->currenciesList.front().Name : "";
}

void HolidaysCurrencyWidget::OnEnable() {
    BalanceWidget::OnEnable();
    icon->box.sprite = ItemPicture(CurrencyName());
    Listen<Holiday_StateChanged, &HolidaysCurrencyWidget::UpdateBalance>();
}

void HolidayRoomHammerButton::Describe(Fields& f) { f(FIELDS(button, titleText, Icon)); }
void HolidayRoomHammerButton::OnEnable() { Listen<Holiday_StateChanged, &HolidayRoomHammerButton::Refresh>(); }

void HolidayRoomHammerButton::SetUpgrade(const HolidayRoomUpgrade& upgrade) {
    static constexpr std::pair<HolidayUpgradeActionType, const char*> icons[] = {{HolidayUpgradeActionType::Trash, "🧹"},
                                                                                 {HolidayUpgradeActionType::Plus, "✨"},
                                                                                 {HolidayUpgradeActionType::Fire, "🔥"},
                                                                                 {HolidayUpgradeActionType::Roller, "🎨"}};
    for (const auto& [action, icon] : icons)
        if (action == upgrade.ActionType) Icon->SetSprite(icon);
    button->node->name = upgrade.UpgradeId + "Hammer";
    currency = upgrade.CurrencyId;
    price = upgrade.CurrencyPrice;
    titleText->SetText(Format("{0}", price));
    titleText->node->box.sprite = ItemPicture(currency);
    Refresh();
}

void HolidayRoomHammerButton::Refresh() { button->SetSkin(holidays.ToysLeft(currency) >= price ? "green" : "off"); }

// Things

void HolidayRoomUpgradeObject::Describe(Fields& f) { f(FIELDS(look, hammer)); }

void HolidayRoomUpgradeObject::OnEnable() { Listen<&HolidayRoomUpgradeObject::Tell>(hammer->button->OnClick); }

std::string HolidayRoomUpgradeObject::Preview(const std::string& variantId) const {
    if (variantId.empty()) return "";   // nothing is there yet
    return Format("pictures/holidays/{0}/{1}-{2}", holidays.CurrentHoliday()->HolidayId, node->name, variantId);
}

void HolidayRoomUpgradeObject::SetHammer(const HolidayRoomUpgrade* upgrade) {
    hammer->SetActive(upgrade != nullptr);
    if (upgrade) hammer->SetUpgrade(*upgrade);
}

void HolidayRoomUpgradePreview::Describe(Fields& f) { f(FIELDS(toggle, Icon)); }

void HolidayRoomUpgradePreview::OnEnable() { Listen<&HolidayRoomUpgradePreview::Tell>(toggle->OnClick); }

void HolidayRoomUpgradePreview::SetPreview(std::string variant, std::string picture) {
    variantId = std::move(variant);
    toggle->node->name = variantId;
    Icon->SetSprite(std::move(picture));
}

void HolidayRoomUpgradePreview::SetChosen(bool isChosen) {
    toggle->SetSkin(isChosen ? "orange" : "card");
    node->scale = isChosen ? Vec2{1.08f, 1.08f} : Vec2{1, 1};
}

void HolidayRoomVariantsLayout::Describe(Fields& f) { f(FIELDS(Close, Accept, Layout, sample)); }

void HolidayRoomVariantsLayout::ShowVariantsLayout(const HolidayRoomUpgrade& wanted, Ref<HolidayRoomUpgradeObject> where) {
    upgrade = &wanted;
    thing = std::move(where);
    for (const Ref<HolidayRoomUpgradePreview>& old : std::exchange(previews, {})) old->node->Destroy();
    sample->SetActive(false);
    for (const std::string& variant : wanted.Variants) {
        HolidayRoomUpgradePreview& preview = Templates::Copy(*sample, *Layout);
        preview.SetPreview(variant, thing->Preview(variant));
        preview.SetActive(true);
        Listen<&HolidayRoomVariantsLayout::Choose>(preview.OnChosen);
        previews.emplace_back(&preview);
    }
    SetActive(true);
    Choose(wanted.Variants.front());
}

void HolidayRoomVariantsLayout::Choose(const std::string& variantId) {
    chosen = variantId;
    for (const Ref<HolidayRoomUpgradePreview>& preview : previews) preview->SetChosen(preview->VariantId() == chosen);
    thing->ActivateChosenOne(chosen);
}

// The hall

void HolidayRoomSceneManager::Describe(Fields& f) {
    f(FIELDS(hall, ExitButton, infoButton, marketButton, timer, notEnough, bar, variantsLayout));
}

void HolidayRoomSceneManager::OnCreate() {
    CommonStarter::OnCreate();
    things = node->FindAll<HolidayRoomUpgradeObject>();
    variantsLayout->SetActive(false);
    notEnough->FastHide();
}

void HolidayRoomSceneManager::OnEnable() {
    Listen<&HolidayRoomSceneManager::Leave>(ExitButton->OnClick);
    Listen<&HolidayRoomSceneManager::OnInfoButtonClick>(infoButton->OnClick);
    Listen<&HolidayRoomSceneManager::OpenMarket>(marketButton->OnClick);
    Listen<&HolidayRoomSceneManager::OnAcceptClick>(variantsLayout->Accept->OnClick);
    Listen<&HolidayRoomSceneManager::OnCloseClick>(variantsLayout->Close->OnClick);
    for (const Ref<HolidayRoomUpgradeObject>& thing : things) Listen<&HolidayRoomSceneManager::OnHammerClick>(thing->OnHammerClick);
    Listen<Holiday_StateChanged, &HolidayRoomSceneManager::RefreshMarket>();
    Listen<Holiday_EndEvent, &HolidayRoomSceneManager::Leave>();
}

void HolidayRoomSceneManager::OnStart() {
    Sound::PlayMusic(AudioEvent::Music_Menu);
    if (!holidays.CurrentHolidayState()) return Leave();
    hall->SetSprite("pictures/holidays/" + holidays.CurrentHoliday()->HolidayId + "/hall");
    SetRoomState();
    SetupProgress();
    RefreshMarket();
    timer->CountDown([this] { return holidays.EventEndTimeSpan(); });
    Run(Stay());
}

void HolidayRoomSceneManager::Leave() {
    if (!std::exchange(isLeaving, true)) hotels.LoadCurrentHotel();
}

Ref<HolidayRoomUpgradeObject> HolidayRoomSceneManager::ThingOf(const HolidayRoomUpgrade& upgrade) const {
    const auto thing =
        std::ranges::find(things, upgrade.UpgradeId, [](const Ref<HolidayRoomUpgradeObject>& each) { return each->node->name; });
    return thing == things.end() ? Ref<HolidayRoomUpgradeObject>() : *thing;
}

/// What was done shows how it was done; the rest as it was, with a price where it is its turn.
void HolidayRoomSceneManager::SetRoomState() {
    HolidayState* const state = holidays.CurrentHolidayState();
    if (!state) return;
    for (const HolidayRoomUpgrade& upgrade : holidays.CurrentHoliday()->upgradesList) {
        const Ref<HolidayRoomUpgradeObject> thing = ThingOf(upgrade);
        if (!thing) continue;
        const bool isDone = HolidaysManager::IsUpgradePurchased(upgrade, *state);
        thing->ActivateChosenOne(isDone ? state->upgrades.At(upgrade.UpgradeId).variant : upgrade.DefaultVariant);
        thing->SetHammer(!isDone && HolidaysManager::IsUpgradeUnlocked(upgrade, *state) ? &upgrade : nullptr);
    }
}

void HolidayRoomSceneManager::SetupProgress() {
    HolidayState* const state = holidays.CurrentHolidayState();
    const Holiday& holiday = *holidays.CurrentHoliday();
    const int points = HolidaysManager::CalculateUpgradePoints(holiday, *state);
    std::vector<RewardMilestone> presents;
    for (const UpgradeRoomReward& each : holiday.upgradeRoomRewards) {
        const CashData* const present = holidays.PresentFor(*state, each.UpgradePoints);
        presents.push_back({float(each.UpgradePoints),
                            each.UpgradePoints <= points,
                            "Holidays/Present",
                            {{"COUNT", std::max(each.UpgradePoints - points, 0)}},
                            present ? *present : CashData()});
    }
    const float total = presents.empty() ? 1 : presents.back().targetScore;
    bar->RefreshView(std::move(presents), total, float(points));
}

void HolidayRoomSceneManager::RefreshMarket() { marketButton->SetActive(holidays.IsMarketOpen()); }

/// One after another: what somebody has to say, what was reached, and then the player's next step.
Task<> HolidayRoomSceneManager::Stay() {
    co_await GivePresents();
    if (holidays.CurrentHolidayState() && !holidays.CurrentHolidayState()->roomTutorShown) co_await Teach();
    while (holidays.CurrentHoliday()) {
        if (std::exchange(hasChanged, false)) co_await ShowProgress();
        if (const HolidayRoomUpgrade* dialogue = NextDialogue()) {
            const std::string lines = holidays.CurrentHoliday()->HolidayId + "/" + dialogue->UpgradeId + "/";
            co_await Talk({{lines + "Bellboy/", TalkerPortrait::Riruzo, TalkerAnchor::BottomRight},
                           {lines + "Hostess/", TalkerPortrait::Elizabeth}});   // beside what they admire
            if (!holidays.SetUpgradePurchased(*dialogue, dialogue->UpgradeId)) break;
            hasChanged = true;
            SetRoomState();
            continue;
        }
        co_await Until([this] { return hasChanged || !holidays.CurrentHoliday(); });
    }
    Leave();
}

const HolidayRoomUpgrade* HolidayRoomSceneManager::NextDialogue() const {
    HolidayState* const state = holidays.CurrentHolidayState();
    if (state)
        for (const HolidayRoomUpgrade& each : holidays.CurrentHoliday()->upgradesList)
            if (each.UpgradeType == HolidayUpgradeType::Dialogue && !HolidaysManager::IsUpgradePurchased(each, *state) &&
                HolidaysManager::IsUpgradeUnlocked(each, *state))
                return &each;
    return nullptr;
}

Task<> HolidayRoomSceneManager::ShowProgress() {
    HolidayState* const state = holidays.CurrentHolidayState();
    if (!state) co_return;
    const int points = HolidaysManager::CalculateUpgradePoints(*holidays.CurrentHoliday(), *state);
    co_await bar->ShowProgressChange(float(points), [this](int) { return GivePresents(); });
}

/// Also those that he had reached and not taken when the game ended.
Task<> HolidayRoomSceneManager::GivePresents() {
    for (int last = 0; const HolidayState* state = holidays.CurrentHolidayState();) {
        const int points = holidays.FindPresent(*state);
        if (points == 0 || points == last) co_return;
        last = points;
        co_await awards.GivingOutAwardAsync(
            {.CashData = *holidays.PresentFor(*state, points), .AnalyticsSource = "holiday_milestone_present"},
            [&holidays = holidays, id = state->id, points] { holidays.TakeUpgradeRoomReward(id, points); });
    }
}

Task<> HolidayRoomSceneManager::Teach() {
    const Holiday& holiday = *holidays.CurrentHoliday();
    const HolidayRoomUpgrade& first = holiday.upgradesList.front();
    const Ref<HolidayRoomUpgradeObject> thing = ThingOf(first);
    const std::string says = "Holidays/Tutor1/Text_";
    const auto say = [&says](int line, std::vector<LessonPlace> at = {}, LessonTap tap = LessonTap::OnIt) {
        return LessonStep{.says = says + std::to_string(line),
                          .at = std::move(at),
                          .who = TalkerPortrait::Rez,
                          .stands = TalkerAnchor::BottomRight,
                          .tap = tap,
                          .isDark = line != 4 && line != 5};   // there he looks at what he has done
    };
    Lesson lesson(holiday.HolidayId + "_room_tutor");
    if (!co_await lesson.Play({say(1), say(2)})) co_return;
    if (thing && !HolidaysManager::IsUpgradePurchased(first, *holidays.CurrentHolidayState()) && holidays.CanAfford(first)) {
        if (!co_await lesson.Step(say(3, {thing->hammer->button->node}))) co_return;
        if (!co_await lesson.Step(say(4, {variantsLayout->Accept->node}))) co_return;
    }
    if (!co_await lesson.Play({say(5), say(6, {bar->node}, LessonTap::Anywhere)})) co_return;
    if (HolidayState* const state = holidays.CurrentHolidayState()) state->roomTutorShown = true;
    lesson.End();
}

void HolidayRoomSceneManager::OnHammerClick(const Ref<HolidayRoomUpgradeObject>& thing) {
    const Holiday* holiday = holidays.CurrentHoliday();
    const HolidayRoomUpgrade* upgrade = holiday ? holiday->GetRoomUpgrade(thing->node->name) : nullptr;
    if (!upgrade) return;
    if (variantsLayout->IsActive()) OnCloseClick();
    if (!holidays.CanAfford(*upgrade)) {
        EventManager::Fire(HammerButton_NotEnoughtCurrency{*upgrade});
        return notEnough->Show();
    }
    variantsLayout->ShowVariantsLayout(*upgrade, thing);
}

void HolidayRoomSceneManager::OnAcceptClick() {
    variantsLayout->SetActive(false);
    if (holidays.SetUpgradePurchased(*variantsLayout->Upgrade(), variantsLayout->Chosen())) {
        hasChanged = true;
        Sound::Play(AudioEvent::ChestOpened);
        Tween::Punch(variantsLayout->Thing()->node, 0.2f, 0.6f).Play();
    }
    SetRoomState();
}

void HolidayRoomSceneManager::OnCloseClick() {
    variantsLayout->SetActive(false);
    SetRoomState();
}

void HolidayRoomSceneManager::OnInfoButtonClick() {
    windows.ShowWindow<TournamentInfoWindow>("holiday", TournamentInfoWindowTypes::HolidayXmas2022);
}

void HolidayRoomSceneManager::OpenMarket() {
    OffersController& offers = Inject();
    std::vector<OfferPtr> running;
    for (const RunningOffer& each : offers.Running(OfferType::HolidayOffer)) running.push_back(each.offer);
    if (!running.empty()) windows.ShowWindow<MultiOfferWindow>("holiday", running, std::string("offer_widget"));
}

/// The back key leads home.
class HolidayRoomHandler : public BackButtonHandler {
    std::function<void()> GetCommand() override {
        if (!room) return {};
        return [this] { room->Leave(); };
    }
    SceneSingleton<HolidayRoomSceneManager> room;
};
static const Installer holidayRoomInstaller("HolidayRoom", [](Container& c) { c.Single<HolidayRoomHandler>().As<BackButtonHandler>(); });
}
