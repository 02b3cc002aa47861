#include "engine/ui/PartLooks.h"
#include <algorithm>

namespace velmora {

namespace {

constexpr struct ButtonLook {
    Says meaning;
    std::string_view skin;
    Vec2 size;
    float fontSize;
} buttonLooks[] = {
    {Says::Closing, "red", {86, 86}, 64},   // the first that fits
    {Says::Developer, "grey", {0, 0}, 27},  {Says::Advertising, "purple", {180, 90}, 36},
    {Says::Refusing, "red", {180, 90}, 36}, {Says::Agreeing, "green", {345, 114}, 51},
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
} difficulties[] = {{"soft", "blue", "🌿"},        {"normal", "blue", ""}, {"hard", "orange", "🔥"},
                    {"superhard", "purple", "💀"}, {"red", "red", ""},     {"green", "green", ""}};

const Mark* MarkOf(const PartItem& item) {
    const Mark* found = nullptr;
    for (const std::string& word : item.name.core) {
        for (const Mark& mark : marks)
            if (mark.words.find(" " + word + " ") != std::string_view::npos) found = found ? found : &mark;
        if (!found && !PartName::Is(word, Says::Kind)) return nullptr;
    }
    return found;
}

const Difficulty* DifficultyOf(const PartItem& item) {
    for (const Difficulty& difficulty : difficulties)
        if (difficulty.state == item.name.state) return &difficulty;
    return nullptr;
}

}

/// "Tabs" are "Tab 1" and so on.
void PartLooks::Number(NodePlan& node, std::size_t number) {
    std::string& text = node.box.text;
    if (text.ends_with('s')) text.pop_back();
    text += " " + std::to_string(number);
}

void PartLooks::Draw(const PartItem& item, bool isInButton, NodePlan& node) const {
    if (item.isUnseen) return;
    switch (item.look) {
        case PartLook::Button: return DrawButton(item, node);
        case PartLook::Toggle: return DrawToggle(item, node);
        case PartLook::Text: return DrawText(item, node);
        case PartLook::Image: return DrawImage(item, node);
        case PartLook::Node: return DrawNode(item, isInButton, node);
        case PartLook::Widget:
            if (item.part->Look() == PartLook::Toggle && node.data.empty()) return DrawToggle(item, node);
            if (!item.IsBalance()) return;
            node.box.skin = "plate";
            node.box.pad = {27, 12};
    }
}

bool PartLooks::SayTerm(const std::string& term, NodePlan& node) const {
    for (Texts& all : texts)
        if (all.Has(term)) return node.term = term, true;
    return false;
}

void PartLooks::Label(const PartItem& item, NodePlan& node, float fontSize) const {
    node.box.fontSize = fontSize;
    std::string caption = item.name.Caption();
    if (SayTerm("Windows/" + viewName + "/" + std::string(item.part->name), node) || SayTerm("Captions/" + caption, node)) return;
    node.box.text = caption;
}

void PartLooks::DrawTitle(NodePlan& node) const {
    node.box.skin = "blue";
    node.box.radius = 36;
    node.box.pad = {66, 15};
    node.box.fontSize = 54;
    std::vector<std::string> words = view.words;
    if (words.size() > 1 && PartName::Is(words.back(), Says::Window)) words.pop_back();
    if (!SayTerm("Windows/" + viewName + "/Title", node)) node.box.text = PartName::Sentence(words);
}

void PartLooks::DrawButton(const PartItem& item, NodePlan& node) const {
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
    if (item.name.Caption().empty()) box.text = "OK";
    if (look->meaning != Says::Developer) box.sprite = item.name.Glyph();
    if (!item.HasWords() && box.text.empty()) Label(item, node, box.fontSize);
}

void PartLooks::DrawToggle(const PartItem& item, NodePlan& node) const {
    node.box.skin = "chip";
    node.box.pad = {24, 12};
    node.box.flow = Flow::Row;
    Label(item, node, 27);
}

/// Code writes it, so it stays empty until then.
void PartLooks::DrawText(const PartItem& item, NodePlan& node) const {
    bool isHeader = isWindow && item.name.Has(Says::Header);
    if (isHeader && !item.around) return DrawTitle(node);
    node.box.fontSize = isHeader ? 54 : isWindow ? 36 : 30;
    node.box.maxWidth = 780;
}

void PartLooks::DrawImage(const PartItem& item, NodePlan& node) const {
    node.box.sprite = item.name.Glyph();
    node.box.spriteSize = isWindow ? 96 : 51;
    if (!isWindow || !item.name.Has(Says::Scenery)) return;
    node.box.skin = "picture";
    node.box.radius = 36;
    node.box.size = {420, 315};
    node.box.spriteSize = 225;
}

void PartLooks::DrawNode(const PartItem& item, bool isInButton, NodePlan& node) const {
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
    if (item.IsBadge()) {
        box.sprite = DifficultyOf(item)->glyph;
        box.spriteSize = 78;
        return;
    }
    DrawSign(item, node);
}

/// A header, a ribbon, or a chip with a word.
void PartLooks::DrawSign(const PartItem& item, NodePlan& node) const {
    Box& box = node.box;
    bool isHeader = item.name.Has(Says::Header), isRibbon = item.name.EndsWith(Says::Kind) && item.name.core.back() == "ribbon";
    const Difficulty* difficulty = DifficultyOf(item);
    box.skin = difficulty && (isHeader || isRibbon) ? difficulty->skin : "chip";
    box.pad = isHeader ? Vec2{66, 15} : Vec2{21, 9};
    box.radius = isHeader ? 36 : 27;
    box.flow = Flow::Row;
    if (!isHeader && !isRibbon) box.sprite = item.name.Glyph();
    if (!item.HasWords()) Label(item, node, isHeader ? 54 : 30);
}

}
