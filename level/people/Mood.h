#pragma once
#include "engine/asset/DataFile.h"
#include "engine/object/Component.h"
#include "level/orders/IOrder.h"

namespace velmora {

/// How orders change the happiness of guests: a file of assets/moods/.
struct MoodSettings {
    static constexpr std::string_view folder = "moods";
    void Describe(Fields& f);

    float initialScore = 0;
    float fastScore = 0, mediumScore = 0, slowScore = 0, expiredScore = 0;
    bool instantDecay = false;   // the medium and slow ones count as soon as the order has come so far
    float happyThreshold = 0, angryThreshold = 0;
};

/// How happy the guest above it is. Shows a sign when he is very much so or not at all, and lets his face tell how long he waits.
class Mood : public Component {
public:
    void Describe(Fields& f) override;
    float Happiness() const { return happiness; }
    void SetHappiness(float value);

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void OnOrderUpdate(const Ref<IOrder>& order);
    void OnOrderDecay(const Ref<IOrder>& order);
    void ShowFace(const IOrder& order);

    DataFile<MoodSettings> settings{"Guests"};
    Ref<Node> happy, angry;
    Ref<Guest> guest;
    float happiness = 0;
};

}
