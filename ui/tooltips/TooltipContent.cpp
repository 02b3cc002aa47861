/*
 * Fills the inside of a tooltip from the data it is given. Each Init casts the general data to the
 * kind it needs and leaves its widgets alone when the kind is another. Both text contents share
 * SetText, which also decides the label's width.
 */
#include "ui/tooltips/TooltipContent.h"
#include "engine/Log.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace velmora {

template struct Components<TooltipContentText, TooltipContentImageAndText, TooltipContentPrefabTextWithButton>;

static constexpr float widest = 480;   // a quarter of the screen

void TooltipTextController::SetText(Text& label, const TooltipContentData_Text& said) {
    if (said.localizationText.empty()) label.SetTerm(said.term, said.parameters);
    else label.SetText(said.localizationText);
    // Looks at the label, not at the data, so that line breaks in a text set by its term count
    // too. Only such a text uses MaxTextWidth: 300 gives 300 and -1 gives 0, while a text without
    // breaks gets 480.
    const bool hasLines = label.GetText().find('\n') != std::string::npos;
    label.node->box.maxWidth = hasLines ? std::max(0.f, said.MaxTextWidth) : widest;
}

void TooltipContentText::Describe(Fields& f) { f(FIELDS(label)); }

void TooltipContentText::Init(const TooltipContentData& data) {
    // Data with an image passes this cast as well, being derived from the text data; its image is
    // then not shown.
    if (auto* said = dynamic_cast<const TooltipContentData_Text*>(&data)) TooltipTextController::SetText(*label, *said);
}

void TooltipContentImageAndText::Describe(Fields& f) { f(FIELDS(image, label)); }

void TooltipContentImageAndText::Init(const TooltipContentData& data) {
    auto* said = dynamic_cast<const TooltipContentData_ImageAndText*>(&data);
    if (!said) return Log::Error("TooltipContentImageAndText is null!");
    TooltipTextController::SetText(*label, *said);
    image->SetSprite(said->image);
}

void TooltipContentPrefabTextWithButton::Describe(Fields& f) { f(FIELDS(text, button)); }

void TooltipContentPrefabTextWithButton::Init(const TooltipContentData& data) {
    auto* given = dynamic_cast<const TooltipContentData_Prefab*>(&data);
    const auto found = given ? given->parameters.find(ParameterKey) : decltype(given->parameters.end()){};
    // Tests given first, because without it found belongs to no map and must not be compared.
    if (!given || found == given->parameters.end()) return;
    // The pointer form of any_cast gives null for another type instead of throwing.
    const auto* said = std::any_cast<TooltipContentPrefabTextWithButtonData>(&found->second);
    if (!said) return;
    text->SetText(said->Text);
    // A copy, so the button does not depend on the data living as long as the tooltip.
    clicked = said->ClickedButtonAction;
    Listen<&TooltipContentPrefabTextWithButton::Press>(button->OnClick);
}

void TooltipContentPrefabTextWithButton::Press() {
    if (clicked) clicked();
}

}
