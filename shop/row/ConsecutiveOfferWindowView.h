#pragma once
#include "engine/object/Component.h"
#include "shop/row/ConsecutiveLayout.h"

namespace velmora {

class Button;
class ConsecutiveOfferWindowLot;
class ConsecutiveOffers;
class GivingOutAwardsController;
class PrettyTimer;
class SlidingColumns;
class Text;
struct ConsecutiveOfferContent;

/// Title, countdown and the button that closes it.
class ConsecutiveOfferWindowHeader : public Component {
public:
    void Describe(Fields& f) override;
    Ref<Button> closeButton;
    Ref<PrettyTimer> prettyTimer;
    Ref<Text> titleLabel;
};

/// A row of lots, three columns at a time. When all of the first column is taken, the row moves on.
class ConsecutiveOfferWindowView : public Component {
public:
    void Describe(Fields& f) override;
    void Show(ConsecutiveOffers& offers, std::string source);
    const Ref<ConsecutiveOfferWindowHeader>& Header() const { return header; }

    /// False while anything moves.
    bool CanInteractWithSlots() const;
    /// Leads the eye from a lot that is still locked to the one that is next.
    void HighlightCurrentAvailableSlot(ConsecutiveOfferWindowLot& pressed);
    std::vector<Ref<ConsecutiveOfferWindowLot>> Lots() const;

protected:
    void OnEnable() override;

private:
    using Row = std::vector<Ref<ConsecutiveOfferWindowLot>>;
    void AddRow(const ConsecutiveOfferContent& content);
    Task<> Watch();
    Task<> GoOn();
    Task<> PulseArrows();

    ConsecutiveOffers* offers = nullptr;   // a service
    std::string source;
    ConsecutiveLayoutRowPresets layout{"top_big"};
    int shownStep = 0, nextStep = 0;
    std::vector<Row> rows;

    float slotHeight = 384;   // of a small lot, with the room around it
    Ref<Node> windowHeaderParent, windowBackgroundParent, windowCharacterParent;
    Ref<SlidingColumns> columns;
    Ref<ConsecutiveOfferWindowHeader> header;
    GivingOutAwardsController& awards = Inject();
};

}
