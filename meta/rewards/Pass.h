#pragma once
#include "engine/object/Callbacks.h"
#include "engine/object/Inject.h"
#include "engine/record/Enum.h"
#include "state/wallet/CashData.h"
#include "state/wallet/WalletFlowMessage.h"
#include "state/wallet/WalletTarget.h"
#include <climits>
#include <optional>

namespace velmora {

class WalletController;

/// The rows of presents along a road: for everybody, for ticket holders, and one that comes on top.
ENUM(PassLine, Free, Paid, Bonus);

enum class PassState { Locked, NeedsTicket, NeedsAd, Ready, Taken };

ENUM(PassRewardType, Common = 1, Big, Special);

struct PassReward {
    CashData reward;   // may be empty: then nothing stands there
    PassRewardType type = PassRewardType::Common;
    bool byAd = false;        // costs an ad, as long as there is no ticket
    bool hasWindow = false;   // shows in a window of its own when it is taken
};

struct PassMark {
    int from = 0, target = INT_MAX;   // the whole scores at which its stretch begins, and at which it is reached
    PassReward free, paid, bonus;

    bool IsEnd() const { return target == INT_MAX; }   // the road has no such mark
    const PassReward& operator[](PassLine line) const { return line == PassLine::Free ? free : line == PassLine::Paid ? paid : bonus; }
};

/// How far somebody is: now, or when he last looked.
struct PassSeen {
    int score = 0;
    bool hasTicket = false;
    bool operator==(const PassSeen&) const = default;
};

/// A road of presents: each mark that is reached brings some, and a ticket those of the paid row too, also of marks before it.
///
/// The pass keeps nothing: its owner answers from the save, and what is shown follows State(). A single row without a ticket is a
/// RewardTrack.
class Pass {
public:
    virtual ~Pass() = default;
    virtual int Score() const = 0;
    virtual bool HasTicket() const = 0;
    /// Goes on beyond the list if the road does. Targets rise, so that each score has a last mark.
    virtual PassMark Mark(int index) const = 0;
    virtual bool IsTaken(int index, PassLine line) const = 0;

    PassSeen Now() const { return {Score(), HasTicket()}; }
    PassState State(int index, PassLine line) const { return State(index, line, Now()); }
    PassState State(int index, PassLine line, PassSeen seen) const;
    int ReachedMarks(int score) const;   // also the number of the mark that is being filled
    int ReachedMarks() const { return ReachedMarks(Score()); }
    /// Points that were spent. What was reached by them stays so; they have to come in again before the road goes on.
    virtual int SpentPoints() const { return 0; }

    /// How many presents of reached marks wait: for a tap, for the ticket, for an ad.
    int Count(PassState waiting) const;
    /// All of them together.
    CashData Sum(PassState waiting) const;

    /// Credits a present that is Ready, notes that it was taken, and tells. False when there is none to be had.
    /// `if (co_await ads.Watch(AdTypes::BattlePassRewardsByAds)) pass.Claim(mark, PassLine::Free, true);`
    bool Claim(int index, PassLine line, bool adWatched = false);
    /// All that is Ready. Gives what was credited.
    CashData ClaimAll();
    CallbackList<> OnPassChanged;   // score, ticket, what was taken, or the whole road

    /// Where the player last saw the road: a view goes on from there.
    virtual PassSeen Shown() const { return shown.value_or(Now()); }
    virtual void SetShown(PassSeen seen) { shown = seen; }

protected:
    virtual void SetTaken(int index, PassLine line) = 0;
    /// Whether a reached present may be had at all: one may ask for another one first.
    virtual bool IsOffered(int index, PassLine line) const { return true; }
    virtual WalletFlowMessage RewardSource(int index, PassLine line) const = 0;
    virtual WalletTarget RewardTarget() const { return {}; }

    WalletController& wallet = Inject();

private:
    template <class Do> void ForEachReached(Do&& act) const;

    std::optional<PassSeen> shown;
};

}
