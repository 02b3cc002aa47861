#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Button;
class Image;

/// One of the looks to choose from.
class LookPreview : public Component {
public:
    void Describe(Fields& f) override;
    void Set(std::string look, std::string picture);
    void SetChosen(bool isChosen);
    const std::string& Look() const { return look; }
    CallbackList<std::string> OnChosen;

protected:
    void OnEnable() override;

private:
    void Tell() { OnChosen(look); }

    Ref<Button> toggle;
    Ref<Image> Icon;
    std::string look;
};

/// The looks that a thing may get. The place shows the chosen one at once; it is bought when the player accepts it.
class LookChoice : public Component {
public:
    struct Look {
        std::string id, picture;
    };
    void Describe(Fields& f) override;
    void Show(const std::string& thing, const std::vector<Look>& looks);
    const std::string& Thing() const { return thing; }
    const std::string& Chosen() const { return chosen; }
    Ref<Button> Close, Accept;
    CallbackList<std::string> OnChosen;

private:
    void Choose(const std::string& look);

    Ref<Node> Layout;
    Ref<LookPreview> sample;
    std::vector<Ref<LookPreview>> previews;
    std::string thing, chosen;
};

}
