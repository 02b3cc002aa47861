#pragma once
#include "level/stations/Item.h"
#include "level/stations/Selector.h"
#include "level/stations/ServingStations.h"
#include "level/stations/TimedInteractable.h"

namespace velmora {

class LuggageStandKeeper;

/// Takes one kind of thing.
class ItemConsumer : public TimedInteractable, public IItemConsumer {
public:
    void Describe(Fields& f) override;
    CallbackList<> onDone;

    bool CanConsume(const ItemType& type) const override { return type == itemType; }
    CanStartResult CanStart(Servant* servant, HintsBuffer* hints) override;
    void EndBy(Servant& servant, TaskStatus status) override;

protected:
    ItemType OperatingItem() const override { return itemType; }

private:
    ItemType itemType;
};

/// Where guests get what they have ordered. Each order prepares it anew.
class ItemConsumerVariant : public TimedInteractable, public IItemConsumer, public IItemReceiver {
public:
    void Describe(Fields& f) override;
    const std::vector<ItemType>& Variants() const { return variants; }

    void Prepare(bool consumeAllAvailableVariants, ServantRole role, const std::vector<ItemType>& types,
                 Ref<OrderAsset> orderAsset) override;
    void Remove(const ItemType& type) override;
    bool CanConsume(const ItemType& type) const override;
    CanStartResult CanStart(Servant* servant, HintsBuffer* hints) override;
    void StartBy(Servant& servant) override;
    void EndBy(Servant& servant, TaskStatus status) override;

protected:
    virtual HintParams GetHintParams(Servant* servant) const;
    bool IsIgnored(const ItemType& type) const;

private:
    std::vector<ItemType> variants;
    std::vector<ItemType> itemTypesToConsume;   // in the order in which they were picked up
    bool consumeAllAvailableVariants = true;
    Ref<OrderAsset> orderAsset;
};

/// Points at every place that has what is wanted, without pictures of it.
class ItemConsumerVariantCustomHints : public ItemConsumerVariant {
protected:
    HintParams GetHintParams(Servant* servant) const override;
};

/// Where a guest's luggage belongs in his room.
class LuggageItemConsumer : public TimedInteractable, public IItemConsumer {
public:
    static const std::vector<LuggageItemConsumer*>& EnabledLuggageConsumers() { return Enlisted<LuggageItemConsumer>::All(); }
    static bool HasEnabledConsumers() { return !EnabledLuggageConsumers().empty(); }

    ItemType itemType;
    std::function<void()> onDone;   // of the guest who waits for it

    /// Waits for a new piece, and is pointed at when staff carry that to somebody else.
    void SetHint();
    bool CanConsume(const ItemType& type) const override { return type == itemType; }
    CanStartResult CanStart(Servant* servant, HintsBuffer* hints) override;
    void EndBy(Servant& servant, TaskStatus status) override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void Reset() override;

private:
    static std::string HintOf(const ItemType& type) { return "luggage_" + type.key; }
    bool ended = false;
};

}
