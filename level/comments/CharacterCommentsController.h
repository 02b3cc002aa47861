#pragma once
#include "core/SceneSingleton.h"
#include "core/StateController.h"
#include "engine/asset/Texts.h"
#include "engine/object/Owned.h"
#include "level/comments/CharacterCommentsData.h"
#include "level/comments/CommentsDataSet.h"
#include "level/hud/BarkController.h"
#include "state/configs/ApplicationConfig.h"
#include <set>

namespace velmora {

class BaseCharacter;
class BoundedCamera;
class DeliveryParcel;
class ProgressControllerFacade;
class WindowManager;

/// What the staff say in the lobby: now and then a word about what has just happened, and an answer to whoever taps them.
/// A remark waits until nothing pops up any more, and is forgotten when the next level begins.
class CharacterCommentsController : public StateControllerBase {
public:
    void Init() override;
    bool HasSomethingToSay() const { return !readyComments.empty() && IsTimeToSpeak(); }
    Task<> SpeakNext();
    /// Nobody has spoken for a while, and the player has had time to look around.
    bool IsTimeToSpeak() const;
    bool IsTalking() const;

    void ShowForcedComment(BaseCharacter& character);      // he was tapped
    bool TryHideComment(const BaseCharacter& character);   // false: he said nothing
    void HideAllComments();
    /// Somebody tells that an upgrade is overdue, and the camera looks at him.
    Task<> ShowCriticalRecommendationComment();

    /// Something else shows above him.
    bool IsLocked(const BaseCharacter& character) const;

    struct Remark {
        std::string id;
        int count, target;
        bool isWaiting;
    };
    std::vector<Remark> DebugRemarks() const;
    void DebugSay(const std::string& id);   // whatever has happened

private:
    friend class CharacterSilence;
    class TrackedComment;
    struct Choice {
        Ref<BaseCharacter> speaker;
        std::string commentKey;
    };

    void OnLobbyOpened();
    void OnLevelPrepare(const struct Level_Prepare& e);
    void OnEditMode(const struct HotelDesign_EditModeChanged& e);
    bool IsLobbyInSight() const { return isLobbyOpen && !isRenovating; }   // and with it the staff
    void Offer(TrackedComment& comment);
    Choice Choose(CommentsPack& pack);
    void Say(const Choice& choice, BarkSkinType skin, const std::string& clickAction = {});
    Task<> MoveLips(Ref<BaseCharacter> his);

    CommentsDataSet comments;   // with what each has said already
    std::vector<Owned<TrackedComment>> trackedComments;
    std::vector<Ref<TrackedComment>> readyComments;
    std::vector<std::string> speakersHistory;   // the last one last
    std::map<std::string, int> forcedCommentsCount;
    Ref<BaseCharacter> speaker;   // the last one, and what he says
    Ref<BarkBubble> bubble;
    std::multiset<std::string> silent;
    double lastCommentTime = -1e9, menuOpenedTime = 0;
    bool isLobbyOpen = false, isRenovating = false;

    ApplicationConfig<CommentsDataSet>& config = Inject();
    CharacterCommentsDataProvider& saved = Inject();
    ProgressControllerFacade& progress = Inject();
    WindowManager& windows = Inject();
    Texts& texts = Inject();
    SceneSingleton<BarkController> barks;
    SceneSingleton<BoundedCamera> camera;
    SceneSingleton<DeliveryParcel> parcel;
};

/// While it stands that one says nothing: `CharacterSilence silence("Bellboy");`
class CharacterSilence {
public:
    explicit CharacterSilence(std::string character);
    CharacterSilence(const CharacterSilence&) = delete;
    ~CharacterSilence();

private:
    const std::string character;
    const Ref<CharacterCommentsController> comments;
};

}
