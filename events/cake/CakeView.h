#pragma once
#include "engine/asset/DataFile.h"
#include "engine/draw/Geometry.h"
#include "meta/track/GrowthView.h"

namespace velmora {

/// What a cake is made of, by the event's skin.
struct CakeLook {
    static constexpr std::string_view folder = "cakes";
    Color sponge, cream, icing, dabs;
    std::string fruit;   // on every second dab of cream
    void Describe(Fields& f);
};

/// A cake on its stand. Layer by layer it gets higher; a whole tier has icing, cream and fruit, the whole cake burning candles.
class CakeView : public GrowthView {
public:
    void Describe(Fields& f) override;
    void SetSkin(const std::string& skinId, int tiers) override;
    void SetGrowthStage(int tiers) override { SetHeight(float(tiers)); }
    Task<> PlayGrowthAnim(int tiers) override { return PlayHeight(float(tiers)); }

    /// So many tiers, and so much of the next.
    void SetHeight(float tiers);
    /// What is too much slips down.
    Task<> PlayHeight(float tiers);

private:
    struct Table;
    void OnDraw(Canvas& canvas) override;
    void DrawTiers(const Table& table, int from, float to) const;
    void DrawTier(const Table& table, int tier, float done) const;
    void DrawTopping(const Table& table, int tier, float done) const;
    void DrawCandles(const Table& table) const;
    void DrawCrumbs(const Table& table) const;
    Task<> Drop(float tiers);

    DataFile<CakeLook> look{"CakeSpring"};
    int tiers = 4;
    float height = 0;
    float fallen = 0, slide = 0;   // how high the cake was, and how far that is on its way down
    float joy = 0;                 // while it grows
};

}
