#pragma once
#include "engine/draw/Geometry.h"
#include "events/dodoz/DodozController.h"
#include "events/dodoz/DodozSkinInfo.h"
#include "events/room/EventRoom.h"
#include "ui/widgets/BalanceWidget.h"

namespace velmora {

class BalanceWidgetRetainedStorage;
class BoundedCamera;
class Button;
class GivingOutAwardsController;
class PetView;
class ResourceFlyingController;
class TournamentPresentBubbleSummoner;

/// What the bowls cost, as the room shows it.
class DodozPlace : public Object, public FurnishedPlace {
public:
    DodozPlace();
    std::vector<PlacedThing> Things() const override;
    std::string Picture(const std::string&, const std::string&) const override { return ""; }
    bool Buy(const std::string& thing, const std::string& look) override;

    struct FilledBowl {
        std::string id;
        CashData present;
        std::shared_ptr<void> unseen;   // until it is gone no plate counts the present
    };
    /// Paid for and credited. The room shows one after another.
    std::vector<FilledBowl> filled;

private:
    void Tell() { OnChanged(); }
    std::shared_ptr<void> HideFromPlates(const CashData& present);
    DodozController& dodoz = Inject();
    BalanceWidgetRetainedStorage& plates = Inject();
};

/// How many biscuits the player has.
class DodozCurrencyWidget : public BalanceWidget {
public:
    static constexpr PartLook look = PartLook::Widget;
    bool Takes(std::string_view itemId) const override { return itemId == DodozController::Yummies; }

protected:
    void OnEnable() override;

private:
    int ActualBalance() const override;
    DodozController& dodoz = Inject();
};

/// A bowl in a room, called like its node of the map, with the present beside it.
class DodozTileNode : public Component {
public:
    void Describe(Fields& f) override;
    void Setup(const DodozNode& shown, bool isNext, const CashData& reward);
    Vec2 place;   // its middle, on the whole way

    void SetFull(bool isFull);
    /// Jumps once.
    Task<> PlayGift();
    CallbackList<std::string> OnTapped;
    Ref<TournamentPresentBubbleSummoner> gift;

protected:
    void OnEnable() override;

private:
    void Tell() { OnTapped(node->name); }
    Ref<Button> buttonIcon;
};

/// How far Otto is: the bar tells of bowls, and his face is where he stands.
class DodozProgressView : public Component {
public:
    static constexpr PartLook look = PartLook::Widget;
    void Describe(Fields& f) override;
    void Show(const DodozMap& map, const std::string& position, bool isAnimated);

private:
    Ref<Node> imageProgressFiller, rectIcon, objGift;
};

/// Otto's way through the house. Footprints appear to the bowl that was filled, he waddles after them, eats, and leaves the present.
class DodozWindow : public EventRoom {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override { place.filled.clear(); }

private:
    FurnishedPlace& Place() override { return place; }
    bool IsOpen() const override { return dodoz.IsRunning() || !place.filled.empty() || isShowing; }
    TimeSpan Left() const override { return dodoz.EventEndTimeSpan(); }
    void Prepare() override;
    Task<bool> PlayNext() override;

    Task<> Arrive();
    void LoadMap();
    void UpdateNodes();
    Ref<DodozTileNode> ViewOf(const std::string& id) const;
    const DodozSkinInfo& Skin() const;

    // What happens there
    Task<> ShowReward();
    Task<> FillBowl(Ref<DodozTileNode> bowl);
    Task<> FollowPrints(std::vector<Vec2> way);
    Task<> WalkTo(Vec2 there, float seconds);
    float Pace() const;
    Task<> Eat(Ref<DodozTileNode> bowl);
    Task<> GoToWhatIsLeft();
    Task<> ShowEnd(CashData present, std::shared_ptr<void> unseen);
    Task<> Teach();
    void LookAt(float x, float seconds);

    // The way
    std::vector<Vec2> WayTo(const DodozMap& map, const DodozNode& node) const;
    Ref<Node> AddPrint(const std::vector<Vec2>& way, std::size_t step);
    /// Where Otto eats from it; without a bowl where he begins.
    Vec2 StandOf(const std::string& id) const;

    void OnBowlTapped(const std::string& id);
    void OnCannotPay(const std::string& id);
    void Say(const Ref<Node>& who, const std::string& term);
    void OnInfoClick();
    void MoveScrollToMascot();

    Ref<BoundedCamera> camera;
    Ref<Node> rooms, prints, crumbs;
    Ref<Node> goldenGlow;   // around who has found the larder
    Ref<PetView> otto;
    Ref<DodozProgressView> progress;
    Ref<DodozCurrencyWidget> currency;
    Ref<Button> infoButton, ottoButton;
    std::vector<Ref<DodozTileNode>> bowls;
    bool isShowing = false, isTaught = false;

    DodozPlace& place = Inject();
    DodozController& dodoz = Inject();
    ResourceFlyingController& flying = Inject();
    GivingOutAwardsController& awards = Inject();
    WindowManager& windows = Inject();
    DataFile<DodozSkinInfo> skin;
};

}
