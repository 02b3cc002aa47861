#pragma once
#include "core/StateController.h"
#include "core/files/PersistentDataProvider.h"
#include "engine/message/Records.h"
#include "engine/record/Enum.h"
#include "meta/levels/LevelInPlay.h"
#include "meta/ranking/LastShown.h"
#include "state/tutorials/TutorialLimiterController.h"
#include "state/wallet/WalletFlowMessage.h"
#include "tournaments/state/TournamentMode.h"

namespace velmora {

class BundlesController;
class DependenciesOfOptionalFeatures;
class FtueService;
class INetworkInfoProvider;
class IStateProvider;
class ProgressControllerFacade;
class SuperHardLevelController;
class TournamentController;
struct Level_Started;
struct LevelInfo;

/// What is the same in the data sets of all of them.
struct StakeConfig {
    int minMinutesToShowAnnouncement = 30;   // with less left, a tournament is not worth a window
    std::vector<int> multipliers;            // the ladder: a won level leads a step up
};

/// Where one of them is saved.
struct StakeRecord {
    std::string& tournamentId;   // to which the rest belongs
    int& count;                  // collected, and not sent yet
    int& step;                   // on the ladder; -1 before it
    Map<std::string, bool>& tutors;
};

/// What its windows showed last: they go on from there. The data files begin with it.
struct StakeLastShown : PersistentDataBase {
    LastShown<int> LastShownMultIndex, QualificationWindowLastScore, LeaderboardLastPlayerPlace;
    void Describe(Fields& f) { f(FIELDS(LastShownMultIndex, QualificationWindowLastScore, LeaderboardLastPlayerPlace)); }
};

/// What the player has seen: the story once for all, the rest in each tournament.
ENUM(StakeScene, StartCutScene, Qualification, Leaderboard, ChangeLeague, PlayWindowTutor, LeaderboardTutor, MultiplierTutor);

/// The level that is played, or was played last, and what it means.
struct LevelOfStake {
    bool counts = false;   // the player could win or lose something
    int before = 0;        // collected when it began
    int step = -1;         // on the ladder, then
    int multiplier = 0;    // then; 0: none yet
    int brought = 0;       // with all that multiplies it; when it was lost, in vain
    bool isWon = false;
};

/// A tournament in which the player collects from level to level, and sends it to the board when he dares wait no longer.
///
/// Each won level leads a step up a ladder, and the next one brings more. A lost one takes the step and all that was not sent. That is
/// noted when a level begins: who closes the game has lost it. On the board his best collection counts. Before he has qualified, the
/// lobby sends what there is.
///
/// `tournaments/topgrade/` is one. What else it has of its own are templates, texts and lessons.
class StakeTournament : public StateControllerBase {
public:
    using Tournament = tournaments::Tournament;

    /// What differs and is no more than a value.
    struct Kind {
        const TournamentMode& mode;
        std::string_view group;   // its content in assets/catalog.json
        std::string_view item;    // what is collected, and how it gets to the board: for the reports
        std::string_view spending;
        TutorialId boardLesson, ladderLesson;
        std::string_view boardLessonName, ladderLessonName, shortLessonName;
        Hotels hotels = Hotels::NewestOfItsLine;   // whose levels count
        bool keepsCollection = false;              // what was collected before a tournament counts in it
        std::string_view sign = "x";               // before what a step of the ladder brings
    };
    explicit StakeTournament(const Kind& kind);
    void PostLoad() override;

    const Kind kind;
    CallbackList<> Started, DataUpdated, Finished;
    CallbackList<> LevelSettled;                                 // Level() has ended
    CallbackList<ItemCountDiff> OnCountChanged, OnScoreEarned;   // what is collected, and what is on the board

    // The tournament. Keep it over no wait: ask anew.
    bool IsActive() const;   // and what its windows need is here
    bool IsContentReady() const;
    bool IsInProgress() const;   // points are taken
    bool IsRunning() const { return IsActive() && IsInProgress(); }
    bool IsQualified() const;
    Shared<Tournament> ActiveTournament() const;
    Shared<Tournament> CompleteTournament() const;
    std::string Id() const;   // empty: none runs
    int Score() const;
    int LeaderboardPlace() const;   // from 1
    /// Where he would stand with all that he has collected.
    int ReachablePlace() const;
    /// The one that has ended has something to show: a prize, or the way to another league.
    bool OwesSomething() const;
    /// With so little time left it is not worth a window.
    bool IsTooLateToAnnounce() const;
    /// Its last hours have come, and what he could still send would be lost at its end.
    bool IsLastCall() const;

    // What is at stake
    int Count() const { return IsLevelOpen() ? level.before : Saved().count; }   // collected, and not sent
    /// Of the next level, with all that multiplies it; so much at most.
    virtual int NextLevelCount() const = 0;
    /// Of that, what a super-hard level makes of each single one.
    virtual int NextLevelFactor() const { return 1; }
    /// What the level that is played has brought until now, or the last one did.
    int LevelCount() const { return IsLevelOpen() ? Brought() : level.brought; }
    int CurrentMultiplierIndex() const { return IsLevelOpen() ? level.step : Saved().step; }   // may lie one beyond the ladder
    int CurrentMultiplier() const { return MultiplierAt(CurrentMultiplierIndex()); }       // 0: none yet
    int MultiplierAt(int index) const;
    const std::vector<int>& Multipliers() const { return Config().multipliers; }
    const LevelOfStake& Level() const { return level; }
    /// Levels of the hotel where the player is count.
    bool IsTournamentRegion() const { return played.IsNextIn(kind.hotels); }
    /// The next level counts.
    bool IsEarning() const { return IsRunning() && IsTournamentRegion(); }
    /// The windows around a level tell what there is to win and to lose.
    bool IsAtStake() const { return IsRunning() && IsTournamentRegion() && IsQualified(); }

    // To the board
    /// It would lift him, and somebody hears it.
    bool CanSend() const;
    /// False when it doesn't count there: then the player keeps it.
    bool Send(std::string source);

    // What the player has seen
    virtual bool IsShown(StakeScene scene, const Shared<Tournament>& tournament) const = 0;
    virtual void SetShown(StakeScene scene, const Shared<Tournament>& tournament) = 0;
    /// New players get no scenes, and one short lesson in place of the long ones.
    bool IsToldShortly() const;
    /// Such a lesson comes once for all tournaments.
    bool WasTaught(std::string_view lesson) const { return IsMarked(lesson, nullptr); }
    void SetTaught(std::string_view lesson) { Mark(lesson, nullptr); }
    /// The board has something to explain.
    bool HasLesson() const;
    /// `stake.Seen().LeaderboardLastPlayerPlace.SetValue(id, place);`, then `stake.SaveSeen();`
    virtual StakeLastShown& Seen() const = 0;
    virtual void SaveSeen() = 0;

    virtual const StakeConfig& Config() const = 0;

    bool DebugSetScore(int score) { return Report(score, "debug"); }
    void DebugSetCount(int count);
    void DebugSetCurrentMultiplayerIndex(int index);
    void DebugForgetLessons();

protected:
    virtual StakeRecord Saved() const = 0;
    /// A level begins that counts: for whoever has to note more than Level().
    virtual void LevelBegins(const LevelInfo&) {}
    virtual int Brought() const = 0;                         // by the level that is played, with all that multiplies it
    virtual std::string HowLost() const { return "lose"; }   // for the reports
    /// A tournament begins: what the windows showed of another one is forgotten.
    virtual void ForgetSeen() = 0;

    // Flags in the save, for IsShown and SetShown: of each kind only that of the newest tournament is kept.
    bool IsMarked(std::string_view kind, const Shared<Tournament>& tournament) const;
    void Mark(std::string_view kind, const Shared<Tournament>& tournament);

    /// Until he has qualified, all that he brings counts.
    void SendWhileQualifying();

    IStateProvider& state = Inject();
    LevelInPlay& played = Inject();
    TournamentController& tournaments = Inject();
    SuperHardLevelController& superHard = Inject();

private:
    void Refresh();
    void OnTournamentFinished(const TournamentMode& mode);
    void OnLevelStarted(const Level_Started& started);
    void OnLevelEnd(bool isWon);
    void OnSkipped();

    bool Collects() const;
    bool Report(int score, std::string source);
    void Save(int count, int step, WalletFlowMessage why);

    /// One that counts is played: the save says that all is lost.
    bool IsLevelOpen() const { return level.counts && played.IsPlaying(); }

    LevelOfStake level;
    Lazy<BundlesController> bundles = Inject();
    FtueService& ftue = Inject();
    DependenciesOfOptionalFeatures& dependencies = Inject();
    INetworkInfoProvider& network = Inject();
    TutorialLimiterController& limiter = Inject();
};

}
