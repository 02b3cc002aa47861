/*
 * Opens and closes a tooltip for the node it sits on. Init turns a term into content data, or
 * takes data ready made, and ShowTooltip hands it to a new TooltipBase. At most one call in two
 * opens: while the tooltip shows, ShowTooltip closes it.
 */
#include "ui/tooltips/TooltipSummoner.h"
#include "engine/object/Scenes.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"

namespace velmora {

template struct Components<TooltipSummoner>;

void TooltipSummoner::Describe(Fields& f) {
    f(FIELDS(localeKey, image, customTooltipBase, maxTooltipWidth));
    f("contentPrefab", options.contentPrefab), f("autoHideDelay", options.autoHideDelay), f("defaultAnchor", options.defaultAnchor);
}

void TooltipSummoner::OnCreate() {
    // Data set before creation wins over the described key.
    if (!said && !localeKey.empty()) Init(localeKey);
}

void TooltipSummoner::Init(std::string term, TextParameters parameters) {
    if (term.empty()) return Reset();
    auto text = std::make_shared<TooltipContentData_ImageAndText>();
    text->term = std::move(term);
    text->parameters = std::move(parameters);
    text->MaxTextWidth = maxTooltipWidth;
    text->image = image;
    // Without an image only the text part is moved on, so Type() says Text and TooltipBase takes
    // that kind's template.
    if (image.empty()) said = std::make_shared<TooltipContentData_Text>(std::move(*text));
    else said = std::move(text);
}

void TooltipSummoner::Init(std::shared_ptr<const TooltipContentData> data) { said = std::move(data); }

void TooltipSummoner::ForceUpdateText(std::string term, TextParameters parameters) {
    Init(std::move(term), std::move(parameters));
    // An open tooltip takes the new words in the content it already has; no template is made
    // again.
    if (tooltip && said) tooltip->Content()->Init(*said);
}

void TooltipSummoner::Click() {
    // A set wasShowing uses up this one click, and the next opens again.
    if (!std::exchange(wasShowing, false)) ShowTooltip();
}

void TooltipSummoner::ShowTooltip() {
    if (IsShowing()) return HideTooltip();
    if (!said || !IsRunning()) return;
    // Hide destroys a tooltip only after its fade, so the children do not change during this loop.
    for (Node* other : scenes.Kept().Children())
        if (Ref<TooltipBase> open = other->Get<TooltipBase>()) open->Hide();
    // Runs before said is read below, so new data set here is still shown.
    BeforeShown();
    tooltip = Templates::Make(customTooltipBase, scenes.Kept()).Get<TooltipBase>();
    Listen<&TooltipSummoner::OnTooltipHide>(tooltip->OnHide);
    tooltip->Show(node, *said, options);
    Shown();
}

void TooltipSummoner::HideTooltip() {
    if (tooltip) tooltip->Hide();
}

}
