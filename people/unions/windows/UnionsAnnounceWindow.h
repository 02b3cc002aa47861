#pragma once
#include "ui/windows/AgreeWindowBase.h"
#include "ui/windows/TournamentInfoWindow.h"

namespace velmora {

class Text;
class UnionController;

/// Unions have opened. Its button leads to them.
class UnionsAnnounceWindow : public AgreeWindowBase {
public:
    void Setup();
    void Describe(Fields& f) override;

protected:
    void OnAgreeButtonClick() override;

private:
    Ref<Text> textWithValue;
    UnionController& unions = Inject();
    WindowManager& windows = Inject();
};

/// What a union is, in three pictures.
class UnionsInfoWindow : public TournamentInfoWindow {
public:
    void Setup() { TournamentInfoWindow::Setup("Unions"); }
};

}
