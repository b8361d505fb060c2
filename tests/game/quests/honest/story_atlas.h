#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/scene.h"
#include "game/quests/windows/give_quest_items_popup.h"
#include "quest_runtime/messages.h"

class QuestScript;
class StoryGate;

// What a player sees and is told of the story's places, taken from their files: where the marks stand, who or what
// sends which message, and which scene lies inside which.
class StoryAtlas {
 public:
  // Something in a scene by which the survivor can bring a message about.
  struct Lead {
    enum class Way { Use, Walk, Fight, Relay };

    bool isThereNow() const;
    const std::string& scene() const { return thing->scene()->name(); }

    Way way;
    Object* thing;
    QuestRuntime::Message sends{};
    QuestRuntime::Message awaits{};  // a relay sends its message in answer to this one
    std::vector<ItemSet> wishes{};   // what has to be handed over first
    std::string step{};              // only during this one
  };

  static const StoryAtlas& get();

  // Those that are there now.
  std::vector<const Lead*> leadsTo(const QuestRuntime::Message& wanted) const;
  std::vector<const Object*> marksOf(const std::string& step) const;
  bool isHeardByScripts(const QuestRuntime::Message& news) const;
  // The scene whose exit leads down into that one; empty for a place of the map.
  std::string around(const std::string& scene) const;

 private:
  StoryAtlas();
  void notice(Object& thing);
  void noticeScript(QuestScript& script);

  std::vector<std::unique_ptr<Scene>> scenes_;
  std::vector<Lead> leads_;
  std::vector<const Object*> marks_;
  std::vector<QuestRuntime::Message> heard_;  // by scripts, whatever they make of it
  std::map<std::string, std::string> around_;
  std::vector<std::pair<StoryGate*, std::string>> offers_;  // their quests are loaded anew in each run
};
