#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Button;
class ExpressOfferJournalCard;
class ExpressOffersController;
class ScrollList;
class Text;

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
class ExpressOfferJournalWidgetController : public Component {
public:
    void Describe(Fields& f) override;
    /// Shows it, if the hotel has one.
    void Initialize();
    void ShowOfferCard(bool isCardActive);
    CallbackList<> OnButtonClickedAction;

protected:
    void OnEnable() override;

private:
    void OnButton() { OnButtonClickedAction(); }

    Ref<Button> button;
    Ref<Text> accelerateText;
    Ref<Node> toggle;   // bought
    Ref<ExpressOfferJournalCard> cardOffer;
    void StandInList(bool isInList);

    Ref<Node> place;            // above the list, while it is for sale
    Ref<ScrollList> viewport;   // the list, which is shorter then. What was bought scrolls with it
    float maxHeightOfViewport = 690, minHeightOfViewport = 555;
    ExpressOffersController& express = Inject();
};

}
