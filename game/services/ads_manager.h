#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

namespace MakerKit::Sdk {

// Short films for a reward. The service begins once the player has answered the question for his consent, so this has
// to exist before that.
class AdsManager : public Component {
 public:
  static inline PerRun<Ref<AdsManager>> Instance;

  static bool Ready();

  void onCreate() override;

 private:
  void begin(bool hasConsent);

  bool begun_ = false;
};

}  // namespace MakerKit::Sdk
