/*
 * Shows the player what fuel a level is worth, and teaches him about it before and during play.
 * The fuel counter and the booster badges read their numbers from the voyage model, and refresh on
 * level events and on the model's own callbacks. Two tutorials, one inside the level and one in
 * the window before it, choose their texts and their marks through VoyageLesson, which knows a
 * full and a brief telling. A lesson is marked as given only after it was played to its end, or
 * when the limiter rules out the full one.
 */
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

class PlayWindow;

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
    // A widget enabled after Level_Prepare has fired still gets its number this way.
    void OnEnable() override { OnPrepare(); }

    void OnPrepare() { Begin(voyage.NextLevelCount()); }
    void OnStarted() { Begin(voyage.LevelCount()); }
    void Begin(int fuel) {
        root->SetActive(voyage.IsEarning() && voyage.IsQualified());
        // Without this a label still falling from before would go on and punch the icon after the
        // counter was reset.
        fall.Kill();
        Show(fuel);
    }
    void Show(int fuel) {
        shown = fuel;
        fuelFlyCounter->SetActive(false);
        fuelCounter->SetText(Format("{0}", fuel));
    }
    void Hide() { root->SetActive(false); }
    void OnBonusFuelChanged(int by) {
        // Fuel that is taken away gets no animation, and a hidden counter needs none.
        if (by < 0 || !root->IsActive()) return;
        const int before = shown;
        Show(before);   // what still falls has arrived
        // The label shows the difference of the totals, not the reported amount, so factor and
        // decor are included: a booster worth 2 on a doubled level flies as +4. When a +2 is still
        // falling towards 12 and a +5 follows, the counter jumps to 12 at once and the label then
        // carries 5 towards 17.
        shown = voyage.LevelCount();
        PlayFlyFuelAnim(shown - before);
    }
    void PlayFlyFuelAnim(int bonus) {
        const Ref<Node> label = fuelFlyCounter->node;
        fuelFlyCounter->SetText(Format("+{0}", bonus));
        // Y grows downwards, so the label falls from 150 above to 150 below. It must be put back
        // each time, as the last flight left it at the bottom.
        label->position = {0, -150};
        label->SetActive(true);
        // The counter changes only on arrival. It reads the field then, not a copy from now.
        fall.Replace(Tween::Move(label, {0, 150}, 0.8f).Ease(Ease::InQuad).OnComplete([this] {
            Show(shown);
            Tween::Punch(icon, 0.35f, 0.5f).Play();
        }));
    }

    Ref<Node> root, icon;
    Ref<Text> fuelCounter, fuelFlyCounter;
    Tween fall;
    int shown = 0;   // also what still falls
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
        // On a button of the level the booster is taken from that button; elsewhere, as in the
        // window before a level, the value set on the component stays.
        if (const Ref<StageBoosterButton> button = node->FindAbove<StageBoosterButton>()) booster = button->booster;
        const int fuel = voyage.GetBonusFuelValueByBooster(booster);
        // An unqualified player sees no badge, because the model adds nothing for helpers until
        // then.
        badge->SetActive(fuel > 0 && boosters.IsBoosterAvailable(booster) && voyage.IsEarning() && voyage.IsQualified());
        text->SetText(Format("+{0}", fuel));
    }

    BoosterName booster = BoosterName::None;
    Ref<Node> badge;
    Ref<Text> text;
    Voyage& voyage = Inject();
    BoostersController& boosters = Inject();
};

// Lessons

/// In full it is given in each voyage; to who is told shortly only once.
struct VoyageLesson {
    const char *full, *brief;

    const char* For(const Voyage& voyage) const { return voyage.IsToldShortly() ? brief : full; }
    // The brief telling is remembered for good, the full one for the active voyage alone.
    bool IsGiven(const Voyage& voyage) const { return voyage.IsToldShortly() ? voyage.WasTaught(brief) : voyage.IsLessonGiven(full); }
    void SetGiven(Voyage& voyage) const {
        if (voyage.IsToldShortly()) voyage.SetTaught(brief);
        // Marked in both cases: if the player stops being told shortly during this voyage, he does
        // not get the full lesson on top of the brief one.
        voyage.SetLessonGiven(full);
    }
};
constexpr VoyageLesson inLevelLesson{"sky_voyage_in_level_bonus_fuel_tutor_", "short_sky_voyage_in_level_bonus_fuel_tutor"};
constexpr VoyageLesson fuelLesson{"sky_voyage_briefing_tutor_part_one_", "short_sky_voyage_briefing_level_fuel"};
constexpr VoyageLesson boosterLesson{"sky_voyage_briefing_tutor_part_two_", "short_sky_voyage_briefing_boosters"};

/// Boosters of the level bring fuel too.
class SkyVoyageLevelBonusTutorial : public Object, public ILevelTutorial {
    bool IsAvailable() override { return voyage.IsEarning() && voyage.IsQualified() && !inLevelLesson.IsGiven(voyage); }
    bool InProgress() const override { return isSpeaking; }
    Task<> Play() override {
        // The limiter is asked only about the full telling. If it does not allow that, the lesson
        // counts as given, so that it is not asked again in this voyage.
        if (!voyage.IsToldShortly() &&
            co_await limiter.GetTutorialState(TutorialId::SkyVoyageInLevelBonusFuelTutor) != TutorialState::FullTutorial)
            co_return inLevelLesson.SetGiven(voyage);
        // Steps() searches the nodes of the stage, so the stage must be there and active first.
        // Waiting for the screen lock keeps two lessons from speaking at once.
        co_await Until([this] { return stage && stage->IsActive() && !ScreenLock::IsAny(); });
        const std::vector<LessonStep> steps = Steps();
        // This happens only in the brief telling when no button brings fuel, as the full one
        // always has the step about the counter. Nothing is marked, so the lesson stays available.
        if (steps.empty()) co_return;   // the next level may have helpers
        isSpeaking = true;
        // Resets the flag on every way out, also when the lesson is broken off below; otherwise
        // InProgress() would stay true.
        AtEnd silent([this] { isSpeaking = false; });
        // Orders stand still until this goes out of scope at the end of Play.
        FrozenOrders patient(inLevelLesson.full);
        Lesson lesson(inLevelLesson.For(voyage));
        // A lesson that was broken off is not marked and may come again.
        if (!co_await lesson.Play(steps)) co_return;
        inLevelLesson.SetGiven(voyage);
        limiter.SetTutorialCompleted(TutorialId::SkyVoyageInLevelBonusFuelTutor);
        lesson.End();
    }

    /// Who is told shortly hears only of the simple ones.
    std::vector<LessonStep> Steps() const {
        const bool isBrief = voyage.IsToldShortly();
        const char* says =
            isBrief ? "Tutorials/FtueTutorials/SkyVoyage/Tutorial4/Hostess/Step1" : "SkyVoyage/SkyVoyage/Level/RiruzoHat/Hint";
        LessonStep helpers{.says = says, .tap = LessonTap::Anywhere};
        bool areThere = false;
        for (const Ref<StageBoosterButton>& each : stage->node->FindAll<StageBoosterButton>(false)) {
            if (voyage.GetBonusFuelValueByBooster(each->booster) == 0) continue;
            areThere = true;
            if (!isBrief || each->booster == BoosterName::DjinnTonic || each->booster == BoosterName::Rocket)
                helpers.at.emplace_back(each->node);
        }
        std::vector<LessonStep> steps;
        if (areThere) steps.push_back(std::move(helpers));
        // The full telling goes on from the helpers to the counter. With no helper on the stage it
        // consists of this step alone.
        if (!isBrief)
            steps.push_back({.says = "SkyVoyage/SkyVoyage/Level/RiruzoHat/Counter/Hint",
                             .at = {stage->node->FindNode("levelFuel")},
                             .tap = LessonTap::Anywhere});
        return steps;
    }

    Voyage& voyage = Inject();
    TutorialLimiterController& limiter = Inject();
    SceneSingleton<StageUI> stage;
    bool isSpeaking = false;
};

/// In the window before a level: what it brings, and once he has qualified, that helpers bring more.
class SkyVoyagePlayWindowTutorial : public PlayWindowExternalTutorialBase {
    const VoyageLesson& Next() const { return voyage.IsQualified() ? boosterLesson : fuelLesson; }
    bool CheckCanBeShowed() override { return voyage.IsEarning() && HasHeardOfIt() && !Next().IsGiven(voyage); }
    // Before qualifying, the fuel lesson waits until the qualification window has told what the
    // voyage is.
    bool HasHeardOfIt() const { return voyage.IsQualified() || voyage.IsShown(StakeScene::Qualification, voyage.ActiveTournament()); }
    Task<> Play() override {
        // Chosen once, before any waiting: should the player qualify meanwhile, the lesson that is
        // marked is still the one he heard.
        const VoyageLesson& next = Next();
        Lesson lesson(next.For(voyage));
        if (voyage.IsToldShortly()) co_await RealSeconds(0.8);   // he looks at the window first
        // Comparing addresses works because Next() returns a reference to one of the two
        // constants, not a copy.
        if (!co_await lesson.Step(&next == &fuelLesson ? AboutFuel() : AboutBoosters())) co_return;
        next.SetGiven(voyage);
        lesson.End();
    }

    LessonStep AboutFuel() const {
        return {.says = voyage.IsToldShortly() ? "Tutorials/FtueTutorials/SkyVoyage/Tutorial1/Hostess/Step1"
                                               : "SkyVoyage/SkyVoyage/StartLevel/Hostess/Hint",
                .at = {"skyVoyageLevelFuel"},
                .tap = LessonTap::Anywhere,
                .window = windowType<PlayWindow>};
    }
    /// Whoever still has the one from his prize switches it on. Who is told shortly only looks.
    LessonStep AboutBoosters() const {
        LessonStep step{.says = "SkyVoyage/SkyVoyage/StartLevel/Hostess/Hint2",
                        .at = {"SuperStaff", "SuperStation", "DoubleIncome"},
                        .stands = TalkerAnchor::TopLeft,
                        .tap = LessonTap::Anywhere,
                        .window = windowType<PlayWindow>};
        if (voyage.IsToldShortly()) {
            step.says = "Tutorials/FtueTutorials/SkyVoyage/Tutorial3/Hostess/Step1";
            return step;
        }
        // Needs an active voyage, as the pointer is followed unchecked; CheckCanBeShowed asks for
        // IsEarning() beforehand.
        const CashData prize = prizes.ForQualifying(*voyage.ActiveTournament());
        // Takes the first booster of the prize that he owns, has not switched on and may use. Then
        // he must tap that very button, whose node has to bear the booster's name as ToText gives
        // it. If none fits, the step keeps pointing at all three and a tap anywhere ends it.
        for (const auto& [booster, count] : prize.Boosters()) {
            if (boosters.GetBoosterCount(booster) < 1 || boosters.IsBoosterActive(booster) || !boosters.IsBoosterAvailable(booster))
                continue;
            step.at = {std::string(ToText(booster))};
            step.tap = LessonTap::OnIt;
            break;
        }
        return step;
    }

    Voyage& voyage = Inject();
    BoostersController& boosters = Inject();
    TournamentPrizes& prizes = Inject();
};

// The types above are hidden in this file, so this is where the rest of the game gets them: the
// level tutorial through its interface, the components by their type.
const Installer skyVoyageLevelInstaller("SkyVoyageLevel", [](Container& c) {
    c.Single<SkyVoyageLevelBonusTutorial>().As<ILevelTutorial>();
    ComponentTypes::Add<SkyVoyageLevelFuelWidget, SkyVoyageLevelBoosterButtonWidget, SkyVoyagePlayWindowTutorial>();
});
}

}
