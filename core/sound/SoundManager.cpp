/*
 * Turns events into clips and plays them in four ways: short sounds share one source, keyed sounds
 * take theirs from the pool, loops get a source each, and music and ambience fade on one source
 * each. ClipsOf looks an event up in the configuration and Choose draws one of its clips. Loading
 * takes time, so most ways end in a task that must cope with a key, owner or source that has gone
 * meanwhile.
 */
#include "core/sound/SoundManager.h"
#include "core/sound/ButtonSoundClicker.h"
#include "core/sound/SoundPause.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/asset/Assets.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include <algorithm>

namespace velmora {

static Ref<SoundManager> instance;

Ref<SoundManager> SoundManager::Instance() { return instance; }

// Members are initialised in the order the class declares them: node has to stand before the
// sources and the pool, which are built upon it.
SoundManager::SoundManager()
    : node(&scenes.Kept().AddChild("SoundManager")),
      sounds(&AddSource("sounds", AudioGroup::Sounds)),
      music(&AddSource("music", AudioGroup::Music)),
      ambience(&AddSource("ambience", AudioGroup::Sounds)),
      pool(node) {
    Assets& assets = Inject();
    // Has to come before the two lines below, which read the configuration. Without the file it
    // stays empty, and events give a warning instead of a sound.
    if (AssetRef file = assets.LoadNow("Configs/AudioClipsSet")) TryParse(*file, config);
    node->Add<SoundPause>().pausableSounds = config.pausableSounds;
    for (AudioEvent tap : {AudioEvent::CommonButtonTap, AudioEvent::AcceptButtonTap, AudioEvent::CancelButtonTap}) Caching(tap);
    Listen<&SoundManager::OnSceneLeft>(scenes.OnUnloaded);
    Listen<&SoundManager::OnAnyClick>(Button::OnAnyClick);
    // From here on Sound reaches the manager.
    instance = this;
}

const std::vector<std::string>& SoundManager::ClipsOf(AudioEvent event) const {
    // Static, so that a reference to it can be returned.
    static const std::vector<std::string> none;
    if (event == AudioEvent::Unknown) return none;
    if (auto* found = config.clips.Find(event); found && !found->empty()) return *found;
    Log::Warning("[SoundManager] Can't found AssetReferenceAudioClip for key: {0}", event);
    return none;
}

std::string SoundManager::Choose(AudioEvent event) const {
    const auto& all = ClipsOf(event);
    return all.empty() ? "" : Random::Shared().ElementOf(all);
}

bool SoundManager::IsClipOf(AudioEvent event, const std::string& clip) const {
    const auto* all = config.clips.Find(event);
    return all && std::ranges::find(*all, clip) != all->end();
}

AudioSource& SoundManager::AddSource(std::string name, AudioGroup group) {
    AudioSource& source = node->AddChild(std::move(name)).Add<AudioSource>();
    source.group = group;
    return source;
}

void SoundManager::Play(AudioEvent event) { PlayOnce(Choose(event)); }

void SoundManager::PlayStep(AudioEvent event, int step) {
    const std::vector<std::string>& scale = ClipsOf(event);
    // Of three clips, step 5 gives the last and step -1 the first. An empty list must be kept out,
    // since clamp needs a lower bound that is not above the upper one.
    if (!scale.empty()) PlayOnce(scale[std::size_t(std::clamp(step, 0, int(scale.size()) - 1))]);
}

void SoundManager::PlayAll(AudioEvent event) {
    for (const std::string& clip : ClipsOf(event)) PlayOnce(clip);
}

void SoundManager::PlayOnce(const std::string& clip) {
    if (!clip.empty() && std::find(coming.begin(), coming.end(), clip) == coming.end()) LoadAndPlayOnce(clip);
}

Task<> SoundManager::LoadAndPlayOnce(std::string clip) {
    coming.push_back(clip);
    auto loaded = co_await audio.Load(clip);
    sounds->PlayOnce(loaded);
    // Keeps the name listed for one more frame, so that a clip which loads at once is still not
    // doubled by a second request in the same frame.
    co_await NextFrame();
    std::erase(coming, clip);
}

void SoundManager::Caching(AudioEvent event) {
    for (const std::string& clip : ClipsOf(event)) audio.Load(clip);
}

void SoundManager::PlayInPool(AudioEvent event, Ref<Object> key, bool loop) {
    std::string clip = key ? Choose(event) : "";
    if (clip.empty()) return;
    // Booked before the clip loads: if StopInPool frees the place meanwhile, the pool finds no
    // place for the key and stays silent.
    pool.Book(key);
    LoadAndPlayInPool(std::move(key), std::move(clip), loop);
}

Task<> SoundManager::LoadAndPlayInPool(Ref<Object> key, std::string clip, bool loop) {
    pool.Play(key, co_await audio.Load(std::move(clip)), loop);
    if (!loop) co_return;
    // A loop does not end by itself, and a key that is gone can no longer stop it.
    co_await Until([key] { return !key; });
    pool.StopOrphans();
}

Task<> SoundManager::LoadAndPlay(Ref<AudioSource> source, std::string clip) {
    auto loaded = co_await audio.Load(std::move(clip));
    if (!loaded || !source) co_return;
    source->clip = loaded;
    source->Play();
}

void SoundManager::StartLoop(AudioEvent event, Ref<Object> owner, Ref<Node> place) {
    // A loop whose owner is gone does not count, though it may stay listed until RunLoop notices.
    bool hasLoop = std::any_of(loops.begin(), loops.end(), [&](const Loop& loop) { return loop.owner && loop.owner == owner; });
    std::string clip = hasLoop || !owner ? "" : Choose(event);
    if (clip.empty()) return;
    AudioSource& source = AddSource(std::string(ToText(event)), AudioGroup::Sounds);
    source.loop = true;
    loops.push_back({owner, &source});
    RunLoop(loops.back(), clip);
    if (place) HearWhileInSight(&source, place);
}

Task<> SoundManager::HearWhileInSight(Ref<AudioSource> source, Ref<Node> place) {
    while (source && place) {
        // Enabled but not playing yet, as while its clip loads: the source is left alone until it
        // has begun. After that the centre of the place decides, so one that shows only its edge
        // is silent.
        const bool isComing = source->IsEnabled() && !source->IsPlaying();
        if (!isComing) source->SetEnabled(scenes.Stage().rect.Contains(Layout::OnScreen(*place).Centre()));
        co_await NextFrame();
    }
}

// Takes the loop by value, because the list may grow or be cleared during the waits. Entries are
// told apart by their source, since the owner may have begun another loop by then.
Task<> SoundManager::RunLoop(Loop loop, std::string clip) {
    co_await LoadAndPlay(loop.source, std::move(clip));
    co_await Until([loop] { return !loop.owner || !loop.source; });
    std::erase_if(loops, [&](const Loop& each) { return each.source == loop.source; });
    if (loop.source) loop.source->node->Destroy();
}

void SoundManager::StopLoop(const Ref<Object>& owner) {
    for (Loop& loop : loops)
        if (loop.owner == owner) loop.source->node->Destroy();
    std::erase_if(loops, [&](const Loop& each) { return each.owner == owner; });
}

/// What a button looks like tells what pressing it means.
void SoundManager::OnAnyClick(const Ref<Button>& button) {
    if (auto own = button->node->Get<ButtonSoundClicker>()) return Play(own->sound);
    const std::string& skin = button->node->box.skin;
    bool closes = skin == "red" || button->node->name == "closeButton";
    // Closing is asked first: a green button named "closeButton" sounds like cancelling.
    Play(closes ? AudioEvent::CancelButtonTap : skin == "green" ? AudioEvent::AcceptButtonTap : AudioEvent::CommonButtonTap);
}

/// Only the music goes on.
void SoundManager::OnSceneLeft() {
    ambience.Stop();
    pool.Clear();
    // The loops hang below the manager's own node, not in the scene, so they have to be destroyed
    // here.
    for (Loop& loop : loops) loop.source->node->Destroy();
    loops.clear();
}

void SoundManager::PlayMusic(AudioEvent event, float fadeOut, float fadeIn, bool loop) {
    // With A of the clips A and B playing, another call leaves A alone instead of drawing anew.
    // After StopMusic no clip is named, so the same event starts again.
    if (!IsClipOf(event, music.Clip())) music.Play(Choose(event), loop, fadeOut, fadeIn);
}

void SoundManager::PlayMusicStep(AudioEvent event, int step) {
    const std::vector<std::string>& pieces = ClipsOf(event);
    // A step beyond the last piece asks for the last one again, which goes on without a break if
    // it is playing already.
    if (!pieces.empty()) music.Play(pieces[std::size_t(std::clamp(step, 0, int(pieces.size()) - 1))], true, 2, 2);
}

void SoundManager::PlayAmbience(AudioEvent event, float fadeOut, float fadeIn) {
    if (!IsClipOf(event, ambience.Clip())) ambience.Play(Choose(event), true, fadeOut, fadeIn);
}

void SoundManager::StopAmbience(AudioEvent event) {
    // A late stop for one event leaves the ambience of another alone.
    if (IsClipOf(event, ambience.Clip())) ambience.Stop();
}

}
