/*
 * Default services that need no platform behind them. Questions are settled from local state or
 * from files under `Services::folder`, and the answers go through `answerLater`, so callers meet
 * the same delay as with a real service. Adverts and sign-in keep a state between question and
 * answer, which later calls check.
 */
#include "engine/platform/services.h"

#include <algorithm>

#include "engine/core/calendar.h"
#include "engine/core/log.h"
#include "engine/core/per_run.h"
#include "engine/platform/late_answer.h"
#include "engine/storage/files.h"

namespace fs = std::filesystem;

namespace {

constexpr double kPlaceholderSeconds = 5;

PerRun<std::shared_ptr<Services>> theServices;

// A slot's name comes from the game's data; it must not lead out of the folder.
std::optional<fs::path> fileOfSlot(const std::string& slot) {
  // An empty name would pass `all_of`, hence the separate test. "slot_1" becomes
  // saved_games/slot_1.save, while "../x" fails on its dots and slash. The sign is unsigned
  // because `isalnum` is undefined for negative values.
  const bool plain = !slot.empty() && std::all_of(slot.begin(), slot.end(), [](unsigned char sign) {
    return std::isalnum(sign) || sign == '_' || sign == '-';
  });
  if (!plain || services().folder.empty()) return std::nullopt;
  return services().folder / "saved_games" / (slot + ".save");
}

}  // namespace

Services& services() {
  if (!theServices) theServices = std::make_shared<Services>();
  return *theServices;
}

bool Permissions::isGranted(const std::string&) const {
  return true;
}

void Permissions::ask(const std::vector<std::string>&, std::function<void(bool)> answer) {
  answerLater([answer = std::move(answer)] { answer(true); });
}

void Notifications::schedule(const LocalNotification& notification) {
  pending_[notification.id] = notification;
  logInfo("notification {} in {:.0f} s: {}: {}", notification.id, notification.delay, notification.title,
          notification.text);
  writeList();
}

void Notifications::cancel(int id) {
  // The file is written again only if a notification with this number was there.
  if (pending_.erase(id)) writeList();
}

void Notifications::cancelAll() {
  if (pending_.empty()) return;
  pending_.clear();
  writeList();
}

void Notifications::writeList() const {
  if (services().folder.empty()) return;
  std::string list;
  for (const auto& [id, notification] : pending_) {
    const DateTime due = localNow() + TimeSpan::ofSeconds(notification.delay);
    list +=
        fmt::format("{}  {}  {}: {}\n", toText(due, "yyyy-MM-dd HH:mm:ss"), id, notification.title, notification.text);
  }
  writeTextFile(services().folder / "notifications.txt", list);
}

void Billing::initialise(const std::vector<std::string>&, const std::vector<std::string>&,
                         const std::vector<std::string>&) {
  // `alive` shares ownership of the registered object, so `this` stays valid if another one
  // replaces it before the answer comes. This holds as long as the call is made on the registered
  // object itself.
  answerLater([this, alive = services().billing] { initialised_ = true; });
}

const StoreProduct* Billing::product(const std::string&) const {
  return nullptr;
}

bool Billing::buy(const std::string& id, bool) {
  logInfo("there is no store to buy {} from", id);
  return false;
}

void Billing::fetchPurchases(std::function<void(const StoreProduct&)>) {}

void Adverts::showRewarded(const std::string& placement, std::function<void(bool)> answer) {
  // A second request is refused and leaves the waiting answer of the first untouched.
  if (isShowing()) return answerLater([answer = std::move(answer)] { answer(false); });
  logInfo("shows the placeholder of an advert for {}", placement);
  answer_ = std::move(answer);
  // Numbers start at 1 and differ for each advert, which leaves 0 free for "none showing".
  showing_ = ++count_;
  answerLater([this, alive = services().adverts, shown = showing_] { end(shown, true); }, kPlaceholderSeconds);
}

void Adverts::close() {
  if (isShowing()) answerLater([this, alive = services().adverts, shown = showing_] { end(shown, false); });
}

void Adverts::end(int shown, bool watched) {
  // A closed advert's timer still fires. If advert 1 is closed after 2 seconds and advert 2
  // follows, the timer calls end(1, true), finds 2 showing and does nothing.
  if (showing_ != shown) return;
  showing_ = 0;
  // The state is cleared and the answer taken out before the call, so the callback may itself ask
  // for the next advert.
  if (const auto answer = std::exchange(answer_, nullptr)) answer(watched);
}

void SavedGames::signIn() {
  // Until the answer comes, `load` and `save` report failure, since both need SignedIn.
  status_ = Status::Unknown;
  answerLater([this, alive = services().savedGames] {
    status_ = services().folder.empty() ? Status::SignedOut : Status::SignedIn;
  });
}

void SavedGames::load(const std::string& slot, std::function<void(const CloudGame&)> answer) {
  CloudGame found;
  const auto file = status_ == Status::SignedIn ? fileOfSlot(slot) : std::nullopt;
  if (!file) {
    found.failed = true;
  } else {
    std::error_code unknown;
    found.text = readTextFile(*file);
    // A missing file is no failure: text stays empty and `failed` false. It is a failure if the
    // file exists but couldn't be read, or if its existence can't be determined.
    found.failed = !found.text && (fs::exists(*file, unknown) || unknown);
  }
  answerLater([answer = std::move(answer), found = std::move(found)] { answer(found); });
}

void SavedGames::save(const std::string& slot, const std::string& text, std::function<void(bool)> answer) {
  const auto file = status_ == Status::SignedIn ? fileOfSlot(slot) : std::nullopt;
  // Written at once; only the answer waits.
  const bool saved = file && writeTextFile(*file, text);
  answerLater([answer = std::move(answer), saved] {
    if (answer) answer(saved);
  });
}
