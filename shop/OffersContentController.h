#pragma once
#include "engine/asset/DataFile.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "engine/record/OrderedMap.h"

namespace velmora {

class BundlesController;

/// How offers look, by the names that they give in Offer::Window and Offer::Widget: assets/offers/RecursiveOffersContentConfig.json.
struct RecursiveOffersContentConfig {
    struct RecursiveOffersContentData {
        std::string GroupKey;      // of the content that it needs
        std::string TemplateRef;   // an OfferView, or an OffersWidgetViewScript
        void Describe(Fields& f) { f(FIELDS(GroupKey, TemplateRef)); }
    };
    OrderedMap<std::string, RecursiveOffersContentData> windows, widgets;

    static constexpr std::string_view folder = "offers";
    void Describe(Fields& f) { f(FIELDS(windows, widgets)); }
};

/// Finds an offer's look, and has its content on this device. A name that nobody knows looks like "default".
class OffersContentController : public Object {
public:
    using Look = RecursiveOffersContentConfig::RecursiveOffersContentData;
    const Look& GetWindow(const std::string& name, const std::string& otherwise = "default") const;
    const Look& GetWidget(const std::string& name) const;
    /// What is missing is fetched: ask again later.
    bool IsReady(const Look& look);

private:
    const DataFile<RecursiveOffersContentConfig> config{"RecursiveOffersContentConfig"};
    BundlesController& bundles = Inject();
};

}
