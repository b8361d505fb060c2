/*
 * Enciphers and deciphers texts in two ways, and makes keys and hashes. `Encrypt` and `Decrypt`
 * use DES with a key that is partly drawn anew in each run, so they serve only texts that stay
 * within one run. `EncryptPHP` and `DecryptPHP` use Rijndael with a key and start vector from the
 * caller, both in Base64, and so can exchange texts with others. Input that can't be used raises
 * `std::invalid_argument`; a failing system or library raises `std::runtime_error`.
 */
#include "game/core/saving/crypt.h"

#include <mcrypt.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>
#include <stdexcept>

#include "engine/text/encodings.h"

namespace {

constexpr size_t kPasswordLetters = 4;
constexpr size_t kDesKeySize = 8;
constexpr size_t kRijndaelSize = 32;  // of the key, the block and the start vector

// The order matters: `des` passes the value on as a number, and OpenSSL takes 0 for deciphering
// and 1 for enciphering.
enum class Direction { Decrypt, Encrypt };

std::string randomBytes(size_t count) {
  std::string bytes(count, '\0');
  if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(count)) != 1) {
    throw std::runtime_error("the system gives no random bytes");
  }
  return bytes;
}

// Blocks of 8 bytes, filled up at the end.
std::string des(Direction direction, std::string_view bytes, const std::string& key) {
  // The library still has DES only three times in a row; under one key, the middle turn undoes the first.
  const std::string keys = key + key + key;
  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> machine(EVP_CIPHER_CTX_new(),
                                                                                EVP_CIPHER_CTX_free);
  // Leaves room for one block more than the input, since the filling always adds 1 to 8 bytes: 8
  // bytes become 16.
  std::string result(bytes.size() + kDesKeySize, '\0');
  auto* out = reinterpret_cast<unsigned char*>(result.data());
  int size = 0;
  int rest = 0;
  const bool done =
      EVP_CipherInit_ex(machine.get(), EVP_des_ede3_ecb(), nullptr, reinterpret_cast<const unsigned char*>(keys.data()),
                        nullptr, static_cast<int>(direction)) &&
      EVP_CipherUpdate(machine.get(), out, &size, reinterpret_cast<const unsigned char*>(bytes.data()),
                       static_cast<int>(bytes.size())) &&
      EVP_CipherFinal_ex(machine.get(), out + size, &rest);
  if (!done) throw std::invalid_argument("the text was not enciphered under this key");
  // `size` counts what the update wrote and `rest` what the end added. For 5 bytes to encipher
  // that is 0 and 8.
  result.resize(size + rest);
  return result;
}

// Whole blocks of 32 bytes, each mixed with the one before.
std::string rijndael(Direction direction, std::string bytes, std::string key, std::string start) {
  // The 256 here is the block size in bits. AES has blocks of 16 bytes whatever its key, so it
  // can't take the place of this cipher.
  char algorithm[] = "rijndael-256";
  char mode[] = "cbc";
  const MCRYPT machine = mcrypt_module_open(algorithm, nullptr, mode, nullptr);
  if (machine == MCRYPT_FAILED) throw std::runtime_error("the cipher is missing");
  const bool ready = mcrypt_generic_init(machine, key.data(), static_cast<int>(key.size()), start.data()) >= 0;
  if (ready) {
    const auto work = direction == Direction::Encrypt ? mcrypt_generic : mdecrypt_generic;
    // Works in place and needs whole blocks: `padded` sees to that before enciphering, the length
    // check in `DecryptPHP` before deciphering.
    work(machine, bytes.data(), static_cast<int>(bytes.size()));
    mcrypt_generic_deinit(machine);
  }
  // Closed before the exception below is thrown, so the module is released on both ways out.
  mcrypt_module_close(machine);
  if (!ready) throw std::invalid_argument("the key doesn't fit the cipher");
  return bytes;
}

// The last block is filled up with bytes that say how many they are; a full one is followed by a block of them.
std::string padded(std::string_view plain) {
  // 40 bytes leave 8 in the last block, so 24 bytes of value 24 follow and make 64.
  const size_t padding = kRijndaelSize - plain.size() % kRijndaelSize;
  return std::string(plain) + std::string(padding, static_cast<char>(padding));
}

std::string withoutPadding(std::string bytes) {
  const size_t padding = bytes.empty() ? 0 : static_cast<unsigned char>(bytes.back());
  // The count must be 1 to 32, fit into the text and be repeated in that many last bytes. If all
  // bytes are alike, the search finds nothing, and adding 1 to its result wraps to 0, which passes
  // for a block made only of padding.
  const bool valid = padding >= 1 && padding <= kRijndaelSize && padding <= bytes.size() &&
                     bytes.find_last_not_of(bytes.back()) + 1 <= bytes.size() - padding;
  if (!valid) throw std::invalid_argument("the text was not enciphered under this key");
  bytes.resize(bytes.size() - padding);
  return bytes;
}

std::string bytesOf(std::string_view base64, const char* what) {
  const auto bytes = fromBase64(base64);
  if (!bytes) throw std::invalid_argument(std::string(what) + " is not a Base64 text");
  return *bytes;
}

std::string rijndaelKey(std::string_view base64) {
  const std::string key = bytesOf(base64, "the key");
  // Counted after decoding: a key of 32 bytes is 44 characters of Base64.
  if (key.size() != 16 && key.size() != 24 && key.size() != 32)
    throw std::invalid_argument("the key has a wrong length");
  return key;
}

std::string startVector(std::string_view base64) {
  const std::string bytes = bytesOf(base64, "the start vector");
  if (bytes.size() != kRijndaelSize) throw std::invalid_argument("the start vector needs 32 bytes");
  return bytes;
}

std::string desKey(std::string_view password) {
  // Drawn once, at the first use, and then kept until the program ends; a text enciphered in an
  // earlier run can't be read again.
  static const std::string secret = randomBytes(kDesKeySize - kPasswordLetters);
  if (password.size() < kPasswordLetters) throw std::invalid_argument("a password needs four characters");
  // Only the first four characters count, so passwords that begin alike give the same key.
  return std::string(password.substr(0, kPasswordLetters)) + secret;
}

}  // namespace

namespace Corvane {

std::string Crypt::Encrypt(std::string_view plain, std::string_view password) {
  return toBase64(des(Direction::Encrypt, plain, desKey(password)));
}

std::string Crypt::Decrypt(std::string_view cipher, std::string_view password) {
  // An empty text or password gives "0" instead of an exception; a password of one to three
  // characters still throws in `desKey`.
  if (cipher.empty() || password.empty()) return "0";
  return des(Direction::Decrypt, bytesOf(cipher, "the cipher text"), desKey(password));
}

std::string Crypt::EncryptPHP(std::string_view plain, std::string_view key, std::string_view IV) {
  return toBase64(rijndael(Direction::Encrypt, padded(plain), rijndaelKey(key), startVector(IV)));
}

std::string Crypt::DecryptPHP(std::string_view cipher, std::string_view key, std::string_view IV) {
  const std::string bytes = bytesOf(cipher, "the cipher text");
  if (bytes.empty() || bytes.size() % kRijndaelSize != 0) throw std::invalid_argument("the cipher text is cut off");
  std::string plain = withoutPadding(rijndael(Direction::Decrypt, bytes, rijndaelKey(key), startVector(IV)));
  // Brings the result back to the length of the cipher text, with zero bytes where the padding
  // was: a text of 5 bytes returns as 32, the last 27 of them zero.
  plain.resize(bytes.size());
  return plain;
}

void Crypt::GenerateKeyIV(std::string& key, std::string& IV) {
  // Both get 32 bytes, the longest key that `rijndaelKey` takes and the one length that
  // `startVector` takes.
  key = toBase64(randomBytes(kRijndaelSize));
  IV = toBase64(randomBytes(kRijndaelSize));
}

std::string Crypt::GetHashMd5(std::string_view text) const {
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned size = 0;
  EVP_Digest(text.data(), text.size(), digest, &size, EVP_md5(), nullptr);
  // The buffer has room for the longest digest; `size` cuts it to the 16 bytes of MD5.
  return toHex({reinterpret_cast<const char*>(digest), size});
}

}  // namespace Corvane
