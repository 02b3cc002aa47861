#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "core/events/LevelEvents.h"
#include "core/events/WalletEvents.h"
#include "engine/AtEnd.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "level/boosters/StageBoosterButton.h"
#include "level/hud/StageUI.h"
#include "level/orders/FrozenOrders.h"
#include "level/tutorial/LevelTutorialController.h"
#include "meta/lessons/Lesson.h"
#include "meta/lessons/PlayWindowExternalTutorial.h"
#include "state/tutorials/TutorialLimiterController.h"
#include "state/wallet/BoostersController.h"
#include "tournaments/board/TournamentPrizes.h"
#include "tournaments/skyvoyage/SkyVoyageActiveTournamentModel.h"
#include "tournaments/state/TournamentData.h"

// What the voyage shows while a level is played, and beside the boosters before it.

namespace velmora {

namespace {

using Voyage = SkyVoyageActiveTournamentModel;

/// How much fuel the level will bring. What a helper adds flies down to it.
class SkyVoyageLevelFuelWidget : public Component {
    void Describe(Fields& f) override { f(FIELDS(root, icon, fuelCounter, fuelFlyCounter)); }
    void OnCreate() override {
        Listen<Level_Prepare, &SkyVoyageLevelFuelWidget::OnPrepare>();
        Listen<Level_Started, &SkyVoyageLevelFuelWidget::OnStarted>();
        Listen<Level_End, &SkyVoyageLevelFuelWidget::Hide>();
        Listen<&SkyVoyageLevelFuelWidget::OnBonusFuelChanged>(voyage.BonusFuelChanged);
    }
    void OnEnable() override { OnPrepare(); }

    void OnPrepare() { Show(voyage.NextLevelCount()); }
    void OnStarted() { Show(voyage.LevelCount()); }
    void Show(int fuel) {
        shown = fuel;
        root->SetActive(voyage.IsFuelEarned() && voyage.IsQualified());
        fuelFlyCounter->SetActive(false);
        fuelCounter->SetText(Format("{0}", fuel));
    }
    void Hide() { root->SetActive(false); }
    void OnBonusFuelChanged() {
        const int now = voyage.LevelCount(), before = std::exchange(shown, now);
        if (now > before && root->IsActive()) Run(PlayFlyFuelAnim(now - before));
    }
    Task<> PlayFlyFuelAnim(int bonus) {
        const Ref<Node> label = fuelFlyCounter->node;
        fuelFlyCounter->SetText(Format("+{0}", bonus));
        label->position = {0, -150};
        label->SetActive(true);
        co_await Tween::Move(label, {0, 150}, 0.8f).Ease(Ease::InQuad).Play().Ended();
        Show(shown);
        Tween::Punch(icon, 0.35f, 0.5f).Play();
    }

    Ref<Node> root, icon;
    Ref<Text> fuelCounter, fuelFlyCounter;
    int shown = 0;
    Voyage& voyage = Inject();
};

/// On a booster's button: how much fuel it adds.
class SkyVoyageLevelBoosterButtonWidget : public Component {
    void Describe(Fields& f) override { f(FIELDS(booster, badge, text)); }
    void OnCreate() override {
        Listen<Level_Prepare, &SkyVoyageLevelBoosterButtonWidget::Refresh>();
        Listen<&SkyVoyageLevelBoosterButtonWidget::Refresh>(voyage.DataUpdated);
    }
    void OnEnable() override { Refresh(); }
    void Refresh() {
        if (const Ref<StageBoosterButton> button = node->FindAbove<StageBoosterButton>()) booster = button->booster;
        const int fuel = voyage.GetBonusFuelValueByBooster(booster);
        badge->SetActive(fuel > 0 && boosters.IsBoosterAvailable(booster) && voyage.IsFuelEarned() && voyage.IsQualified());
        text->SetText(Format("+{0}", fuel));
    }

    BoosterName booster = BoosterName::None;
    Ref<Node> badge;
    Ref<Text> text;
    Voyage& voyage = Inject();
    BoostersController& boosters = Inject();
};

// Lessons

constexpr const char* inLevelLesson = "sky_voyage_in_level_bonus_fuel_tutor_";
constexpr const char* fuelLesson = "sky_voyage_briefing_tutor_part_one_";
constexpr const char* boosterLesson = "sky_voyage_briefing_tutor_part_two_";

/// Boosters of the level bring fuel too.
class SkyVoyageLevelBonusTutorial : public Object, public ILevelTutorial {
    bool IsAvailable() override { return voyage.IsFuelEarned() && voyage.IsQualified() && !voyage.IsLessonGiven(inLevelLesson); }
    bool InProgress() const override { return isSpeaking; }
    Task<> Play() override {
        if (co_await limiter.GetTutorialState(TutorialId::SkyVoyageInLevelBonusFuelTutor) != TutorialState::FullTutorial)
            co_return voyage.SetLessonGiven(inLevelLesson);
        co_await Until([this] { return stage && stage->IsActive() && !ScreenLock::IsAny(); });
        LessonStep boosters{.says = "SkyVoyage/SkyVoyage/Level/RiruzoHat/Hint", .tap = LessonTap::Anywhere};
        for (const Ref<StageBoosterButton>& each : stage->node->FindAll<StageBoosterButton>(false))
            if (voyage.GetBonusFuelValueByBooster(each->booster) > 0) boosters.at.emplace_back(each->node);
        if (boosters.at.empty()) co_return;   // another level has some
        isSpeaking = true;
        AtEnd silent([this] { isSpeaking = false; });
        FrozenOrders patient(inLevelLesson);
        Lesson lesson(inLevelLesson);
        if (!co_await lesson.Play({std::move(boosters),
                                   {.says = "SkyVoyage/SkyVoyage/Level/RiruzoHat/Counter/Hint",
                                    .at = {stage->node->FindNode("levelFuel")},
                                    .tap = LessonTap::Anywhere}}))
            co_return;
        voyage.SetLessonGiven(inLevelLesson);
        limiter.SetTutorialCompleted(TutorialId::SkyVoyageInLevelBonusFuelTutor);
        lesson.End();
    }

    Voyage& voyage = Inject();
    TutorialLimiterController& limiter = Inject();
    SceneSingleton<StageUI> stage;
    bool isSpeaking = false;
};

/// In the window before a level: what it brings, and once he has qualified, that helpers bring more.
class SkyVoyagePlayWindowTutorial : public PlayWindowExternalTutorialBase {
    const char* Due() const {
        if (!voyage.IsFuelEarned()) return nullptr;
        const char* lesson = voyage.IsQualified() ? boosterLesson : fuelLesson;
        return voyage.IsLessonGiven(lesson) ? nullptr : lesson;
    }
    bool CheckCanBeShowed() override { return Due(); }
    Task<> Play() override {
        const char* due = Due();
        if (!due) co_return;
        Lesson lesson(due);
        if (!co_await lesson.Step(due == fuelLesson ? AboutFuel() : AboutBoosters())) co_return;
        voyage.SetLessonGiven(due);
        lesson.End();
    }

    static LessonStep AboutFuel() {
        return {.says = "SkyVoyage/SkyVoyage/StartLevel/Hostess/Hint",
                .at = {"skyVoyageLevelFuel"},
                .stands = TalkerAnchor::BottomRight,
                .tap = LessonTap::Anywhere,
                .window = WindowType::PlayWindow};
    }
    /// Whoever still has the one from his prize switches it on.
    LessonStep AboutBoosters() const {
        LessonStep step{.says = "SkyVoyage/SkyVoyage/StartLevel/Hostess/Hint2",
                        .at = {"SuperStaff", "SuperStation", "DoubleIncome"},
                        .stands = TalkerAnchor::TopLeft,
                        .tap = LessonTap::Anywhere,
                        .window = WindowType::PlayWindow};
        const CashData prize = prizes.ForQualifying(*voyage.ActiveTournament());
        for (const auto& [booster, count] : prize.Boosters()) {
            if (boosters.GetBoosterCount(booster) < 1 || boosters.IsBoosterActive(booster) || !boosters.IsBoosterAvailable(booster))
                continue;
            step.at = {node->FindNode(ToText(booster))};
            step.tap = LessonTap::OnIt;
            break;
        }
        return step;
    }

    Voyage& voyage = Inject();
    BoostersController& boosters = Inject();
    TournamentPrizes& prizes = Inject();
};

const Installer installer("SkyVoyageLevel", [](Container& c) {
    c.Single<SkyVoyageLevelBonusTutorial>().As<ILevelTutorial>();
    ComponentTypes::Add<SkyVoyageLevelFuelWidget, SkyVoyageLevelBoosterButtonWidget, SkyVoyagePlayWindowTutorial>();
});

}

}
