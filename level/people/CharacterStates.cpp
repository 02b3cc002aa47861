#include "core/sound/Sound.h"
#include "engine/animator/Animator.h"
#include "engine/animator/StateHook.h"
#include "engine/record/Fields.h"
#include "engine/tree/BehaviorTree.h"
#include "level/people/BaseCharacter.h"
#include "level/people/PersonWalker.h"
#include "ui/people/Person.h"

namespace velmora {

namespace {

Ref<Person> PersonOf(const Animator& animator) { return animator.node->FindAbove<Person>(); }

/// He stands still for it. Tells his trees when he is done, also when something else interrupts him.
struct CharacterEmoteState : StateHook {
    void Describe(Fields& f) override { f(FIELDS(emote)); }
    void OnEnter(Animator& animator) override {
        animator.ResetTrigger("EmoteEnd");   // it was meant for another one
        const Ref<Character> character = animator.node->FindAbove<Character>();
        if (const Ref<PersonWalker> walker = character ? character->Walker() : nullptr) walker->SetPaused(true);
    }
    void OnExit(Animator& animator) override {
        Ref<Character> character = animator.node->FindAbove<Character>();
        if (!character) return;
        if (const Ref<PersonWalker> walker = character->Walker()) walker->SetPaused(false);
        for (const Ref<BehaviorTree>& tree : character->node->FindAll<BehaviorTree>()) tree->Send("emote-end", emote);
    }
    Emote emote = Emote::Happy;
};

/// A sound that goes on as long as the state.
struct CharacterSoundEmoteState : StateHook {
    void Describe(Fields& f) override { f(FIELDS(sound)); }
    void OnEnter(Animator& animator) override { Sound::StartLoop(sound, &animator, animator.node); }
    void OnExit(Animator& animator) override { Sound::StopLoop(&animator); }
    AudioEvent sound = AudioEvent::Unknown;
};

/// A face of its own for as long as the state lasts.
struct FaceState : StateHook {
    void Describe(Fields& f) override { f(FIELDS(face)); }
    void OnEnter(Animator& animator) override { Show(animator, face); }
    void OnExit(Animator& animator) override { Show(animator, ""); }
    static void Show(const Animator& animator, const std::string& shown) {
        if (Ref<Person> person = PersonOf(animator)) person->ShowFace(shown);
    }
    std::string face;
};

/// Laughs or grumbles as the state begins.
struct VoiceState : StateHook {
    void Describe(Fields& f) override { f(FIELDS(mood)); }
    void OnEnter(Animator& animator) override {
        Ref<Person> person = PersonOf(animator);
        if (person && person->Look()) Sound::Play(person->Look()->Sound(mood));
    }
    VoiceMood mood = VoiceMood::Glad;
};

/// Moves the legs of who stands on the node that is being moved.
struct WalkState : StateHook {
    void Describe(Fields& f) override { f(FIELDS(speed)); }
    void OnEnter(Animator& animator) override { Walk(animator, speed); }
    void OnExit(Animator& animator) override { Walk(animator, 0); }
    static void Walk(const Animator& animator, float speed) {
        if (Ref<Person> person = animator.node->Find<Person>()) person->node->Get<Animator>()->SetFloat("Speed", speed);
    }
    float speed = 1;
};

/// Something in both hands that is put away with the state.
struct HoldState : StateHook {
    void Describe(Fields& f) override { f(FIELDS(picture)); }
    void OnEnter(Animator& animator) override { Hold(animator, picture); }
    void OnExit(Animator& animator) override { Hold(animator, ""); }
    static void Hold(const Animator& animator, const std::string& held) {
        if (Ref<Person> person = PersonOf(animator)) person->Hold(held);
    }
    std::string picture;
};

/// Raises a hand for each of the one or two things that are carried.
struct ServantHandState : StateHook {
    void OnEnter(Animator& animator) override { UpdateHands(animator, 0); }
    void OnUpdate(Animator& animator) override { UpdateHands(animator, 0.2f); }
    static void UpdateHands(const Animator& animator, float seconds) {
        const int items = animator.GetInt("Items");
        if (Ref<Person> person = PersonOf(animator)) person->RaiseHands(items > 2 ? 0 : items, seconds);
    }
};

/// Nothing is carried while the hands have other things to do.
struct ServantHideHands : StateHook {
    void Describe(Fields& f) override { f(FIELDS(showOnExit)); }
    void OnEnter(Animator& animator) override { Show(animator, false); }
    void OnExit(Animator& animator) override {
        if (showOnExit) Show(animator, true);
    }
    static void Show(const Animator& animator, bool shown) {
        Ref<Person> person = PersonOf(animator);
        if (!person) return;
        if (!shown) person->RaiseHands(0, 0.1f);
        person->ShowCarried(shown);
    }
    bool showOnExit = true;
};

template <bool isAngry> struct MoodState : StateHook {
    void OnExit(Animator& animator) override { animator.SetBool("AngryMood", isAngry); }
};
struct AngryMoodState : MoodState<true> {};
struct NeutralMoodState : MoodState<false> {};

struct SuppressEmoteState : StateHook {
    void OnEnter(Animator& animator) override { animator.SetBool("SuppressEmote", true); }
    void OnExit(Animator& animator) override { animator.SetBool("SuppressEmote", false); }
};

const bool characterStatesAreKnown =
    (VariableKind::Add<Emote>("emote"),
     StateHooks::Add<AngryMoodState, CharacterEmoteState, CharacterSoundEmoteState, FaceState, HoldState, NeutralMoodState,
                     ServantHandState, ServantHideHands, SuppressEmoteState, VoiceState, WalkState>(),
     true);
}

}
