/*
 * Describes the staff's lines to the settings and picks which one is said. A CommentsPack deals
 * each speaker's lines from a deck of his own and passes over those locked for the current level.
 * A TrackedCommentConfig checks the names it uses against the known counters and taps, and
 * CommentsMainData turns the length of a text into seconds.
 */
#include "level/comments/CommentsDataSet.h"
#include "level/comments/CommentClick.h"
#include "state/conditions/Counting.h"
#include "state/configs/SettingsEntry.h"
#include "state/progress/LevelId.h"

namespace velmora {

static const SettingsEntry<CommentsDataSet> settings("CommentsSettings");

bool CommentData::IsLocked(LevelId current) const {
    if (StartLevelId.empty() || EndLevelId.empty()) return false;
    const LevelId first = LevelId::TryLoadFromString(StartLevelId), last = LevelId::TryLoadFromString(EndLevelId);
    return current.region < first.region || current.region > last.region || current.location < first.location ||
           current.location > last.location;
}

std::vector<std::string> CommentsPack::Speakers() const {
    std::vector<std::string> speakers;
    for (const CommentData& comment : commentDataList)
        if (!std::ranges::count(speakers, comment.CharacterName)) speakers.push_back(comment.CharacterName);
    return speakers;
}

std::string CommentsPack::GetVariant(const std::string& speaker, LevelId current) {
    Deck<CommentData>& deck = decks[speaker];
    // Filled at the first request, so later changes to commentDataList do not reach a filled deck.
    // Someone without lines keeps an empty deck, and the loop below makes no draw.
    if (deck.GetOptions().empty()) {
        std::vector<CommentData> own = commentDataList;
        std::erase_if(own, [&](const CommentData& comment) { return comment.CharacterName != speaker; });
        deck.SetOptions(std::move(own));
    }
    // At most as many draws as there are options, so the loop ends even when all his lines are
    // locked here.
    for (std::size_t draws = deck.GetOptions().size(); draws > 0; --draws)
        if (const CommentData comment = deck.GetOption(); !comment.IsLocked(current)) return comment.CommentKey;
    return "";
}

void TrackedCommentConfig::Describe(Fields& f) {
    f(FIELDS(Id, kind, filter, TargetAmount, Priority, Expiration, SaveProgress, ClickAction, MuteCommentsList, ResetCommentsList,
             commentsPack));
}

void TrackedCommentConfig::Check() const {
    if (!Counting::IsKnown(kind)) throw std::runtime_error("nobody counts " + kind);
    if (!ClickAction.empty() && !CommentClick::IsKnown(ClickAction)) throw std::runtime_error("no tap leads to " + ClickAction);
}

bool TrackedCommentConfig::Resets(std::string_view other) const { return std::ranges::count(ResetCommentsList, other); }
// A reset implies a mute, so an id needs to stand in just one of the lists.
bool TrackedCommentConfig::Mutes(std::string_view other) const { return Resets(other) || std::ranges::count(MuteCommentsList, other); }

void CommentsMainData::Describe(Fields& f) {
    f(FIELDS(ForcedCommentsMaxCount, LetsWorkCommentsMaxCount, TimeBetweenComments, MinTime, MaxTime, MinChars, MaxChars));
}

float CommentsMainData::GetLifeTime(std::string_view text) const {
    // Equal bounds would divide by zero below.
    if (MaxChars <= MinChars) return MinTime;
    // Converted before subtracting, so a text shorter than MinChars gives a negative number,
    // clamped to 0, and not a huge unsigned one. With the defaults 65 characters give 45 / 90 =
    // 0.5, thus 3 + 4 * 0.5 = 5 seconds.
    const float length = std::clamp((float(text.size()) - float(MinChars)) / float(MaxChars - MinChars), 0.f, 1.f);
    return MinTime + (MaxTime - MinTime) * length;
}

void CommentsDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(mainData, forcedComments, letsWorkComments, criticalRecommendationComments, trackedCommentConfigs));
}

}
