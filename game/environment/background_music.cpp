/*
 * Chooses and blends the background music and plays a few sounds by chance or on a message.
 * Loading a scene sets the place and its chapter piece; after that every frame compares the wanted
 * piece with the current one and starts a new player only on a change. Each player fades itself in
 * and out, so that the old and the new overlap, and notes where a piece was left so that it can go
 * on from there. A moment's music goes before danger, danger before the chapter, the chapter
 * before night, and the place's own piece comes last.
 */
#include "game/environment/background_music.h"

#include "engine/audio/playing_sounds.h"
#include "engine/content/content.h"
#include "engine/core/run.h"
#include "engine/text/strings.h"
#include "game/characters/base_movement_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/game_manager.h"
#include "game/core/names/quest_names.h"
#include "game/core/player/audio_settings.h"
#include "game/core/player/player_quests.h"
#include "game/environment/day_stage.h"
#include "game/environment/fade.h"
#include "game/locations/location_settings.h"
#include "game/quests/story/chapters.h"

REGISTER(BackgroundMusic)
REGISTER(BackgroundMusicManager)
REGISTER(MusicOfMoment)
REGISTER(TitleMusic)
REGISTER(ChanceCalls)
REGISTER(PlaySounOnEnable)
REGISTER(Background_Sound)

namespace {

constexpr int kHuntersOfDanger = 3;
constexpr double kSecondsAfterDanger = 10;  // so that the music does not change with every one who falls
constexpr float kFaintestCall = 0.35f;

bool isHuntingBoss(const BaseCharacterController* enemy) {
  // Entries can be null, and only minibosses count; the cheaper tests come before the search for
  // the legs.
  if (!enemy || std::ranges::count(enemy->Classifications, Classification::Miniboss) == 0) return false;
  const auto* legs = enemy->object().find<BaseMovementController>();
  return legs && legs->isHuntingNow();
}

bool isInDanger(const PlayerMainCharacterController& hero) {
  // Three hunters are enough by themselves; with one or two, a miniboss has to be hunting too.
  if (hero.HuntingEnemiesCount >= kHuntersOfDanger) return true;
  const LocationSettings* place = LocationSettings::Instance;
  return hero.HuntingEnemiesCount > 0 && place && std::ranges::any_of(place->EnemyBaseControllers, isHuntingBoss);
}

// The piece of the chapter that the story is in, if one of its quests leads here. The home keeps its own.
Sound* pieceOfChapter(SceneName scene, const std::string& folder) {
  if (scene == SceneName::Home) return nullptr;
  for (const Chapter& chapter : chapters()) {
    const bool leadsHere = std::ranges::count(chapter.quests, scene, &StoryStep::place) > 0;
    // The active quest need not be the one that leads here: it is enough that both belong to the
    // same chapter. The first such chapter wins.
    if (leadsHere && std::ranges::any_of(chapter.quests, isQuestActive, &StoryStep::quest))
      return loadAsset<Sound>(folder + "chapter_" + chapter.name);
  }
  return nullptr;
}

// Its own chance, so that no draw of the game depends on a crow.
Random chanceOf(const Object& source) {
  // The name keeps sources that start in the same frame apart, and the frame varies one source
  // from time to time.
  return Random(std::hash<std::string>()(source.name()) + static_cast<std::uint64_t>(time().frame()));
}

// Seconds of each piece. It goes on from there, or nobody would ever hear more than its beginning.
PerRun<std::map<const Sound*, double>> leftAt;

// In step with the same piece where that is still heard.
void goOn(const Sound* piece) {
  // Has to be called right after a sound was started, as the last entry is taken to be that sound.
  const auto& playing = playingSounds();
  const auto first = std::ranges::find(playing, piece, [](const auto& sound) { return sound->sound.get(); });
  if (first == playing.end()) return;
  // If the first match is the new sound itself, nobody else plays the piece and it resumes where
  // it was left, at 0 if it never was. Otherwise it copies the position of the one still heard, so
  // that both blend without an echo.
  playing.back()->played = *first == playing.back() ? leftAt[piece] : (*first)->played;
}

}  // namespace

void BackgroundMusic::FadeUpAndPlay(Sound* clip, float volume) {
  if (!_audioSource) _audioSource = AudioSettings::SetOutputMixerMusic(&object().add<SoundSource>());
  _audioSource->loops = true;
  _audioSource->playSound(clip);
  goOn(clip);
  // A fade still running would go on setting the volume against the new one.
  fading_.stop();
  fading_ = start(fade(BackgroundMusicManager::SECONDS_FADE_UP,
                       [this, volume](float part) { _audioSource->volume = part * volume; }));
}

void BackgroundMusic::FadeOutAndDestroy() {
  fadeOut(true);
}

void BackgroundMusic::fadeOut(bool isOver) {
  fading_.stop();
  // The position is noted at the start of the fade, so the piece later resumes from there and not
  // from where it fell silent.
  if (_audioSource) leftAt[_audioSource->sound.get()] = _audioSource->seconds();
  // It fades from the present volume: music stopped halfway through its rise goes down from there
  // without a jump.
  fading_ = start(fade(BackgroundMusicManager::SECONDS_FADE_OUT, [this, isOver, from = CurrentVolume()](float part) {
    if (_audioSource) _audioSource->volume = (1 - part) * from;
    // Without isOver the player stays, silent, and can be faded out for good later.
    if (part == 1 && isOver) destroy(&object());
  }));
}

float BackgroundMusic::CurrentVolume() const {
  return _audioSource ? _audioSource->volume : 0;
}

void BackgroundMusicManager::onCreate() {
  // Both early returns come before the subscription, so only the one manager that stays hears of
  // new scenes.
  if (!GameManager::Instance) return setEnabled(false);
  if (Instance) return destroy(&object());
  Instance = this;
  keepAcrossScenes(object());
  scenes().sceneLoaded.add(this, &BackgroundMusicManager::onSceneLoaded);
}

void BackgroundMusicManager::onSceneLoaded(Scene& scene) {
  // The scene in which the manager itself stands is none of the game's places.
  if (scene.name() != "Plugins") ApplyNewBackgroundMusic(GameManager::ConvertToSceneName(scene.name()));
}

void BackgroundMusicManager::SetCurrentMusic(BackgroundMusic* music) {
  // The old player is let go here but lives until its fade ends, when it destroys itself.
  if (_currentMusic) _currentMusic->FadeOutAndDestroy();
  _currentMusic = music;
}

void BackgroundMusicManager::ApplyNewBackgroundMusic(SceneName sceneName) {
  scene_ = sceneName;
  mood_ = nullptr;
  isSilent_ = false;
  // Danger from the last place must not colour the music of the new one.
  dangerUntil_ = 0;
  if (GameManager::unGameableSceneName().contains(sceneName)) return SetCurrentMusic(nullptr);
  float volume = 1;
  Sound* clip = GetClipBackground(sceneName, volume, false);
  // Noting the chapter's piece as the mood keeps the next frame from starting the same piece
  // again. The volume stays that of the place even when the chapter's piece is played.
  mood_ = ofChapter_ = pieceOfChapter(sceneName, parentBackgroundClips);
  play(ofChapter_ ? ofChapter_.get() : clip, volume);
}

void BackgroundMusicManager::play(Sound* clip, float volume) {
  SetCurrentMusic(&createObject("BackgroundMusic", &object()).add<BackgroundMusic>());
  _currentMusic->FadeUpAndPlay(clip, volume);
}

Sound* BackgroundMusicManager::GetClipBackground(SceneName sceneName, float& volume, bool) const {
  std::string name = defaultNameSoundOnLocation;
  for (const SoundOnLocation& entry : soundOnLocations) {
    if (std::ranges::count(entry.scenes, sceneName) == 0) continue;
    // There is no break, so the last entry that names the scene wins. Without one, the default
    // name is used and the caller's volume stays as it was.
    name = entry.clipName;
    volume = entry.volume;
  }
  const std::string path(trimmed(parentBackgroundClips + name));
  return path.empty() ? nullptr : loadAsset<Sound>(path);
}

void BackgroundMusicManager::onFrame() {
  if (!_currentMusic) return;
  const MusicOfMoment* moment = MusicOfMoment::Current.get();
  Sound* wanted = moment ? moment->piece.get() : pieceOfMood();
  // A moment without a piece asks for silence, while no moment and no piece means the place's own
  // music. Both have a null `wanted`, so the comparison below needs this flag as well.
  const bool isSilent = moment && !wanted;
  if (wanted == mood_ && isSilent == isSilent_) return;
  mood_ = wanted;
  isSilent_ = isSilent;
  // The player is kept, because without a current one this method would return at its first line
  // and never bring the music back.
  if (isSilent) return _currentMusic->fadeOut(false);
  float volume = 1;
  Sound* ofPlace = GetClipBackground(scene_, volume, false);
  play(wanted ? wanted : ofPlace, volume);
}

void MusicOfMoment::onDisable() {
  // Another moment may have taken over already, and it must not be cleared by the one that leaves.
  if (Current.get() == this) Current = nullptr;
}

Sound* BackgroundMusicManager::pieceOfMood() {
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  // Every frame in danger moves the end on: if the last hunter is gone at second 100, the danger
  // piece holds until 110.
  if (hero && hero->isRunning() && isInDanger(*hero)) dangerUntil_ = time().now() + kSecondsAfterDanger;
  if (time().now() < dangerUntil_) return dangerClip;
  if (ofChapter_) return ofChapter_;
  // Null stands for the place's own piece, which onFrame then looks up.
  return currentDayStage() == DayStages::Night ? nightClip.get() : nullptr;
}

void TitleMusic::onStart() {
  keepAcrossScenes(object());
  // The game manager, who applies the player's volumes, wakes only later.
  if (AudioSettings* settings = AudioSettings::Instance) {
    settings->InitVolumeSound();
    settings->InitVolumeMusic();
  }
  FadeUpAndPlay(piece, 1);
  start(lastUntilFirstPlace());
}

Routine TitleMusic::lastUntilFirstPlace() {
  while (!BackgroundMusicManager::Instance || !BackgroundMusicManager::Instance->currentMusic()) co_await nextFrame();
  // The title plays on until the manager has music of its own, so there is no gap between the two.
  FadeOutAndDestroy();
  // The bed is a separate source that the fade above does not reach, so it gets its own of the
  // same length.
  co_await fade(BackgroundMusicManager::SECONDS_FADE_OUT,
                [this, from = bed->volume](float part) { bed->volume = (1 - part) * from; });
}

Routine ChanceCalls::call() {
  Random chance = chanceOf(object());
  SoundSource& source = *object().find<SoundSource>();
  while (!calls.empty()) {
    co_await seconds(chance.between(pause.x, pause.y));
    // A muted source skips its call but keeps waiting, so calls return when the volume does.
    if (source.volume > 0) source.playOnce(chance.pick(calls), chance.between(kFaintestCall, 1.0f));
  }
}

void PlaySounOnEnable::onCreate() {
  QuestRuntime::listen(this, QuestMessages::kPause);
}

void PlaySounOnEnable::OnMessage(const QuestRuntime::Message& message) {
  // The pause message can come from several senders, and only the quest alert is meant; the name
  // has to contain this text.
  if (message.sender.name().find("Quest Alert UI") != std::string::npos) OnOpenPopup();
}

void PlaySounOnEnable::OnOpenPopup() {
  if (!audioSource) return;
  if (AudioSettings::Instance) AudioSettings::Instance->SetMixerSound(audioSource);
  audioSource->play();
}

Routine Background_Sound::repeat() {
  Random chance = chanceOf(object());
  for (;;) {
    // Equal or reversed bounds give a fixed wait of MinSeconds, as there is no range to draw from.
    co_await seconds(MinSeconds < MaxSeconds ? chance.below(MinSeconds, MaxSeconds) : MinSeconds);
    // Looked at after each wait, since the source may have gone in the meantime; the routine then
    // ends.
    if (!Background_Sound_Audio) co_return;
    Background_Sound_Audio->play();
  }
}
