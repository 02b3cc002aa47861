#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

class Image;
class Text;

/// What an advertisement of the game's own says.
struct LocalAd {
    const char* picture;
    const char* term;
};

/// Stands in for a real advertisement: advertises the game's own hotels for some seconds, and can't be closed before.
class DummyAd : public WindowController {
public:
    void Setup(LocalAd shown, std::function<void()> tellOpened, std::function<void()> tellSeen);
    std::function<void()> CreateCommand() override {
        return [] {};   // it is seen to its end
    }
    void Describe(Fields& f) override;

protected:
    void OnEnable() override { Run(Play()); }

private:
    Task<> Play();

    Ref<Image> picture;
    Ref<Text> slogan, text;
    int adTime = 4;   // seconds
    std::function<void()> onOpened, onSeen;
};

}
