/*
 * Passes on two answers of the engine: the free room and the system's version.
 */
#include "game/start/my_disk_utils.h"

#include "engine/platform/device.h"
#include "engine/storage/files.h"

REGISTER(MyDiskUtils)
REGISTER(LoadSaveFromFile)

int64_t MyDiskUtils::GetFreeSpace() {
  return freeSpace();
}

int32_t MyDiskUtils::getAndroidSDKInt() {
  return device().systemVersion;
}
