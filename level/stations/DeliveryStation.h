#pragma once
#include "core/relays/SceneCallbacks.h"
#include "engine/task/Task.h"
#include "engine/tween/Curve.h"
#include "level/stations/Item.h"

namespace velmora {

class CountedGuestQueue;
class OrderAsset;
class OrderDeck;
class OrdersAssetsList;
struct Level_Started;

/// A counter with parcels to fill. Faint pictures in their slots show what belongs there; staff put it in. A full parcel becomes an
/// order, which a courier takes out of its queue, and another parcel comes.
class DeliveryStation : public Interactable, public IItemConsumer {
public:
    void Describe(Fields& f) override;

    bool CanConsume(const ItemType& type) const override;
    bool AllPackageReady() const;
    bool HasReadyPackage() const;
    /// Hands the first full one over.
    void ProducePackage();
    /// As if somebody had put in what belongs there.
    void SetItemReady(int packageNum, int itemNum);
    SceneEvent onPackageReady;

    CanStartResult CanStart(Servant* servant, HintsBuffer* hints) override;
    void EndBy(Servant& servant, TaskStatus status) override;

protected:
    void OnEnable() override;

private:
    struct ItemInfo {
        Ref<Node> Transform;   // shows the thing
        bool Initialized = false, Consumed = false;
        ItemType Type;
        void Describe(Fields& f) { f(FIELDS(Transform)); }
        bool IsOpen() const { return Initialized && !Consumed; }
        void Show(float alpha) const;
    };
    struct ItemsPackage {
        std::vector<ItemInfo> Items;
        Ref<OrderAsset> orderAsset;
        bool HideInProgress = false;
        Task<> replacement;
        void Describe(Fields& f) { f(FIELDS(Items)); }
        bool IsReady() const;
    };
    /// How things appear in the slots; they vanish the same way backwards.
    struct ItemsAnimationCurves {
        float Duration = 0.3f;
        Curve X, Y;
        void Describe(Fields& f) { f(FIELDS(Duration, X, Y)); }
    };

    void BeginLevel(const Level_Started& e);
    void ClearStation();
    void InitPackage(ItemsPackage& package);
    Task<> Replace(std::ptrdiff_t package);
    void Scale(const ItemInfo& slot, float from, float to) const;
    ItemInfo* FindSlotFor(const ItemType& type);
    static void Fill(ItemInfo& slot);

    std::vector<ItemsPackage> packages;
    std::string orderQueue = "DeliveryOrders";
    Ref<CountedGuestQueue> guestQueue;   // of the couriers
    float nextPackageDelay = 1;          // whole seconds
    ItemsAnimationCurves curves;

    Ref<OrderDeck> packagesDeck;   // none: the level has no parcels
    bool isVisibleGhost = false;
    Lazy<OrdersAssetsList> ordersAssetsList = Inject();
};

}
