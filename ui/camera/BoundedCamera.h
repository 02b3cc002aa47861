#pragma once
#include "engine/object/Component.h"
#include "engine/tween/Tween.h"
#include "engine/ui/PointerTarget.h"

namespace velmora {

/// Shows the player the hotel, whole or from near. He drags it and zooms with the wheel, with two fingers or two taps.
/// What is seen never leaves the hotel; when he lets go too near, it springs back.
///
/// Places are the hotel's own units, from its top left corner. Whatever is asked for gets the screen's shape.
class BoundedCamera : public Component, public PointerTarget {
public:
    void Describe(Fields& f) override;

    Rect CameraBounds() const;   // what is seen now
    Rect OuterBounds() const;    // the whole hotel
    Rect HotelBounds() const;    // while a level is played
    Rect LobbyBounds() const;
    float CurrentZoom() const { return zoom; }   // 1: as much as the screen can show

    /// Shows this after so many seconds. The player can't move the camera before, and after it only when allowed.
    void AutoZoom(Rect bounds, float time, bool allowControlAfterMove);
    /// At once, and as near as a player may come for a moment.
    void SetBounds(Rect bounds);
    bool IsCameraMoving() const { return move.IsActive(); }
    /// Whether the player's hand does nothing.
    bool IsLocked() const { return !isControlAllowed || (IsCameraMoving() && !isPlayersMove); }

protected:
    void OnEnable() override;

private:
    struct View {
        Vec2 centre;
        float zoom;
    };

    void OnUpdate() override;
    void OnLateUpdate() override;

    // The player's hand
    bool IsInteractable() const override { return !IsLocked(); }
    void Press(Vec2 at) override;
    void Click() override;
    bool TakesDrag() const override { return !IsLocked(); }
    void Drag(Vec2 at, Vec2 by) override;
    void Drop(Vec2 at) override;
    bool TakesZoom() const override { return !IsLocked(); }
    void Zoom(Vec2 at, float factor, bool isSmooth) override;

    Rect Screen() const { return node->Parent()->rect; }
    Vec2 WidestView() const;
    View Fit(Rect bounds, float nearest) const;
    View Towards(Vec2 at, float newZoom) const;
    Vec2 Within(Vec2 wanted, float atZoom) const;
    void MoveTo(View view, float time, bool isPlayers);
    void Place(View view);
    void SpringBack();
    void Glide();

    Rect hotelBounds, lobbyBounds;   // empty: the whole hotel
    float maxSoftZoom = 2, maxHardZoom = 2.5f;

    Vec2 centre;
    float zoom = 1;
    float targetZoom = 1;   // where the wheel has led so far
    Rect framed;            // what was asked for last; empty once the player has moved
    Rect shownOn;           // the screen then
    Tween move;
    bool isPlayersMove = false, isControlAllowed = true, isHeld = false;
    Vec2 speed, pressedAt;
    double draggedAt = 0, clickedAt = -1;
};

}
