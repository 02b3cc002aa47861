#include "engine/ui/AutoPlan.h"
#include "engine/ui/PartLooks.h"
#include <algorithm>

namespace velmora {

namespace {

using Nodes = std::vector<NodePlan>;

void Append(std::vector<NodePlan>& to, std::vector<NodePlan> more) {
    to.insert(to.end(), std::make_move_iterator(more.begin()), std::make_move_iterator(more.end()));
}

NodePlan Group(Flow flow, float gap, std::vector<NodePlan> children) {
    NodePlan group;
    group.box.flow = flow;
    group.box.gap = gap;
    group.children = std::move(children);
    return group;
}

NodePlan Slot(std::string_view name, Flow flow, float gap, std::vector<NodePlan> children) {
    NodePlan slot = Group(flow, gap, std::move(children));
    slot.slot = name;
    return slot;
}

void PutAt(NodePlan& node, Vec2 anchor, Vec2 shift) {
    node.box.isFloating = true;
    node.box.anchor = anchor;
    node.box.shift = shift;
}

std::string_view SlotOf(const PartItem& item) {
    const PartName& name = item.name;
    if (item.isUnseen) return "unseen";
    if (item.IsBalance()) return "top";
    if (name.Has(Says::Developer)) return "developer";
    if (item.IsButton() && name.Has(Says::Closing)) return "corner";
    if (!item.IsButton() && (name.Has(Says::Header) || item.IsBadge())) return "header";
    if (item.part->isList) return "body";
    if (item.look == PartLook::Text) return "words";
    if (item.HasButtons()) return "footer";
    if (item.isHolder && name.words[0] == "left") return "left";
    if (item.isHolder && name.words[0] == "right") return "right";
    if (item.look == PartLook::Image && name.Has(Says::Scenery)) return "picture";
    return "body";
}

/// The window's own close button is the view's, where it has one.
void JoinCloseButtons(Nodes& corner) {
    auto own = std::find_if(corner.begin(), corner.end(), [](const NodePlan& node) { return node.parts[0] == "HideButton"; });
    if (own == corner.end() || corner.size() == 1) return;
    corner.erase(own);
    auto shown = std::find_if(corner.begin(), corner.end(), [](const NodePlan& node) { return node.isActive; });
    NodePlan& close = shown == corner.end() ? corner.front() : *shown;
    close.isActive = true;
    close.parts.push_back("HideButton");
}

/// Puts the parts into the slots of a window, or onto a card.
class Planner {
public:
    explicit Planner(const UnplacedParts& unplaced) : unplaced(unplaced), looks(unplaced.view), items(ArrangeParts(unplaced.parts)) {}
    NodePlan Plan() { return looks.IsWindow() ? PlanWindow() : PlanWidget(); }

private:
    Nodes Make(PartItem& item, bool isInButton = false);
    std::vector<std::string> DataOf(const PartItem& item) const;
    Nodes GroupBody();
    NodePlan PlanWindow();
    NodePlan PlanWidget();
    NodePlan PlanCard();
    NodePlan Describe(NodePlan widget) const;
    bool Has(PartLook look) const {
        return std::any_of(items.begin(), items.end(), [&](const PartItem& item) { return item.look == look; });
    }

    const UnplacedParts& unplaced;
    PartLooks looks;
    std::deque<PartItem> items;
};

std::vector<std::string> Planner::DataOf(const PartItem& item) const {
    if (!item.part->isList) return {""};
    auto given = unplaced.lists.find(std::string(item.part->name));
    if (given != unplaced.lists.end()) return given->second;
    return std::vector<std::string>(item.look == PartLook::Node || item.name.Has(Says::Closing) ? 1 : 3);
}

Nodes Planner::Make(PartItem& item, bool isInButton) {
    Nodes made;
    for (std::string& data : DataOf(item)) {
        NodePlan& node = made.emplace_back();
        node.parts.emplace_back(item.part->name);
        node.data = std::move(data);
        node.isActive = !item.isWaiting && !PartName::Is(item.name.words.back(), Says::Sample);
        looks.Draw(item, isInButton, node);
        if (item.part->isList && !node.box.text.empty() && !item.name.Has(Says::Closing)) looks.Number(node, made.size());
        for (int rank : {0, 1, 2})
            for (PartItem* held : item.held)
                if (held->Rank() == rank) Append(node.children, Make(*held, isInButton || item.IsButton()));
        if (!node.children.empty() && !node.box.sprite.empty()) node.box.flow = Flow::Row;
    }
    return made;
}

/// What begins with the same word stands together, with its ribbon above.
Nodes Planner::GroupBody() {
    Nodes groups;
    std::vector<std::string> keys;
    for (PartItem& item : items) {
        if (item.around || SlotOf(item) != "body") continue;
        std::string key = item.name.core.empty() ? std::string(item.part->name) : item.name.core[0];
        if (key.size() > 3 && key.ends_with('s')) key.pop_back();
        std::size_t at = std::size_t(std::find(keys.begin(), keys.end(), key) - keys.begin());
        if (at == keys.size()) {
            keys.push_back(key);
            groups.push_back(Group(Flow::Wrap, 18, {}));
        }
        NodePlan& group = groups[at];
        Nodes made = Make(item);
        if (item.name.words.back() != "ribbon") {
            Append(group.children, std::move(made));
            continue;
        }
        group.box.flow = Flow::Column;
        group.children.insert(group.children.begin(), made.begin(), made.end());
    }
    return groups;
}

NodePlan Planner::PlanWindow() {
    std::map<std::string_view, Nodes> slots;
    for (int rank : {0, 1, 2})
        for (PartItem& item : items)
            if (!item.around && item.Rank() == rank && SlotOf(item) != "body") Append(slots[SlotOf(item)], Make(item));
    if (slots["header"].empty()) looks.DrawTitle(slots["header"].emplace_back());
    JoinCloseButtons(slots["corner"]);

    NodePlan header = Slot("header", Flow::Row, 15, slots["header"]);
    header.box.lift = 99;
    header.box.pad = {float(slots["corner"].size()) * 45, 0};
    NodePlan words = Slot("words", Flow::Column, 6, slots["words"]);
    NodePlan body = Slot("body", Flow::Column, 21, GroupBody());
    body.box.maxWidth = slots["picture"].empty() ? 1290 : 840;
    body.box.maxHeight = std::max(300.f, 600 - 45 * float(slots["words"].size()));
    NodePlan middle = Group(Flow::Row, 39,
                            {Slot("left", Flow::Column, 15, slots["left"]), Slot("picture", Flow::Column, 15, slots["picture"]), body,
                             Slot("right", Flow::Column, 15, slots["right"])});
    NodePlan footer = Slot("footer", Flow::Wrap, 27, slots["footer"]);
    footer.box.maxWidth = 1470;
    NodePlan content = Group(Flow::Column, 27, {words, middle, footer});
    content.box.grow = 1;
    NodePlan developer = Slot("developer", Flow::Row, 15, slots["developer"]);
    PutAt(developer, {0.5f, 1}, {0, 96});
    NodePlan corner = Slot("corner", Flow::Row, 15, slots["corner"]);
    PutAt(corner, {1, 0}, {27, -27});

    NodePlan panel = Group(Flow::Column, 30, {header, content, developer, corner});
    panel.name = "Panel";
    panel.box.skin = "window";
    panel.box.radius = 57;
    panel.box.pad = {66, 45};
    panel.box.size = {840, 315};
    panel.box.align = {0.5f, 0};
    NodePlan top = Slot("top", Flow::Row, 21, slots["top"]);
    PutAt(top, {1, 0}, {-36, 27});
    NodePlan unseen = Slot("unseen", Flow::Stack, 0, slots["unseen"]);
    PutAt(unseen, {0, 0}, {0, 0});
    NodePlan window = Group(Flow::Stack, 0, {panel, top, unseen});
    window.box.grow = 1;
    return window;
}

/// Picture, words and buttons below each other, as goods lie in a shop.
NodePlan Planner::PlanCard() {
    constexpr PartLook order[] = {PartLook::Image, PartLook::Text, PartLook::Node, PartLook::Widget, PartLook::Toggle, PartLook::Button};
    NodePlan card = Group(Flow::Column, 9, {});
    for (PartLook look : order)
        for (PartItem& item : items)
            if (item.look == look && !item.around) Append(card.children, Make(item));
    for (NodePlan& node : card.children)
        if (!node.box.sprite.empty() && node.box.text.empty()) node.box.spriteSize = 96;
    card.box.skin = "card";
    card.box.pad = {24, 18};
    card.box.size = {225, 0};
    return card;
}

NodePlan Planner::PlanWidget() {
    if (Has(PartLook::Button) && Has(PartLook::Text)) return PlanCard();
    NodePlan widget = Group(Flow::Wrap, 12, {});
    for (PartItem& item : items)
        if (!item.around) Append(widget.children, Make(item));
    return unplaced.data.empty() || Has(PartLook::Image) ? widget : Describe(std::move(widget));
}

/// Tells by its data what the widget is about: a booster's name and sign.
NodePlan Planner::Describe(NodePlan widget) const {
    const std::map<std::string, std::string> said = TextsIn(unplaced.data);
    if (said.empty()) return widget;
    const PartName about(said.begin()->second);
    NodePlan picture, caption;
    picture.box.sprite = about.Glyph().empty() ? PartName(said.begin()->first).Glyph() : about.Glyph();
    picture.box.spriteSize = 69;
    caption.box.text = PartName::Sentence(about.words);
    caption.box.fontSize = 26;
    NodePlan card = Group(Flow::Column, 3, {picture, caption, widget});
    card.box.skin = "card";
    card.box.pad = {18, 12};
    card.box.size = {168, 150};
    return card;
}

}

NodePlan PlanFromNames(const UnplacedParts& unplaced) { return Planner(unplaced).Plan(); }

}
