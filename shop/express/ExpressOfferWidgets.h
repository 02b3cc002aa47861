#pragma once
#include "ui/widgets/JournalRow.h"

namespace velmora {

class Button;
class ExpressOfferJournalCard;
class ExpressOffersController;
class Text;
struct Window_Hide;

/// Shows a plane in place of the car where the express was bought: `{"carObjects": ["#car"], "planeObjects": ["#plane"]}`.
class ExpressOfferCarToPlaneWidget : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Refresh();

    std::vector<Ref<Node>> carObjects, planeObjects;
    ExpressOffersController& express = Inject();
};

/// Shows its objects only where there is an express to be bought.
class ExpressOfferDisabler : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Refresh();

    std::vector<Ref<Node>> planeObjects;
    ExpressOffersController& express = Inject();
};

/// The express in the journal: a row above the upgrades, and a card of its own.
class ExpressOfferJournalWidgetController : public JournalRow {
public:
    void Describe(Fields& f) override;
    Place Refresh() override;
    void SetSelected(bool isSelected) override;

protected:
    void OnEnable() override;

private:
    void OnWindowHide(const Window_Hide& event);

    Ref<Button> button;
    Ref<Text> accelerateText;
    Ref<Node> toggle;   // bought
    Ref<ExpressOfferJournalCard> cardOffer;
    ExpressOffersController& express = Inject();
};
}
