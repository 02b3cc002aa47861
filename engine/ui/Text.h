#pragma once
#include "engine/asset/Texts.h"
#include "engine/object/Component.h"

namespace velmora {

/// Words on a node, plain or by a term of the game's language.
class Text : public Component {
public:
    static constexpr PartLook look = PartLook::Text;
    void Describe(Fields& f) override;

    void SetText(std::string text);
    const std::string& GetText() const { return node->box.text; }
    /// "Level {LEVEL}" takes its parameters by name. They stay when another term is set, and the text follows the language.
    void SetTerm(std::string term, const TextParameters& parameters = {});
    void SetParameter(const TextParameter& parameter);
    void SetInk(Color ink) { node->box.ink = ink; }

protected:
    void OnEnable() override;

private:
    void Refresh();

    std::string term;
    TextParameters parameters;
    Lazy<Texts> texts = Inject();
};

}
