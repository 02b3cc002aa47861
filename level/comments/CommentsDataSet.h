#pragma once
#include "core/utils/Deck.h"
#include "state/configs/ConfigDataSet.h"
#include <map>

namespace velmora {

class LevelId;

/// One thing that somebody may say: the text "CharacterComments/" + CommentKey.
struct CommentData {
    std::string CommentKey;
    std::string CharacterName;              // "bellboy"
    std::string StartLevelId, EndLevelId;   // only in hotels between these, where both are named
    void Describe(Fields& f) { f(FIELDS(CommentKey, CharacterName, StartLevelId, EndLevelId)); }

    bool operator==(const CommentData&) const = default;

    bool IsLocked(LevelId current) const;
};

/// What may be said about one thing, and by whom. Each gives his lines by turns.
class CommentsPack {
public:
    void Describe(Fields& f) { f(FIELDS(commentDataList)); }

    std::vector<std::string> Speakers() const;   // in the order of the data
    /// Empty when he has nothing to say in this hotel.
    std::string GetVariant(const std::string& speaker, LevelId current);

    std::vector<CommentData> commentDataList;

private:
    std::map<std::string, Deck<CommentData>> decks;
};

/// A remark on something that has happened `TargetAmount` times, as a kind of `Counting` and its filter say.
struct TrackedCommentConfig {
    std::string Id;
    std::string kind, filter;
    int TargetAmount = 1;
    int Priority = 0;                                               // the highest is said first
    int Expiration = 60;                                            // seconds; later it is old news
    bool SaveProgress = false;                                      // goes on counting after a restart
    std::string ClickAction;                                        // a CommentClick; none: a tap only hides it
    std::vector<std::string> MuteCommentsList, ResetCommentsList;   // are not said beside it; the latter count anew, too
    CommentsPack commentsPack;

    void Describe(Fields& f);
    void Check() const;
    bool Mutes(std::string_view other) const;
    bool Resets(std::string_view other) const;
};

struct CommentsMainData {
    int ForcedCommentsMaxCount = 3;     // answers to taps in one visit of the lobby, before he would rather work
    int LetsWorkCommentsMaxCount = 2;   // half of all answers
    int TimeBetweenComments = 240;      // seconds
    float MinTime = 3, MaxTime = 7;     // seconds for which a bubble stays, by the letters in it
    int MinChars = 20, MaxChars = 110;

    void Describe(Fields& f);
    float GetLifeTime(std::string_view text) const;
};

/// What the staff say in the lobby.
struct CommentsDataSet : ConfigDataSet {
    CommentsMainData mainData;
    CommentsPack forcedComments, letsWorkComments, criticalRecommendationComments;
    std::vector<TrackedCommentConfig> trackedCommentConfigs;
    void Describe(Fields& f);
};

}
