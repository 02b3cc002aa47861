#pragma once
#include "engine/draw/Geometry.h"
#include "engine/object/Inject.h"
#include "engine/ui/Pointer.h"

namespace velmora {

class BoardViewController;
class BotJournal;
class MergeMarket;
class MergeModel;
class MergeBoard;
class MergeOrders;
class Scenes;
class UpgradeShop;
class WalletController;
class WindowController;

/// Serves the guests in the attic as a player does, with taps and drags, until nothing more can be made.
class AtticAutoBot : public Object {
public:
    explicit AtticAutoBot(BotJournal& journal) : journal(journal) {}
    /// Whether the way up there pays.
    bool IsWorthAVisit();
    /// One move. False: that was the evening.
    bool Move();
    /// In the market's window: what his hotels don't need he spends there.
    bool BuyAtMarket(WindowController& window);

private:
    int WantedAtMarket();   // the lot; -1: none
    bool GoToMarket();
    bool Serve();
    bool Merge();
    bool Open();   // boxes, coins, cupboards
    bool MakeRoom();
    bool IsWanted(const std::string& chipId, int more = 0);
    bool LeadsToWanted(const std::string& chipId);
    void Tap(int cell);
    void Drag(int from, int to);

    BotJournal& journal;
    Ref<BoardViewController> view;
    int moves = 0;
    bool hasSeenMarket = false;
    Lazy<Scenes> scenes = Inject();
    Lazy<MergeModel> model = Inject();
    Lazy<MergeBoard> board = Inject();
    Lazy<MergeOrders> orders = Inject();
    Lazy<MergeMarket> market = Inject();
    Lazy<UpgradeShop> shop = Inject();
    Lazy<WalletController> wallet = Inject();
};

}
