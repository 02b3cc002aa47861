/*
 * Runs the hinted conditions against a table of small scenes and compares each answer with the
 * expected one. A row holds only the components of a node; the loop wraps them in a node named
 * "it", has the fixture build it, fills the heap where the row asks for it, and then asks the
 * condition. Station and condition sit on the same node, so "#it" in a row points back to that
 * node itself.
 */
#include "level/help/HintedConditions.h"
#include "level/stations/ItemHeap.h"
#include "level/stations/TestStations.h"

using namespace velmora;

using HintedConditions = TestStations;

TEST_F(HintedConditions, TellWhetherAStationMayBeUsed) {
    struct Case {
        const char* components;
        bool isSatisfied;
        int things = 0;   // on the heap
    };
    // The fuel rows fix the bound as inclusive: a tank at 2 satisfies a fuelAmount of 2 but not
    // 2.5. Rows without a formula use the default "Count >= 1", so 0 things fail and 1 passes. A
    // fuel condition without a tank passes, while a garden or fireplace that is not there fails.
    const Case cases[] = {
        {R"("ItemHeap": {"itemType": "juice", "slotsConf": {"value": 3}}, "ItemHeapCountCondition": {"itemHeap": "#it"})", false, 0},
        {R"("ItemHeap": {"itemType": "juice", "slotsConf": {"value": 3}}, "ItemHeapCountCondition": {"itemHeap": "#it"})", true, 1},
        {R"("ItemHeap": {"itemType": "juice", "slotsConf": {"value": 3}}, "ItemHeapCountCondition": {"itemHeap": "#it", "formula": "Count < 2"})",
         false, 2},
        {R"("FuelTank": {"defaultValue": 2}, "FuelIsNotEmptyCondition": {"fuelTank": "#it", "fuelAmount": 2})", true},
        {R"("FuelTank": {"defaultValue": 2}, "FuelIsNotEmptyCondition": {"fuelTank": "#it", "fuelAmount": 2.5})", false},
        {R"("FuelTank": {"defaultValue": 2, "maxValue": 3}, "FuelIsNotFullCondition": {"fuelTank": "#it"})", true},
        {R"("FuelTank": {"defaultValue": 3, "maxValue": 3}, "FuelIsNotFullCondition": {"fuelTank": "#it"})", false},
        {R"("FuelIsNotEmptyCondition": {"fuelAmount": 1})", true},
        {R"("GuestQueue": {"seats": ["#it"]}, "GuestQueueNotFullCondition": {"guestQueue": "#it"})", true},
        {R"("GuestQueue": {}, "GuestQueueNotFullCondition": {"guestQueue": "#it"})", false},
        {R"("ItemHeap": {"itemType": "juice", "slotsConf": {"value": 1}}, "AutoProducer": {"targetHeap": "#it"}, "AutoproducerNotBusyCondition": {"autoproducer": "#it"})",
         false},
        {R"("ItemHeap": {"itemType": "juice"}, "AutoProducer": {"targetHeap": "#it"}, "AutoproducerNotBusyCondition": {"autoproducer": "#it"})",
         true},
        {R"("FlowerGarden": {}, "Waypoint": {"tag": "empty garden"}, "FlowerGardenCondition": {"variableType": "CanPlant", "flowerGardenWaypoint": "empty garden"})", false},
        {R"("FlowerGarden": {}, "Waypoint": {"tag": "garden"}, "FlowerGardenCondition": {"variableType": "NotAllFlowersMatured", "flowerGardenWaypoint": "garden"})", false},
        {R"("FlowerGardenCondition": {"variableType": "CanGrow"})", false},
        {R"("FireplaceCondition": {})", false},
    };
    for (const Case& one : cases) {
        Node& node = Make(R"({"name": "it", "components": {)" + std::string(one.components) + "}}");
        // Rows with 0 things leave the heap as the scene built it; SetCount is not called for
        // them.
        if (Ref<ItemHeap> heap = node.Get<ItemHeap>(); heap && one.things) heap->SetCount(one.things);
        // The condition is found by its base class, so a row should hold just one. The count is
        // printed too, because the first two rows have the same components and differ in it alone.
        EXPECT_EQ(node.Get<HintedConditionBase>()->IsConditionSatisfied(), one.isSatisfied) << one.components << one.things;
    }
}
