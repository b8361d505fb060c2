#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/text/strings.h"

// What went wrong with a request: no answer at all, or an answer of the kind 4xx or 5xx.
enum class WebError { None, Connection, Server };

// A question to a server and, once it is done, the answer. A routine can wait for it:
// `const WebAnswer answer = co_await web().get(address);`
class WebAnswer {
 public:
  bool done() const { return state_->done; }
  WebError error() const { return state_->error; }
  const std::string& message() const { return state_->message; }  // what a log says about the error
  int status() const { return state_->status; }                   // 0 without an answer
  const std::string& body() const { return state_->body; }
  std::string header(std::string_view name) const;  // any case; "" if the answer has none of that name

 private:
  friend class Web;
  struct AnyCase {
    bool operator()(const std::string& a, const std::string& b) const { return lowerCase(a) < lowerCase(b); }
  };
  struct State {
    bool done = false;
    WebError error = WebError::None;
    std::string message;
    int status = 0;
    std::string body;
    std::size_t mostBytes = 0;
    std::map<std::string, std::string, AnyCase> headers;
  };

  static size_t takeBody(char* bytes, size_t, size_t count, void* state);
  static size_t takeHeader(char* line, size_t, size_t count, void* state);

  std::shared_ptr<State> state_ = std::make_shared<State>();
};

struct WebOptions {
  double timeOut = 60;               // seconds for the whole request
  std::size_t mostBytes = 16 << 20;  // of the answer, unpacked
  std::vector<std::pair<std::string, std::string>> headers = {};
};

// Web requests without threads: they move on whenever poll() is called, once a frame, and answer inside it.
class Web {
 public:
  using Handler = std::function<void(const WebAnswer&)>;

  Web();
  ~Web();  // open requests end unanswered

  WebAnswer get(const std::string& address, Handler onDone = {}, const WebOptions& options = {});
  // Sends one field of a form.
  WebAnswer post(const std::string& address, std::string_view field, std::string_view value, Handler onDone = {},
                 const WebOptions& options = {});
  void poll();

  // Whether the device has a connection. Without one every new request fails at the next poll.
  bool reachable() const { return reachable_; }
  void setReachable(bool reachable) { reachable_ = reachable; }
  // A game without any address misses no connection. Once it has one, `reachable` follows `network`, where that is
  // set, and never the outcome of a request.
  void noteAddress(std::string_view address) { hasAddress_ |= !address.empty(); }
  std::function<bool()> network;
  // A file with those that are trusted; the system's where it is empty.
  std::string certificates;

 private:
  struct Transfer;

  WebAnswer start(std::unique_ptr<Transfer> transfer, const std::string& address, const WebOptions& options);
  void finish(Transfer& transfer, int result);

  void* transfers_;  // libcurl's own list
  std::vector<std::unique_ptr<Transfer>> open_;
  bool reachable_ = true;
  bool hasAddress_ = false;
  int pollsToNextLook_ = 0;
};

// Requests go by https alone; plain http only reaches this machine itself.
bool isSafeAddress(const std::string& address);

// Whether any of this machine's ways out is up.
bool machineHasNetwork();

// The requests of this run; its frames poll them.
Web& web();
