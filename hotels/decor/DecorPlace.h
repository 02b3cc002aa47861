#pragma once
#include "engine/object/Component.h"

namespace velmora {

class HotelDecors;
class Image;
class Text;
class TooltipSummoner;
enum class DecorType;
struct DecorModel;

/// What a decor brings: a picture and "x2", with more about it at a tap.
class DecorBadge : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const DecorModel& decor);
    void LetTapsThrough();   // to the button on which it stands

private:
    Ref<Image> icon;
    Ref<Text> number;
    Ref<TooltipSummoner> tooltip;
};

/// Where a hotel's decor flies. One that was just bought waits until it may fly in.
class DecorPlace : public Component {
public:
    /// It is here, and has not been seen yet.
    bool HasNew() const;
    /// Until it has arrived.
    Task<> FlyIn();

protected:
    void OnEnable() override;
    void OnStart() override;

private:
    void Refresh();
    void Work();
    void Rest();
    void ShowBadge(bool isShown);

    Ref<Node> flying;
    std::string shownId;
    bool isBadgeShown = true;
    int behind = 0;   // all people
    HotelDecors& decors = Inject();
};

}
