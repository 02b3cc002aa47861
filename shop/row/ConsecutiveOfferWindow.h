/*
 * Declares a common window for rows of lots and two variants that differ in the controller they
 * show. Setup of a variant must run before the window is asked whether it is over.
 */
#pragma once
#include "shop/TimedOfferWindow.h"

namespace velmora {

class ConsecutiveOfferWindowView;
class ConsecutiveOffers;
class MosaicOffersController;
class OffersController;
class StarterPackOffersController;

/// The window of a row of lots. How it looks, says the offer.
class ConsecutiveOfferWindow : public TimedOfferWindow {
public:
    void Describe(Fields& f) override;

protected:
    void ShowRow(ConsecutiveOffers& shown, const std::string& source);
    bool IsOver() const override;

private:
    Ref<Node> content;
    // Made anew inside content by each ShowRow, from the template the offer names; IsOver
    // dereferences it.
    Ref<ConsecutiveOfferWindowView> windowView;
    ConsecutiveOffers* offers = nullptr;   // a service
    OffersController& all = Inject();
};

class StarterPackOfferWindow : public ConsecutiveOfferWindow {
public:
    void Setup(std::string source);

private:
    StarterPackOffersController& packs = Inject();
};

class MosaicOfferWindow : public ConsecutiveOfferWindow {
public:
    void Setup(std::string source);

private:
    MosaicOffersController& mosaics = Inject();
};

}
