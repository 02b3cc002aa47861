#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Toggle;

/// Pages of which one is always open, and a button for each, in the same order. A button shows with its `on` and `off` how it stands.
class Tabs : public Component {
public:
    void Describe(Fields& f) override;

    void Open(int tab);
    /// The same, but an open page begins anew.
    void Restart(int tab);
    int Opened() const { return opened; }
    /// Without a button nobody comes to the page. An open one gives way to the first.
    void ShowButton(int tab, bool isShown);
    CallbackList<int> OnOpen;   // another one, or the same again

protected:
    void OnCreate() override;

private:
    void OnPressed();
    void Show();

    int opened = 0;
    std::vector<Ref<Toggle>> buttons;
    std::vector<Ref<Node>> pages;
};

}
