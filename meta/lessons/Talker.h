#pragma once
#include "engine/draw/Size.h"
#include "engine/object/Component.h"

namespace velmora {

class Person;
class Text;

ENUM(TalkerPortrait, None, Riruzo, Rez, Dodoz, Butler, Vud, Elizabeth, Lily);
ENUM(TalkerAnchor, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight, Hide);
ENUM(TalkerDirection, Right, Left);

/// One line of a dialogue.
struct TalkerData {
    std::string Term;   // none: he just stands there
    TalkerPortrait Portrait = TalkerPortrait::Elizabeth;
    TalkerAnchor Anchor = TalkerAnchor::BottomLeft;
    Size Position;   // from there
    TalkerDirection Direction = TalkerDirection::Right;
    bool ShowTapToContinue = false;

    void Describe(Fields& f) { f(FIELDS(Term, Portrait, Anchor, Position, Direction, ShowTapToContinue)); }
};

/// Somebody who explains something to the player.
class Talker : public Component {
public:
    void Describe(Fields& f) override;

    /// Where he covers none of these places of the screen, if he can: else at the other side, or above.
    void Show(TalkerData line, const std::vector<Rect>& lit = {});
    void Hide();
    bool IsShow() const { return IsActive(); }
    bool AwaitsTap() const;

private:
    void SetPortrait(TalkerPortrait who);
    void Anchorize(const TalkerData& line);
    void StandAside(TalkerData line, const std::vector<Rect>& lit);
    float Covers(const std::vector<Rect>& lit) const;

    OrderedMap<TalkerPortrait, std::string> portraits;   // how each looks
    Ref<Node> portrait, speechFrame, tapToContinue;
    Ref<Text> speech;
};

}
