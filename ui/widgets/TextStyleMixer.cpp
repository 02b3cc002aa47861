/*
 * Looks up each style in the player's language and hands them to the label as parameters of one
 * term, again whenever the language changes.
 */
#include "ui/widgets/TextStyleMixer.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"

namespace velmora {

template struct Components<TextStyleMixer>;

void TextStyleMixer::Describe(Fields& f) { f(FIELDS(Term, FontsStyles)); }

void TextStyleMixer::OnEnable() {
    Listen<&TextStyleMixer::Mix>(texts.OnLanguageChanged);
    Mix();
}

void TextStyleMixer::Mix() {
    TextParameters styles;
    // The list's own size does the numbering: the first style becomes P1, the second P2.
    for (const std::string& style : FontsStyles) styles.emplace_back(Format("P{0}", styles.size() + 1), texts.Get(style));
    Ref<Text> label = node->Get<Text>();
    (label ? *label : node->Add<Text>()).SetTerm(Term, styles);
}

}
