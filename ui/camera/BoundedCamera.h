#pragma once
#include "core/utils/Inplaceable.h"
#include "engine/object/Component.h"
#include "engine/tween/Tween.h"
#include "ui/camera/CameraConfig.h"

namespace velmora {

class CameraInputManager;
class SafeAreaController;

/// Shows the hotel on which it stands, whole or from near. Nothing beside the hotel is ever seen, and whoever leads the view
/// past the soft limits sees it spring back. The player's hand is the CameraInputManager beside it.
///
/// Places are the hotel's own units, from its top left corner. Orthographic size is half the height of what is seen.
class BoundedCamera : public Component {
public:
    using Layer = CameraLayer;
    void Describe(Fields& f) override;

    Rect CameraBounds() const;   // what is seen now
    float CurrentZoom() const;
    float OrthographicSize() const { return orthographicSize; }
    bool IsCameraMoving() const { return movingSeq.IsActive(); }

    // Where to look: these have the shape of the screen.
    Rect HotelBoundsSampled() const { return hotelBoundsFinal; }
    Rect LobbyBoundsSampled() const { return lobbyBoundsSampled; }

    /// Shows all of this after so many seconds, within the soft limits. The player can't move the camera before that,
    /// and afterwards only when allowed.
    void AutoZoom(Rect bounds, float time, bool allowControlAfterMove);
    /// What is around somebody in the hotel, to look at him from near.
    Rect Surroundings(const Node& person) const;
    /// At once, within the hard limits.
    void SetBounds(Rect bounds);
    /// At once the widest soft view that has this in its middle, as far as the soft limits allow.
    void MoveToPoint(Vec2 point);
    /// The level's view at once, which the player may leave.
    void FitHotelBoundsImmediate();
    /// The camera stays where it is, and the player locked out if he was.
    void TryToStopCameraMoving();
    /// A move to be played by Play, or as part of a larger one.
    Sequence GetMovingSeq(Rect bounds, float time);
    void Play(Sequence move);

    /// The same view with another height. The pivot keeps its place on the screen: {0, 0} is the top left, {1, 1} the bottom right.
    Rect GetZoomedBounds(Rect origin, float newOrthographicSize, Vec2 pivot) const;
    Rect GetZoomedBounds(float newOrthographicSize, Vec2 pivot) const {
        return GetZoomedBounds(CameraBounds(), newOrthographicSize, pivot);
    }
    /// What the screen shows at the height of the content, moved by the least that brings it inside the outer place.
    Rect Sample(Rect content, Rect outer, float minOrthographicSize) const;
    /// The least that has the shape of the screen and holds all of it.
    Rect GetEnvelopedSampledBounds(Rect bounds) const;
    /// The same within the soft limits: where the camera comes to rest when it is asked for this.
    Rect RestingView(Rect bounds) const;

    bool IsLayerVisible(Layer layer) const;
    Layer CurrentLayer() const;
    /// Half the size of the views in which the layer is the current one: 0 is the nearest of them, 1 the widest.
    Vec2 GetLayerZoomExtents(Layer layer, float rangeProgress) const;
    void SetLayerMaxZoom(Layer layer, Vec2 share);
    /// Gives the orthographic size to which it moves.
    float AutoZoomToLayer(Layer layer, Vec2 pivot, float time);

    const CameraConfig& Config() const { return settings; }
    void SetConfig(CameraConfig changed);
    Rect OuterBounds() const;
    Vec2 MinHardZoomExtents() const { return ExtentsAt(settings.minHardZoom); }
    Vec2 MinSoftZoomBoundsExtents() const { return ExtentsAt(settings.minSoftZoom); }
    Vec2 MaxSoftZoomBoundsExtents() const { return ExtentsAt(settings.maxSoftZoom); }
    Vec2 MaxHardZoomBoundsExtents() const { return ExtentsAt(settings.maxHardZoom); }

    /// While anyone holds it, it does not spring back.
    void LockRubber(Object& locker);
    void UnlockRubber(Object& locker);
    /// How far the view is past the soft limits, 1 at the hard ones, and which way leads back.
    CameraVelocity GetRubberPowerCoefs() const;
    CameraVelocity RubberVelocity() const;

    /// For a screen that has changed. Deferred, it waits until its shape has settled.
    void RequestScreenLayoutRefresh(bool deferUntilEndOfFrame);

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void OnUpdate() override;
    void OnLateUpdate() override;

    Rect Screen() const;
    float Aspect() const { return Screen().w / Screen().h; }
    Rect WholeHotel() const;
    Vec2 ExtentsAt(float zoom) const;

    void ShowAll();
    void Derive();
    void CalculateFinalHotelBounds();
    Rect GetSafeAreaCompensatedSampledHotelBounds(Rect bounds) const;
    Rect Get16To9RatioCompensatedBounds(Rect bounds) const;
    void SetBoundsInternal(Rect view);
    void ReturnToSoftBounds();
    void OnSafeAreaChanged() { RequestScreenLayoutRefresh(false); }
    void OnPostureChanged() { RequestScreenLayoutRefresh(true); }
    void ApplyScreenLayoutRefresh();
    Task<> RefreshWhenSettled();

    Inplaceable<CameraConfig> config;
    bool rubberEnabled = true;
    float sidesForWideScreens = 0;        // at each side of the hotel: only screens too wide for the rest show them
    bool compensateSafeArea = false;      // the level's view makes room for a notch at the left
    bool compensate16To9Ratio = false;    // and is moved and widened on screens of about this shape
    float maxRatioDeltaFor16To9 = 0.2f;   // so far from it the next two end
    float xCenterOffsetFor16To9 = -75, ySizeOffsetFor16To9 = 75;

    CameraConfig settings;   // of the last derivation, as all below
    Rect outerBoundsSampled, outerSoftBounds, hotelBoundsFinal, lobbyBoundsSampled;
    Rect shownOn;   // the screen then

    Vec2 centre;
    float orthographicSize = 0;
    Rect framed;   // what AutoZoom was asked for; empty once the view has been led elsewhere
    Tween movingSeq;
    AnyTask refreshing;
    std::vector<Ref<Object>> rubberLockers;
    Ref<CameraInputManager> inputManager;
    Lazy<SafeAreaController> safeArea = Inject();
};

}
