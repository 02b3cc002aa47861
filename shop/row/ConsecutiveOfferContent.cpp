/*
 * Turns the keys by which an offer describes its look into the templates and skins that the window
 * and its lots are made from. Each piece has its own table in the data file, and a key that its
 * table lacks falls back to that table's "Starter" entry. The work is done once, in the
 * constructor; afterwards the object just holds strings.
 */
#include "shop/row/ConsecutiveOfferContent.h"
#include "engine/asset/DataFile.h"
#include "engine/record/Fields.h"
#include "engine/record/OrderedMap.h"

namespace velmora {
namespace {

struct ConsecutiveOfferContentConfig {
    using Looks = OrderedMap<std::string, std::string>;
    Looks windowRefs, windowHeaders, windowBackgrounds, windowCharacters, bigSlotRefs, smallSlotRefs;
    Looks smallSlotFreeBackgroundStyleRefs, smallSlotPaidBackgroundStyleRefs, bigSlotFreeBackgroundStyleRefs,
        bigSlotPaidBackgroundStyleRefs;

    // Together with the name given to DataFile below, this leads to
    // assets/offers/ConsecutiveOfferContentConfig.json.
    static constexpr std::string_view folder = "offers";
    void Describe(Fields& f) {
        f(FIELDS(windowRefs, windowHeaders, windowBackgrounds, windowCharacters, bigSlotRefs, smallSlotRefs));
        f(FIELDS(smallSlotFreeBackgroundStyleRefs, smallSlotPaidBackgroundStyleRefs, bigSlotFreeBackgroundStyleRefs,
                 bigSlotPaidBackgroundStyleRefs));
    }
};

}

void ConsecutiveOfferContentInfo::Describe(Fields& f) {
    f(FIELDS(id, widgetKey, windowKey, windowCharacterKey, windowHeaderKey, windowBackgroundKey, smallSlotKey, smallSlotFreeBackKey,
             smallSlotPaidBackKey, bigSlotKey, bigSlotFreeBackKey, bigSlotPaidBackKey));
}

/// Data of a server may name what this game has not got yet.
static std::string Find(const ConsecutiveOfferContentConfig::Looks& looks, const std::string& key) {
    const std::string* found = looks.Find(key);
    // The fallback is dereferenced without a check, so each table must have a "Starter" entry. The
    // result is a copy and does not depend on the table's lifetime.
    return found ? *found : *looks.Find("Starter");
}

// The lookups are independent: an unknown header key changes the header alone, and the other
// pieces keep the offer's look. The id and widgetKey are not looked up here.
ConsecutiveOfferContent::ConsecutiveOfferContent(const ConsecutiveOfferContentInfo& info) {
    const DataFile<ConsecutiveOfferContentConfig> config("ConsecutiveOfferContentConfig");
    Window = Find(config->windowRefs, info.windowKey);
    WindowHeader = Find(config->windowHeaders, info.windowHeaderKey);
    WindowBackground = Find(config->windowBackgrounds, info.windowBackgroundKey);
    WindowCharacter = Find(config->windowCharacters, info.windowCharacterKey);
    BigSlot = Find(config->bigSlotRefs, info.bigSlotKey);
    SmallSlot = Find(config->smallSlotRefs, info.smallSlotKey);
    SmallFreeBackgroundStyle = Find(config->smallSlotFreeBackgroundStyleRefs, info.smallSlotFreeBackKey);
    SmallPaidBackgroundStyle = Find(config->smallSlotPaidBackgroundStyleRefs, info.smallSlotPaidBackKey);
    BigFreeBackgroundStyle = Find(config->bigSlotFreeBackgroundStyleRefs, info.bigSlotFreeBackKey);
    BigPaidBackgroundStyle = Find(config->bigSlotPaidBackgroundStyleRefs, info.bigSlotPaidBackKey);
}

}
