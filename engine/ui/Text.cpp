#include "engine/ui/Text.h"
#include "engine/record/Fields.h"

namespace velmora {

void Text::Describe(Fields& f) { f(FIELDS(term)); }

void Text::SetText(std::string text) {
    term.clear();
    node->box.text = std::move(text);
}

void Text::SetTerm(std::string newTerm) {
    term = std::move(newTerm);
    Refresh();
}

void Text::SetTerm(std::string newTerm, std::initializer_list<Texts::Parameter> newParameters) {
    for (const Texts::Parameter& parameter : newParameters) SetParameter(parameter.name, parameter.value);
    SetTerm(std::move(newTerm));
}

void Text::SetParameter(std::string_view name, std::string_view value) {
    std::erase_if(parameters, [&](const Texts::Parameter& parameter) { return parameter.name == name; });
    parameters.emplace_back(name, value);
    Refresh();
}

void Text::OnEnable() {
    if (term.empty()) return;
    Listen<&Text::Refresh>(texts->OnLanguageChanged);
    Refresh();
}

void Text::Refresh() {
    if (term.empty()) return;
    std::string text = texts->Get(term);
    for (const Texts::Parameter& parameter : parameters) text = Texts::Fill(text, {parameter});
    node->box.text = std::move(text);
}

}
