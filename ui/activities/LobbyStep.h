#pragma once
#include "engine/object/ClassName.h"
#include "engine/object/Container.h"
#include "engine/time/DateTime.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

/// Something that the lobby shows by itself: a window, a lesson, an offer, points that fly. It says whether it wants to show, and how.
///
///     struct ShowVoteUs : LobbyStep {
///         bool IsWanted() const override { return vote.IsVoteRequired(); }
///         Task<> Show() override { return windows.ShowWindowCoroutine<VoteUsWindow>("lobby"); }
///         VoteUsController& vote = Inject();
///     };
///     static const LobbySteps<ShowVoteUs> steps;
///
/// Its row in ActivitiesDataSet.json says in which lobbies it comes, when its turn is, and how welcome it is (LobbyVisit).
class LobbyStep : public Object {
public:
    /// The row's name for it.
    virtual std::string ActivityId() const { return std::string(ClassName(*this)); }
    /// Asked all the time, so the answer changes nothing. What keeps it from coming again is noted by Show.
    virtual bool IsWanted() const = 0;
    /// Until it ends nothing else shows, and Play waits.
    virtual Task<> Show() = 0;

    virtual bool MayBegin() const { return windows.IsFree(); }   // a lesson may belong into a window that is open
    virtual bool IsCalledFor() const { return false; }           // by the player, who has not to wait until points have landed
    /// Of what it tells: among news that wait together, what ends first comes first.
    virtual DateTime Ends() const { return DateTime::Max; }

    virtual void OnEnter() {}   // into this lobby from another place, not from a level
    virtual void OnLeave() {}

protected:
    WindowManager& windows = Inject();
};

/// One that shows when somebody has called for it: `journal.Require(false);`
class RequiredStep : public LobbyStep {
public:
    /// `cancelOnTried`: who calls while it shows has it shown once more.
    void Require(bool cancelOnTried);
    void Cancel() { isRequired = false; }
    bool IsRequired() const { return isRequired; }
    bool IsWanted() const override { return isRequired; }
    bool IsCalledFor() const override { return true; }
    Task<> Show() final;

protected:
    virtual Task<> Activity() = 0;

private:
    bool isRequired = false, cancelOnTried = false;
};

/// Shows them to the lobby: `static const LobbySteps<ShowRateUs, ShowVoteUs> steps;`, or `Bind` where an installer is at hand.
template <class... Steps> struct LobbySteps;
template <> struct LobbySteps<> {
    static void BindAll(Container& c);

protected:
    explicit LobbySteps(void (*bind)(Container& c));
};
template <class... Steps> struct LobbySteps : LobbySteps<> {
    LobbySteps() : LobbySteps<>(&Bind) {}
    static void Bind(Container& c) { (c.Single<Steps>().template As<LobbyStep>(), ...); }
};

}
