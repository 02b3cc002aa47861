/*
 * Shows around a level what it means to Otto: what it may bring, what it has brought, and what is
 * at stake or lost. The widget controller gives each window a look and a number taken from
 * DodozController; the views draw such numbers with a sign, a multiplier and a pile of biscuits.
 * Each view fills itself in OnEnable and may go on in PlayShowAnim. Before a level they read
 * NextIncome, during and after it Income.
 */
#include "core/Installer.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/object/Container.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "events/dodoz/DodozSkinInfo.h"
#include "events/dodoz/DodozWindows.h"
#include "messages/DodozState.h"
#include "meta/lessons/Lesson.h"
#include "ui/external/LevelWidget.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

LevelWidgetRow Row(WidgetPlace place, const char* look, int (*number)(const DodozController&)) {
    // The controller is looked up at each call and asked whether it is running, so once the event
    // stops the row gives 0 and not an old number.
    return {place, look, [number] {
                DodozController& dodoz = Inject();
                return dodoz.IsRunning() ? number(dodoz) : 0;
            }};
}
// From and To are equal until a win is booked. A stake of 6 on 40 gives 6 while To is 40, and 0
// once it is 46.
int LostNow(const DodozController& dodoz) { return dodoz.Income().To > dodoz.Income().From ? 0 : dodoz.Income().Worth; }

/// What a level means to Otto, in the windows around it.
struct DodozWidgetController : LevelWidget {
    DodozWidgetController()
        : LevelWidget(
              "Dodoz",
              {Row(WidgetPlace::PlayWindow, "otto/PlayWidget", [](const DodozController& d) { return d.NextIncome().Worth; }),
               Row(WidgetPlace::WinWindow, "otto/WinWidget", [](const DodozController& d) { return d.Income().To - d.Income().From; }),
               Row(WidgetPlace::SecondChanceWindow, "otto/StakeWidget", &LostNow),
               Row(WidgetPlace::LevelExitWindow, "otto/StakeWidget", &LostNow),
               Row(WidgetPlace::RetryLevelWindow, "otto/LostWidget", &LostNow)}) {}
};

/// A pile of biscuits, as high as the row of wins.
class DodozLevelView : public ExternalWidgetView {
public:
    void Describe(Fields& f) override { f(FIELDS(pile, textCount, textMulti)); }

protected:
    // With mult 3 the text is x3 and the first three biscuits lie there; at 1 the text is hidden
    // and one biscuit remains. A multiplier above the pile's size shows the whole pile.
    void Show(int count, std::string_view sign, int mult) {
        textCount->SetText(Format("{0}{1}", sign, count));
        textMulti->SetText(Format("x{0}", mult));
        textMulti->SetActive(mult > 1);
        for (int i = 0; i < int(pile.size()); ++i) pile[i]->SetActive(i < mult);
    }
    Task<> Drop(int number) {
        if (number < 1 || number > int(pile.size())) co_return;
        const Ref<Node> biscuit = pile[number - 1];
        biscuit->SetActive(true);
        biscuit->position = {0, -120};
        Sound::PlayStep(AudioEvent::OttoBiscuit, number - 1);
        co_await Tween::Move(biscuit, {}, 0.45f).Ease(Ease::OutBounce).Play().Ended();
    }

    std::vector<Ref<Node>> pile;
    Ref<Text> textCount, textMulti;
    DodozController& dodoz = Inject();
};

class DodozPlayWindowWidget : public DodozLevelView {
public:
    void Describe(Fields& f) override {
        DodozLevelView::Describe(f);
        f(FIELDS(buttonInfo));
    }
    /// Explains itself, once.
    Task<> PlayShowAnim() override {
        const DataFile<DodozSkinInfo> skin = dodoz.SkinId();
        // isStarted is set when his room has been entered, so the lesson waits for that.
        if (!skin || !dodoz.NextIncome().IsOnLastLocation || !dodoz.Current().isTutorMultNeedShow || !dodoz.Current().isStarted) co_return;
        Lesson lesson("dodoz_multiplier");
        if (!co_await lesson.Step({.says = skin->MultiTutorial1Text,
                                   .at = {node},
                                   .who = TalkerPortrait::Elizabeth,
                                   .stands = TalkerAnchor::BottomLeft,
                                   .tap = LessonTap::Anywhere}))
            co_return;
        dodoz.HandleMultiplierTaught();
        lesson.End();
    }

private:
    void OnEnable() override {
        const DodozCurrencyChangeInfo next = dodoz.NextIncome();
        Show(next.Worth, "+", next.Mult);
        Listen<&DodozPlayWindowWidget::OnButtonClick>(buttonInfo->OnClick);
    }
    void OnButtonClick() { windows.ShowWindow<DodozMultInfoWindow>("play_window"); }
    Ref<Button> buttonInfo;
    WindowManager& windows = Inject();
};

/// Counts what the level has brought; then the row of wins gets longer.
class DodozMultiWinWidget : public DodozLevelView {
    // Starts with the multiplier the level was played with; the longer row comes at the end of
    // PlayShowAnim.
    void OnEnable() override { Show(dodoz.Income().To - dodoz.Income().From, "+", dodoz.Income().Mult); }
    Task<> PlayShowAnim() override {
        const int gained = dodoz.Income().To - dodoz.Income().From, mult = dodoz.ActualMultiplier();
        co_await Tween::Value(0, float(gained), 0.7f, [this](float count) { textCount->SetText(Format("+{0}", int(count))); })
            .For(this)
            .Play()
            .Ended();
        textCount->SetText(Format("+{0}", gained));
        // At the highest multiplier a win adds nothing, so no biscuit falls; from 2 to 3 the third
        // one does.
        if (!dodoz.Income().IsOnLastLocation || mult <= dodoz.Income().Mult) co_return;
        co_await Drop(mult);
        SkipCurrentAnim();
    }
    void SkipCurrentAnim() override {
        // Goes straight to the final state. PlayShowAnim ends with it after a drop, so both ways
        // leave the same picture.
        Show(dodoz.Income().To - dodoz.Income().From, "+",
             dodoz.Income().IsOnLastLocation ? dodoz.ActualMultiplier() : dodoz.Income().Mult);
    }
};

/// What is at stake, and then what is gone: the pile crumbles, and Otto looks at you.
class DodozScoreView : public DodozLevelView {
public:
    void Describe(Fields& f) override {
        DodozLevelView::Describe(f);
        f(FIELDS(isLost));
    }

private:
    void OnEnable() override { Show(dodoz.Income().Worth, "-", dodoz.Income().Mult); }
    Task<> PlayShowAnim() override {
        if (!isLost || !dodoz.Income().IsOnLastLocation || dodoz.Income().Mult < 2) co_return;
        co_await RealSeconds(0.4);
        // From the top down to the second biscuit: at 4 the indices 3, 2 and 1 fall and the first
        // stays. The tweens are not awaited, so each biscuit starts 0.12 seconds after the last
        // while that one is still falling.
        for (int i = dodoz.Income().Mult - 1; i > 0 && i < int(pile.size()); --i) {
            Tween::Turn(pile[i], i % 2 ? 80.f : -80.f, 0.5f).Play();
            Tween::Fade(pile[i], 0, 0.5f).Play();
            Tween::Move(pile[i], {i % 2 ? 70.f : -70.f, 90}, 0.5f).Ease(Ease::InQuad).Play();
            co_await RealSeconds(0.12);
        }
        Sound::Play(AudioEvent::PlaceLost);
        textMulti->SetTerm("DodozAndYummies/Lost", {{"0", dodoz.Income().Mult}});
    }
    // Filled through Describe. Unless it is set, the view just shows the stake and the pile
    // stands.
    bool isLost = false;
};

const Installer dodozAroundLevelsInstaller("DodozAroundLevels", [](Container& c) {
    c.Single<DodozWidgetController>().As<IExternalWidget>();
    ComponentTypes::Add<DodozPlayWindowWidget, DodozMultiWinWidget, DodozScoreView>();
});
}

}
