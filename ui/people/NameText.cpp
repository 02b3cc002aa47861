#include "ui/people/NameText.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/RichTextHelper.h"
#include <algorithm>

namespace velmora {

void NameText::ShowName(const std::string& typed) {
    Box& box = node->box;
    if (fullSize == 0) fullSize = box.fontSize;
    SetText(RemoveRichText(typed));
    const float width = MeasureText(GetText(), fullSize).x;
    box.fontSize = box.maxWidth > 0 && width > box.maxWidth ? std::floor(fullSize * box.maxWidth / width) : fullSize;
}

}
