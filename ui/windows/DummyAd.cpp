/*
 * Play announces the opening, counts adTime down in real seconds, gives the reward with the
 * parameters from Setup and hides the window once that is allowed.
 */
#include "ui/windows/DummyAd.h"
#include "core/EventManager.h"
#include "engine/record/Fields.h"
#include "engine/ui/Text.h"
#include "messages/AdTypes.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<DummyAd> dummyAd(WindowType::DummyAd);

void DummyAd::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(text, adTime));
}

void DummyAd::Setup(AdTypes adType, std::shared_ptr<const AdParameters> adParameters) {
    type = adType;
    parameters = std::move(adParameters);
}

Task<> DummyAd::Play() {
    struct Closing {   // also when its scene ends: others wait for it
        AdTypes type;
        ~Closing() { EventManager::Fire(Ads_Closed{type}); }
    };
    co_await NextFrame();
    {
        // Its destructor fires Ads_Closed at the end of this block, after the reward, or without
        // one when the task is dropped midway.
        Closing closing{type};
        EventManager::Fire(Ads_Opened{type});
        // With adTime at 2 the text shows 2, then 1, and the reward follows after two seconds.
        for (int left = adTime; left > 0; --left) {
            text->SetText(std::to_string(left));
            co_await RealSeconds(1);
        }
        text->SetText("0");
        EventManager::Fire(Ads_RewardedEvent{type, parameters});
    }
    co_await Until([this] { return CanHide(); });
    Hide();
}

}
