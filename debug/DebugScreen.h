#pragma once
#include "core/debug/DebugPage.h"
#include <deque>

namespace velmora {

class Button;
class DebugRowView;
class InputField;
class Scenes;
class Text;

/// The testers' pages: a list of them all, and what it leads to. The game beneath goes on.
class DebugScreen : public Component {
public:
    void Describe(Fields& f) override;

    /// Opens a page above the one that shows.
    void Open(DebugPage::MakePage make);
    void GoBack();
    bool IsAtList() const { return open.size() == 1; }
    /// Shows a word over something in the game; over nothing it goes.
    void Mark(const Ref<Node>& thing, const std::string& word);

protected:
    void OnCreate() override;

private:
    /// How a page was made is kept, because it ends with the scenes in which it was opened.
    struct OpenPage {
        DebugPage::MakePage make;
        Ref<DebugPage> page;
        Vec2 scroll;   // where the tester left it
    };
    void OnUpdate() override;
    void OnSceneChange() { hasSceneChanged = true; }
    void MakePagesAnew();
    DebugPage& Make(const DebugPage::MakePage& make);
    void ShowRows(DebugPage& page);
    void ShowFps();

    Ref<Text> message, fps, marker;
    Ref<Button> backButton;
    Ref<InputField> search;
    Ref<Node> list, pages;
    Ref<DebugRowView> sample;
    std::vector<Ref<DebugRowView>> views;
    std::vector<OpenPage> open;
    bool hasSceneChanged = false;
    std::deque<float> frames;   // seconds of the last ones
    double nextFps = 0;         // real
    Scenes& scenes = Inject();
};

}
