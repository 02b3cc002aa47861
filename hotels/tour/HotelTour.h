#pragma once
#include "hotels/tour/HotelTourInfo.h"
#include "meta/rewards/Pass.h"
#include "state/progress/LocationInfo.h"

namespace velmora {

class HotelTourFacade;

/// The tour of one hotel: its won levels lead along a road of presents, and a ticket opens those of a second row, also behind the player.
/// After the road a chapter of presents comes again and again, as the hotel's levels do.
class HotelTour : public Pass {
public:
    HotelTour(HotelTourFacade& tours, std::string_view branch, LocationInfoRef hotel);
    void Reload();   // the hotel has another balance

    const std::string& Hotel() const { return hotel->Name; }
    std::string_view Branch() const { return branch; }
    LevelId Place() const { return {hotel->Main.RegionIndex, hotel->Main.LocationIndex, 0}; }

    int MarksCount() const { return int(road.size()); }   // without what comes again; none: this hotel has no tour
    int LastLevel() const { return road.empty() ? 0 : road.back().level; }
    int ChapterOf(int mark) const { return Find(mark).chapter; }
    int FirstLevelOfChapter(int mark) const;
    std::string TicketOfferId() const { return HotelTourOfferData::Of(*hotel).offerId; }
    int StoryLevels() const { return hotel->Main.ProgressLevelsCount; }
    /// The last free present of the road was taken. It costs no film, nor do then those that were left behind.
    bool IsOver() const;

    int Score() const override;   // won levels
    bool HasTicket() const override;
    PassMark Mark(int index) const override;
    bool IsTaken(int index, PassLine line) const override;
    PassSeen Shown() const override;
    void SetShown(PassSeen now) override;

    /// What another feature pays in this hotel when it wants to pay that.
    CashData InPlaceOf(const CashData& reward) const;
    /// None: an upgrade costs what it always does.
    std::optional<CashData> UpgradePrice(std::string_view priceId) const;

    /// From this mark on, presents up to that level count as taken, and are not paid.
    void Skip(int level, PassLine line = PassLine::Free, int fromMark = 0);

private:
    /// The presents of one level.
    struct Stop {
        int chapter = 0, chapterLevel = 0, level = 0;
        const HotelTourReward *free = nullptr, *paid = nullptr;
        const HotelTourReward* operator[](PassLine line) const {
            return line == PassLine::Free ? free : line == PassLine::Paid ? paid : nullptr;
        }
        bool isRepeated = false;
    };
    static std::vector<Stop> StopsOf(const std::vector<HotelTourReward>& rewards);
    Stop Find(int mark) const;
    int LastFreeMark() const;
    static std::string IdOf(const Stop& stop, PassLine line);

    void SetTaken(int index, PassLine line) override;
    WalletFlowMessage RewardSource(int index, PassLine line) const override;
    WalletTarget RewardTarget() const override;

    HotelTourFacade& tours;
    const std::string_view branch;
    const LocationInfoRef hotel;
    HotelTourLocationInfo info;
    std::vector<Stop> road, repeated;
};

}
