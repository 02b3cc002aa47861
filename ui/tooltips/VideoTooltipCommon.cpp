/*
 * Shows a clip in one of two bubbles beside an anchor and removes it when the bubble goes. A
 * button's click reaches the summoner's Play, which hands its duration and anchor to the tooltip.
 * There the side is chosen, the bubble shown and the clip made as its child. The bubble's Hidden
 * callback leads back to EndClip, so the clip needs no timer of its own.
 */
#include "ui/tooltips/VideoTooltipCommon.h"
#include "engine/Log.h"
#include "engine/object/Scenes.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include "ui/tooltips/ShowableTooltipWidget.h"

namespace velmora {

template struct Components<VideoTooltipCommon, VideoTooltipSummonerCommon>;

void VideoTooltipCommon::Describe(Fields& f) { f(FIELDS(tooltipWidgetRight, tooltipWidgetLeft, videoClip)); }

void VideoTooltipCommon::OnCreate() {
    for (const auto& bubble : {tooltipWidgetRight, tooltipWidgetLeft}) {
        bubble->FastHide();
        Listen<&VideoTooltipCommon::EndClip>(bubble->Hidden);
    }
}

void VideoTooltipCommon::Play(float seconds, const Ref<Node>& anchor) {
    if (!anchor) return Log::Error("Anchor is null");
    Scenes& scenes = Inject();
    const Rect place = Layout::OnScreen(*anchor), own = Layout::OnScreen(*node), screen = Layout::OnScreen(scenes.Stage());
    // Adds only the distance still missing between its left edge and the anchor's centre, so
    // calling it again for an anchor at rest moves nothing.
    node->position.x += place.Centre().x - own.x;
    const bool isAtRight = place.Centre().x > screen.Centre().x;
    const Ref<ShowableTooltipWidget>& bubble = isAtRight ? tooltipWidgetLeft : tooltipWidgetRight;
    // Half the anchor's width away from its centre: for one 90 wide, 45 to the right or -45 to the
    // left.
    bubble->node->position.x = place.w / (isAtRight ? -2 : 2);
    if (bubble->CurrentState() != ShowableTooltipWidget::State::Hidden) return;
    // There is one place for a running clip, so an earlier one has to go before it is overwritten.
    EndClip();
    bubble->Show(seconds);
    if (!videoClip.empty()) playing = &Templates::Make("clips/" + videoClip, *bubble->node);
}

void VideoTooltipCommon::Stop() {
    for (const auto& bubble : {tooltipWidgetRight, tooltipWidgetLeft}) bubble->Hide();
}

void VideoTooltipCommon::EndClip() {
    // Emptied before the node is destroyed, so a second call, such as the one from OnDisable,
    // finds nothing to do.
    if (Ref<Node> ended = std::exchange(playing, {})) ended->Destroy();
}

void VideoTooltipSummonerCommon::Describe(Fields& f) { f(FIELDS(buttons, videoTooltip, anchorObject, duration)); }

void VideoTooltipSummonerCommon::SetVideoClip(std::string clip) { videoTooltip->SetVideoClip(std::move(clip)); }

void VideoTooltipSummonerCommon::OnEnable() {
    for (const Ref<Button>& button : buttons) Listen<&VideoTooltipSummonerCommon::Play>(button->OnClick);
}

void VideoTooltipSummonerCommon::Play() { videoTooltip->Play(duration, anchorObject); }

}
