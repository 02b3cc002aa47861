/*
 * Runs a home-made advertisement as a window that counts its seconds down, then reports that it
 * was seen and hides. Play calls both callbacks unchecked, so Setup must have filled them by then.
 */
#include "shop/ads/DummyAd.h"
#include "engine/record/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<DummyAd> dummyAd;

void DummyAd::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(picture, slogan, text, adTime));
}

void DummyAd::Setup(LocalAd shown, std::function<void()> tellOpened, std::function<void()> tellSeen) {
    picture->SetSprite(shown.picture);
    slogan->SetTerm(shown.term);
    onOpened = std::move(tellOpened);
    onSeen = std::move(tellSeen);
}

Task<> DummyAd::Play() {
    co_await NextFrame();
    onOpened();
    picture->node->scale = {1, 1};
    Tween::Scale(picture->node, 1.12f, float(adTime)).Ease(Ease::Linear).Play();
    // With adTime at 4 the text reads 4, 3, 2, 1, a real second each.
    for (int left = adTime; left > 0; --left) {
        text->SetText(std::to_string(left));
        co_await RealSeconds(1);
    }
    text->SetText("0");
    onSeen();
    co_await Until([this] { return CanHide(); });
    Hide();
}

}
