/*
 * Answers https requests on the local machine from a thread of its own, one connection after
 * another, with a certificate made afresh for each server. The constructor makes the certificate
 * before the thread starts, because the TLS context must hold it by the first handshake. A client
 * can read the same certificate from a file in the scratch folder, which goes with the server.
 */
#pragma once

#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>

#include <filesystem>
#include <memory>
#include <string>
#include <thread>

#include "tests/listening_socket.h"
#include "tests/scratch_folder.h"

// A server of https on this machine, with a certificate that nobody knows. "/" it answers, all else leads elsewhere.
class SecureServer {
 public:
  explicit SecureServer(std::string elsewhere) : elsewhere_(std::move(elsewhere)) {
    certify();
    serving_ = std::thread([this] {
      for (int connection; (connection = listener_.accept()) >= 0; close(connection)) answer(connection);
    });
  }
  ~SecureServer() {
    // Makes accept return a negative number, which ends the loop; the join must follow before the
    // members the thread uses are destroyed.
    listener_.stop();
    serving_.join();
  }

  std::string address(const std::string& path) const { return "https://127.0.0.1:" + listener_.port() + path; }
  std::string certificate() const { return scratch_.path() / "certificate.pem"; }

 private:
  // The freeing function is part of the type, so an Owned takes no more room than a plain pointer.
  template <class T, void (*free)(T*)>
  struct Free {
    void operator()(T* thing) const { free(thing); }
  };
  template <class T, void (*free)(T*)>
  using Owned = std::unique_ptr<T, Free<T, free>>;

  void certify() {
    const Owned<EVP_PKEY, EVP_PKEY_free> key(EVP_EC_gen("P-256"));
    const Owned<X509, X509_free> signedByItself(X509_new());
    X509* certificate = signedByItself.get();
    X509_set_version(certificate, X509_VERSION_3);
    // Valid from an hour ago until an hour from now.
    X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_set_pubkey(certificate, key.get());
    X509_NAME* name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("test"), -1, -1, 0);
    // Issuer and subject are the same, as the certificate is signed with its own key.
    X509_set_issuer_name(certificate, name);
    // Clients compare the host they call with this entry, so it has to match the one in address().
    const Owned<X509_EXTENSION, X509_EXTENSION_free> host(
        X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1"));
    X509_add_ext(certificate, host.get(), -1);
    // The signature covers the fields above, so it comes after the last of them.
    X509_sign(certificate, key.get(), EVP_sha256());
    // The context takes its own references to both, so the owners here may let go at the end.
    SSL_CTX_use_certificate(context_.get(), certificate);
    SSL_CTX_use_PrivateKey(context_.get(), key.get());

    std::filesystem::create_directories(scratch_.path());
    std::FILE* file = std::fopen(this->certificate().c_str(), "w");
    PEM_write_X509(file, certificate);
    std::fclose(file);
  }

  void answer(int connection) {
    const Owned<SSL, SSL_free> talk(SSL_new(context_.get()));
    SSL_set_fd(talk.get(), connection);
    // One byte is never read into, so the text always ends in a zero.
    char question[4096] = {};
    if (SSL_accept(talk.get()) <= 0 || SSL_read(talk.get(), question, sizeof question - 1) <= 0) return;
    // The space after the slash matters: "GET /else" must not count as home.
    const bool isAtHome = std::string_view(question).starts_with("GET / ");
    const std::string text = (isAtHome ? "HTTP/1.1 200 OK" : "HTTP/1.1 302 Found\r\nLocation: " + elsewhere_) +
                             "\r\nConnection: close\r\nContent-Length: 0\r\n\r\n";
    SSL_write(talk.get(), text.data(), static_cast<int>(text.size()));
    SSL_shutdown(talk.get());
  }

  const std::string elsewhere_;
  const ScratchFolder scratch_;
  const Owned<SSL_CTX, SSL_CTX_free> context_{SSL_CTX_new(TLS_server_method())};
  const ListeningSocket listener_;
  std::thread serving_;
};
