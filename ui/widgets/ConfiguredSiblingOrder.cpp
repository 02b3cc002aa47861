/*
 * Sorts neighbouring nodes by an order that the settings give for their names. Each component
 * takes a number from a shared counter when it is enabled, reads its order and then sorts all
 * running neighbours of its kind, so a newcomer puts the whole row right.
 */
#include "ui/widgets/ConfiguredSiblingOrder.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/ui/ComponentTypes.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<SiblingOrdersDataSet> settings("SiblingOrdersSettings");
template struct Components<ConfiguredSiblingOrder>;

void SiblingOrdersDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(sheetSiblingOrderDataList));
}

// An unnamed widget has 0, so a negative order stands before it.
int SiblingOrdersDataSet::OrderOf(std::string_view name) const {
    auto* found = FindBy(sheetSiblingOrderDataList, name, &SheetSiblingOrderData::name);
    return found ? found->order : 0;
}

void ConfiguredSiblingOrder::Describe(Fields& f) { f(FIELDS(configName)); }

void ConfiguredSiblingOrder::OnEnable() {
    static unsigned count = 0;
    enabledAs = ++count;
    ReadOrder();
}

void ConfiguredSiblingOrder::ReadOrder() {
    order = config.DataSet().OrderOf(configName);
    OrderSiblings();
}

void ConfiguredSiblingOrder::OrderSiblings() {
    std::vector<Ref<ConfiguredSiblingOrder>> siblings;
    for (Node* child : node->Parent()->Children())
        if (auto sibling = child->Get<ConfiguredSiblingOrder>(); sibling && sibling->IsRunning()) siblings.push_back(sibling);
    // The pair compares order first, then enabledAs. One that is enabled again gets a higher
    // number and goes behind its equals.
    std::ranges::sort(siblings, {}, [](const Ref<ConfiguredSiblingOrder>& each) { return std::pair(each->order, each->enabledAs); });
    for (int i = 0; i < int(siblings.size()); ++i) {
        Node& sibling = *siblings[std::size_t(i)]->node;
        sibling.SetIndex(i);
        sibling.box.order = -float(i);   // what sticks out of it at the top lies behind the one above
    }
}

}
