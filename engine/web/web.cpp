/*
 * Runs web requests side by side on one curl multi handle, so that waiting for a server doesn't
 * hold up the caller. get and post make a Transfer; start sets its options, hands it to curl or
 * marks it as failed, and returns an answer that fills later. poll drives curl, whose callbacks
 * store headers and body, then has finish record the outcome and calls the handlers. open_ owns a
 * transfer until it is done, and a handle has to leave the multi handle before its transfer goes.
 */
#include "engine/web/web.h"

#include <curl/curl.h>
#include <ifaddrs.h>
#include <net/if.h>

#include <algorithm>

#include "engine/core/failure.h"
#include "engine/core/run.h"
#include "engine/text/encodings.h"

namespace {

constexpr long kMostRedirects = 10;
constexpr int kPollsBetweenLooks = 60;
constexpr long kConnectPatience = 30;  // seconds until a server that says nothing counts as unreachable
constexpr int kFirstErrorStatus = 400;

const FrameSystem polling(Turn::Begin, [] { web().poll(); });

std::string partOf(CURLU* address, CURLUPart which) {
  char* part = nullptr;
  curl_url_get(address, which, &part, 0);
  // curl allocates the part, so it must be given back with curl_free; the returned string is built
  // before that happens.
  const std::unique_ptr<char, decltype(&curl_free)> owned(part, &curl_free);
  return part ? part : "";
}

// Asked before anything is sent, also to where a redirect leads.
int refuseUnsafeAddress(void* curl, char*, char*, int, int) {
  const char* address = nullptr;
  // start can check just the first address. After a redirect the effective address is the new
  // target, and aborting here makes curl end the transfer with an error.
  curl_easy_getinfo(curl, CURLINFO_EFFECTIVE_URL, &address);
  return address && isSafeAddress(address) ? CURL_PREREQFUNC_OK : CURL_PREREQFUNC_ABORT;
}

}  // namespace

bool isSafeAddress(const std::string& address) {
  const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parsed(curl_url(), &curl_url_cleanup);
  // Parsing comes first so that the exact host is compared, not the beginning of the text. Plain
  // http passes for the three names of this machine and no other.
  if (curl_url_set(parsed.get(), CURLUPART_URL, address.c_str(), 0) != CURLUE_OK) return false;
  const std::string scheme = partOf(parsed.get(), CURLUPART_SCHEME), host = partOf(parsed.get(), CURLUPART_HOST);
  return scheme == "https" || (scheme == "http" && (host == "127.0.0.1" || host == "[::1]" || host == "localhost"));
}

struct Web::Transfer {
  // The handle goes first because it still refers to the header list. Members are destroyed after
  // this body, so the answer also outlives the handle that writes to it.
  ~Transfer() {
    curl_easy_cleanup(curl);
    curl_slist_free_all(headers);
  }

  WebAnswer answer;
  Handler onDone;
  CURL* curl = curl_easy_init();
  curl_slist* headers = nullptr;
};

std::string WebAnswer::header(std::string_view name) const {
  const auto found = state_->headers.find(std::string(name));
  return found == state_->headers.end() ? "" : found->second;
}

size_t WebAnswer::takeBody(char* bytes, size_t, size_t count, void* state) {
  State& answer = *static_cast<State*>(state);
  // A body of exactly mostBytes is still accepted. Taking fewer bytes than offered is how a curl
  // callback reports failure.
  if (answer.body.size() + count > answer.mostBytes) return 0;  // which ends the request with an error
  answer.body.append(bytes, count);
  return count;
}

size_t WebAnswer::takeHeader(char* line, size_t, size_t count, void* state) {
  const std::string_view text(line, count);
  // Cuts at the first colon, so a value may hold more of them, as a time does. Trimming also
  // removes the line end that curl passes along. A repeated name keeps its last value.
  const size_t colon = text.find(':');
  auto& headers = static_cast<State*>(state)->headers;
  if (text.starts_with("HTTP/")) headers.clear();  // the answer after a redirect
  if (colon != std::string_view::npos) headers[std::string(text.substr(0, colon))] = trimmed(text.substr(colon + 1));
  return count;
}

Web::Web() : transfers_(curl_multi_init()) {}

Web::~Web() {
  // Handlers of requests still open are not called. Handles are detached, then destroyed with
  // their transfers, and the multi handle goes last.
  for (const auto& transfer : open_) curl_multi_remove_handle(transfers_, transfer->curl);
  open_.clear();
  curl_multi_cleanup(transfers_);
}

WebAnswer Web::get(const std::string& address, Handler onDone, const WebOptions& options) {
  auto transfer = std::make_unique<Transfer>();
  transfer->onDone = std::move(onDone);
  return start(std::move(transfer), address, options);
}

WebAnswer Web::post(const std::string& address, std::string_view field, std::string_view value, Handler onDone,
                    const WebOptions& options) {
  auto transfer = std::make_unique<Transfer>();
  transfer->onDone = std::move(onDone);
  // Escaping keeps signs with a meaning in forms out of the value: "a&b" is sent as "a%26b" and
  // doesn't start a second field.
  const std::string form = urlEscaped(field) + "=" + urlEscaped(value);
  // The size has to be set before the fields, since curl uses it to know how much to copy. The
  // copy is needed because form ends with this method.
  curl_easy_setopt(transfer->curl, CURLOPT_POSTFIELDSIZE, static_cast<long>(form.size()));
  curl_easy_setopt(transfer->curl, CURLOPT_COPYPOSTFIELDS, form.c_str());
  return start(std::move(transfer), address, options);
}

WebAnswer Web::start(std::unique_ptr<Transfer> transfer, const std::string& address, const WebOptions& options) {
  CURL* curl = transfer->curl;
  curl_easy_setopt(curl, CURLOPT_URL, address.c_str());
  curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(curl, CURLOPT_PREREQFUNCTION, &refuseUnsafeAddress);
  curl_easy_setopt(curl, CURLOPT_PREREQDATA, curl);
  curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
  // A server on the net has no business with what listens on this machine.
  const bool beginsHere = lowerCase(address).starts_with("http:");
  // Plain http gets through to this machine alone, so a request that begins with it may be led to
  // http again; one that begins with https must stay with https.
  curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, beginsHere ? "http,https" : "https");
  if (!certificates.empty()) curl_easy_setopt(curl, CURLOPT_CAINFO, certificates.c_str());
  curl_easy_setopt(curl, CURLOPT_MAXREDIRS, kMostRedirects);
  curl_easy_setopt(curl, CURLOPT_ACCEPT_ENCODING, "");
  curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, kConnectPatience);
  // Covers the whole request, connecting included: 2.5 seconds become 2500. In curl a 0 means no
  // limit.
  curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, static_cast<long>(options.timeOut * 1000));
  for (const auto& [name, value] : options.headers) {
    transfer->headers = curl_slist_append(transfer->headers, (name + ": " + value).c_str());
  }
  // curl keeps the pointer and doesn't copy the list, so the transfer holds it for as long as the
  // handle lives.
  curl_easy_setopt(curl, CURLOPT_HTTPHEADER, transfer->headers);

  WebAnswer::State* state = transfer->answer.state_.get();
  state->mostBytes = options.mostBytes;
  curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, &WebAnswer::takeBody);
  curl_easy_setopt(curl, CURLOPT_WRITEDATA, state);
  curl_easy_setopt(curl, CURLOPT_HEADERFUNCTION, &WebAnswer::takeHeader);
  curl_easy_setopt(curl, CURLOPT_HEADERDATA, state);

  noteAddress(address);
  // A refused request never reaches curl but still joins open_, so its failure arrives through
  // poll and the handler like any other.
  if (reachable_ && isSafeAddress(address)) {
    curl_multi_add_handle(transfers_, curl);
  } else {
    state->error = WebError::Connection;
    state->message = reachable_ ? "the address is not one of https" : "the device has no connection";
  }
  open_.push_back(std::move(transfer));
  return open_.back()->answer;
}

bool machineHasNetwork() {
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return true;  // who can't tell does not stand in the way
  bool found = false;
  for (const ifaddrs* way = all; way; way = way->ifa_next) {
    const bool hasAddress =
        way->ifa_addr && (way->ifa_addr->sa_family == AF_INET || way->ifa_addr->sa_family == AF_INET6);
    // Counts an interface that is running and has an IP address; loopback is there even without a
    // network. It doesn't tell whether a server can be reached.
    found |= hasAddress && (way->ifa_flags & IFF_RUNNING) && !(way->ifa_flags & IFF_LOOPBACK);
  }
  freeifaddrs(all);
  return found;
}

void Web::poll() {
  // The countdown spreads out the looks: set to 60, it drops below zero on the 61st poll. Until
  // then the last finding holds for new requests.
  if (hasAddress_ && network && --pollsToNextLook_ < 0) {
    pollsToNextLook_ = kPollsBetweenLooks;
    reachable_ = network();
  }
  if (open_.empty()) return;
  int running = 0;
  curl_multi_perform(transfers_, &running);
  int waiting = 0;
  while (const CURLMsg* message = curl_multi_info_read(transfers_, &waiting)) {
    if (message->msg != CURLMSG_DONE) continue;
    // Handles are added to curl only in start, which also puts their transfer into open_, so the
    // search finds it.
    const auto transfer = std::ranges::find(open_, message->easy_handle, &Transfer::curl);
    // Copied first, because removing the handle makes the message invalid.
    const CURLcode result = message->data.result;
    curl_multi_remove_handle(transfers_, message->easy_handle);
    finish(**transfer, result);
  }

  // Marked here and not in start, so that no handler runs inside get or post before the caller has
  // the answer.
  for (const auto& transfer : open_) {
    if (transfer->answer.error() != WebError::None) transfer->answer.state_->done = true;  // never sent
  }

  // Handlers may start new requests, so what is done leaves the list first.
  const auto isOpen = [](const auto& transfer) { return !transfer->answer.done(); };
  // The stable order lets handlers run in the order in which their requests were started. Moving
  // them to a list of their own keeps the loop valid when open_ grows meanwhile.
  const auto firstDone = std::stable_partition(open_.begin(), open_.end(), isOpen);
  std::vector<std::unique_ptr<Transfer>> done(std::make_move_iterator(firstDone), std::make_move_iterator(open_.end()));
  open_.erase(firstDone, open_.end());
  for (const auto& transfer : done) {
    if (transfer->onDone) guarded("handler of a web answer", nullptr, [&] { transfer->onDone(transfer->answer); });
  }
}

void Web::finish(Transfer& transfer, int result) {
  WebAnswer::State& state = *transfer.answer.state_;
  long status = 0;
  // Without any answer from a server the status stays 0.
  curl_easy_getinfo(transfer.curl, CURLINFO_RESPONSE_CODE, &status);
  state.done = true;
  state.status = static_cast<int>(status);
  // curl's own failure comes before the status: a body over the limit or too many redirects count
  // as Connection, even if the server said 200. From 400 on, a complete answer is a Server error
  // and keeps its body.
  if (result != CURLE_OK) {
    state.error = WebError::Connection;
    state.message = curl_easy_strerror(static_cast<CURLcode>(result));
  } else if (status >= kFirstErrorStatus) {
    state.error = WebError::Server;
    state.message = "the server answered with status " + std::to_string(status);
  }
}

Web& web() {
  static PerRun<std::unique_ptr<Web>> instance;
  // Made on first use, so a run without requests or polls opens no curl handle.
  if (!instance) instance = std::make_unique<Web>();
  return *instance;
}
