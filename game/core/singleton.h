#pragma once

#include "engine/core/log.h"
#include "engine/core/per_run.h"
#include "engine/core/scene.h"

// Base of a component T of which one lives for the whole run: `class Weather : public Singleton<Weather>`. It is found
// in a scene, or made when it is first asked for.
template <class T>
class Singleton : public Component {
 public:
  // None once it has been destroyed or the game is ending.
  static T* Instance() {
    const std::string& name = classOf<T>().name();
    if (m_ShuttingDown) {
      logWarning("[Singleton] Instance '{}' already destroyed. Returning null.", name);
      return nullptr;
    }
    if (!m_Instance) m_Instance = findFirst<T>();
    if (!m_Instance) {
      Object& object = createObject(name + " (Singleton)");
      keepAcrossScenes(object);
      m_Instance = &object.add<T>();
    }
    return m_Instance;
  }

  void onQuit() override { m_ShuttingDown = true; }
  void onDestroy() override { m_ShuttingDown = true; }

 private:
  static inline PerRun<bool> m_ShuttingDown;
  static inline PerRun<Ref<T>> m_Instance;
};
