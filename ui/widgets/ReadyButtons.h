#pragma once
#include "core/kinds/WindowType.h"
#include "engine/ui/Button.h"

namespace velmora {

class Text;
class Texts;
class IShare;
class WindowManager;

/// Opens a window that needs nothing from its caller.
class OpenWindow : public Button {
public:
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;

private:
    void Open();

    WindowType window;
    std::string source;   // for the statistics
    Lazy<WindowManager> windows = Inject();
};

/// Shows a page in the player's browser. Its address is a text of the game; without one there is no button.
class OpenPage : public Button {
public:
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;

private:
    void Open();

    std::string term;
    Texts& texts = Inject();
};

/// Copies what a label says, and tells that it did.
class CopyText : public Button {
public:
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;

private:
    void Copy();

    Ref<Text> text;
    IShare& share = Inject();
};

}
