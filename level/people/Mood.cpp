/*
 * Keeps a guest's happiness as a running sum: each visit starts from the initial score, and the
 * guest's two order events add to it. The instantDecay setting decides whether medium and slow
 * scores are booked on decay or on completion, so they are not counted at both. Changes go through
 * SetHappiness, which also switches the two signs.
 */
#include "level/people/Mood.h"
#include "engine/ui/ComponentTypes.h"
#include "level/people/Guest.h"
#include "ui/people/Person.h"

namespace velmora {

template struct Components<Mood>;

void MoodSettings::Describe(Fields& f) {
    f(FIELDS(initialScore, fastScore, mediumScore, slowScore, expiredScore, instantDecay, happyThreshold, angryThreshold));
}

void Mood::Describe(Fields& f) { f(FIELDS(settings, happy, angry)); }

void Mood::OnCreate() {
    guest = node->FindAbove<Guest>();
    if (!guest) return;
    Listen<&Mood::OnOrderUpdate>(guest->OnOrderUpdate);
    Listen<&Mood::OnOrderDecay>(guest->OnOrderDecay);
}

/// Guests come back from their pool: each visit begins anew.
void Mood::OnEnable() {
    if (settings) SetHappiness(settings->initialScore);
    if (Ref<Person> person = guest ? guest->node->Find<Person>() : nullptr) person->SetMood("glad");
}

void Mood::SetHappiness(float value) {
    happiness = value;
    // The number is kept even without settings; only the signs need the thresholds, and both
    // thresholds are inclusive.
    if (!settings) return;
    if (happy) happy->SetActive(value >= settings->happyThreshold);
    if (angry) angry->SetActive(value <= settings->angryThreshold);
}

void Mood::OnOrderUpdate(const Ref<IOrder>& order) {
    if (!settings || !order) return;
    ShowFace(*order);
    // This comes on top of whatever decay has already booked.
    if (order->State() == Order_State::EXPIRED) return SetHappiness(happiness + settings->expiredScore);
    if (order->State() != Order_State::COMPLETE) return;
    if (order->Speed() == Order_Speed::FAST) SetHappiness(happiness + settings->fastScore);
    else if (!settings->instantDecay)
        SetHappiness(happiness + (order->Speed() == Order_Speed::MEDIUM ? settings->mediumScore : settings->slowScore));
}

void Mood::OnOrderDecay(const Ref<IOrder>& order) {
    if (!settings || !order) return;
    ShowFace(*order);
    // Stages add up here: with scores 1 and -2, a start of 5 becomes 6 at medium and 4 at slow.
    // Warnings change only the face.
    if (!settings->instantDecay || order->DecayWarning() || order->Speed() == Order_Speed::FAST) return;
    SetHappiness(happiness + (order->Speed() == Order_Speed::MEDIUM ? settings->mediumScore : settings->slowScore));
}

void Mood::ShowFace(const IOrder& order) {
    Ref<Person> person = guest->node->Find<Person>();
    if (!person) return;
    // Only while an order waits does its speed matter; otherwise he is glad unless it has expired.
    const bool waits = order.State() == Order_State::SERVABLE || order.State() == Order_State::IN_SERVICE;
    if (order.State() == Order_State::EXPIRED) person->SetMood("angry");
    else if (!waits || order.Speed() == Order_Speed::FAST) person->SetMood("glad");
    else person->SetMood(order.Speed() == Order_Speed::MEDIUM ? "waiting" : "angry");
}

}
