/*
 * Runs a room from its preparation to the load of the hotel. Stay lets the view ask Play for the
 * next thing to show, while OnUpdate watches whether the event is still open.
 */
#include "events/room/EventRoom.h"
#include "engine/AtEnd.h"
#include "engine/record/Fields.h"
#include "ui/scenes/BundleSceneManager.h"
#include "ui/widgets/PrettyTimer.h"

namespace velmora {

void EventRoom::Describe(Fields& f) { f(FIELDS(view, timer)); }

void EventRoom::OnStart() {
    if (!IsOpen()) return void(hotels.LoadCurrentHotel());
    Prepare();
    view->Show(Place());
    timer->CountDown([this] { return Left(); });
    Run(Stay());
}

void EventRoom::OnUpdate() {
    CommonStarter::OnUpdate();
    if (view->IsStaying() && !isPlaying && !IsOpen()) view->Leave();
}

Task<> EventRoom::Stay() {
    co_await view->Stay([this] { return Play(); });
    hotels.LoadCurrentHotel();
}

Task<bool> EventRoom::Play() {
    isPlaying = true;
    // Clears the flag however the coroutine ends; left set, it would keep OnUpdate from ever
    // leaving.
    const AtEnd ended([this] { isPlaying = false; });
    co_return co_await PlayNext();
}

}
