#pragma once
#include "engine/ui/NodePlan.h"
#include "engine/ui/Parts.h"
#include <deque>
#include <set>

namespace velmora {

/// Makes the nodes and components of one template, and fills all parts before anything of it becomes active.
class Builder {
public:
    /// Throws with the place that is wrong, and leaves nothing behind.
    static Node& Build(const NodePlan& plan, Node& parent);
    /// The same with these components on its node; gives the first.
    static Component& BuildView(NodePlan plan, std::initializer_list<const ComponentType*> types, Node& parent);

    /// The plan with what it leaves out.
    static NodePlan Complete(const NodePlan& plan, const ComponentType& view);

private:
    /// A component, and its parts that wait for their nodes.
    struct Owner {
        Component* component;
        std::vector<PartSlot> parts;
    };
    /// A field that names a node: "#name".
    struct Link {
        PartSlot slot;
        std::string name;
        const NodePlan* plan;
        Node* node;   // whose component has the field
    };
    class FieldReader;

    static Node& Build(const NodePlan& plan, std::initializer_list<const ComponentType*> types, Node& parent);
    void Fill(Node& node, const NodePlan& plan, std::size_t ownersAbove);
    void Fill(Node& node, const NodePlan& plan) { Fill(node, plan, owners.size()); }
    static Component& Make(Node& node, const ComponentType& type, const NodePlan& plan);
    void AddComponent(Node& node, const NodePlan& plan, const NodePlan::Component& wanted);
    void AddOwner(Component& component);
    void SetFields(Component& component, const std::string& fields, const NodePlan& plan, bool areAllKnown);
    void AddPart(Node& node, const NodePlan& plan, const std::string& name, std::size_t ownersAbove);
    void Bind(Node& node, const NodePlan& plan, PartSlot& slot);
    PartSlot* FindSlot(std::string_view name, std::size_t ownersAbove);
    const NodePlan& Complete(Node& node, const NodePlan& plan, std::size_t ownersAbove);
    Component* FindAround(const ComponentType* type) const;
    bool IsMakeable(const PartSlot& part) const;
    void AddUnplaced(Node& node, const NodePlan& plan, std::size_t ownersAbove);
    void FillLinks(Node& root);

    std::deque<Owner> owners;   // those around the current node, the nearest last
    std::deque<NodePlan> completed;
    std::vector<Link> links;
};

}
