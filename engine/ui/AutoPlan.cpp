#include "engine/ui/AutoPlan.h"
#include "engine/asset/Texts.h"
#include "engine/object/Inject.h"
#include "engine/ui/PartName.h"
#include <algorithm>
#include <deque>
#include <set>

namespace velmora {

namespace {

constexpr struct ButtonLook {
    Says meaning;
    std::string_view skin;
    Vec2 size;
    float fontSize;
} buttonLooks[] = {
    {Says::Closing, "red", {86, 86}, 64},     // the first that fits
    {Says::Developer, "grey", {0, 0}, 27},
    {Says::Advertising, "purple", {180, 90}, 36},
    {Says::Refusing, "red", {180, 90}, 36},
    {Says::Agreeing, "green", {345, 114}, 51},
};
constexpr ButtonLook plainButton{Says::Kind, "blue", {180, 90}, 36};

constexpr struct Mark {
    std::string_view words, glyph;
} marks[] = {
    {" open opened enabled on unlocked normal ", ""},
    {" close closed locked lock ", "🔒"},
    {" disabled off ", "🚫"},
    {" plus ", "➕"},
    {" check checkmark selected completed done ", "✅"},
    {" infinitive infinite ", "♾️"},
    {" note notification exclamation ", "❗"},
};

constexpr struct Difficulty {
    std::string_view state, skin, glyph;
} difficulties[] = {{"soft", "blue", "🌿"}, {"normal", "blue", ""}, {"hard", "orange", "🔥"}, {"superhard", "purple", "💀"}, {"red", "red", ""}, {"green", "green", ""}};

/// A class that makes more of a toggle has a look of its own.
PartLook LookOf(const PartSlot& part) {
    const bool isSpecial = part.Look() == PartLook::Toggle && part.TypeName() != "Toggle";
    return isSpecial ? PartLook::Widget : part.Look();
}

struct Item {
    explicit Item(const PartSlot& part)
        : part(&part), name(part.name), look(LookOf(part)), isHolder(look == PartLook::Node && name.EndsWith(Says::Holder)),
          isUnseen(look == PartLook::Node && !isHolder && name.EndsWith(Says::Unseen)) {}

    bool IsButton() const { return look == PartLook::Button || look == PartLook::Toggle; }
    bool StandsIn(const Item& other) const { return around == &other || (around && around->StandsIn(other)); }
    bool HasButtons() const {
        return look == PartLook::Button || (isHolder && std::any_of(held.begin(), held.end(), [](Item* item) { return item->HasButtons(); }));
    }
    /// Those that agree stand last.
    int Rank() const { return !HasButtons() ? 1 : name.Has(Says::Refusing) ? 0 : name.Has(Says::Agreeing) ? 2 : 1; }

    const PartSlot* part;
    PartName name;
    PartLook look;
    bool isHolder, isUnseen;
    bool isWaiting = false;   // another one stands in its place until the code chooses
    Item* around = nullptr;
    std::vector<Item*> held;
};

const Mark* MarkOf(const Item& item) {
    const Mark* found = nullptr;
    for (const std::string& word : item.name.core) {
        for (const Mark& mark : marks)
            if (mark.words.find(" " + word + " ") != std::string_view::npos) found = found ? found : &mark;
        if (!found && !PartName::Is(word, Says::Kind)) return nullptr;
    }
    return found;
}

const Difficulty* DifficultyOf(const Item& item) {
    for (const Difficulty& difficulty : difficulties)
        if (difficulty.state == item.name.state) return &difficulty;
    return nullptr;
}

/// A sign for how hard it is: `superHardObject` and the like, with no other word.
bool IsBadge(const Item& item) {
    const Difficulty* difficulty = DifficultyOf(item);
    bool isBare = item.name.core.empty() ||
                  (item.name.core.size() == 1 && PartName::Is(item.name.core[0], Says::Kind) && !item.name.Has(Says::Header) && item.name.core[0] != "ribbon");
    return item.look == PartLook::Node && !item.isHolder && isBare && difficulty && !difficulty->glyph.empty();
}

/// Everything that is laid out grows from here: which part stands in which, what it looks like, and where it goes.
class Planner {
public:
    explicit Planner(const UnplacedParts& unplaced)
        : unplaced(unplaced), view(unplaced.view), isWindow(view.EndsWith(Says::Window)) {
        for (const PartSlot* part : unplaced.parts) items.emplace_back(*part);
        for (Item& item : items) FindPlace(item);
        FindAlternatives();
        JoinCloseButtons();
    }
    NodePlan Plan() { return isWindow ? PlanWindow() : PlanWidget(); }

private:
    using Nodes = std::vector<NodePlan>;

    void FindPlace(Item& item);
    static std::size_t Fit(const Item& item, const Item& around);
    void FindAlternatives();
    void JoinCloseButtons();

    Nodes Make(Item& item, bool isInButton = false);
    std::vector<std::string> DataOf(const Item& item) const;
    void Draw(const Item& item, bool isInButton, NodePlan& node);
    static void Number(NodePlan& node, std::size_t number);
    void DrawButton(const Item& item, NodePlan& node);
    void DrawText(const Item& item, NodePlan& node);
    void DrawImage(const Item& item, NodePlan& node);
    void DrawNode(const Item& item, bool isInButton, NodePlan& node);
    void Label(const Item& item, NodePlan& node, float fontSize);
    bool SayTerm(const std::string& term, NodePlan& node);
    void SayTitle(NodePlan& node);

    std::string_view SlotOf(const Item& item) const;
    Nodes GroupBody();
    NodePlan PlanWindow();
    NodePlan PlanWidget();
    NodePlan PlanCard();

    const UnplacedParts& unplaced;
    PartName view;
    bool isWindow;
    std::deque<Item> items;
    All<Texts> texts = Inject();
};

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

/// Whether all words of the beginning come in the name, in this order.
bool HoldsWords(const PartName& name, const std::vector<std::string>& beginning) {
    std::size_t found = 0;
    for (const std::string& word : name.words)
        if (found < beginning.size() && (word == beginning[found] || word == beginning[found] + "s" || word + "s" == beginning[found])) ++found;
    return found == beginning.size() && found > 0;
}

/// How well the item stands in the other one; 0: it does not.
std::size_t Planner::Fit(const Item& item, const Item& around) {
    std::vector<std::string> stem = around.name.words;
    if (around.isHolder) {
        stem.pop_back();
        bool isLarger = item.isHolder && item.name.words.size() <= around.name.words.size();
        return HoldsWords(item.name, stem) && !isLarger ? stem.size() * 2 : 0;
    }
    if (item.look != PartLook::Text && item.look != PartLook::Image && item.look != PartLook::Node) return 0;
    if (around.look != PartLook::Node && !around.IsButton()) return 0;
    while (stem.size() > 1 && (stem.back() == "obj" || stem.back() == "object")) stem.pop_back();
    const std::vector<std::string>& words = around.name.state.empty() && item.name.core.size() > around.name.core.size() ? item.name.core : item.name.words;
    bool beginsAlike = words.size() > stem.size() && std::equal(stem.begin(), stem.end(), words.begin());
    return beginsAlike && PartName::Is(words[stem.size()], Says::Detail) ? stem.size() * 2 + 1 : 0;
}

void Planner::FindPlace(Item& item) {
    std::size_t best = 0;
    for (Item& around : items) {
        if (&around == &item || item.isUnseen || around.isUnseen || around.part->isList || around.StandsIn(item)) continue;
        std::size_t fit = Fit(item, around);
        if (fit <= best) continue;
        best = fit;
        item.around = &around;
    }
    if (item.around) item.around->held.push_back(&item);
}

/// Of parts that differ only in their state the first stands, and the others wait for the code.
void Planner::FindAlternatives() {
    std::set<std::string> seen;
    for (Item& item : items) {
        if (item.isUnseen) continue;
        std::string key;
        for (const std::string& word : item.name.core)
            if (!PartName::Is(word, Says::Kind) || word == "header" || word == "ribbon") key += "/" + word;
        bool isClosing = item.IsButton() && item.name.Has(Says::Closing);
        if (isClosing ? false : item.name.state.empty() || key.empty()) continue;
        if (isClosing) key = "/close";
        key += std::to_string(int(item.look)) + (item.isHolder ? "+" : "");
        bool standsWithIts = item.around && item.around->name.state == item.name.state;
        if (!seen.insert(key).second && !standsWithIts) item.isWaiting = true;
    }
}

/// The window's own close button is the view's, where it has one.
void Planner::JoinCloseButtons() {
    auto own = std::find_if(items.begin(), items.end(), [](const Item& item) { return item.part->name == "HideButton"; });
    if (own != items.end() && own->isWaiting) own->isUnseen = true;
}

std::vector<std::string> Planner::DataOf(const Item& item) const {
    if (!item.part->isList) return {""};
    auto given = unplaced.lists.find(std::string(item.part->name));
    if (given != unplaced.lists.end()) return given->second;
    return std::vector<std::string>(item.look == PartLook::Node ? 1 : 3);
}

Planner::Nodes Planner::Make(Item& item, bool isInButton) {
    Nodes made;
    for (std::string& data : DataOf(item)) {
        NodePlan& node = made.emplace_back();
        node.parts.emplace_back(item.part->name);
        node.data = std::move(data);
        node.isActive = !item.isWaiting && !PartName::Is(item.name.words.back(), Says::Sample);
        Draw(item, isInButton, node);
        if (item.part->isList && !node.box.text.empty()) Number(node, made.size());
        for (int rank : {0, 1, 2})
            for (Item* held : item.held)
                if (held->Rank() == rank) Append(node.children, Make(*held, isInButton || item.IsButton()));
        if (!node.children.empty() && !node.box.sprite.empty()) node.box.flow = Flow::Row;
    }
    return made;
}

/// "Tabs" are "Tab 1" and so on.
void Planner::Number(NodePlan& node, std::size_t number) {
    std::string& text = node.box.text;
    if (text.ends_with('s')) text.pop_back();
    text += " " + std::to_string(number);
}

void Planner::Draw(const Item& item, bool isInButton, NodePlan& node) {
    if (item.isUnseen) return;
    switch (item.look) {
        case PartLook::Button: return DrawButton(item, node);
        case PartLook::Toggle:
            node.box.skin = "chip";
            node.box.pad = {24, 12};
            node.box.flow = Flow::Row;
            return Label(item, node, 27);
        case PartLook::Text: return DrawText(item, node);
        case PartLook::Image: return DrawImage(item, node);
        case PartLook::Node: return DrawNode(item, isInButton, node);
        case PartLook::Widget:
            if (!item.name.Has(Says::Balance) && !PartName(item.part->TypeName()).Has(Says::Balance)) return;
            node.box.skin = "plate";
            node.box.pad = {27, 12};
    }
}

bool Planner::SayTerm(const std::string& term, NodePlan& node) {
    for (Texts& all : texts)
        if (all.Has(term)) return node.term = term, true;
    return false;
}

void Planner::Label(const Item& item, NodePlan& node, float fontSize) {
    node.box.fontSize = fontSize;
    std::string caption = item.name.Caption();
    if (SayTerm("Windows/" + std::string(unplaced.view) + "/" + std::string(item.part->name), node) || SayTerm("Captions/" + caption, node)) return;
    node.box.text = caption;
}

void Planner::SayTitle(NodePlan& node) {
    node.box.skin = "blue";
    node.box.radius = 36;
    node.box.pad = {66, 15};
    node.box.fontSize = 54;
    std::vector<std::string> words = view.words;
    if (words.size() > 1 && PartName::Is(words.back(), Says::Window)) words.pop_back();
    if (!SayTerm("Windows/" + std::string(unplaced.view) + "/Title", node)) node.box.text = PartName::Sentence(words);
}

void Planner::DrawButton(const Item& item, NodePlan& node) {
    const ButtonLook* look = &plainButton;
    for (const ButtonLook& row : buttonLooks)
        if (look == &plainButton && item.name.Has(row.meaning)) look = &row;
    Box& box = node.box;
    box.skin = look->skin;
    box.radius = 39;
    box.flow = Flow::Stack;
    box.size = isWindow || look->size.x == 0 ? look->size : Vec2{90, 66};
    box.pad = isWindow ? Vec2{42, 15} : Vec2{24, 9};
    box.fontSize = isWindow ? look->fontSize : 30;
    if (look->meaning == Says::Closing) {
        box.pad = {0, 0};
        box.radius = 45;
        box.text = "×";
        return;
    }
    if (look->meaning != Says::Developer) box.sprite = item.name.Glyph();
    bool isLabelled = std::any_of(item.held.begin(), item.held.end(), [](Item* held) { return held->look == PartLook::Text || held->look == PartLook::Node; });
    if (!isLabelled) Label(item, node, box.fontSize);
}

/// Code writes it, so it stays empty until then.
void Planner::DrawText(const Item& item, NodePlan& node) {
    bool isHeader = isWindow && item.name.Has(Says::Header);
    if (isHeader && !item.around) return SayTitle(node);
    node.box.fontSize = isHeader ? 54 : isWindow ? 36 : 30;
    node.box.maxWidth = 780;
}

void Planner::DrawImage(const Item& item, NodePlan& node) {
    std::string glyph = item.name.Glyph();
    node.box.sprite = glyph.empty() ? "🖼️" : glyph;
    node.box.spriteSize = isWindow ? 96 : 51;
    if (!isWindow || !item.name.Has(Says::Scenery)) return;
    node.box.skin = "picture";
    node.box.radius = 36;
    node.box.size = {420, 315};
    node.box.spriteSize = 225;
}

void Planner::DrawNode(const Item& item, bool isInButton, NodePlan& node) {
    Box& box = node.box;
    if (item.isHolder && !(isInButton && item.held.empty())) {
        bool isUpright = std::find(item.name.words.begin(), item.name.words.end(), "vertical") != item.name.words.end();
        box.flow = isUpright ? Flow::Column : Flow::Wrap;
        box.gap = 15;
        return;
    }
    if (const Mark* mark = isWindow ? nullptr : MarkOf(item)) {
        box.sprite = mark->glyph;
        box.spriteSize = 36;
        return;
    }
    if (isInButton) return Label(item, node, isWindow ? 51 : 30);
    if (IsBadge(item)) {
        box.sprite = DifficultyOf(item)->glyph;
        box.spriteSize = 78;
        return;
    }
    bool isHeader = item.name.Has(Says::Header), isRibbon = item.name.EndsWith(Says::Kind) && item.name.core.back() == "ribbon";
    const Difficulty* difficulty = DifficultyOf(item);
    box.skin = difficulty && (isHeader || isRibbon) ? difficulty->skin : "chip";
    box.pad = isHeader ? Vec2{66, 15} : Vec2{21, 9};
    box.radius = isHeader ? 36 : 27;
    box.flow = Flow::Row;
    if (!isHeader && !isRibbon) box.sprite = item.name.Glyph();
    bool isLabelled = std::any_of(item.held.begin(), item.held.end(), [](Item* held) { return held->look == PartLook::Text; });
    if (!isLabelled) Label(item, node, isHeader ? 54 : 30);
}

std::string_view Planner::SlotOf(const Item& item) const {
    const PartName& name = item.name;
    if (item.isUnseen) return "unseen";
    if (item.look == PartLook::Widget && (name.Has(Says::Balance) || PartName(item.part->TypeName()).Has(Says::Balance))) return "top";
    if (name.Has(Says::Developer)) return "developer";
    if (item.IsButton() && name.Has(Says::Closing)) return "corner";
    if (!item.IsButton() && (name.Has(Says::Header) || IsBadge(item))) return "header";
    if (item.part->isList) return "body";
    if (item.look == PartLook::Text) return "words";
    if (item.HasButtons()) return "footer";
    if (item.isHolder && name.words[0] == "left") return "left";
    if (item.isHolder && name.words[0] == "right") return "right";
    if (item.look == PartLook::Image && name.Has(Says::Scenery)) return "picture";
    return "body";
}

/// What begins with the same word stands together, with its ribbon above.
Planner::Nodes Planner::GroupBody() {
    Nodes groups;
    std::vector<std::string> keys;
    for (Item& item : items) {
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
        for (Item& item : items)
            if (!item.around && item.Rank() == rank && SlotOf(item) != "body") Append(slots[SlotOf(item)], Make(item));
    if (slots["header"].empty()) SayTitle(slots["header"].emplace_back());
    for (NodePlan& node : slots["unseen"])
        if (node.parts[0] == "HideButton") {
            for (NodePlan& close : slots["corner"])
                if (close.isActive && close.parts.size() == 1) close.parts.push_back("HideButton");
            node.parts.clear();
        }

    NodePlan header = Slot("header", Flow::Row, 15, slots["header"]);
    header.box.lift = 99;
    header.box.pad = {float(slots["corner"].size()) * 45, 0};
    NodePlan words = Slot("words", Flow::Column, 6, slots["words"]);
    NodePlan body = Slot("body", Flow::Column, 21, GroupBody());
    body.box.maxWidth = slots["picture"].empty() ? 1290 : 840;
    body.box.maxHeight = 600;
    NodePlan middle = Group(Flow::Row, 39, {Slot("left", Flow::Column, 15, slots["left"]), Slot("picture", Flow::Column, 15, slots["picture"]), body,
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
        for (Item& item : items)
            if (item.look == look && !item.around) Append(card.children, Make(item));
    for (NodePlan& node : card.children)
        if (!node.box.sprite.empty() && node.box.text.empty()) node.box.spriteSize = 96;
    card.box.skin = "card";
    card.box.pad = {24, 18};
    card.box.size = {225, 0};
    return card;
}

NodePlan Planner::PlanWidget() {
    auto has = [this](PartLook look) { return std::any_of(items.begin(), items.end(), [&](const Item& item) { return item.look == look; }); };
    if (has(PartLook::Button) && has(PartLook::Text)) return PlanCard();
    NodePlan widget = Group(Flow::Wrap, 12, {});
    for (Item& item : items)
        if (!item.around) Append(widget.children, Make(item));

    std::map<std::string, std::string> said = TextsIn(unplaced.data);
    if (said.empty() || has(PartLook::Image)) return widget;
    PartName about(said.begin()->second);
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
