#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Button;
class ShowableTooltipWidget;

/// A bubble beside something, at the side where there is more room, in which a clip runs: a moving picture, one of assets/clips.
class VideoTooltipCommon : public Component {
public:
    void Describe(Fields& f) override;
    void SetVideoClip(std::string clip) { videoClip = std::move(clip); }
    /// While the bubble shows, it only follows the anchor.
    void Play(float seconds, const Ref<Node>& anchor);
    void Stop();

protected:
    void OnCreate() override;
    void OnDisable() override { EndClip(); }

private:
    void EndClip();

    Ref<ShowableTooltipWidget> tooltipWidgetRight, tooltipWidgetLeft;
    std::string videoClip;
    Ref<Node> playing;
};

/// Buttons that open one: {"part": "clip", "template": "widgets/VideoTooltipSummonerCommon"}
class VideoTooltipSummonerCommon : public Component {
public:
    void Describe(Fields& f) override;
    void SetVideoClip(std::string clip);

protected:
    void OnEnable() override;

private:
    void Play();

    std::vector<Ref<Button>> buttons;
    Ref<VideoTooltipCommon> videoTooltip;
    Ref<Node> anchorObject;
    float duration = 6;   // seconds
};

}
