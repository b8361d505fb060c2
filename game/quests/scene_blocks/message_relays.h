#pragma once

#include <string>
#include <vector>

#include "game/core/interaction/hero_area.h"
#include "quest_runtime/messages.h"

class BaseCharacterController;
class Sound;
class SoundSource;

// Wires between the things of a place and the messages of its quests.

// Base of whatever answers to messages, whatever their parameter, while it is switched on.
class MessageReaction : public Component, public QuestRuntime::MessageListener {
 public:
  void onEnable() override { QuestRuntime::listen(this, QuestMessage); }
  void onDisable() override { QuestRuntime::unlisten(this); }

  std::string QuestMessage;

  FIELDS(QuestMessage)
};

// Tells the quests that its object has come.
class SendMessageOnAwake : public Component {
 public:
  void onCreate() override { QuestRuntime::sendComposite(&object(), QuestMessage); }

  std::string QuestMessage;

  FIELDS(QuestMessage)
};

// Tells them that its character has died.
class SendMessageOnDeath : public Component {
 public:
  void onCreate() override;

  std::vector<std::string> messages;

  FIELDS(messages)

 private:
  void tell(BaseCharacterController* fallen);
};

// Its enemy drops dead when the story says so.
class DieMobOnMessage : public MessageReaction {
  void OnMessage(const QuestRuntime::Message& message) override;
};

// A camera on a wall: it wakes after a while, and reports the survivor who walks into its sight.
class QuestCameraController : public HeroArea {
 public:
  void onStart() override;

  std::string cameraName;
  float cameraActivationTime = 0;
  Ref<Object> camera;
  Ref<Object> PointLight;

  FIELDS(cameraName, cameraActivationTime, camera, PointLight)

 private:
  void heroEntered() override;
};

// A sound that quests start and stop. It is silent while they hold the survivor for a talk.
class QuestAudioControl : public Component, public QuestRuntime::MessageListener {
 public:
  MEMBER_ENUM(QuestAudioSourceParent, Self, MainCamera, QuestRuntime, GameObjectWithTag, GameObjectWithName)
  MEMBER_ENUM(MixerGroup, None, Sound, Music)

  void onEnable() override;
  void onDisable() override { QuestRuntime::unlisten(this); }

  QuestAudioSourceParent m_type = QuestAudioSourceParent::MainCamera;  // where it is heard from
  std::string m_id;                                                    // that object's tag or name
  MixerGroup mixerGroup = MixerGroup::None;
  Ref<Sound> m_audioClip;
  bool loop = false;
  std::string messagePlay;
  std::string messageStop;
  Ref<SoundSource> audioSource;

  FIELDS(m_type, m_id, mixerGroup, m_audioClip, loop, messagePlay, messageStop, audioSource)

 private:
  void OnMessage(const QuestRuntime::Message& message) override;
  Object* holder() const;
  SoundSource* findSource() const;
};
