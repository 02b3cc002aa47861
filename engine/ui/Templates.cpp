/*
 * Builds trees from plans and copies trees that already stand. Make and both forms of MakeView run
 * through MakeWhatCanBeMade, which makes a second try without Folders::findNewer when the first
 * one throws. Copying takes two passes over a shared map from originals to copies: nodes and
 * components first, parts afterwards, because a part may point to a node that is copied later.
 */
#include "engine/ui/Templates.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "engine/file/Folders.h"
#include "engine/record/Fields.h"
#include "engine/ui/Builder.h"
#include <unordered_map>

namespace velmora {

/// What a server has may be more than this game can make. Then what came with the game serves.
template <class F> static auto& MakeWhatCanBeMade(F make) {
    std::exception_ptr failure;
    std::string mistake;
    try {
        return make();
    } catch (const std::exception& error) {
        failure = std::current_exception();
        mistake = error.what();
    }
    auto findNewer = std::exchange(Folders::findNewer, {});
    AtEnd restore([&] { Folders::findNewer = std::move(findNewer); });
    // Without a hook the second try would only repeat the first, so the error goes out at once.
    if (!findNewer) std::rethrow_exception(failure);
    // When this try fails too, the caller gets the first error and the second is dropped.
    try {
        auto& made = make();
        Log::Error("{0}. What came with the game is taken.", mistake);
        return made;
    } catch (const std::exception&) { std::rethrow_exception(failure); }
}

Node& Templates::Make(const std::string& key, Node& parent) {
    return MakeWhatCanBeMade([&]() -> Node& { return Builder::Build(ReadPlan(key), parent); });
}

// A file in windows/ wins over one in widgets/. With neither, the plan holds just a name and the
// builder lays out every part.
static NodePlan PlanOfView(const ComponentType& type) {
    std::string name(type.name);
    for (const char* folder : {"windows/", "widgets/"})
        if (HasPlan(folder + name)) return ReadPlan(folder + name);
    NodePlan plan;
    plan.name = plan.where = name;
    return plan;
}

Component& Templates::MakeView(const ComponentType& type, Node& parent) {
    return MakeWhatCanBeMade([&]() -> Component& { return Builder::BuildView(PlanOfView(type), {&type}, parent); });
}

Component& Templates::MakeView(const ComponentType& type, const ComponentType& companion, Node& parent) {
    return MakeWhatCanBeMade([&]() -> Component& { return Builder::BuildView(PlanOfView(type), {&type, &companion}, parent); });
}

std::string Templates::Write(const ComponentType& type) {
    NodePlan plan = Builder::Complete(PlanOfView(type), type);
    plan.name.clear();   // the file's own
    return WritePlan(plan);
}

namespace {

/// Copies a tree, and lets what pointed into the original point into the copy.
class Copier {
public:
    Node& CopyNode(const Node& from, Node& parent) {
        Node& to = parent.AddChild(from.name);
        // No component may wake before FillParts has run, so the copy is held inactive from the
        // start.
        to.SetActive(false);
        copies[&from] = &to;
        to.box = from.box;
        to.position = from.position;
        to.scale = from.scale;
        to.turn = from.turn;
        to.alpha = from.alpha;
        to.isInteractable = from.isInteractable;
        for (Component* component : from.Components()) CopyComponent(*component, to);
        for (const Node* child : from.Children()) {
            Node& made = CopyNode(*child, to);
            // The child gets its own flag back, while the inactive top of the copy still holds the
            // whole tree.
            made.SetActive(child->IsActiveSelf());
        }
        return to;
    }
    void FillParts() {
        for (auto& [from, to] : components) {
            std::vector<PartSlot> theirs = Description(*from).parts, ours = Description(*to).parts;
            // Both components have the same type, so slot i means the same part in each. A part
            // inside the sample becomes its copy; one outside is shared with the original.
            for (std::size_t i = 0; i < ours.size(); ++i)
                for (Node* part : theirs[i].Nodes()) ours[i].Fill(copies.contains(part) ? *copies[part] : *part);
        }
    }

private:
    void CopyComponent(Component& from, Node& node) {
        Component& to = node.Add(from.Type());
        if (std::string fields = ToJson(from); fields != "{}") FromJson(fields, to);
        components.emplace_back(&from, &to);
    }
    std::unordered_map<const Node*, Node*> copies;
    std::vector<std::pair<Component*, Component*>> components;
};

}

Node& Templates::Copy(Node& sample, Node& parent) {
    Copier copier;
    Node& copy = copier.CopyNode(sample, parent);
    copier.FillParts();
    return copy;
}

}
