#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Button;

/// Rules on several pages, with a button to each side and a dot for each page. It stands in a window beside that window's own component.
class RulesWindow : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;
    void OnEnable() override { ShowPage(0); }
    virtual int PageCount() const { return int(pages.size()); }
    virtual void UpdateControlViews();

private:
    void ShowPage(int index);
    void OnPrevious() { ShowPage(page - 1); }
    void OnNext() { ShowPage(page + 1); }

    std::vector<Ref<Node>> pages, toggles;
    Ref<Button> previousButton, nextButton;
    int page = 0;
};

}
