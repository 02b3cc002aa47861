#pragma once
#include "engine/asset/Texts.h"
#include "engine/object/Component.h"
#include "engine/ui/PointerTarget.h"

namespace velmora {

/// A line that the player writes. A tap puts the caret in it.
/// What he types or pastes ends at a line's end, and is refused whole when one of its letters is.
class InputField : public Component, public PointerTarget {
public:
    static constexpr PartLook look = PartLook::Text;
    void Describe(Fields& f) override;

    CallbackList<std::string> OnChange;   // after each letter
    CallbackList<std::string> OnEnd;      // when the player turns to something else
    CallbackList<std::string> OnDone;     // when he presses Enter

    void SetText(std::string text);
    const std::string& GetText() const { return text; }
    void Type(std::string_view typed);
    void Erase();
    void Finish();
    void Focus() { focused = this; }
    void Refuse(std::string_view letters) { refused = letters; }
    int Count() const;   // letters
    int Most() const { return most; }

    static Ref<InputField> Focused() { return focused; }
    /// A press on anything else ends the writing.
    static void Leave(const Ref<PointerTarget>& pressed);

protected:
    void OnCreate() override { Show(); }
    void OnDisable() override;

private:
    void OnUpdate() override;
    void Click() override { Focus(); }
    void Show();

    static inline Ref<InputField> focused;
    std::string text, hint;   // the hint stands there until something is written: a term, or plain
    std::string refused;      // letters that can't be written
    All<Texts> texts = Inject();
    int most = 40;   // letters
    bool isNumber = false, refusesPictures = false, hasCaret = false;
};

}
