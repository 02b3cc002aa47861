/*
 * Lets the people in the lobby say remarks in speech bubbles. A TrackedComment counts events and,
 * at its target, goes through Offer into readyComments while the lobby is open. The lobby step
 * takes it out with SpeakNext, Choose finds a speaker, and Say shows the bubble. Forced answers,
 * the critical recommendation and the debug call pass that list by and end in Say too. The members
 * bubble and speaker hold the one current remark, and a CharacterSilence keeps a named person
 * quiet while it lives.
 */
#include "level/comments/CharacterCommentsController.h"
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "core/events/ProgressEvents.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/animator/Animator.h"
#include "engine/object/Container.h"
#include "engine/time/Clock.h"
#include "level/comments/CommentClick.h"
#include "level/people/PersonWalker.h"
#include "level/people/Servant.h"
#include "level/upgrades/DeliveryParcel.h"
#include "state/conditions/Counting.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/activities/LobbyStep.h"
#include "ui/camera/BoundedCamera.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const Installer characterCommentsInstaller("CharacterCommentsInstaller", [](Container& c) {
    c.Single<CharacterCommentsDataProvider>();
    c.Single<CharacterCommentsController>().As<IStateControllerInterface>();
});
struct ShowCharacterComments : LobbyStep {
    std::string ActivityId() const override { return "CharacterCommentsController"; }
    bool IsWanted() const override { return comments.HasSomethingToSay(); }
    Task<> Show() override { return comments.SpeakNext(); }
    CharacterCommentsController& comments = Inject();
};
static const LobbySteps<ShowCharacterComments> steps;

static constexpr std::size_t speakersHistoryLength = 2;
static constexpr double menuOpenedDelay = 1.5, zoomTime = 0.5, lookTime = 2.5;   // seconds

/// Counts for one remark. It is ready when all that it speaks of has happened.
class CharacterCommentsController::TrackedComment : public Object {
public:
    TrackedComment(CharacterCommentsController& owner, TrackedCommentConfig& config)
        : config(config), owner(owner), trigger(Counting::Count(config.kind, config.filter)) {
        // Loaded before listening begins, so the first trigger adds to the saved count.
        if (config.SaveProgress) owner.saved.Data().GetState(config.Id, state);
        Listen<&TrackedComment::Add>(trigger->OnTrigger);
        Listen<&TrackedComment::Reset>(trigger->OnReset);
    }

    bool IsCompleted() const { return state.Count >= config.TargetAmount; }
    bool IsExpired() const { return Clock::RealNow() - completedTime > config.Expiration; }
    int Count() const { return state.Count; }
    void MarkCompleted() { completedTime = Clock::RealNow(); }
    void Reset() { SetCount(0); }
    void Add(int amount) {
        SetCount(state.Count + amount);
        // Triggers past the target offer the remark again; Offer turns it away if it is already
        // waiting.
        if (IsCompleted()) owner.Offer(*this);
    }

    TrackedCommentConfig& config;

private:
    struct State {
        int Count = 0;
        void Describe(Fields& f) { f(FIELDS(Count)); }
    };
    void SetCount(int count) {
        // Stores the count first, then goes on to save only if it has changed and the config asks
        // for it.
        if (std::exchange(state.Count, count) == count || !config.SaveProgress) return;
        owner.saved.Data().SetState(config.Id, state);
        owner.saved.SaveData();
    }

    CharacterCommentsController& owner;
    const Owned<EventTrigger> trigger;
    State state;
    double completedTime = 0;
};

void CharacterCommentsController::Init() {
    comments = config.DataSet();
    // Each TrackedComment keeps a reference into this vector, so it must not grow or be replaced
    // afterwards.
    for (TrackedCommentConfig& comment : comments.trackedCommentConfigs) trackedComments.push_back(Make<TrackedComment>(*this, comment));
    Listen<Game_MainMenuControllerEnabled, &CharacterCommentsController::OnLobbyOpened>();
    Listen<&CharacterCommentsController::OnLevelPrepare>();
    Listen<HotelInitialized, &CharacterCommentsController::HideAllComments>();
    Listen<&CharacterCommentsController::OnEditMode>();
}

void CharacterCommentsController::OnEditMode(const HotelDesign_EditModeChanged& e) { isRenovating = e.IsOpen; }

void CharacterCommentsController::OnLobbyOpened() {
    HideAllComments();
    menuOpenedTime = Clock::RealNow();
    isLobbyOpen = true;
    forcedCommentsCount.clear();
    // Remarks completed while the lobby was closed were turned away by Offer, so they get their
    // chance now.
    for (const Owned<TrackedComment>& comment : trackedComments)
        if (comment->IsCompleted()) Offer(*comment);
}

void CharacterCommentsController::OnLevelPrepare(const Level_Prepare& e) {
    // A retry keeps the completed counts, so those remarks can still be offered when the lobby
    // opens again.
    for (const Owned<TrackedComment>& unsaid : trackedComments)
        if (unsaid->IsCompleted() && !e.IsRetryLevel) unsaid->Reset();
    readyComments.clear();
    HideAllComments();
    isLobbyOpen = false;
}

// Puts a completed remark in the waiting list unless a fresh one there mutes it. One that already
// waits keeps its first completion time, so further triggers don't delay its expiry.
void CharacterCommentsController::Offer(TrackedComment& comment) {
    if (!isLobbyOpen || std::ranges::count(readyComments, Ref(&comment))) return;
    comment.MarkCompleted();
    const std::string& id = comment.config.Id;
    for (const Ref<TrackedComment>& other : readyComments)
        if (other->config.Mutes(id) && other->IsCompleted() && !other->IsExpired()) {
            if (other->config.Resets(id)) comment.Reset();
            return;
        }
    // Resetting and muting are separate settings. A remark that is reset but not muted stays in
    // the list with a count of 0, and SpeakNext drops it unless it has been completed again by
    // then.
    std::erase_if(readyComments, [&](const Ref<TrackedComment>& other) {
        if (comment.config.Resets(other->config.Id)) other->Reset();
        return comment.config.Mutes(other->config.Id);
    });
    readyComments.push_back(&comment);
}

bool CharacterCommentsController::IsTimeToSpeak() const {
    const double now = Clock::RealNow();
    return IsLobbyInSight() && barks && windows.IsFree() && !(parcel && parcel->IsOpen()) &&
           now - lastCommentTime >= comments.mainData.TimeBetweenComments && now - menuOpenedTime >= menuOpenedDelay;
}

Task<> CharacterCommentsController::SpeakNext() {
    while (!readyComments.empty()) {
        // Among equal priorities the first one is taken, which is the one that has waited longest.
        const auto next = std::ranges::max_element(readyComments, {}, [](const Ref<TrackedComment>& one) { return one->config.Priority; });
        const Ref<TrackedComment> comment = *next;
        readyComments.erase(next);
        // Must be read before Reset, which sets the count to 0.
        const bool isNews = comment->IsCompleted() && !comment->IsExpired();
        comment->Reset();
        if (isNews) co_return Say(Choose(comment->config.commentsPack), BarkSkinType::Default, comment->config.ClickAction);
    }
}

/// Whoever has not spoken lately and may speak.
CharacterCommentsController::Choice CharacterCommentsController::Choose(CommentsPack& pack) {
    std::vector<std::string> names = pack.Speakers();
    // Only the very first speaker is drawn by chance. Later the history decides, and names that
    // tie keep the pack's order.
    if (speakersHistory.empty()) Random::Shared().Shuffle(names);
    std::ranges::stable_sort(names, {}, [this](const std::string& name) {
        // The key is the place after the name's last entry in the history, or 0 if it isn't there.
        // With a history of a, b the names a, b, c are sorted as c, a, b.
        return std::ranges::find(speakersHistory.rbegin(), speakersHistory.rend(), name).base() - speakersHistory.begin();
    });
    for (const std::string& name : names) {
        // Only the servant's name is put in lower case here, so the pack's names must be so
        // already.
        const auto found = std::ranges::find_if(Servant::EnabledServants(), [&](Servant* one) { return ToLower(one->Name()) == name; });
        if (found == Servant::EnabledServants().end()) Log::Warning("Can't find speaker {0}", name);
        else if (IsLocked(**found)) continue;
        else if (const std::string key = pack.GetVariant(name, progress.CurrentProgress().CurrentLevelId()); !key.empty())
            return {*found, key};
    }
    return {};
}

void CharacterCommentsController::Say(const Choice& choice, BarkSkinType skin, const std::string& clickAction) {
    // An empty Choice ends here, so callers may pass on whatever Choose returns.
    if (!choice.speaker || !barks || IsLocked(*choice.speaker)) return;
    if (IsTalking()) bubble->Hide();   // one after the other
    speaker = choice.speaker;
    Log::Info("{0} says {1}", speaker->Name(), choice.commentKey);
    const std::string term = "CharacterComments/" + choice.commentKey;
    bubble = barks->Play(speaker->bubblePin, {.term = term,
                                              .hideAction = BarkHideAction::TapBark,
                                              .seconds = comments.mainData.GetLifeTime(texts.Get(term)),
                                              .onHideClick = [clickAction] { CommentClick::Invoke(clickAction); },
                                              .skin = skin});
    MoveLips(speaker);
    lastCommentTime = Clock::RealNow();
    speakersHistory.push_back(ToLower(speaker->Name()));
    // Drops the oldest name once there are more than two.
    if (speakersHistory.size() > speakersHistoryLength) speakersHistory.erase(speakersHistory.begin());
}

bool CharacterCommentsController::IsTalking() const { return bubble && bubble->IsActive(); }

Task<> CharacterCommentsController::MoveLips(Ref<BaseCharacter> his) {
    his->Animator()->SetBool("Talk", true);
    // Ends when the person is gone, somebody else has become the speaker or the bubble has closed.
    // The person is checked again afterwards, since the wait may have ended because he is gone.
    co_await Until([&] { return !his || his != speaker || !IsTalking(); });
    if (his) his->Animator()->SetBool("Talk", false);
}

void CharacterCommentsController::ShowForcedComment(BaseCharacter& character) {
    const std::string name = ToLower(character.Name());
    const CommentsMainData& limits = comments.mainData;
    int& answers = forcedCommentsCount[name];
    // With limits of 3 forced and 2 work comments the bound is max(3, 4) = 4: answers 0 to 2 come
    // from the forced pack, answer 3 from the other, and then he is silent until the lobby opens
    // again.
    if (answers >= std::max(limits.ForcedCommentsMaxCount, 2 * limits.LetsWorkCommentsMaxCount)) return;
    CommentsPack& pack = answers < limits.ForcedCommentsMaxCount ? comments.forcedComments : comments.letsWorkComments;
    // Counted even if the pack has no text for him.
    ++answers;
    if (const std::string key = pack.GetVariant(name, progress.CurrentProgress().CurrentLevelId()); !key.empty())
        Say({&character, key}, BarkSkinType::Default);
}

bool CharacterCommentsController::TryHideComment(const BaseCharacter& character) {
    if (!IsTalking() || !speaker || &*speaker != &character) return false;
    // The member is emptied first, so IsTalking is already false while Hide runs.
    std::exchange(bubble, {})->Hide();
    return true;
}

void CharacterCommentsController::HideAllComments() {
    if (bubble) ReturnToPool(*std::exchange(bubble, {})->node);
}

Task<> CharacterCommentsController::ShowCriticalRecommendationComment() {
    const Choice choice = Choose(comments.criticalRecommendationComments);
    co_await Until([this, he = choice.speaker, stands = Clock::RealNow()]() mutable {   // he may be on his way, or somebody greets
        // Walking or talking starts the time anew, so the wait ends after more than one second of
        // standing quietly. It also ends without a speaker or when the lobby is out of sight.
        if (IsTalking() || (he && he->Walker() && he->Walker()->IsWalking())) stands = Clock::RealNow();
        return !he || !IsLobbyInSight() || Clock::RealNow() - stands > 1;
    });
    if (!choice.speaker || !camera || !IsLobbyInSight() || windows.IsBusy()) co_return;   // nobody would see him
    camera->AutoZoom(camera->Surroundings(*choice.speaker->node), zoomTime, true);
    co_await RealSeconds(zoomTime + 0.2);
    // Asked again after each wait, because the player may have left the lobby meanwhile.
    if (!IsLobbyInSight()) co_return;
    Say(choice, BarkSkinType::CriticalRecommendation);
    co_await RealSeconds(lookTime);
    // The view goes back to the whole lobby unless the camera is already moving for another
    // reason.
    if (IsLobbyInSight() && camera && !camera->IsCameraMoving()) camera->AutoZoom(camera->LobbyBoundsSampled(), zoomTime, true);
}

std::vector<CharacterCommentsController::Remark> CharacterCommentsController::DebugRemarks() const {
    std::vector<Remark> remarks;
    for (const Owned<TrackedComment>& comment : trackedComments)
        remarks.push_back({comment->config.Id, comment->Count(), comment->config.TargetAmount,
                           std::ranges::count(readyComments, Ref(comment.get())) > 0});
    return remarks;
}

void CharacterCommentsController::DebugSay(const std::string& id) {
    // Counts and the waiting list are left alone, but the rules for choosing a speaker and for
    // silence still hold.
    for (const Owned<TrackedComment>& comment : trackedComments)
        if (comment->config.Id == id) Say(Choose(comment->config.commentsPack), BarkSkinType::Default, comment->config.ClickAction);
}

bool CharacterCommentsController::IsLocked(const BaseCharacter& character) const { return silent.contains(ToLower(character.Name())); }

static CharacterCommentsController& Comments() { return Inject(); }

CharacterSilence::CharacterSilence(std::string name) : character(ToLower(name)), comments(&Comments()) {
    // The name goes in before the loop, because IsLocked looks it up there. A bubble that this
    // person has open is closed at once.
    comments->silent.insert(character);
    for (Servant* one : Servant::EnabledServants())
        if (comments->IsLocked(*one)) comments->TryHideComment(*one);
}

CharacterSilence::~CharacterSilence() {
    // The controller may be gone first, hence the check. Here extract takes out at most one entry
    // of this name, where erase by key would take out every equal one.
    if (comments) comments->silent.extract(character);
}

}
