#pragma once

#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "tests/game_test.h"

// A player's journal, and quests that a test writes down itself.
class QuestTest : public GameTest {
 protected:
  using Quest = QuestRuntime::Quest;
  using Journal = QuestRuntime::Journal;
  using QuestState = QuestRuntime::QuestState;
  using NodeState = QuestRuntime::NodeState;

  QuestTest() { newJournal(); }

  // Writes a quest file and starts a copy of it. The text is what stands between the outer braces.
  Quest* startQuest(const std::string& name, const std::string& text) {
    write(name, text);
    return startQuest(name);
  }
  Quest* startQuest(const std::string& name) {
    Quest* quest = journal().add(loadAsset<Quest>("quests/" + name));
    if (!quest) throw std::runtime_error("there is no quest " + name);
    quest->setState(QuestState::Active);
    return quest;
  }
  void write(const std::string& name, const std::string& text) {
    content("quests/" + name + ".json", "{" + text + "}");
  }

  static Journal& journal() { return *Journal::find("Player"); }

  void newJournal() {
    Object& object = createObject("Journal");
    keepAcrossScenes(object);
    object.add<Journal>().listen();
  }
};
