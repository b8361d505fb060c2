#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "engine/maths/colour.h"

// The services that a phone offers a game. Each one here answers as the real one does with nothing attached, so that no
// start-up and no popup waits for ever; a platform replaces those it has. Answers come in a later frame.

class Permissions {
 public:
  virtual ~Permissions() = default;
  virtual bool isGranted(const std::string& permission) const;
  virtual void ask(const std::vector<std::string>& permissions, std::function<void(bool granted)> answer);
};

struct LocalNotification {
  int id = 0;        // a new one takes the place of an older one with its number
  double delay = 0;  // seconds
  std::string title;
  std::string text;
  std::string ticker;
  bool sound = true;
  bool vibration = true;
  bool light = true;
  std::string smallIcon;
  Colour smallIconColour;
  std::string largeIcon;
};

// Calls the player back while the game is away. Here they go to the log and to a file.
class Notifications {
 public:
  virtual ~Notifications() = default;
  virtual void schedule(const LocalNotification& notification);
  virtual void cancel(int id);
  virtual void cancelAll();
  const std::map<int, LocalNotification>& pending() const { return pending_; }

 protected:
  void writeList() const;

  std::map<int, LocalNotification> pending_;
};

struct StoreProduct {
  std::string id;
  std::string priceText;
  std::string title;
  std::string currency;  // ISO 4217
  double price = 0;
  std::string transaction;  // after a purchase
};

// The store behind the app. Without one it is ready and sells nothing.
class Billing {
 public:
  virtual ~Billing() = default;
  virtual void initialise(const std::vector<std::string>& consumables, const std::vector<std::string>& lasting,
                          const std::vector<std::string>& subscriptions);
  virtual bool isInitialised() const { return initialised_; }
  virtual const StoreProduct* product(const std::string& id) const;
  // Whether the purchase has begun; its result comes through `bought`. A subscription may take another one's place.
  virtual bool buy(const std::string& id, bool replacesSubscription);
  // Tells of each purchase of earlier days that the store still reports.
  virtual void fetchPurchases(std::function<void(const StoreProduct&)> tell);

  Event<const StoreProduct*> bought;  // none when it did not work out

 private:
  bool initialised_ = false;
};

// Short films for a reward. Without a service a placeholder is shown that counts as watched after some seconds.
class Adverts {
 public:
  virtual ~Adverts() = default;
  virtual void initialise() {}
  virtual bool isReady() const { return true; }
  virtual bool isReal() const { return false; }
  virtual void showRewarded(const std::string& placement, std::function<void(bool watched)> answer);
  // What the placeholder's window reads, and its button for those who don't want to wait.
  bool isShowing() const { return showing_ > 0; }
  void close();

 private:
  void end(int shown, bool watched);

  int count_ = 0;
  int showing_ = 0;  // the number of the one on the screen
  std::function<void(bool)> answer_;
};

// The answer to the question for a saved game: a failure, none there, or its text.
struct CloudGame {
  bool failed = false;
  std::optional<std::string> text;
};

// Who has signed in to the platform's game service.
struct PlatformUser {
  std::string id;
  std::string name;
  std::string picture;  // a sprite's name
};

// Saved games outside the device. Here they lie in a folder; without one nobody can sign in, which is a normal answer.
class SavedGames {
 public:
  enum class Status { Unknown, SignedIn, SignedOut };

  virtual ~SavedGames() = default;
  virtual bool outlivesDevice() const { return false; }
  virtual void signIn();
  virtual std::optional<PlatformUser> user() const { return std::nullopt; }
  Status status() const { return status_; }  // asked once a frame
  virtual void load(const std::string& slot, std::function<void(const CloudGame&)> answer);
  virtual void save(const std::string& slot, const std::string& text, std::function<void(bool saved)> answer);

 protected:
  Status status_ = Status::Unknown;
};

// A web page inside the game. A desktop has none.
class WebView {
 public:
  virtual ~WebView() = default;
  virtual bool isAvailable() const { return false; }
  // Over the whole screen, but for that part of it at the top.
  virtual bool open(const std::string& /*address*/, float /*topMargin*/) { return false; }
  virtual bool canGoBack() const { return false; }
  virtual void goBack() {}
  virtual void close() {}

  Event<const std::string&> pageStarted;
  Event<const std::string&> pageLoaded;
  Event<> closed;
};

// Hears what players do. Here nobody listens.
class Analytics {
 public:
  using Parameters = std::map<std::string, std::string>;

  virtual ~Analytics() = default;
  virtual void report(const std::string& /*event*/, const Parameters&) {}
};

struct Services {
  // Where notifications and saved games lie when nothing better is attached; empty: nowhere. The player program names
  // it.
  std::filesystem::path folder;

  std::shared_ptr<Permissions> permissions = std::make_shared<Permissions>();
  std::shared_ptr<Notifications> notifications = std::make_shared<Notifications>();
  std::shared_ptr<Billing> billing = std::make_shared<Billing>();
  std::shared_ptr<Adverts> adverts = std::make_shared<Adverts>();
  std::shared_ptr<SavedGames> savedGames = std::make_shared<SavedGames>();
  std::shared_ptr<WebView> webView = std::make_shared<WebView>();
  std::shared_ptr<Analytics> analytics = std::make_shared<Analytics>();
};

// The services of this run.
Services& services();
