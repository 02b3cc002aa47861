#pragma once
#include "engine/object/Inject.h"
#include <string>

namespace velmora {

namespace state::bonus_hotel {
struct BonusHotelData;
}

class IStateProvider;
struct HotelBranch;

/// What is saved of a branch's special hotels: which of them the player owns, which he has been shown, and the keys for others.
class ExternalBranchHotelSaveProvider {
public:
    explicit ExternalBranchHotelSaveProvider(const HotelBranch& branch) : branch(branch) {}

    bool HasTicket(const std::string& hotel) const;
    bool HasAnyTicket() const;
    void SetHasTicket(const std::string& hotel, bool value);

    /// Its conditions were met once; they are not asked again.
    bool IsHotelUnlock(const std::string& hotel) const;
    bool IsAnyHotelUnlock() const;
    void UnlockHotel(const std::string& hotel);

    int BonusKeys() const;
    void SetBonusKeys(int count);

    bool IsUnlock() const;   // the whole branch
    void SetUnlockState(bool state);
    void ClearSave();

private:
    using Record = state::bonus_hotel::BonusHotelData;
    const Record* Find() const;
    Record& Edit();

    const HotelBranch& branch;
    IStateProvider& state = Inject();
};

}
