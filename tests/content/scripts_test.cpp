/*
 * Collects the scripts of all templates and sleeping scenes, resolves the operands of their words
 * in place, and asks exists() whether each names something of the kind its verb takes. The answers
 * are gathered by script, verb and operand, and judged only after the last tree, because a name
 * need be found in just one place.
 */
#include <map>

#include "engine/content/content.h"
#include "engine/localisation/localisation.h"
#include "engine/text/strings.h"
#include "game/quest_scenes/scripts/quest_script.h"
#include "game/quest_scenes/scripts/verbs.h"
#include "quest_runtime/library.h"
#include "quest_runtime/quest.h"
#include "tests/game_test.h"
#include "tests/sleeping_scenes.h"

namespace {

using QuestScripts::Takes;

// A name below the hero is looked up in his template: "Hero/Hand" asks it for the child "Hand".
bool isObjectOf(const QuestScript& script, const std::string& name) {
  // Whoever is spawned, or found by his tag, is not in the scene's file.
  if (name.starts_with("Hero/")) return loadTemplate("hero/Hero")->child(name.substr(5));
  return name.starts_with('#') || name.ends_with("(Clone)") || name == "Hero" || script.objectCalled(name);
}

bool exists(const QuestScript& script, const QuestScripts::Verb& verb, const std::string& name) {
  // These three verbs act on a component itself, so its name must lead to one. Other verbs that
  // take parts need a part with an owner.
  const bool namesComponent = verb.name == "enable" || verb.name == "disable" || verb.name == "remove";
  switch (verb.takes) {
    case Takes::Objects:
      return isObjectOf(script, name);
    case Takes::Parts:
      if (name.starts_with('#') || contains(name, "(Clone).")) return true;
      return namesComponent ? script.componentCalled(name) != nullptr : script.partCalled(name).owner != nullptr;
    case Takes::Quests:
      return QuestRuntime::findQuest(name);
    case Takes::Steps: {
      const auto [id, node] = script.stepCalled(name);
      // The quest is looked for first, since its node can't be asked for without it.
      return QuestRuntime::findQuest(id) && QuestRuntime::findQuest(id)->node(node);
    }
    case Takes::States:
      // Scripts write states with a small initial: "active" is tried as "Active". The two words
      // before it pass without being looked up.
      return name == "missing" || name == "taken" ||
             parseEnum<QuestRuntime::QuestState>(upperCase(name.substr(0, 1)) + name.substr(1));
    case Takes::Terms:
      // The term is what follows '>'. Without that sign find() gives npos, npos + 1 wraps round to
      // 0, and the whole name is the term.
      return localisation().find(name.substr(name.find('>') + 1)).has_value();
    case Takes::Templates:
      return loadTemplate(name) || !storedAt(name).empty();
    case Takes::Operations:
      return script.script()->operation(name) || script.classInfo().operation(name);
    default:
      return true;
  }
}

// A script passes over what its scene lacks, since it may stand in several. What none of them has is a slip.
TEST_F(GameTest, EveryNameInAScriptOfTheContentMeansSomething) {
  const auto places = sleepingScenes();
  std::vector<Object*> trees = loadAssets<Object>("templates/");
  for (const auto& scene : places) trees.insert(trees.end(), scene->roots().begin(), scene->roots().end());

  std::map<std::string, bool> isFound;
  for (const Object* tree : trees) {
    for (const QuestScript* script : tree->findAllBelow<QuestScript>(Inactive::Include)) {
      ASSERT_TRUE(script->script()) << script->object().name();
      for (const QuestScripts::Word* word : script->script()->words()) {
        for (const auto& operand : script->meaningOf(*word)) {
          // A new key starts as false, and |= keeps a true once it is there, whatever later scenes
          // answer.
          isFound[script->script()->name() + ": " + std::string(word->verb->name) + " " + operand.name] |=
              exists(*script, *word->verb, operand.name);
        }
      }
    }
  }
  EXPECT_FALSE(isFound.empty());
  for (const auto& [name, found] : isFound) EXPECT_TRUE(found) << name;
}

}  // namespace
