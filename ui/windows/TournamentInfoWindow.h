#pragma once
#include "engine/asset/Texts.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class Image;
class Text;

/// A picture with some words below.
class InfoHint : public Component {
public:
    void Describe(Fields& f) override;
    Ref<Image> Icon;
    Ref<Text> Label;
};

/// Explains something in three pictures, one after another. A tap hurries them, the next one closes it.
class TournamentInfoWindow : public WindowController {
public:
    /// The page is a file in assets/info, the parameters stand in all of its texts.
    void Setup(std::string page, TextParameters parameters = {});
    void Describe(Fields& f) override;
    void BackgroundClicked() override;

protected:
    void OnEnable() override;

private:
    Ref<InfoHint> info1, info2, info3;
    Tween appearing;
};

}
