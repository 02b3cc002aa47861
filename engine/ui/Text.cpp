/*
 * Shows plain words or the text of a term; an empty term means plain words, which Refresh leaves
 * alone.
 */
#include "engine/ui/Text.h"
#include "engine/record/Fields.h"

namespace velmora {

void Text::Describe(Fields& f) { f(FIELDS(term)); }

void Text::SetText(std::string text) {
    // Otherwise the next language change would write over the plain words.
    term.clear();
    node->box.text = std::move(text);
}

void Text::SetTerm(std::string newTerm, const TextParameters& newParameters) {
    if (newTerm.empty()) return;
    // Refresh keeps the words in place when a term has no text, and those of the last term must
    // not stay.
    if (!term.empty()) node->box.text.clear();
    // While this is empty, SetParameter does not refresh with the old term.
    term.clear();
    for (const TextParameter& parameter : newParameters) SetParameter(parameter);
    term = std::move(newTerm);
    Refresh();
}

void Text::SetParameter(const TextParameter& parameter) {
    std::erase_if(parameters, [&](const TextParameter& known) { return known.name == parameter.name; });
    parameters.push_back(parameter);
    Refresh();
}

void Text::OnEnable() {
    if (term.empty()) return;
    Listen<&Text::Refresh>(texts->OnLanguageChanged);
    Refresh();
}

void Text::Refresh() {
    if (term.empty()) return;
    std::string said = texts->Get(term, parameters);
    if (said != term || node->box.text.empty()) node->box.text = std::move(said);   // without a text the template's own words stay
}

}
