#pragma once
#include "engine/task/Task.h"

namespace velmora {

/// Rings once when its real time has come. Set anew, it forgets the old time.
class Alarm : public Object {
public:
    CallbackList<> OnRing;

    void Set(double realSeconds);
    void Stop() { waiting.Stop(); }
    bool IsSet() const { return !waiting.IsDone(); }

private:
    Task<> RingAfter(double realSeconds);
    Task<> waiting;
};

}
