#pragma once
#include "engine/object/Callbacks.h"
#include "engine/object/Object.h"
#include <functional>

namespace velmora {

struct Level_End;
struct Level_Started;

/// What a level is worth to a feature. It is asked when the level starts; whatever changes until its end, that is what the player gets.
class LevelWorth : public Object {
public:
    /// 0: such a level does not count.
    explicit LevelWorth(std::function<int(const Level_Started&)> rule);

    int Current() const { return worth; }   // of the level that is being played
    CallbackList<int> OnWon, OnLost;        // one that counted, and its worth

private:
    void OnLevelStarted(const Level_Started& level) { worth = rule(level); }
    void OnLevelEnd(const Level_End& level);

    const std::function<int(const Level_Started&)> rule;
    int worth = 0;
};

}
