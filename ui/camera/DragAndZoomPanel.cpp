#include "core/SceneSingleton.h"
#include "core/debug/DebugPage.h"
#include "ui/camera/BoundedCamera.h"

namespace velmora {
namespace {

/// The limits of the camera that shows the hotel, while it shows it.
class DragAndZoomPanel : public DebugPage {
    void List(DebugRows& rows) override {
        if (!camera) return void(rows.Text("No camera here"));
        CameraConfig config = camera->Config();
        if (rows.Record(config)) camera->SetConfig(config);
    }

    SceneSingleton<BoundedCamera> camera;
};

}

static const DebugPageEntry cameraPage("Camera", TypeOf<DragAndZoomPanel>());
}
