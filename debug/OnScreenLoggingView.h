#pragma once
#include "core/utils/ObjectPool.h"
#include "engine/Log.h"

namespace velmora {

/// The log above the game, for testers: a line shows for some seconds, and what comes again meanwhile counts it up.
class OnScreenLoggingView : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    struct Entry {
        std::string text;
        Ref<Node> line;
        int count = 0;
        double from = 0, until = 0;   // real seconds
    };
    void OnUpdate() override;
    void OnLine(const Log_Line& line);
    void Show(const Log_Line& line);

    Ref<ObjectPool> pool;
    Ref<Node> container;
    std::vector<Entry> entries;   // the oldest first
    bool isShowing = false;
};

}
