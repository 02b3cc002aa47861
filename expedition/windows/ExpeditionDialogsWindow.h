#pragma once
#include "expedition/StoryData.h"
#include "expedition/windows/IslandWindow.h"
#include <deque>

namespace velmora {

class Island;
class Person;
class SpriteColorizer;
class Text;

/// One of two who talk. Whoever is silent stands a little behind, in the shade.
class CharacterItemInfo : public Component {
public:
    void Describe(Fields& f) override;
    void Setup(const IslandDialog::Person& character);
    void SetState(bool isSpeaking, const std::string& emotion);

private:
    Color disableColor{153, 153, 153, 255};
    float disableSize = 0.95f;
    Ref<Person> person;
    Ref<SpriteColorizer> shade;
    Ref<Text> label;
    std::vector<Ref<Node>> stateObjects;   // only while he speaks
};

/// Two people talk, and the player taps from line to line. Then it is over for the story, too.
class ExpeditionDialogsWindow : public IslandWindow {
public:
    void Setup(const IslandDialog& dialog);
    void Describe(Fields& f) override;
    std::function<void()> CreateCommand() override;

protected:
    void OnCreate() override;
    void OnStartShowWindow() override;

private:
    void OnTap();
    void Next();
    void SkipDialog();
    void ShowLine(const IslandDialog::Line& line);

    IslandDialog currentDialog;
    std::deque<IslandDialog::Line> messages;   // still to come
    Ref<CharacterItemInfo> characterLeft, characterRight;
    Ref<Node> bubble;
    Ref<Text> messageLabel;
    Ref<Button> buttonSkip, buttonNext;
};

}
