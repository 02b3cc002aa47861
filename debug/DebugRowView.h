#pragma once
#include "core/debug/DebugPage.h"
#include "engine/ui/Button.h"

namespace velmora {

class Image;
class InputField;
class Text;

/// One row of a tester's page, as it stands on the screen.
class DebugRowView : public Component {
public:
    void Describe(Fields& f) override;

    void Show(DebugPage& ofPage, std::size_t row, const DebugRow& content);
    void Press(const std::string& button);
    /// As the page lists it now.
    const DebugRow::Press* Find(const std::string& button) const { return page ? page->Find(index, button) : nullptr; }

protected:
    void OnCreate() override;

private:
    void ShowField(const DebugRow& content);
    void OnWritten(const std::string& written);

    Ref<Image> picture;
    Ref<Text> text;
    Ref<InputField> field;
    std::vector<Ref<Button>> buttons;
    Ref<DebugPage> page;
    std::size_t index = 0;
    std::string fieldName, value;   // what stood there before the tester wrote
};

/// Has the name by which its row knows it. Some can be pulled onto a thing in the hotel.
class DebugButton : public Button {
    void Click() override;
    bool HasAnswer() const override { return true; }
    bool TakesDrag() const override;
    void Drag(Vec2 at, Vec2 by) override;
    void Drop(Vec2 at) override;

    const DebugRow::Press* Content() const;
    void Mark(const Ref<Node>& newTarget);
    Ref<Node> target;   // onto which it would fall now
};

}
