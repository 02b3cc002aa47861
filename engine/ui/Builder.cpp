/*
 * Builds the node tree that a NodePlan describes and binds its nodes to the parts that components
 * ask for. Build makes a root, and Fill works down from it, with owners as a stack of the
 * components around the current node and the parts they have. Complete supplies what a plan leaves
 * out, from the component's template or from PlanFromNames, and AddUnplaced hides what is still
 * left. Fields that name a "#node" wait in links until the tree stands and FillLinks can look for
 * their targets.
 */
#include "engine/ui/Builder.h"
#include "engine/record/JsonReader.h"
#include "engine/ui/AutoPlan.h"
#include "engine/ui/BoxKeys.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/OptionalParts.h"
#include "engine/ui/Text.h"
#include <algorithm>
#include <stdexcept>

namespace velmora {

/// Reads the fields of a component. Those that name nodes are filled when all nodes are there.
class Builder::FieldReader : public JsonReader {
public:
    FieldReader(Builder& builder, Json fields, const NodePlan& plan, Node& node)
        : JsonReader(fields), builder(builder), plan(plan), node(node) {}

private:
    void Part(void* ref, const PartKind& kind) override { Add(Now(), {{}, ref, &kind, false, false}); }
    void PartList(void* list, const PartKind& kind) override {
        if (!Now().IsList()) Refuse("a list of \"#names\"");
        for (Json item : Now()) Add(item, {{}, list, &kind, true, false});
    }
    void Add(Json value, PartSlot slot) {
        if (!value.GetText().starts_with('#')) Refuse("the \"#name\" of a node");
        // The named node may not exist yet, so the link keeps the node where the search starts and
        // the plan that refuses on failure. Both must stay in place until FillLinks has run.
        builder.links.push_back({slot, std::string(value.GetText().substr(1)), &plan, &node});
    }

    Builder& builder;
    const NodePlan& plan;
    Node& node;
};

/// What the outer plan says goes before what the component's own template says.
static Box Over(const Box& base, const Box& said) {
    // A value equal to that of a fresh Box counts as unsaid, so an outer plan cannot set a field
    // back to its default. Over a base gap of 9, a gap changed to 24 wins, and an untouched one
    // leaves 9.
    static const Box untouched;
    Box box = base;
    for (const BoxKey& key : boxKeys)
        std::visit(
            [&](auto member) {
                if (said.*member != untouched.*member) box.*member = said.*member;
            },
            key.member);
    if (!said.isFloating) return box;
    // These three are not in boxKeys, so they are copied by hand.
    box.isFloating = true;
    box.anchor = said.anchor;
    box.shift = said.shift;
    return box;
}

// The views point into the plan's own strings, so the plan must outlive the set.
static void FindParts(const NodePlan& plan, std::set<std::string_view>& found) {
    found.insert(plan.parts.begin(), plan.parts.end());
    for (const NodePlan& child : plan.children) FindParts(child, found);
}

static const NodePlan* FindSlotNode(const NodePlan& plan, std::string_view slot) {
    if (plan.slot == slot) return &plan;
    for (const NodePlan& child : plan.children)
        if (const NodePlan* found = FindSlotNode(child, slot)) return found;
    return nullptr;
}

/// Moves what the names gave into the slots of a template that was made by hand.
static void FillSlots(NodePlan& plan, const NodePlan& fromNames) {
    // Children go first, so that nodes added below are not searched for slots as well. What the
    // names put into a slot the template lacks is left out here; AddUnplaced later makes such
    // parts hidden, lists excepted.
    for (NodePlan& child : plan.children) FillSlots(child, fromNames);
    if (plan.slot.empty()) return;
    if (const NodePlan* found = FindSlotNode(fromNames, plan.slot))
        plan.children.insert(plan.children.end(), found->children.begin(), found->children.end());
}

Node& Builder::Build(const NodePlan& plan, Node& parent) { return Build(plan, {}, parent); }

Component& Builder::BuildView(NodePlan plan, std::initializer_list<const ComponentType*> types, Node& parent) {
    Node& root = Build(plan, types, parent);
    for (Component* component : root.Components())
        if (&component->Type() == *types.begin()) return *component;
    plan.Refuse("the view is gone");
}

Node& Builder::Build(const NodePlan& plan, std::initializer_list<const ComponentType*> types, Node& parent) {
    Node& root = parent.AddChild(plan.name);
    // The root stays inactive until its links are filled. If something throws, it is destroyed, so
    // the parent does not keep half a tree.
    root.SetActive(false);
    try {
        Builder builder;
        for (const ComponentType* type : types) builder.AddOwner(root.Add(*type));
        builder.Fill(root, plan, 0);
        builder.FillLinks(root);
    } catch (...) {
        Object::Destroy(&root);
        throw;
    }
    root.alpha = plan.alpha;
    root.SetActive(plan.isActive);
    return root;
}

// Works out the completed plan without building its children. A scratch node takes the components,
// so that owners holds their parts, and it collects the merged box. The result is copied because
// completed goes away with the local builder.
NodePlan Builder::Complete(const NodePlan& plan, const ComponentType& view) {
    Node unseen;
    Builder builder;
    unseen.box = plan.box;
    builder.AddOwner(unseen.Add(view));
    for (const NodePlan::Component& component : plan.components) builder.AddComponent(unseen, plan, component);
    NodePlan whole = builder.Complete(unseen, plan, 0);
    whole.box = unseen.box;
    return whole;
}

// Entries of owners from ownersAbove on belong to this node, those before it to nodes around it.
// Components come before parts because Bind first tries what the node already has, and AddUnplaced
// follows the children because they may fill parts. The resize then takes this node's owners off
// the stack.
void Builder::Fill(Node& node, const NodePlan& given, std::size_t ownersAbove) {
    node.box = given.box;
    for (const NodePlan::Component& component : given.components) AddComponent(node, given, component);
    for (const std::string& part : given.parts) AddPart(node, given, part, ownersAbove);

    const NodePlan& plan = owners.size() > ownersAbove ? Complete(node, given, ownersAbove) : given;
    if (const std::string& term = given.term.empty() ? plan.term : given.term; !term.empty()) {
        Ref<Text> text = node.Get<Text>();
        (text ? *text : node.Add<Text>()).SetTerm(term);
    }
    for (const NodePlan& child : plan.children) {
        Node& made = node.AddChild(child.name.empty() && !child.parts.empty() ? child.parts[0] : child.name);
        made.alpha = child.alpha;
        made.SetActive(child.isActive);
        Fill(made, child);
    }
    AddUnplaced(node, plan, ownersAbove);
    owners.resize(ownersAbove);
}

Component& Builder::Make(Node& node, const ComponentType& type, const NodePlan& plan) {
    try {
        return node.Add(type);
    } catch (const std::exception& error) { plan.Refuse(std::string(type.name) + ": " + error.what()); }
}

void Builder::AddComponent(Node& node, const NodePlan& plan, const NodePlan::Component& wanted) {
    const ComponentType* type = ComponentTypes::Find(wanted.type);
    if (!type) plan.Refuse("there is no component " + wanted.type);
    // The index picks among components of the same type: 1 skips the first and sets the fields of
    // the second. If there are too few, a new one is added.
    int before = wanted.index;
    for (Component* present : node.Components())
        if (&present->Type() == type && before-- == 0) return SetFields(*present, wanted.fields, plan, true);
    Component& component = Make(node, *type, plan);
    SetFields(component, wanted.fields, plan, true);
    AddOwner(component);
}

// Parts that a field names are marked as filled, so a new component needs SetFields before this.
// For OptionalParts the unfilled ones are dropped after the marking, and the builder then asks for
// none of them.
void Builder::AddOwner(Component& component) {
    std::vector<PartSlot> parts = Description(component).parts;
    std::erase_if(parts, [](const PartSlot& part) { return part.isInner; });
    for (PartSlot& part : parts)
        for (const Link& link : links) part.isFilled |= link.slot.ref == part.ref;
    if (dynamic_cast<OptionalParts*>(&component)) std::erase_if(parts, [](const PartSlot& part) { return !part.isFilled; });
    owners.push_back({&component, std::move(parts)});
}

void Builder::SetFields(Component& component, const std::string& fields, const NodePlan& plan, bool areAllKnown) {
    if (fields.empty() || fields == "{}") return;
    std::string place = std::string(component.Type().name);
    JsonDocument document(fields);
    // Bind passes false, since a plan's data also goes to the component's template and may hold
    // names the component lacks.
    if (areAllKnown) {
        std::vector<std::string_view> names = Description(component).names;
        for (Json field : document.Root())
            if (std::find(names.begin(), names.end(), field.GetKey()) == names.end())
                plan.Refuse(place + " has no field \"" + std::string(field.GetKey()) + "\"");
    }
    try {
        FieldReader reader(*this, document.Root(), plan, *component.node);
        component.Describe(reader);
    } catch (const std::exception& error) { plan.Refuse(place + error.what()); }
}

void Builder::AddPart(Node& node, const NodePlan& plan, const std::string& name, std::size_t ownersAbove) {
    PartSlot* slot = FindSlot(name, ownersAbove);
    if (!slot) plan.Refuse("no component around it has a part \"" + name + "\"");
    if (slot->isFilled && !slot->isList) plan.Refuse("the part \"" + name + "\" stands elsewhere too");
    Bind(node, plan, *slot);
}

// A kind without a type has to be filled by the first try, since the type is read right after it.
void Builder::Bind(Node& node, const NodePlan& plan, PartSlot& slot) {
    if (slot.Fill(node)) return;
    const ComponentType& type = *slot.kind->type;
    if (!type.make) plan.Refuse("the part \"" + std::string(slot.name) + "\" needs a component that is a " + std::string(type.name));
    Component& component = Make(node, type, plan);
    SetFields(component, plan.data, plan, false);
    AddOwner(component);
    slot.Fill(node);
}

/// The nearest component above has it; at last those of the node itself.
PartSlot* Builder::FindSlot(std::string_view name, std::size_t ownersAbove) {
    PartSlot* filled = nullptr;
    const Node* around = nullptr;
    auto find = [&](Owner& owner) -> PartSlot* {
        // A filled part hides parts of that name on nodes further out. If a card's Title is taken
        // and the window's is open, the card's is returned, and AddPart refuses it instead of
        // using the window's.
        if (filled && around != &*owner.component->node) return nullptr;
        for (PartSlot& part : owner.parts) {
            if (part.name != name) continue;
            if (part.isList || !part.isFilled) return &part;
            filled = &part;
            around = &*owner.component->node;
        }
        return nullptr;
    };
    for (std::size_t i = ownersAbove; i-- > 0;)
        if (PartSlot* found = find(owners[i])) return found;
    for (std::size_t i = ownersAbove; i < owners.size(); ++i)
        if (PartSlot* found = find(owners[i])) return found;
    return filled;
}

Component* Builder::FindAround(const ComponentType* type) const {
    for (std::size_t i = owners.size(); i-- > 0;)
        if (!owners[i].parts.empty() && &owners[i].component->Type() == type) return owners[i].component;
    return nullptr;
}

/// Not an abstract one, and none of a kind that stands around it: a page's `window` is the window.
bool Builder::IsMakeable(const PartSlot& part) const {
    // A part without a type needs no component. Looking for one around also stops a component with
    // a part of its own type from nesting without end.
    const ComponentType* type = part.kind->type;
    return !type || (type->make && !FindAround(type));
}

/// Adds what the plan leaves out: from the component's own template, else from the names of its parts.
const NodePlan& Builder::Complete(Node& node, const NodePlan& given, std::size_t ownersAbove) {
    const NodePlan* plan = &given;
    // This node must have at least one owner by now; the first one names the template.
    std::string view(owners[ownersAbove].component->Type().name);
    if (plan->children.empty() && HasPlan("widgets/" + view)) {
        const NodePlan& own = ReadPlan("widgets/" + view, plan->data);
        node.box = Over(own.box, node.box);
        for (const NodePlan::Component& component : own.components) AddComponent(node, own, component);
        plan = &own;
    }

    std::set<std::string_view> placed;
    FindParts(*plan, placed);
    std::vector<const PartSlot*> missing;
    // The size is read after the template's components were added, so their parts count too.
    for (std::size_t i = ownersAbove; i < owners.size(); ++i)
        for (const PartSlot& part : owners[i].parts)
            if (!part.isFilled && !placed.contains(part.name) && IsMakeable(part)) missing.push_back(&part);
    if (missing.empty()) return *plan;

    // Links and callers keep pointers into completed, so its elements must not move when it grows.
    NodePlan& whole = completed.emplace_back(*plan);
    NodePlan fromNames = PlanFromNames({view, missing, given.lists.empty() ? plan->lists : given.lists, given.data});
    if (!whole.children.empty()) {
        FillSlots(whole, fromNames);
        return whole;
    }
    node.box = Over(fromNames.box, node.box);
    whole.children = std::move(fromNames.children);
    return whole;
}

/// Parts that stand nowhere exist hidden, so that code may speak to them.
void Builder::AddUnplaced(Node& node, const NodePlan& plan, std::size_t ownersAbove) {
    Node* hidden = nullptr;
    for (std::size_t i = ownersAbove, end = owners.size(); i < end; ++i)
        for (PartSlot& part : owners[i].parts) {
            if (part.isFilled || part.isList) continue;
            // The part may mean a component that already stands around it; that one is tried
            // before a new one is made.
            if (Component* around = part.kind->type ? FindAround(part.kind->type) : nullptr) part.Fill(*around->node);
            if (part.isFilled || !IsMakeable(part)) continue;
            if (!hidden) {
                hidden = &node.AddChild("Unplaced");
                hidden->SetActive(false);
            }
            NodePlan& alone = completed.emplace_back();
            alone.parts.push_back(std::string(part.name));
            alone.where = plan.where;
            Fill(hidden->AddChild(alone.parts[0]), alone);
        }
}

/// The nearest one: a template that is used twice means its own nodes each time.
static Ref<Node> FindNearest(Node& from, const Node& root, const std::string& name) {
    // Goes outwards from the node that holds the link: the node itself, what FindNode gives, then
    // its parent, up to root. The start must lie within root, or the walk would miss its end. Two
    // cards with an "Icon" each link to their own.
    for (Node* around = &from;; around = &*around->Parent()) {
        if (around->name == name) return around;
        if (Ref<Node> found = around->FindNode(name)) return found;
        if (around == &root) return {};
    }
}

void Builder::FillLinks(Node& root) {
    for (Link& link : links) {
        Ref<Node> target = FindNearest(*link.node, root, link.name);
        if (!target) link.plan->Refuse("there is no node \"#" + link.name + "\"");
        if (!link.slot.Fill(*target)) link.plan->Refuse("\"#" + link.name + "\" has no " + std::string(link.slot.TypeName()));
    }
}

}
