/*
 * Gives the node of a part its look: skin, sizes, sprite and words, chosen by the kind of part and
 * by what its name says. Draw sends each item to the method for its look, and these write into the
 * node they are given; a tab also gets two children. Words pass through SayTerm, which asks the
 * game's texts, and where they have none the caption from the name often stands in. Windows get
 * larger sizes than other views, which `isWindow` decides throughout.
 */
#include "engine/ui/PartLooks.h"
#include "engine/record/Json.h"
#include <algorithm>

namespace velmora {

namespace {

// One row for each press that has a look of its own; DrawButton takes others from the plain ones
// below. A size of {0, 0} stays so outside windows too.
constexpr struct ButtonLook {
    Says press;
    std::string_view skin;
    Vec2 size;
    float fontSize;
} buttonLooks[] = {
    {Says::Closing, "red", {96, 96}, 72},          {Says::Helping, "blue", {96, 96}, 66},   {Says::Developer, "grey", {0, 0}, 30},
    {Says::Advertising, "purple", {300, 120}, 48}, {Says::Refusing, "red", {300, 120}, 51}, {Says::Agreeing, "green", {360, 126}, 57},
};
constexpr ButtonLook plainAnswer{Says::Kind, "blue", {300, 120}, 51}, plainButton{Says::Kind, "blue", {240, 96}, 39};
constexpr float leastFontSize = 33;   // 2 mm on a phone

// Each list begins and ends with a blank, and MarkOf looks for a word with blanks around it. So
// "lock" is not found in "locked", and a new word needs its blanks. The first row has no glyph:
// these words are known, but show nothing.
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
} difficulties[] = {{"soft", "blue", ""},         {"normal", "blue", ""}, {"hard", "orange", "🔥"},
                    {"superhard", "purple", "💀"}, {"red", "red", ""},     {"green", "green", ""}};

// The first mark in the name wins. A word before it that is neither a mark nor a mere kind of
// thing means that the part is about something else, and the result is null; words after it do no
// harm.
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
    // If the texts had a term for the node, its own text is empty and nothing is numbered.
    if (text.empty()) return;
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
            // A class that makes more of a toggle comes here as a widget, so the slot is asked for
            // its true look. If the template gave data for it, it is not drawn.
            if (item.part->Look() == PartLook::Toggle && node.data.empty()) DrawToggle(item, node);
            return;
    }
}

bool PartLooks::SayTerm(const std::string& term, NodePlan& node) const {
    for (Texts& all : texts)
        if (all.Has(term)) return node.term = term, true;
    return false;
}

// The part's own term, such as "Windows/Shop/priceText", is asked for before shared ones, so a
// view can word a caption in its own way.
bool PartLooks::SayOwnTerm(const PartItem& item, NodePlan& node) const {
    return SayTerm("Windows/" + viewName + "/" + std::string(item.part->name), node);
}

/// A caption without a text is shown as the part is called.
void PartLooks::Label(const PartItem& item, NodePlan& node, float fontSize) const {
    node.box.fontSize = fontSize;
    const std::string caption = item.name.Caption(), term = "Captions/" + caption;
    // The font size is set before this, so it holds even when there is nothing to say. The own
    // term comes first, then the shared caption, and the bare caption last.
    if (caption.empty() || SayOwnTerm(item, node) || SayTerm(term, node)) return;
    node.box.text = caption;
    if (item.press != Says::Developer) Miss(term, node);
}

/// Once it is shown the log tells of it, and the test of all windows hears that.
void PartLooks::Miss(const std::string& term, NodePlan& node) const {
    // Without any texts loaded nothing can be missing, and the node keeps just its caption.
    if (texts.begin() != texts.end()) node.term = term;
}

std::string PartLooks::Sign() const {
    const std::string glyph = view.Glyph();
    return glyph.empty() ? "🛎️" : glyph;
}

void PartLooks::DrawTitle(NodePlan& node, bool isWrittenByCode) const {
    node.box.skin = "blue";
    node.box.radius = 45;
    node.box.pad = {81, 15};
    node.box.fontSize = 57;
    std::vector<std::string> words = view.words;
    // The closing word for the window itself is dropped from the title, unless it is the only
    // word.
    if (words.size() > 1 && PartName::Is(words.back(), Says::Window)) words.pop_back();
    const std::string term = "Windows/" + viewName + "/Title";
    if (SayTerm(term, node)) return;
    node.box.text = PartName::Sentence(words);
    // A title that code writes may lack a term, so that is not reported.
    if (!isWrittenByCode) Miss(term, node);
}

void PartLooks::DrawButton(const PartItem& item, NodePlan& node) const {
    // The plain look holds unless a row for this press replaces it.
    const ButtonLook* look = item.isAnswer ? &plainAnswer : &plainButton;
    for (const ButtonLook& row : buttonLooks)
        if (item.press == row.press) look = &row;
    Box& box = node.box;
    box.skin = look->skin;
    box.radius = 57;
    box.flow = Flow::Stack;
    // Outside windows buttons are 180 by 84, whatever the row says, but a row without a size keeps
    // none and is as large as its content.
    box.size = isWindow || look->size.x == 0 ? look->size : Vec2{180, 84};
    box.pad = isWindow ? Vec2{42, 12} : Vec2{24, 9};
    box.fontSize = isWindow ? look->fontSize : 36;
    if (look->press == Says::Closing || look->press == Says::Helping) {
        // A sign instead of words: the pad goes, and the button is square. It returns before the
        // caption, which would be written over the sign.
        box.pad = {0, 0};
        box.size = isWindow ? look->size : Vec2{66, 66};
        box.text = look->press == Says::Closing ? "×" : "i";
        return;
    }
    // A name that says nothing but what it is still needs a word to press on.
    if (item.name.Caption().empty()) {
        if (!SayOwnTerm(item, node) && !SayTerm("Captions/OK", node)) box.text = "OK";
        return;
    }
    if (!item.isAnswer && look->press != Says::Developer) box.sprite = item.name.Glyph();
    // If a text or a node stands in the button, that one brings the words, and a label would show
    // them twice.
    if (!item.HasWords()) Label(item, node, box.fontSize);
}

void PartLooks::DrawToggle(const PartItem& item, NodePlan& node) const {
    // Outside windows a tab looks like any toggle, and so does one with a class of its own.
    if (isWindow && item.name.Has(Says::Tab) && item.look == PartLook::Toggle) return DrawTab(item, node);
    node.box.skin = "chip";
    node.box.radius = 39;
    node.box.pad = {30, 12};
    node.box.gap = 18;
    node.box.flow = Flow::Row;
    Label(item, node, leastFontSize);
}

/// The one that is open shines.
void PartLooks::DrawTab(const PartItem& item, NodePlan& node) const {
    node.box.flow = Flow::Stack;
    // Both sides lie on each other and get the same size, pad and label, so the tab does not jump
    // when it changes. The names "off" and "on" are the members they fill.
    for (const char* part : {"off", "on"}) {
        NodePlan& side = node.children.emplace_back();
        side.parts.emplace_back(part);
        // Compares the letters; two plain pointers would compare addresses.
        side.box.skin = part == std::string_view("on") ? "blue" : "chip";
        side.box.radius = 39;
        side.box.pad = {42, 12};
        side.box.size = {210, 84};
        side.box.flow = Flow::Row;
        Label(item, side, 39);
    }
}

/// Unless the texts have one for it, code writes it, and it stays empty until then.
void PartLooks::DrawText(const PartItem& item, NodePlan& node) const {
    const bool isHeader = isWindow && item.IsTitle();
    // A title that stands in something else, perhaps a header, stays a text with a larger font, so
    // there are not two title bars.
    if (isHeader && !item.around) return DrawTitle(node, true);
    if (item.part->TypeName() == "InputField") return DrawField(item, node);
    node.box.fontSize = isHeader ? 54 : isWindow ? 39 : leastFontSize;
    node.box.maxWidth = 780;
    // No caption stands in here, so a text without a term of its own stays empty.
    SayOwnTerm(item, node);
}

/// Tells what is to be written there.
void PartLooks::DrawField(const PartItem& item, NodePlan& node) const {
    // This node is never shown. Label fills it, and its words go into the data: a caption "Name"
    // gives {"hint": "Name"}. If the texts had a term, the text is empty and the term is passed
    // on.
    NodePlan hint;
    Label(item, hint, 0);
    node.data = "{\"hint\": ";
    AppendJsonText(node.data, hint.box.text.empty() ? hint.term : hint.box.text);
    node.data += "}";
}

void PartLooks::DrawImage(const PartItem& item, NodePlan& node) const {
    node.box.sprite = item.name.Glyph();
    node.box.spriteSize = isWindow ? 96 : 51;
    // Scenery in a window becomes a framed picture and always shows something: without a glyph of
    // its own it takes the sign of the view. Other images keep the small sprite.
    if (!isWindow || !item.name.Has(Says::Scenery)) return;
    node.box.skin = "picture";
    node.box.radius = 36;
    node.box.size = {420, 315};
    if (node.box.sprite.empty()) node.box.sprite = Sign();
    node.box.spriteSize = 225;
}

void PartLooks::DrawNode(const PartItem& item, bool isInButton, NodePlan& node) const {
    Box& box = node.box;
    // An empty holder in a button has nothing to lay out, so it goes on and may become a label.
    if (item.isHolder && !(isInButton && item.held.empty())) {
        bool isUpright = std::find(item.name.words.begin(), item.name.words.end(), "vertical") != item.name.words.end();
        box.flow = isUpright ? Flow::Column : Flow::Wrap;
        box.gap = 15;
        return;
    }
    // Marks count only outside windows. One without a glyph ends here too, and so gets neither
    // chip nor label.
    if (const Mark* mark = isWindow ? nullptr : MarkOf(item)) {
        box.sprite = mark->glyph;
        box.spriteSize = 45;
        return;
    }
    if (isInButton) return Label(item, node, isWindow ? 51 : 36);
    if (item.IsBadge()) {
        // Relies on a row in `difficulties` for each state that IsBadge lets through; a new word
        // there needs a row here.
        box.sprite = DifficultyOf(item)->glyph;
        box.spriteSize = 78;
        return;
    }
    DrawSign(item, node);
}

/// A header, a ribbon, or a chip with a word; without a word for it only its glyph, if there is one.
void PartLooks::DrawSign(const PartItem& item, NodePlan& node) const {
    Box& box = node.box;
    bool isHeader = item.name.Has(Says::Header), isRibbon = item.name.EndsWith(Says::Kind) && item.name.core.back() == "ribbon";
    const Difficulty* difficulty = DifficultyOf(item);
    box.flow = Flow::Row;
    if (!isHeader && !isRibbon) {
        box.sprite = item.name.Glyph();
        box.spriteSize = 60;
        // Without a word of its own or one from the texts it stops here: the glyph is shown, but
        // no chip around it. Headers and ribbons go on in any case.
        if (!item.HasWords() && !SayOwnTerm(item, node) && !SayTerm("Captions/" + item.name.Caption(), node)) return;
    } else if (!item.HasWords()) Label(item, node, isHeader ? 57 : leastFontSize);
    // The difficulty colours headers and ribbons alone: a header with the state "hard" is orange,
    // while any other sign stays a chip.
    box.skin = difficulty && (isHeader || isRibbon) ? difficulty->skin : "chip";
    box.pad = isHeader ? Vec2{81, 15} : Vec2{24, 9};
    box.radius = isHeader ? 45 : 30;
}

}
