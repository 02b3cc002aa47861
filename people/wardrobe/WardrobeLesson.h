#pragma once
#include "meta/lessons/Lesson.h"

namespace velmora {

/// Opens the wardrobe and shows the player that he may try on everything, and that his own is worn everywhere: first by the hostess,
/// with the newest top that he has for her. `co_await lesson.Play(TeachWardrobe())`
std::vector<LessonStep> TeachWardrobe();

}
