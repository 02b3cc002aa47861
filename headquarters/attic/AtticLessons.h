#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"

namespace velmora {

class MergeModel;
class Headquarters;
class WindowManager;
struct Window_Show;

/// Explains the attic and its merge board: first the way there and the first guest, later whatever comes up for the first time.
class AtticLessons : public Object {
public:
    AtticLessons();

    /// The house shows the way up as soon as there is something to cook with.
    bool IsStartDue() const;
    /// From the house to the first served guest. False: he has left before its end.
    Task<bool> TeachStart();

    static constexpr const char* startLesson = "HQ_MergeTutor";
    static constexpr const char* progressLesson = "HQ_MergeProgressTutor";
    bool IsLearned(const std::string& lesson) const;

private:
    void OnWindowShown(const Window_Show& shown);
    Task<> Accompany();

    bool isAccompanying = false, isTeachingStart = false;
    Headquarters& house = Inject();
    MergeModel& attic = Inject();
    WindowManager& windows = Inject();
};

}
