#pragma once

#include <barrier>
#include <chrono>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "tests/listening_socket.h"

// A server on this machine. What it answers depends on the path that is asked for: "/missing" is not there, "/moved"
// leads on, "/astray" leads to another host, and "/together" answers when two have asked for it.
class LoopbackServer {
 public:
  LoopbackServer() : accepting_([this] { serve(); }) {}
  ~LoopbackServer() {
    listener_.stop();
    accepting_.join();
    for (std::thread& answer : answers_) answer.join();
  }

  std::string address(const std::string& path) const { return "http://127.0.0.1:" + listener_.port() + path; }
  std::vector<std::string> questions() const {
    const std::scoped_lock lock(guard_);
    return questions_;
  }

  // What it answers under a path; all others give the question back. To be filled before the first question.
  std::map<std::string, std::string> pages;
  std::string date = "Sat, 26 Dec 2026 04:05:09 GMT";
  // Paths under which it says nothing, and under which it hangs up before its last byte.
  std::string silent = "/silence", cutOff = "/cut";

 private:
  void serve() {
    for (int connection; (connection = listener_.accept()) >= 0;) {
      answers_.emplace_back([this, connection] {
        answer(connection);
        close(connection);
      });
    }
  }

  static bool isWhole(const std::string& question) {
    constexpr std::string_view kLength = "Content-Length: ";
    const std::size_t head = question.find("\r\n\r\n"), length = question.find(kLength);
    if (head == std::string::npos) return false;
    return length > head || question.size() >= head + 4 + std::stoul(question.substr(length + kLength.size()));
  }

  void answer(int connection) {
    std::string question;
    char bytes[4096];
    while (!isWhole(question)) {
      const ssize_t count = recv(connection, bytes, sizeof bytes, 0);
      if (count <= 0) return;
      question.append(bytes, count);
    }
    const std::string path = question.substr(0, question.find(" HTTP"));
    std::string head = "200 OK\r\nDate: " + date;
    std::string body = question;
    const std::string asked = path.substr(path.find(' ') + 1);
    {
      const std::scoped_lock lock(guard_);
      questions_.push_back(question);
    }
    if (const auto page = pages.find(asked.substr(0, asked.find('?'))); page != pages.end()) body = page->second;
    if (path == "GET /missing") head = "404 Not Found";
    if (path == "GET /moved") head = "302 Found\r\nLocation: /there";
    if (path == "GET /astray") head = "302 Found\r\nLocation: http://0.0.0.0:" + listener_.port();
    if (path == "GET /together") bothAsked_.arrive_and_wait();
    if (asked == silent) {
      recv(connection, bytes, sizeof bytes, 0);  // until the other side gives up
      return;
    }
    const std::string text = "HTTP/1.1 " + head + "\r\nConnection: close\r\nContent-Length: " +
                             std::to_string(body.size() + (asked == cutOff)) + "\r\n\r\n" + body;
    send(connection, text.data(), text.size(), MSG_NOSIGNAL);
  }

  mutable std::mutex guard_;
  std::vector<std::string> questions_;
  const ListeningSocket listener_;
  std::barrier<> bothAsked_{2};
  std::vector<std::thread> answers_;
  std::thread accepting_;
};
