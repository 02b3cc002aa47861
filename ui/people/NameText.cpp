#include "ui/people/NameText.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/RichTextHelper.h"
#include <algorithm>

namespace velmora {

void NameText::ShowBeginning(const std::string& typed) {
    std::string shown = RemoveRichText(typed);
    std::size_t end = 0;
    while (MeasureText(shown, node->box.fontSize).x > node->box.maxWidth && (end = shown.find_last_of(' ')) != shown.npos)
        shown = shown.substr(0, end) + "…";
    ShowName(shown);
}

void NameText::ShowName(const std::string& typed) {
    Box& box = node->box;
    if (fullSize == 0) fullSize = box.fontSize;
    SetText(RemoveRichText(typed));
    const float width = MeasureText(GetText(), fullSize).x;
    box.fontSize = box.maxWidth > 0 && width > box.maxWidth ? std::floor(fullSize * box.maxWidth / width) : fullSize;
}

}
