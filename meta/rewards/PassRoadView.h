#pragma once
#include "engine/tween/Tween.h"
#include "meta/rewards/Pass.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/widgets/PooledObjectsCollection.h"

namespace velmora {

class Button;
class GivingOutAwardsController;
class ResourceFlyingController;
class Text;
class WayBack;

/// A present at a mark. Its template says in which row it stands, and has a part for each state, which shows only then.
class PassRewardView : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const Pass& pass, int mark, PassSeen seen);
    /// It can be had now: it bounces.
    void Reveal();
    /// The ticket is there: the lock springs off.
    void OpenLock();

    int Mark() const { return mark; }
    PassLine Line() const { return line; }
    PassState State() const { return state; }
    bool IsBig() const { return isBig; }
    bool OpensWindow() const { return opensWindow || hasWindow; }
    SimpleRewardWidget& Goods() const { return *goods; }
    Button& TakeButton() const { return *takeButton; }

protected:
    void OnCreate() override;

private:
    void OnPressed();

    PassLine line{};
    bool opensWindow = false;   // what it brings is shown in a window: for chests
    Ref<SimpleRewardWidget> goods;
    Ref<Node> locked, needsTicket, needsAd, ready, taken;
    Ref<Node> lock;    // without the ticket, whether it is reached or not
    Ref<Node> frame;   // of what is worth looking forward to
    Ref<Button> takeButton, watchButton;

    CashData shown;
    int mark = -1;
    PassState state{};
    bool isBig = false, hasWindow = false;
};

/// A mark of the road: its number, its presents, and the way that leads there from the one before.
class PassMarkView : public Component {
public:
    void Describe(Fields& f) override;
    virtual void Show(const Pass& pass, int mark, PassSeen seen);
    /// How much of its way lies behind the player, and the points of it; only the mark that comes next tells them.
    void ShowWay(float share, std::string points);
    /// Where he stands on it.
    Vec2 PlaceOnWay() const;
    /// He has come here: the road waits until it has ended. A mark with a piece of its own overrides it.
    virtual Task<> PlayReached();
    void Reveal();
    void OpenLocks();
    const std::vector<Ref<PassRewardView>>& Rewards() const { return rewards; }
    const std::string& Caption() const;

protected:
    std::vector<Ref<PassRewardView>> rewards;

private:
    std::string caption, startCaption;   // in place of a number: always, and for the first mark
    bool showsTarget = false;            // the score that reaches it is its number
    Ref<Text> number, progress;
    Ref<Node> medal, reached;   // behind the number, before and after
    Ref<Node> way, walked;
};

/// The road of a Pass, lying or standing as its template's `road` flows. Ways back lead to where the player stands and to the next big
/// present.
///
///     road->Show(season, season.MarksCount());                    // as he last saw it
///     co_await road->Advance(season.Shown(), season.Now());       // plays what has changed since
class PassRoadView : public Component {
public:
    void Describe(Fields& f) override;
    /// So many marks; the last also stands for all that come after it. Without an end of the road's own all look the same.
    void Show(Pass& newPass, int count, bool hasEnd = true);
    /// Opens the locks of a new ticket, then goes on from mark to mark. A tap anywhere hurries it to its end, and it ends with the window;
    /// what was not shown comes the next time.
    Task<> Advance(PassSeen seen, PassSeen now);
    bool IsAdvancing() const { return isAdvancing; }

    Node& Rider() const { return *rider; }
    PassMarkView& MarkAt(int mark) const;
    PassRewardView* RewardAt(int mark, PassLine line) const;   // none: the template has no such row
    Tween ScrollTo(int mark, float seconds);                   // 0: at once

    /// Credits the present, and shows that it comes; or asks for its ad.
    void Take(PassRewardView& present);
    /// What is the player's already flies to the plates, or has a window of its own.
    void ShowComing(const PassRewardView& present, const CashData& reward);
    CallbackList<int, PassLine> OnAdWanted;

protected:
    void OnCreate() override;

private:
    void OnLateUpdate() override;
    void Refresh();
    void OnPassChanged();
    void OnPointer(Vec2);
    int ShownMark(int place) const;
    void ShowScore(float newScore);
    void PlaceRider();
    void LeadBack();
    Task<> Play(PassSeen seen, PassSeen now);
    Task<> OpenLocks();
    Task<> GoOn(int target, float pace);
    Task<> Rest(double seconds);

    Ref<Node> road;                           // scrolls
    std::vector<Ref<PassMarkView>> samples;   // one for each mark; a second one is the road's end
    Ref<Node> rider;                          // beside the samples: stands where the player is
    Ref<Node> confetti;                       // while locks open
    Ref<Node> bar;                            // fills on the way to the next mark
    Ref<Text> points, next;                   // "20/60", and where that leads
    bool countsFromStart = false;             // the points are those of the whole road: "80/120"
    std::string rewardTitle = "Windows/Chest/RewardReceived";   // of the window in which a big one shows
    Ref<WayBack> back, forward, ahead;        // to the player, at both sides; to the next big present

    Pass* pass = nullptr;
    std::vector<Ref<PassMarkView>> marks;
    PooledObjectsCollection<PassMarkView> copies;
    PassSeen shown;
    float score = 0;   // on its way
    bool isUnseen = false, isAdvancing = false, isHurried = false;
    Tween moving;
    ResourceFlyingController& flying = Inject();
    Lazy<GivingOutAwardsController> awards = Inject();
};

}
