/*
 * Connects scene objects to quest messages in both directions. Deaths and camera areas send
 * composite messages, while the enemy and the sound control listen and act on what arrives. The
 * sound control first settles which source it uses, its own reference or one found or added on a
 * chosen object, and subscribes only if it has one.
 */
#include "game/quests/scene_blocks/message_relays.h"

#include "engine/audio/sound_source.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/scenery/camera.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/core/if_present.h"
#include "game/core/names/quest_names.h"
#include "game/core/player/audio_settings.h"
#include "quest_runtime/quest_settings.h"

REGISTER(MessageReaction)
REGISTER(SendMessageOnAwake)
REGISTER(SendMessageOnDeath)
REGISTER(DieMobOnMessage)
REGISTER(QuestCameraController)
REGISTER(QuestAudioControl)

void SendMessageOnDeath::onCreate() {
  // Looked up once at creation; without a character on the object nothing is subscribed and no
  // message is sent.
  if (auto* character = object().find<BaseCharacterController>())
    character->OnDeath.add(this, &SendMessageOnDeath::tell);
}

void SendMessageOnDeath::tell(BaseCharacterController*) {
  for (const std::string& message : messages) {
    if (!message.empty()) QuestRuntime::sendComposite(&object(), message);
  }
}

void DieMobOnMessage::OnMessage(const QuestRuntime::Message&) {
  if (auto* enemy = object().find<EnemyCharacterController>()) enemy->Die();
}

void QuestCameraController::onStart() {
  callLater([this] { setShown(camera, true); }, cameraActivationTime);
}

void QuestCameraController::heroEntered() {
  // The name becomes the part after the colon: a camera named Gate sends Triggered:Gate.
  QuestRuntime::sendComposite(this, "Triggered:" + cameraName);
  logInfo("{}", cameraName);
  setShown(PointLight, true);
}

void QuestAudioControl::onEnable() {
  // A source set beforehand wins. One that is found is kept, so enabling the control again doesn't
  // search or add another.
  if (!audioSource) audioSource = findSource();
  if (!audioSource) return;
  if (const AudioSettings* settings = AudioSettings::Instance) {
    if (mixerGroup == MixerGroup::Sound) settings->SetMixerSound(audioSource);
    if (mixerGroup == MixerGroup::Music) settings->SetMixerMusic(audioSource);
  }
  // Looping is only ever switched on here; with loop false a source that already loops goes on
  // doing so.
  if (loop) audioSource->loops = true;
  for (const char* message : {messagePlay.c_str(), messageStop.c_str(), QuestMessages::kPause, QuestMessages::kUnpause})
    QuestRuntime::listen(this, message);
}

Object* QuestAudioControl::holder() const {
  const auto objectOf = [](const Component* component) { return component ? &component->object() : nullptr; };
  switch (m_type) {
    case QuestAudioSourceParent::Self:
      return &object();
    case QuestAudioSourceParent::MainCamera:
      return objectOf(mainCamera());
    case QuestAudioSourceParent::QuestRuntime:
      return objectOf(findFirst<QuestRuntime::QuestSettings>());
    case QuestAudioSourceParent::GameObjectWithTag:
      return findByTag(m_id);
    case QuestAudioSourceParent::GameObjectWithName:
      return findObject(m_id);
  }
  // Reached for a type outside the enumeration. Null, here or from a lookup above, leaves the
  // control without a source and so without subscriptions.
  return nullptr;
}

SoundSource* QuestAudioControl::findSource() const {
  Object* place = holder();
  if (!place) return nullptr;
  if (auto* source = place->find<SoundSource>()) return source;
  auto& source = place->add<SoundSource>();
  // A new source has to wait for messagePlay instead of sounding as soon as it exists.
  source.playsAtOnce = false;
  return &source;
}

void QuestAudioControl::OnMessage(const QuestRuntime::Message& message) {
  if (!audioSource) return;
  if (message.text == messagePlay) {
    // Without a clip of its own the control plays whatever sound the source already holds.
    if (m_audioClip) audioSource->sound = m_audioClip;
    audioSource->play();
    logInfo("Quest audio play {}", message.text);
  }
  if (message.text == messageStop) {
    audioSource->stop();
    logInfo("Quest audio stop {}", message.text);
  }
  // The pause only changes the mute flag and calls neither stop nor play, so no new messagePlay is
  // needed when it ends.
  if (message.text == QuestMessages::kPause) audioSource->muted = true;
  if (message.text == QuestMessages::kUnpause) audioSource->muted = false;
}
