/*
 * Turns the parts of one view into a NodePlan by sorting them on what their names and looks say.
 * PlanFromNames hands them to a Planner, whose constructor arranges them into items and, for a
 * window, picks out the answer buttons before a slot is chosen. A window then sends its items
 * through SlotOf into named slots around a panel, while other views become a line, a card or a
 * wrapped row, depending on what they hold. Both ways draw through Make, which nests held items
 * itself.
 */
#include "engine/ui/AutoPlan.h"
#include "engine/ui/ComponentTypes.h"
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

// The three fields go together: Over in Builder.cpp takes anchor and shift from a plan only when
// isFloating is set.
void PutAt(NodePlan& node, Vec2 anchor, Vec2 shift) {
    node.box.isFloating = true;
    node.box.anchor = anchor;
    node.box.shift = shift;
}

// The first rule that fits wins, so the order matters. A list of plain texts goes to the body
// because the list rule comes before the words, and a button is kept out of the header even when
// its name sounds like a title.
std::string_view SlotOf(const PartItem& item) {
    const PartName& name = item.name;
    if (item.isUnseen) return "unseen";
    if (item.IsBalance()) return "top";
    if (name.Has(Says::Developer)) return "developer";
    if (item.press == Says::Closing) return "corner";
    if (item.press == Says::Helping) return "help";
    if (!item.IsButton() && (item.IsTitle() || item.IsBadge())) return "header";
    if (item.part->isList) return "body";
    if (item.look == PartLook::Text) return "words";
    if (item.Decides()) return "footer";
    if (item.isHolder && name.words[0] == "left") return "left";
    if (item.isHolder && name.words[0] == "right") return "right";
    if (item.look == PartLook::Image && name.Has(Says::Scenery)) return "picture";
    return "body";
}

/// Where no button says yes or no, the few that stand there are the answers.
void FindAnswers(std::deque<PartItem>& items) {
    std::vector<PartItem*> plain;
    for (PartItem& item : items) {
        if (item.isAnswer) return;
        if (item.look == PartLook::Button && item.press == Says::Kind && !item.part->isList) plain.push_back(&item);
    }
    // Three or more plain buttons, or a pair with one for browsing, are left as they are; one or
    // two others become answers.
    if (plain.size() > 2 || std::any_of(plain.begin(), plain.end(), [](PartItem* item) { return item->name.Has(Says::Browsing); })) return;
    for (PartItem* item : plain) item->isAnswer = true;
    if (plain.size() == 1) plain[0]->press = Says::Agreeing;
}

bool IsTab(const PartItem& item) { return item.look == PartLook::Toggle && item.name.Has(Says::Tab); }

/// Not only a place for what code will put there.
bool IsSeen(const NodePlan& node) {
    // A holder with no look, text or growth of its own counts as empty unless something inside it
    // shows. PlanWindow tells a prompt by this.
    const Box& box = node.box;
    return !box.skin.empty() || !box.sprite.empty() || !box.text.empty() || !node.term.empty() || box.grow > 0 ||
           std::any_of(node.children.begin(), node.children.end(), IsSeen);
}

// Items with the same key share a group in the body. The words "cards" and "card" both give
// "card", while "gas" keeps its s because it has just three letters.
std::string GroupOf(const PartItem& item) {
    if (item.look == PartLook::Button) return "buttons";
    if (item.look == PartLook::Toggle) return IsTab(item) ? "tabs" : "toggles";
    // A Node ribbon is left out here, so that it gets the key of its core word and lands in the
    // group it heads.
    if (item.look == PartLook::Image || (item.look == PartLook::Node && !item.isHolder && item.name.words.back() != "ribbon"))
        return "small";
    std::string key = item.name.core.empty() ? std::string(item.part->name) : item.name.core[0];
    if (key.size() > 3 && key.ends_with('s')) key.pop_back();
    return key;
}

/// The window's own close button is the view's, where it has one.
void JoinCloseButtons(Nodes& corner) {
    auto own = std::find_if(corner.begin(), corner.end(), [](const NodePlan& node) { return node.parts[0] == "HideButton"; });
    if (own == corner.end() || corner.size() == 1) return;
    // The size was at least 2, so a node is left and front() below is valid. A visible button is
    // preferred to take over.
    corner.erase(own);
    auto shown = std::find_if(corner.begin(), corner.end(), [](const NodePlan& node) { return node.isActive; });
    NodePlan& close = shown == corner.end() ? corner.front() : *shown;
    close.isActive = true;
    // The node now carries two parts, and Builder binds the same button to both.
    close.parts.push_back("HideButton");
}

/// Puts the parts into the slots of a window, or onto a card.
class Planner {
public:
    // FindAnswers has to run before Plan, because SlotOf reads the press it may change.
    explicit Planner(const UnplacedParts& unplaced) : unplaced(unplaced), looks(unplaced.view), items(ArrangeParts(unplaced.parts)) {
        if (looks.IsWindow()) FindAnswers(items);
    }
    NodePlan Plan() { return looks.IsWindow() ? PlanWindow() : PlanWidget(); }

private:
    Nodes Make(PartItem& item, bool isInButton = false);
    std::vector<std::string> DataOf(const PartItem& item) const;
    Nodes GroupBody();
    NodePlan PlanWindow();
    NodePlan PlanWidget();
    NodePlan PlanCard();
    NodePlan PlanLine();
    NodePlan Medallion() const;
    NodePlan Describe(NodePlan widget) const;
    std::ptrdiff_t Count(PartLook look) const {
        return std::count_if(items.begin(), items.end(), [&](const PartItem& item) { return item.look == look; });
    }
    bool Has(PartLook look) const { return Count(look) > 0; }

    const UnplacedParts& unplaced;
    PartLooks looks;
    std::deque<PartItem> items;
};

// The number of strings is the number of nodes Make builds: one for a part that is no list, and
// one for each entry given for a list, so an empty entry gives none. A list without an entry gets
// one blank if it is a Node or closes something, otherwise three.
std::vector<std::string> Planner::DataOf(const PartItem& item) const {
    if (!item.part->isList) return {""};
    auto given = unplaced.lists.find(std::string(item.part->name));
    if (given != unplaced.lists.end()) return given->second;
    return std::vector<std::string>(item.look == PartLook::Node || item.name.Has(Says::Closing) ? 1 : 3);
}

// Builds a node for each string of data. Draw comes first, because the later steps read the box
// and children it leaves. Numbers start at 1, as made already holds the node, and held items join
// after the numbering, so they get no number from this call.
Nodes Planner::Make(PartItem& item, bool isInButton) {
    Nodes made;
    for (std::string& data : DataOf(item)) {
        NodePlan& node = made.emplace_back();
        node.parts.emplace_back(item.part->name);
        node.data = std::move(data);
        node.isActive = !item.isWaiting && !PartName::Is(item.name.words.back(), Says::Sample);
        looks.Draw(item, isInButton, node);
        if (item.part->isList && !node.box.text.empty() && !item.name.Has(Says::Closing)) looks.Number(node, made.size());
        if (item.part->isList)
            for (NodePlan& side : node.children) looks.Number(side, made.size());
        if (item.part->isList && item.look == PartLook::Widget) node.box.grow = 1;   // as high as its neighbours
        // Lower ranks come first, and equal ranks keep their order. A rank outside 0 to 2 would
        // leave the item out.
        for (int rank : {0, 1, 2})
            for (PartItem* held : item.held)
                if (held->Rank() == rank) Append(node.children, Make(*held, isInButton || item.IsButton()));
        if (item.look == PartLook::Button)
            for (NodePlan& words : node.children) words.box.fontSize = node.box.fontSize;
        if (!node.children.empty() && !node.box.sprite.empty()) node.box.flow = Flow::Row;
    }
    return made;
}

/// Tabs first, then what begins with the same word together, with its ribbon above; small things share their lines.
Nodes Planner::GroupBody() {
    Nodes groups;
    std::vector<std::string> keys;
    for (int pass : {0, 1})
        for (PartItem& item : items) {
            // Pass 0 takes the tabs and pass 1 the rest, so no body item is made twice.
            if (item.around || SlotOf(item) != "body" || (pass == 0) != IsTab(item)) continue;
            const std::string key = GroupOf(item);
            const std::size_t at = std::size_t(std::find(keys.begin(), keys.end(), key) - keys.begin());
            if (at == keys.size()) {
                keys.push_back(key);
                groups.push_back(Group(Flow::Wrap, 21, {}));
            }
            NodePlan& group = groups[at];
            Nodes made = Make(item);
            if (item.name.words.back() != "ribbon") {
                Append(group.children, std::move(made));
                continue;
            }
            // A ribbon may come after the items it heads, so it goes in at the front, and the
            // group becomes a column.
            group.box.flow = Flow::Column;
            group.children.insert(group.children.begin(), made.begin(), made.end());
        }
    return groups;
}

/// What the window is about, as a prompt shows it.
NodePlan Planner::Medallion() const {
    const std::string key = "widgets/Medallion";
    // Without that template the plan is blank, yet PlanWindow still adds it as a picture.
    return HasPlan(key) ? ReadPlan(key, "{\"icon\": \"" + looks.Sign() + "\"}") : NodePlan();
}

// Nodes are copied into their parents, so whatever is set on a node must be set before the Group
// or Slot call that takes it in. The entries of slots are copied too, which lets later lines still
// ask for their size.
NodePlan Planner::PlanWindow() {
    std::map<std::string_view, Nodes> slots;
    for (int rank : {0, 1, 2})
        for (PartItem& item : items)
            if (!item.around && item.Rank() == rank && SlotOf(item) != "body") Append(slots[SlotOf(item)], Make(item));
    if (slots["header"].empty()) looks.DrawTitle(slots["header"].emplace_back(), false);
    JoinCloseButtons(slots["corner"]);

    NodePlan header = Slot("header", Flow::Row, 15, slots["header"]);
    header.box.lift = 96;
    // Two corner buttons give 2 * 45 = 90 at the sides. JoinCloseButtons has to run before this,
    // so that a merged button counts once.
    header.box.pad = {float(slots["corner"].size()) * 45, 0};
    Nodes body = GroupBody();
    const bool isPrompt = slots["picture"].empty() && std::none_of(body.begin(), body.end(), IsSeen);
    if (isPrompt) slots["picture"].push_back(Medallion());
    NodePlan reading =
        Group(Flow::Column, 27, {Slot("words", Flow::Column, 9, slots["words"]), Slot("body", Flow::Column, 24, std::move(body))});
    // A prompt has its medallion by now and gets 840; 1290 is left for windows with a seen body
    // and no picture.
    reading.box.maxWidth = slots["picture"].empty() ? 1290 : 840;
    reading.box.maxHeight = 1200;   // the screen has less: it scrolls
    NodePlan middle = Group(isPrompt ? Flow::Column : Flow::Row, isPrompt ? 24 : 39,
                            {Slot("left", Flow::Column, 15, slots["left"]), Slot("picture", Flow::Column, 15, slots["picture"]), reading,
                             Slot("right", Flow::Column, 15, slots["right"])});
    middle.box.grow = 1;
    NodePlan footer = Slot("footer", Flow::Wrap, 33, slots["footer"]);
    footer.box.maxWidth = 1650;
    footer.box.pad = {60, 0};
    NodePlan corner = Slot("corner", Flow::Row, 15, slots["corner"]), help = Slot("help", Flow::Row, 15, slots["help"]);
    PutAt(corner, {1, 0}, {27, -27});
    PutAt(help, {0, 0}, {-27, -27});

    // One to three footer nodes hang: they go below the panel in whole, and room keeps 45 units of
    // height inside. With none, or four and more, the footer slot stays in the panel.
    const bool hangs = !slots["footer"].empty() && slots["footer"].size() < 4;   // over the panel's edge; several lines stay inside
    NodePlan room;
    room.box.size = {0, hangs ? 45.f : 0.f};
    NodePlan panel = Group(Flow::Column, 27, {header, middle, hangs ? room : footer, corner, help});
    panel.name = "Panel";
    panel.box.skin = "window";
    panel.box.radius = 66;
    panel.box.pad = {75, 45};
    panel.box.size = {960, 420};
    panel.box.align = {0.5f, 0};
    panel.box.grow = 1;
    NodePlan edge;   // the title stands on the panel's upper edge, and balances above its corner
    edge.box.size = {0, slots["top"].empty() ? 57.f : 120.f};
    NodePlan whole = Group(Flow::Column, 0, {edge, panel});
    if (hangs) {
        footer.box.lift = 60;
        whole.children.push_back(footer);
    }
    NodePlan top = Slot("top", Flow::Row, 21, slots["top"]);
    PutAt(top, {1, 0}, {-18, 24});
    // AddComponent in Builder refuses an unknown type, so SafeArea is added only where it can be
    // found.
    if (!slots["top"].empty() && ComponentTypes::Find("SafeArea")) top.components.push_back({"SafeArea", "{}"});
    NodePlan developer = Slot("developer", Flow::Column, 15, slots["developer"]);
    PutAt(developer, {0, 1}, {36, -36});
    NodePlan unseen = Slot("unseen", Flow::Stack, 0, slots["unseen"]);
    PutAt(unseen, {0, 0}, {0, 0});
    NodePlan window = Group(Flow::Stack, 0, {whole, top, developer, unseen});
    window.box.grow = 1;
    window.box.pad = {0, 18};
    return window;
}

/// Picture, words and buttons below each other, as goods lie in a shop.
NodePlan Planner::PlanCard() {
    constexpr PartLook order[] = {PartLook::Image, PartLook::Text, PartLook::Node, PartLook::Widget, PartLook::Toggle, PartLook::Button};
    const bool isWide = Has(PartLook::Button) || Has(PartLook::Toggle);
    NodePlan card = Group(Flow::Column, 9, {});
    for (PartLook look : order)
        for (PartItem& item : items)
            if (item.look == look && !item.around)
                for (NodePlan& node : Make(item)) {
                    // The card's width less its side padding: 279 - 2 * 24 = 231, or 189 - 2 * 24
                    // = 141. Change them together.
                    if (look == PartLook::Text) node.box.maxWidth = isWide ? 231 : 141;
                    if (look == PartLook::Image) node.box.spriteSize = 108;
                    if (look == PartLook::Toggle) node.term = node.box.text = "";   // the card says what it is for
                    card.children.push_back(std::move(node));
                }
    card.box.skin = "card";
    card.box.radius = 36;
    card.box.pad = {24, 18};
    card.box.size = {isWide ? 279.f : 189.f, 0};
    return card;
}

/// One of many below each other, as on a board of leaders: the last text stands at the end, and buttons behind it.
NodePlan Planner::PlanLine() {
    NodePlan line = Group(Flow::Row, 24, {}), room;
    room.box.grow = 1;
    // Counts down to the last text. With two texts the first leaves 1 and the second 0, so the
    // growing room goes in front of the second.
    std::ptrdiff_t texts = Count(PartLook::Text);
    for (PartItem& item : items) {
        if (item.around) continue;
        if (item.look == PartLook::Text && --texts == 0) line.children.push_back(room);
        Append(line.children, Make(item));
        if (item.look != PartLook::Text) continue;
        line.children.back().box.fontSize = 39;
        line.children.back().box.maxWidth = Has(PartLook::Button) ? 300 : 390;
    }
    line.box.skin = "card";
    line.box.radius = 36;
    line.box.pad = {36, 12};
    line.box.size = {Has(PartLook::Button) ? 960.f : 840.f, 96};
    return line;
}

// Two texts without picture or control make a line, and so do two texts with them when some name
// is ranked. One text with a button gives 1 + 0 + 1 = 2 and makes a card. What is left, such as a
// single button, is wrapped.
NodePlan Planner::PlanWidget() {
    const bool hasWords = Has(PartLook::Text), hasPicture = Has(PartLook::Image),
               isPressed = Has(PartLook::Button) || Has(PartLook::Toggle);
    const bool isRanked = std::any_of(items.begin(), items.end(), [](const PartItem& item) { return item.name.Has(Says::Ranked); });
    if (Count(PartLook::Text) > 1 && (isRanked || !(hasPicture || isPressed))) return PlanLine();
    if (hasWords + hasPicture + isPressed > 1) return PlanCard();
    NodePlan widget = Group(Flow::Wrap, 12, {});
    for (PartItem& item : items)
        if (!item.around) Append(widget.children, Make(item));
    return unplaced.data.empty() || hasPicture ? widget : Describe(std::move(widget));
}

/// Tells by its data what the widget is about: a booster's name and sign.
NodePlan Planner::Describe(NodePlan widget) const {
    // The map is sorted by key, so the smallest key decides. Its value gives the caption and the
    // sign, and the key gives the sign when the value has no glyph. Without texts the widget stays
    // as it is.
    const std::map<std::string, std::string> said = TextsIn(unplaced.data);
    if (said.empty()) return widget;
    const PartName about(said.begin()->second);
    NodePlan picture, caption;
    picture.box.sprite = about.Glyph().empty() ? PartName(said.begin()->first).Glyph() : about.Glyph();
    picture.box.spriteSize = 69;
    caption.box.text = PartName::Sentence(about.words);
    caption.box.fontSize = 33;
    NodePlan card = Group(Flow::Column, 3, {picture, caption, widget});
    card.box.skin = "card";
    card.box.pad = {18, 12};
    card.box.size = {168, 150};
    return card;
}

}

NodePlan PlanFromNames(const UnplacedParts& unplaced) { return Planner(unplaced).Plan(); }

}
