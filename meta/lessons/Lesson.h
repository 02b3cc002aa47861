#pragma once
#include "core/kinds/WindowType.h"
#include "engine/object/Owned.h"
#include "engine/task/Task.h"
#include "meta/lessons/ScreenLock.h"
#include "meta/lessons/Talker.h"

namespace velmora {

/// What a step points at: a node, or the name of one in the window on top ("hangers/PetCat": below what is called "hangers"), or else
/// the tag of a waypoint.
struct LessonPlace {
    LessonPlace(Ref<Node> node, Size hole = {}) : node(std::move(node)), hole(hole) {}
    LessonPlace(const char* name, Size hole = {}) : name(name), hole(hole) {}
    LessonPlace(std::string name, Size hole = {}) : name(std::move(name)), hole(hole) {}
    /// The first that can be seen.
    Ref<Node> Find() const;

    std::string name;
    Ref<Node> node;
    Size hole;   // around its middle, 1 is a station's; none: as large as the thing itself
};

enum class LessonTap {
    OnIt,        // he has to tap what the finger points at
    Anywhere,    // he only has to look: any tap goes on
    MayPressIt,  // the same, but the thing hears a tap on it
    PressesIt,   // he only has to look, and then the game presses it for him
    DragsIt,     // onto the second place; a tap beside them goes on, too
};

/// One step: who says what, where the finger points, and what a tap does.
struct LessonStep {
    std::string says = "";              // none: the finger alone tells it
    std::vector<LessonPlace> at = {};   // none: he only speaks
    TalkerPortrait who = TalkerPortrait::Riruzo;
    TalkerAnchor stands = TalkerAnchor::BottomLeft;   // unless he would cover what he points at
    LessonTap tap = LessonTap::OnIt;
    WindowType window;           // comes before it; without it the lesson can't go on
    bool mayBeMissing = false;   // then the step is left out; else the lesson can't go on
    bool isLast = false;         // its tap ends the lesson, and may close the window that gives it
    bool isDark = true;          // all but what it points at
    int number = 0;              // by which statistics know it; 0: the next one
};

/// Teaches the player something, in the lobby, a window or a level. While it stands he can do only what it asks for; however it ends,
/// all is free again. One that doesn't find what it points at isn't learned, and rests for some minutes.
///
///     Lesson lesson("calendar");
///     if (!co_await lesson.Play({{.says = "Calendar/Lesson/1", .at = {"todayButton"}, .window = windowType<CalendarWindow>},
///                                {.says = "Calendar/Lesson/2", .at = {"goldenPath"}, .tap = LessonTap::Anywhere}})) co_return;
///     lesson.End();
class Lesson {
public:
    explicit Lesson(std::string id);
    Lesson(const Lesson&) = delete;
    ~Lesson();

    /// One step after the other. False when it can't go on.
    Task<bool> Play(std::vector<LessonStep> steps);
    Task<bool> Step(LessonStep step);
    /// Belongs to the step before.
    Task<bool> Say(LessonStep step);
    /// Tells the statistics that the next step has begun, where nothing is said.
    void BeginStep();
    void End();   // it was seen to its end
    /// In a pause of the lesson everything answers again.
    void LetPlayerAct(bool free);

private:
    class Course;
    Owned<Course> course;
    std::optional<ScreenLock> lock;
};

}
