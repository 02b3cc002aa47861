/*
 * Plays the scene in which two staff members speak, a key button pops up, the player taps it and
 * the key flies to the achievements button, which cannot be used until it lands. One coroutine
 * drives all of this; the click handlers bound on enable only set a flag it waits for or finish
 * the tutor. Setup must run before another showing, because the flight leaves the key moved and
 * shrunk to nothing.
 */
#include "people/achievements/AchievementsTutorWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "meta/lessons/Lesson.h"
#include "people/achievements/AchievementsProgressController.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<AchievementsTutorWindow> window;

static constexpr float flyTime = 0.68f;

void AchievementsTutorWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(takeKeyButton, showAchievementsButton));
}

void AchievementsTutorWindow::Setup() {
    isKeyTaken = false;
    showAchievementsButton->SetActive(false);
    takeKeyButton->SetActive(false);
    takeKeyButton->node->position = {};
    takeKeyButton->node->scale = {1, 1};
}

Task<> AchievementsTutorWindow::ShowTutor() {
    Lesson lesson("achievements_widget");
    co_await RealSeconds(0.3);
    co_await lesson.Play({{.says = "Achievements/BookTutor/Hostess/0", .who = TalkerPortrait::Elizabeth, .isDark = false},
                          {.says = "Achievements/BookTutor/Bellboy/0", .stands = TalkerAnchor::BottomRight, .isDark = false}});
    takeKeyButton->SetActive(true);
    showAchievementsButton->SetActive(true);
    showAchievementsButton->SetInteractable(false);   // until it has its key
    takeKeyButton->node->scale = {0.2f, 0.2f};
    co_await Tween::Scale(takeKeyButton->node, 1, 0.5f).Ease(Ease::OutBack).Play().Ended();
    if (!co_await lesson.Step({.at = {takeKeyButton->node}})) lesson.LetPlayerAct(true);   // he finds it himself
    // A tap on the key is what ends this wait, whether or not the lesson step was completed.
    co_await Until([this] { return isKeyTaken; });
    co_await Fly();
    showAchievementsButton->SetInteractable(true);
    co_await lesson.Step({.at = {showAchievementsButton->node}, .isLast = true});
    lesson.End();
}

void AchievementsTutorWindow::OnEnable() {
    Listen<&AchievementsTutorWindow::TakeKey>(takeKeyButton->OnClick);
    Listen<&AchievementsTutorWindow::Finish>(showAchievementsButton->OnClick);
}

void AchievementsTutorWindow::Finish() {
    // The flag has to be set before hiding: ShowAchievements::Open waits for this window and then
    // reads it to decide whether the cabinet opens.
    achievements.SetWidgetTutorFinished();
    Hide();
}

/// It hurries sideways first, and drops into its place.
TweenEnd AchievementsTutorWindow::Fly() {
    const Ref<Node> key = takeKeyButton->node;
    // Setup leaves the key at position zero, so the difference of the two centres can serve as its
    // target. With the button at (900, 100) and the key at (640, 360) it goes to (260, -260).
    const Vec2 way = Layout::OnScreen(*showAchievementsButton->node).Centre() - Layout::OnScreen(*key).Centre();
    return Sequence()
        .Append(Tween::To(&*key, key->position.x, way.x, flyTime).Ease(Ease::OutQuad))
        .Join(Tween::To(&*key, key->position.y, way.y, flyTime).Ease(Ease::InBack))
        .Join(Tween::Scale(key, 0.25f, flyTime).Ease(Ease::InQuad))
        .Append(Tween::Punch(showAchievementsButton->node, 0.4f, 0.5f))
        .Join(Tween::Scale(key, 0, 0.1f))
        .Play()
        .Ended();
}

}
