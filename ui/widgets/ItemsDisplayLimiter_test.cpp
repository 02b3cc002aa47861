#include "ui/widgets/ItemsDisplayLimiter.h"
#include "engine/ui/ComponentTypes.h"
#include "ui/widgets/WidgetsFixture.h"

namespace velmora {

namespace {

struct Offer : RestrictedDisplayItemBase {
    void Describe(Fields& f) override { f(FIELDS(priority, height)); }
    int DisplayPriority() const override { return priority; }
    Vec2 SizeView() const override { return {50, height}; }
    bool CanDisplay() const override { return isThere; }
    void SetDisplayState(bool isShown) override { SetActive(isShown); }
    void SetAsLastSibling() override {}
    int priority = 0;
    float height = 0;
    bool isThere = true;
};

std::string Shown(const Node& column) {
    std::string names;
    for (const Node* child : column.Children())
        if (child->IsActiveSelf()) names += child->name;
    return names;
}

}

TEST_F(WidgetsFixture, ShowsWhatFitsTheMostImportantFirst) {
    ComponentTypes::Add<Offer>();
    constexpr std::string_view children = R"("pad": [0, 10], "gap": 20, "children": [
        {"name": "c", "size": [50, 60], "components": {"AlwaysDisplayItem": {"displayPriority": 1}}},
        {"name": "b", "components": {"Offer": {"priority": 2, "height": 200}}},
        {"name": "a", "components": {"Offer": {"priority": 3, "height": 100}}}]})";
    Node& column = Make(R"({"components": {"ItemsDisplayLimiter": {"limitArea": [0, 300]}}, )" + std::string(children));
    Ref<ItemsDisplayLimiter> limiter = column.Get<ItemsDisplayLimiter>();
    EXPECT_EQ(Shown(column), "ca");
    EXPECT_EQ(limiter->CountDisplayItems(), 2);

    Ref<Offer> first = column.FindNode("a")->Get<Offer>();
    first->isThere = false;
    first->OnDisplayStateChanged();
    EXPECT_EQ(Shown(column), "cb");
    limiter->UnRegisterItem(*first);
    first->isThere = true;
    first->OnDisplayStateChanged();
    EXPECT_EQ(Shown(column), "cb");
    limiter->RegisterItem(*first);
    limiter->UpdateDisplayItems();
    EXPECT_EQ(Shown(column), "ca");

    Node* stage = &column;
    while (stage->Parent()) stage = stage->Parent();
    stage->rect = {0, 0, 1920, 1280};
    limiter->UpdateDisplayItems();
    EXPECT_EQ(Shown(column), "cba") << "a higher window";

    Node& wide = Make(R"({"components": {"ItemsDisplayLimiterStub": {}}, )" + std::string(children));
    EXPECT_EQ(Shown(wide), "cba");
}

}
