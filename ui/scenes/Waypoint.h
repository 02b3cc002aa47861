#pragma once
#include "engine/object/Component.h"

namespace velmora {

/// A mark by which trees, widgets and lessons find a node of the scene.
class Waypoint : public Component {
public:
    Waypoint() { all.push_back(this); }
    ~Waypoint() override { std::erase(all, this); }
    void Describe(Fields& f) override;
    void SetTag(std::string newTag) { tag = std::move(newTag); }

    /// An active node with that tag, by chance when there are several. "bar/stool" may also be the stool below the bar.
    /// None, and a warning in the log, when there is none.
    static Ref<Node> Get(std::string_view tag);
    /// All active ones.
    static std::vector<Ref<Node>> GetAll(std::string_view tag);

protected:
    void OnEnable() override;

private:
    static inline std::vector<Waypoint*> all;
    std::string tag;
    bool globalVariable = false;   // all trees know the node by the tag
};

}
