#pragma once
#include "engine/object/Component.h"
#include "state/configs/ConfigDataSet.h"

namespace velmora {

template <class T> class ApplicationConfig;

/// Where widgets stand among their neighbours, by name; those that it does not name have order 0.
struct SiblingOrdersDataSet : ConfigDataSet {
    struct SheetSiblingOrderData {
        std::string name;
        int order = 0;
        void Describe(Fields& f) { f("Name, Order", name, order); }
    };
    std::vector<SheetSiblingOrderData> sheetSiblingOrderDataList;

    void Describe(Fields& f);
    int OrderOf(std::string_view name) const;
};

/// Stands before those of its neighbours that have a higher order.
class ConfiguredSiblingOrder : public Component {
public:
    void Describe(Fields& f) override;

    /// Its neighbours may be others now.
    void ReadOrder();
    std::string configName;

protected:
    void OnEnable() override;

private:
    void OrderSiblings();

    ApplicationConfig<SiblingOrdersDataSet>& config = Inject();
    int order = 0;
    unsigned enabledAs = 0;   // of those with the same order the first to come stands first
};

}
