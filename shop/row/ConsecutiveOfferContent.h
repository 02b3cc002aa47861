#pragma once
#include <string>

namespace velmora {

class Fields;

/// How a row of lots looks, piece by piece: keys in assets/offers/ConsecutiveOfferContentConfig.json, and the tile's name as an
/// Offer has it. What is empty is as in "Starter".
struct ConsecutiveOfferContentInfo {
    std::string id, widgetKey, windowKey, windowCharacterKey, windowHeaderKey, windowBackgroundKey;
    std::string smallSlotKey, smallSlotFreeBackKey, smallSlotPaidBackKey, bigSlotKey, bigSlotFreeBackKey, bigSlotPaidBackKey;
    void Describe(Fields& f);
};

/// The pieces themselves: templates, and the skins of lots.
struct ConsecutiveOfferContent {
    explicit ConsecutiveOfferContent(const ConsecutiveOfferContentInfo& info);
    std::string Window, WindowHeader, WindowBackground, WindowCharacter, BigSlot, SmallSlot;
    const std::string& BackgroundStyle(bool isBig, bool isPaid) const {
        if (isBig) return isPaid ? BigPaidBackgroundStyle : BigFreeBackgroundStyle;
        return isPaid ? SmallPaidBackgroundStyle : SmallFreeBackgroundStyle;
    }

private:
    std::string SmallFreeBackgroundStyle, SmallPaidBackgroundStyle, BigFreeBackgroundStyle, BigPaidBackgroundStyle;
};

}
