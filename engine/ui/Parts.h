#pragma once
#include "engine/object/Component.h"
#include "engine/record/Fields.h"

namespace velmora {

/// One member of type Ref<T>, or of several, that a component names in Describe.
struct PartSlot {
    std::string_view name;
    void* ref;
    const PartKind* kind;
    bool isList;
    bool isInner;   // stands in a record of the component
    bool isFilled = false;

    std::string_view TypeName() const { return kind->type ? kind->type->name : "Node"; }
    PartLook Look() const { return kind->type ? kind->type->look : PartLook::Node; }
    /// False when the node has nothing of the kind.
    bool Fill(Node& node);
    /// Those that it is filled with.
    std::vector<Node*> Nodes() const;
};

/// What a component says about itself.
class Description : public Fields {
public:
    explicit Description(Component& component) { component.Describe(*this); }

    std::vector<PartSlot> parts;
    std::vector<std::string_view> names;   // of all fields

private:
    bool Enter(std::string_view name) override;
    void Leave() override { --depth; }
    void BeginRecord() override {}
    void EndRecord() override {}
    std::size_t BeginList(std::size_t present) override { return present; }
    void EnterItem() override { ++depth; }
    void EndList() override {}
    std::size_t BeginMap(std::size_t present) override { return present; }
    void EnterKey() override { ++depth; }
    void EnterValue() override { ++depth; }
    void EndMap() override {}
    bool Exists(bool present) override { return present; }
    void Scalar(bool&) override {}
    void Scalar(std::int64_t&, Range) override {}
    void Scalar(double&) override {}
    void Scalar(float&) override {}
    void Scalar(std::string&) override {}
    void Scalar(JsonText&) override {}
    void Scalar(int&, const EnumNames&) override {}
    void Part(void* ref, const PartKind& kind) override { Add(ref, kind, false); }
    void PartList(void* list, const PartKind& kind) override { Add(list, kind, true); }
    void Add(void* ref, const PartKind& kind, bool isList) { parts.push_back({names.back(), ref, &kind, isList, depth > 1}); }

    int depth = 0;
};

}
