/*
 * Declares how the items of one view are drawn into node plans. The view's name is split into
 * words once, in the constructor, and kept for the drawing methods, which are const and take the
 * NodePlan to fill by reference.
 */
#pragma once
#include "engine/asset/Texts.h"
#include "engine/ui/NodePlan.h"
#include "engine/ui/PartItems.h"

namespace velmora {

/// Gives a part the look that its name promises.
class PartLooks {
public:
    // Members are set in the order of their declaration, so view must stay declared above
    // isWindow, which reads it. "ShopWindow" has a window word last and gives true; "windowShop"
    // gives false.
    explicit PartLooks(std::string_view viewName) : viewName(viewName), view(viewName), isWindow(view.EndsWith(Says::Window)) {}

    bool IsWindow() const { return isWindow; }
    void Draw(const PartItem& item, bool isInButton, NodePlan& node) const;
    static void Number(NodePlan& node, std::size_t number);
    void DrawTitle(NodePlan& node, bool isWrittenByCode) const;
    /// A picture for what the view is about.
    std::string Sign() const;

private:
    void DrawButton(const PartItem& item, NodePlan& node) const;
    void DrawToggle(const PartItem& item, NodePlan& node) const;
    void DrawTab(const PartItem& item, NodePlan& node) const;
    void DrawText(const PartItem& item, NodePlan& node) const;
    void DrawField(const PartItem& item, NodePlan& node) const;
    void DrawImage(const PartItem& item, NodePlan& node) const;
    void DrawNode(const PartItem& item, bool isInButton, NodePlan& node) const;
    void DrawSign(const PartItem& item, NodePlan& node) const;
    void Label(const PartItem& item, NodePlan& node, float fontSize) const;
    void Miss(const std::string& term, NodePlan& node) const;
    bool SayTerm(const std::string& term, NodePlan& node) const;
    bool SayOwnTerm(const PartItem& item, NodePlan& node) const;

    std::string viewName;
    PartName view;
    bool isWindow;
    All<Texts> texts = Inject();
};

}
