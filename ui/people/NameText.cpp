/*
 * Fits a typed name into its box: ShowBeginning cuts words off the end, then ShowName shrinks the
 * letters, both measuring at the font size the box had before the first name.
 */
#include "ui/people/NameText.h"
#include "engine/draw/Canvas.h"
#include "engine/record/Fields.h"
#include "engine/ui/RichTextHelper.h"
#include <algorithm>
#include <sstream>

namespace velmora {

static constexpr float leastFontSize = 30;

void NameText::Describe(Fields& f) {
    Text::Describe(f);
    f(FIELDS(isLeft));
}

void NameText::ShowBeginning(const std::string& typed) {
    if (fullSize == 0) fullSize = node->box.fontSize;
    std::string shown = RemoveRichText(typed);
    std::size_t end = 0;
    // The dots hold no space, so the next cut takes them away together with the word before them.
    while (MeasureText(shown, fullSize).x > node->box.maxWidth && (end = shown.find_last_of(' ')) != shown.npos)
        shown = shown.substr(0, end) + "…";
    ShowName(shown);
}

void NameText::ShowName(const std::string& typed) {
    Box& box = node->box;
    if (fullSize == 0) fullSize = box.fontSize;
    SetText(RemoveRichText(typed));
    const auto fitting = [&](std::string_view words) {
        const float width = MeasureText(words, fullSize).x;
        // Size 60, a limit of 200 and a width of 300 give 40; a limit of 0 keeps the full size.
        return box.maxWidth > 0 && width > box.maxWidth ? std::floor(fullSize * box.maxWidth / width) : fullSize;
    };
    box.fontSize = fitting(GetText());
    if (box.fontSize >= leastFontSize) return;
    box.fontSize = fullSize;
    std::istringstream words(GetText());
    // All words share one size, that of the word which needs the smallest.
    for (std::string word; words >> word;) box.fontSize = std::min(box.fontSize, fitting(word));
    if (isLeft) SetText("<align=left>" + GetText());
}

}
