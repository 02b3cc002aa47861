/*
 * Setup reads a page of three pictures and terms and fills the hints with them, at scale zero.
 * OnEnable then lets the hints grow one after another. A click on the background during this
 * completes the growth, and one after it gets the usual handling of a window.
 */
#include "ui/windows/TournamentInfoWindow.h"
#include "engine/asset/DataFile.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<TournamentInfoWindow> window;
template struct Components<InfoHint>;

static constexpr float SecondsForHint = 0.35f;

namespace {
struct InfoPlaceSetting {
    std::string Img1Ref, Term1, Img2Ref, Term2, Img3Ref, Term3;
    static constexpr std::string_view folder = "info";
    void Describe(Fields& f) { f(FIELDS(Img1Ref, Term1, Img2Ref, Term2, Img3Ref, Term3)); }
};
}

void InfoHint::Describe(Fields& f) { f(FIELDS(Icon, Label)); }

void TournamentInfoWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(info1, info2, info3));
}

void TournamentInfoWindow::Setup(std::string page, TextParameters parameters) {
    const DataFile<InfoPlaceSetting> told{std::move(page)};
    auto show = [&](const Ref<InfoHint>& hint, const std::string& picture, const std::string& term) {
        hint->Icon->SetSprite(picture);
        hint->Label->SetTerm(term, parameters);
        // The hint starts at no size, and the tweens of OnEnable bring it to 1, so Setup has to
        // come before them.
        hint->node->scale = {};
    };
    show(info1, told->Img1Ref, told->Term1);
    show(info2, told->Img2Ref, told->Term2);
    show(info3, told->Img3Ref, told->Term3);
}

void TournamentInfoWindow::OnEnable() {
    Sequence hints;
    hints.Interval(SecondsForHint);
    // Each tween is appended and waits for the one before: the hints start at 0.35, 0.7 and 1.05
    // seconds, and the last is done at 1.4.
    for (const Ref<InfoHint>& hint : {info1, info2, info3}) hints.Append(Tween::Scale(hint->node, 1, SecondsForHint).Ease(Ease::OutBack));
    appearing.Replace(hints);
}

void TournamentInfoWindow::BackgroundClicked() {
    if (appearing.IsActive()) return appearing.Complete();
    WindowController::BackgroundClicked();
}

}
