#pragma once
#include "level/orders/OrderAsset.h"

namespace velmora {

/// The orders of a hotel, by name. It belongs to the hotel's scene.
class OrdersAssetsList : public Object {
public:
    /// From its file; a deck needs only its record in the hotel's balance. None, and an error in the log, for a name that nobody
    /// knows. A deck begins a new round each time.
    Ref<OrderAsset> GetOrder(const std::string& name);
    /// Of those that the hotel uses already. No deck begins anew.
    Ref<OrderAsset> Find(const std::string& name) const;
    template <class T> std::vector<Ref<T>> FindAll() const {
        std::vector<Ref<T>> found;
        for (const OneOf<OrderAsset>& order : orders)
            if (auto* one = dynamic_cast<T*>(&*order)) found.push_back(one);
        return found;
    }

private:
    Ref<OrderAsset> Add(const std::string& name);
    bool IsConfiguredDeck(const std::string& name) const;

    Lazy<ProgressControllerFacade> progress = Inject();
    std::vector<OneOf<OrderAsset>> orders;
};

}
