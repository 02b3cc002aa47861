#pragma once
#include "engine/object/Component.h"
#include "state/objectives/OrderTimeConfig.h"

namespace velmora {

/// A guest waits so much longer, for each of his orders.
class Patience : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(patience)); }
    OrderTimeConfig patience;

    /// Of all that the node has together.
    static OrderTimeConfig Get(const Node& guest);
    /// For his next orders; the one that he waits for is not reckoned anew.
    static void Apply(Node& guest, const OrderTimeConfig& patience);

protected:
    void OnEnable() override { Recalculate(); }
    void OnDisable() override;

private:
    void Recalculate();
};

}
