#pragma once
#include "core/SceneSingleton.h"
#include "meta/lessons/TutorScreen.h"

namespace velmora {

/// A step in which somebody says something, and points at a thing that shall be tapped. The hole around it: 1 is a station's.
TutorScreenArgs Pointing(Ref<Node> target, std::string term, TalkerPortrait who, Size hole = {1, 1});

/// A lesson in the lobby. While it lives the player can do only what it asks for; however it ends, all is free again.
///
///     Lesson lesson("hotel_maps_new_player");
///     co_await lesson.Step({.Targets = {{button}}, .TalkerDates = {{.Term = "Tutorials/Map/1"}}});
///     lesson.End();
class Lesson {
public:
    explicit Lesson(std::string id);
    Lesson(const Lesson&) = delete;
    ~Lesson();

    /// Tells the statistics that the next step has begun.
    void BeginStep();
    Task<> Step(TutorScreenArgs args);
    /// Belongs to the step that runs.
    Task<> Say(TutorScreenArgs args);
    void End();   // it was seen to its end
    /// In a pause of the lesson everything answers again.
    void LetPlayerAct(bool free);

private:
    const std::string id;
    int step = 0;
    bool hasEnded = false;
    SceneSingleton<TutorScreen> screen;
};

}
