/*
 * Makes guests out of asset files. SpawnGuest asks Determine who comes, takes a node from the pool
 * and gives it a place, a name, a look, luggage, a speed and a tree. Looks are dealt from a deck
 * of those whose names pass the tag filter. GuestsAssetsList reads a file when its name is first
 * asked for, and keeps the entry from then on.
 */
#include "level/people/GuestAsset.h"
#include "core/utils/ObjectPool.h"
#include "engine/tree/BehaviorTree.h"
#include "level/people/Guest.h"
#include "level/people/PersonWalker.h"
#include "ui/people/Person.h"
#include <algorithm>

namespace velmora {

static const bool guestAssetIsKnown = (Kinds<GuestAssetBase>::Add<GuestAsset>(), true);

Ref<Node> GuestAssetBase::SpawnGuest(Vec2 position, ObjectPool& pool) {
    static int counter = 1;
    Ref<GuestAsset> asset = Determine();
    if (!asset) return {};
    Node& guest = pool.Get();
    guest.position = position;
    guest.name = asset->Name + "_" + std::to_string(counter++);
    asset->Dress(guest);
    if (Ref<PersonWalker> walker = guest.Get<PersonWalker>()) walker->SetSpeed(asset->walkingSpeed);
    if (!asset->tree.Name().empty()) BehaviorTree::Find(guest, "Logic")->SetExternalBehavior(asset->tree);
    return &guest;
}

void GuestAsset::Describe(Fields& f) { f(FIELDS(walkingSpeed, tree, skins, ignoredSkinTag, requiredSkinTag, skinLuggage)); }

std::string GuestAsset::NextSkin() {
    // The tags are applied once, when the first look is dealt; later changes to them do not reach
    // a filled deck.
    if (skinsDeck.GetOptions().empty()) {
        std::vector<std::string> worn;
        std::ranges::copy_if(skins, std::back_inserter(worn), [this](const std::string& skin) { return IsWorn(skin); });
        skinsDeck.SetOptions(std::move(worn));
    }
    return skinsDeck.GetOption();
}

bool GuestAsset::IsWorn(const std::string& skin) const {
    // An empty required tag is found in every name and so lets all pass. An empty ignored tag
    // would shut all out, hence its own check.
    return (ignoredSkinTag.empty() || skin.find(ignoredSkinTag) == skin.npos) && skin.find(requiredSkinTag) != skin.npos;
}

void GuestAsset::Dress(Node& guest) {
    const std::string skin = NextSkin();
    if (skin.empty()) return;
    if (Ref<Person> person = guest.Find<Person>()) person->SetLook(skin);
    const ItemType* luggage = skinLuggage.Find(skin);
    if (Ref<Guest> owner = guest.Get<Guest>(); owner && luggage) owner->luggage = *luggage;
}

Ref<GuestAssetBase> GuestsAssetsList::Get(const std::string& name) {
    // The entry stays even when reading fails, so a bad file is read and logged just once.
    auto [place, isNew] = guests.try_emplace(name);
    OneOf<GuestAssetBase>& asset = place->second;
    if (isNew) try {
            const std::string path = FindDataFile("guests", name);
            FromJson(ReadDataFile(path), asset, UnknownFieldsIn(path));
            asset->Name = name;
        } catch (const std::exception&) { LogWrongDataFile("guests", name); }
    return asset ? &*asset : nullptr;
}

std::vector<Ref<GuestAsset>> GuestsAssetsList::GetAll(const std::vector<std::string>& names) {
    std::vector<Ref<GuestAsset>> found;
    for (const std::string& name : names)
        if (Ref<GuestAssetBase> asset = Get(name))
            if (Ref<GuestAsset> one = asset->Determine()) found.push_back(one);
    return found;
}

}
