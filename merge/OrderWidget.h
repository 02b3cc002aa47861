#pragma once
#include "engine/object/Component.h"
#include "engine/task/Task.h"
#include "engine/tween/Tween.h"
#include "merge/MergeOrders.h"

namespace velmora {

class Button;
class Image;
class Person;
class Text;

/// One thing that a guest wants.
class MergeOrderTaskWidget : public Component {
public:
    void Describe(Fields& f) override;
    void Set(const ChipConfig& chip, int collected, int needed);
    CallbackList<std::string> OnTaskClicked;

protected:
    void OnCreate() override;

private:
    void Click() { OnTaskClicked(chipId); }
    Ref<Button> button;
    Ref<Image> taskImage;
    Ref<Text> quantityText;
    Ref<Node> readyFrame;
    std::string chipId;
};

/// A guest at the counter of the merge board, with what he wants and what he pays.
class MergeOrderWidget : public Component {
public:
    void Describe(Fields& f) override;
    /// Somebody new walks in; others stand there already.
    void Show(const OrderSaveData& order, bool isNew);
    void Refresh();
    Task<> Leave();
    int OrderId() const { return order.uniqueId; }
    bool IsArrived() const { return isArrived; }
    /// Where each thing that he takes flies.
    std::vector<Vec2> PlatePlaces() const;

    CallbackList<int> OnServeClick;
    CallbackList<std::string> OnTaskClick;   // a chip
    CallbackList<> OnArrived;                // he has said what he wants
    Ref<Node> rewardIcon;

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    Task<> Arrive();
    void Fidget();
    void Sit(bool sits);
    void Serve();
    void Tap();
    void OnTaskTapped(const std::string& chipId) { OnTaskClick(chipId); }
    void Say();
    void BeQuiet();

    OrderSaveData order;
    Ref<Button> guest, serveButton;
    Ref<Person> person;
    Ref<Node> trunk, plate, speech;
    Ref<Text> speechText, rewardText, crystalText;
    std::vector<Ref<MergeOrderTaskWidget>> taskWidgets;
    MergeOrders& orders = Inject();
    MergeBoard& board = Inject();
    bool isArrived = false, isServed = false, isSitting = false;
    double calmSince = 0, standsSince = 0;
    Tween talk, fidget;
};

}
