#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <string>

// Waits to be called on this machine, at a port that was free.
class ListeningSocket {
 public:
  ListeningSocket() {
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof address;
    bind(handle_, reinterpret_cast<sockaddr*>(&address), size);
    listen(handle_, SOMAXCONN);
    getsockname(handle_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = std::to_string(ntohs(address.sin_port));
  }
  ListeningSocket(const ListeningSocket&) = delete;
  ~ListeningSocket() { close(handle_); }

  const std::string& port() const { return port_; }
  int accept() const { return ::accept(handle_, nullptr, nullptr); }  // below 0 once nobody listens any more
  void stop() const { shutdown(handle_, SHUT_RDWR); }

 private:
  const int handle_ = socket(AF_INET, SOCK_STREAM, 0);
  std::string port_;
};
