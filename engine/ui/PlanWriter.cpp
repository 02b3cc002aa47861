/*
 * Writes a tree of node plans as JSON text, leaving out most values that are at their default.
 * Write puts down one node and calls itself through WriteChildren for those below, all appending
 * to the same text. Commas come from two sources: between the keys of a node from isFirst, and
 * within lists and the components from the last character written. A root named "a" with one
 * untouched child gives {"name": "a", "children": [, then a new line with two spaces and {}]}.
 */
#include "engine/record/Json.h"
#include "engine/ui/BoxKeys.h"
#include "engine/ui/NodePlan.h"
#include <charconv>
#include <utility>

namespace velmora {

namespace {

/// One node in one line, its children below it.
class PlanWriter {
public:
    std::string text;

    // The depth matters just for the indentation of the children. isFirst is set anew here because
    // a node begins its own object while that of its parent is still open.
    void Write(const NodePlan& plan, int depth) {
        text += '{';
        isFirst = true;
        if (!plan.name.empty()) Text("name", plan.name);
        if (plan.parts.size() == 1) Text("part", plan.parts[0]);
        if (plan.parts.size() > 1) List("part", plan.parts, [this](const std::string& part) { AppendJsonText(text, part); });
        if (!plan.slot.empty()) Text("slot", plan.slot);
        if (!plan.isActive) Key("active") += "false";
        if (plan.alpha != 1) Value("alpha", plan.alpha);
        // Goes in as it stands, without quotes or escapes, so data must already be valid JSON. The
        // same holds for the fields of a component.
        if (!plan.data.empty()) Key("data") += plan.data;
        if (!plan.term.empty()) Text("term", plan.term);
        WriteBox(plan.box);
        if (!plan.components.empty()) {
            Key("components") += '{';
            for (const NodePlan::Component& component : plan.components) WriteComponent(plan, component);
            text += '}';
        }
        if (!plan.children.empty()) WriteChildren(plan, depth);
        text += '}';
    }

private:
    // Returns the whole text, so that the caller appends the value right behind the key.
    std::string& Key(std::string_view name) {
        if (!std::exchange(isFirst, false)) text += ", ";
        AppendJsonText(text, name);
        return text += ": ";
    }
    void Text(std::string_view name, std::string_view value) { AppendJsonText(Key(name), value); }
    void WriteComponent(const NodePlan& plan, const NodePlan::Component& component) {
        if (component.index > 0) return;   // stands in the list of the first
        std::vector<const NodePlan::Component*> all;
        // Collects this component and those of its type with an index above 0, in the order of the
        // plan. Two of type "Image" become one key with a list; a single one is written without
        // brackets.
        for (const NodePlan::Component& one : plan.components)
            if (one.type == component.type && (one.index > 0 || &one == &component)) all.push_back(&one);
        // isFirst was used up by the key "components", so the opening brace as last character
        // tells that no component is written yet.
        if (text.back() != '{') text += ", ";
        AppendJsonText(text, component.type);
        text += all.size() > 1 ? ": [" : ": ";
        for (const NodePlan::Component* one : all) {
            if (one != all[0]) text += ", ";
            text += one->fields.empty() ? "{}" : one->fields;
        }
        if (all.size() > 1) text += ']';
    }
    template <class Items, class Append> void List(std::string_view name, const Items& items, Append&& append) {
        Key(name) += '[';
        for (const auto& item : items) {
            // A number or a quoted text does not end in '[', so that character means that the list
            // is still empty.
            if (text.back() != '[') text += ", ";
            append(item);
        }
        text += ']';
    }
    void Number(float number) {
        char digits[32];
        // to_chars writes the shortest digits that read back as the same float, whatever the
        // locale. It adds no terminating zero, hence the end pointer.
        text.append(digits, std::to_chars(digits, digits + sizeof digits, number).ptr);
    }
    void Numbers(std::string_view name, std::initializer_list<float> numbers) {
        List(name, numbers, [this](float number) { Number(number); });
    }

    void Value(std::string_view name, float value) { Key(name), Number(value); }
    void Value(std::string_view name, Vec2 value) { Numbers(name, {value.x, value.y}); }
    void Value(std::string_view name, bool value) { Key(name) += value ? "true" : "false"; }
    void Value(std::string_view name, const std::string& value) { Text(name, value); }
    void Value(std::string_view name, Color value) { Text(name, ToText(value)); }
    template <class E>
    requires std::is_enum_v<E>
    void Value(std::string_view name, E value) { Text(name, ToText(value)); }

    // A key is written when its value differs from that of a fresh Box, so changing a default
    // there changes what the plans without that key mean. The type of the member picks the
    // overload of Value.
    void WriteBox(const Box& box) {
        static const Box untouched;
        for (const BoxKey& key : boxKeys)
            std::visit(
                [&](auto member) {
                    if (box.*member != untouched.*member) Value(key.name, box.*member);
                },
                key.member);
        if (box.isFloating) Numbers("at", {box.anchor.x, box.anchor.y, box.shift.x, box.shift.y});
    }

    void WriteChildren(const NodePlan& plan, int depth) {
        // Children of the root are indented by 2 spaces, their children by 4.
        const std::string indent = "\n" + std::string(std::size_t(depth + 1) * 2, ' ');
        Key("children") += '[';
        for (const NodePlan& child : plan.children) {
            if (&child != &plan.children[0]) text += ',';
            text += indent;
            Write(child, depth + 1);
        }
        text += ']';
        // An empty child leaves isFirst true; a key written after the children would then lack its
        // comma.
        isFirst = false;
    }

    bool isFirst = true;
};

}

std::string WritePlan(const NodePlan& plan) {
    PlanWriter writer;
    writer.Write(plan, 0);
    return writer.text + "\n";
}

}
