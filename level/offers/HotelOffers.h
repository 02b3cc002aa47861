#pragma once
#include "core/time/TimeDataExtensions.h"
#include "level/offers/HotelOffersData.h"
#include "shop/DatedOffers.h"

namespace velmora {

class OffersContentController;

/// Offers about hotels. Several may run beside each other, one for each schedule, and each schedule comes once.
///
/// One that has begun goes on whatever its conditions say now.
class HotelOffers : public DatedOffers {
public:
    struct ActiveOffer {
        std::string ScheduleId;   // with its date, where the schedule comes again
        const HotelOfferScheduleData* ScheduleData = nullptr;
        const HotelOfferData* OfferData = nullptr;
        OfferPtr Offer;
        DateTime End = DateTime::Max;
    };
    std::vector<ActiveOffer> ActiveOffers() const;
    /// Null as soon as it has ended.
    std::optional<ActiveOffer> FindActive(std::string_view scheduleId) const;
    /// Not while a payment for the same is on its way: who has said that he pays later would pay twice.
    bool IsForSale(const ActiveOffer& offer) const;
    bool IsForSale(std::string_view scheduleId) const {
        const std::optional<ActiveOffer> offer = FindActive(scheduleId);
        return offer && IsForSale(*offer);
    }

    /// Whether the lobby has opened its window by itself. What does not run needs no window.
    bool IsShownOffer(const std::string& scheduleId) const;
    void SetShownOffer(const std::string& scheduleId);
    std::optional<ActiveOffer> GetNotShownActiveOffer() const;

    CallbackList<std::string> OfferFinished;   // its ScheduleId, whatever has ended it

    void List(std::vector<Offer>& offers) override;
    /// Those without a clock are quiet.
    std::vector<RunningOffer> Running() override;
    void OfferPurchased(const Offer& offer) override;

    /// For testers: begins this schedule now, whoever it is for.
    void DebugLaunch(const std::string& scheduleId, TimeSpan length);
    void DebugForget();   // also which ones have been there
    const std::vector<const HotelOfferScheduleData*>& Schedules() const { return plans; }

protected:
    /// Without a remote setting it is on.
    HotelOffers(OfferType type, std::string remoteKey);
    template <class Schedule> void Plan(const std::vector<Schedule>& schedules) {
        for (const Schedule& schedule : schedules) Plan(schedule);
    }

    // What the save has: SavedHotelOffers
    struct Saved {
        std::string& offerId;
        Shared<TimeData>& startTime;
        bool& isShownOffer;
    };
    virtual std::vector<std::string> SavedIds() const = 0;
    virtual std::optional<Saved> FindSaved(const std::string& scheduleId) const = 0;
    virtual Saved Add(const std::string& scheduleId) const = 0;
    virtual void Remove(const std::string& scheduleId) const = 0;
    virtual Values<std::string>& PurchasedOffers() const = 0;   // these two never come again
    virtual Values<std::string>& ShownOffers() const = 0;

    // What a kind is
    virtual bool CanBegin(const HotelOfferScheduleData&) const { return true; }
    virtual bool IsWanted(const HotelOfferScheduleData&, const HotelOfferData&) const { return true; }   // the player lacks what is in it
    virtual bool IsOver(const ActiveOffer&) const = 0;                                                   // before its time
    virtual bool IsPaidElsewhere(const ActiveOffer&) const { return false; }                             // another offer may still bring it
    virtual bool CountsAsPurchased() const { return true; }                                              // when it is over so
    virtual bool Rests(const HotelOfferScheduleData&) const { return false; }                            // nobody can have it now
    virtual DateTime EndOf(const HotelOfferScheduleData& schedule, DateTime start, const LiveopsConfigData& dates) const;
    virtual std::string PurchaseId(const HotelOfferScheduleData&, const HotelOfferData& offer) const { return offer.offerId; }
    virtual CashData RewardOf(const HotelOfferScheduleData& schedule, const HotelOfferData& offer) const;
    virtual void OnEnded(const ActiveOffer&) {}
    /// Several kinds may share one part of the save.
    virtual bool IsKnown(const std::string& scheduleId) const { return FindSchedule(scheduleId); }

private:
    void Plan(const HotelOfferScheduleData& plan);
    const HotelOfferScheduleData* FindPlan(std::string_view scheduleId) const;
    std::vector<Begun> AllBegun() const override;
    bool TryBegin(const LiveopsConfigData& next) override;
    void Finish(const std::string& id, Ending ending) override;
    void MendSaved() override;
    void Begin(const std::string& id, const HotelOfferData& offer);
    void End(const ActiveOffer& offer, Values<std::string>* list, std::string_view reason);

    const EventSchedule dates;   // of all hotel offers
    std::vector<const HotelOfferScheduleData*> plans;
    OffersContentController& looks = Inject();
};

/// The three saved messages of such offers have the same fields.
template <class Message> class SavedHotelOffers : public HotelOffers {
protected:
    using HotelOffers::HotelOffers;
    virtual Message& State() const = 0;

private:
    std::vector<std::string> SavedIds() const override {
        std::vector<std::string> ids;
        for (auto [id, each] : State().activeOffers) ids.push_back(id);
        return ids;
    }
    template <class Active> static Saved FieldsOf(Active& active) { return {active.offerId, active.startTime, active.isShownOffer}; }
    std::optional<Saved> FindSaved(const std::string& id) const override {
        auto* active = State().activeOffers.Find(id);
        return active ? std::optional<Saved>(FieldsOf(*active)) : std::nullopt;
    }
    Saved Add(const std::string& id) const override {
        auto& active = State().activeOffers.OrNew(id);
        active.scheduleId = id;
        return FieldsOf(active);
    }
    void Remove(const std::string& id) const override { State().activeOffers.Remove(id); }
    Values<std::string>& PurchasedOffers() const override { return State().purchasedOffers; }
    Values<std::string>& ShownOffers() const override { return State().shownOffers; }
};

}
