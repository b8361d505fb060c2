/*
 * Enciphers texts in two ways over one mcrypt helper: with DES under a short password, and with
 * Rijndael under a given key and start vector. Plain text is padded, enciphered and written as
 * Base64; the way back takes the same steps in reverse and checks the length before the cipher
 * runs. Unusable input raises std::invalid_argument, while a missing cipher or a lack of random
 * bytes raises std::runtime_error. Apart from that, it draws new keys and hashes with MD5.
 */
#include "game/core/crypt.h"

#include <mcrypt.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <stdexcept>

#include "engine/text/encodings.h"

namespace {

constexpr size_t kPasswordLetters = 4;
constexpr size_t kDesKeySize = 8;
constexpr size_t kRijndaelSize = 32;  // of the key, the block and the start vector

enum class Direction { Encrypt, Decrypt };

struct Cipher {
  const char* algorithm;
  const char* mode;
  size_t blockSize;
};
constexpr Cipher kDes{"des", "ecb", 8};
// The 256 is the size of the block in bits. AES has blocks of 128, so an AES routine can't read
// these texts.
constexpr Cipher kRijndael{"rijndael-256", "cbc", kRijndaelSize};

std::string randomBytes(size_t count) {
  std::string bytes(count, '\0');
  // Any answer but 1 is a failure, and going on could hand out the zeros that the string was
  // filled with.
  if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(count)) != 1) {
    throw std::runtime_error("the system gives no random bytes");
  }
  return bytes;
}

// Whole blocks in place.
std::string translated(const Cipher& cipher, Direction direction, std::string bytes, std::string key,
                       std::string start = "") {
  // mcrypt takes the names as writable char*, hence the copies. The arrays start as zeros and the
  // copy stops one short, which keeps the end mark.
  char algorithm[32] = {};
  char mode[8] = {};
  std::string_view(cipher.algorithm).copy(algorithm, sizeof algorithm - 1);
  std::string_view(cipher.mode).copy(mode, sizeof mode - 1);
  const MCRYPT machine = mcrypt_module_open(algorithm, nullptr, mode, nullptr);
  if (machine == MCRYPT_FAILED) throw std::runtime_error("the cipher is missing: " + std::string(cipher.algorithm));

  // ECB uses no start vector, so an empty one is passed as null.
  void* startBytes = start.empty() ? nullptr : start.data();
  const bool ready = mcrypt_generic_init(machine, key.data(), static_cast<int>(key.size()), startBytes) >= 0;
  if (ready) {
    const auto work = direction == Direction::Encrypt ? mcrypt_generic : mdecrypt_generic;
    work(machine, bytes.data(), static_cast<int>(bytes.size()));
    mcrypt_generic_deinit(machine);
  }
  // Closed before the throw below, so that a refused key doesn't leave the module open. The deinit
  // above belongs only to an init that succeeded.
  mcrypt_module_close(machine);
  if (!ready) throw std::invalid_argument("the key doesn't fit the cipher");
  return bytes;
}

// The last block is filled up with bytes that say how many they are; a full one is followed by a block of them.
std::string padded(std::string_view plain, size_t blockSize) {
  // From 1 to blockSize, never 0. With blocks of 8, five bytes get three of value 3, and eight
  // bytes get eight of value 8.
  const size_t padding = blockSize - plain.size() % blockSize;
  return std::string(plain) + std::string(padding, static_cast<char>(padding));
}

std::string withoutPadding(std::string bytes, size_t blockSize) {
  const size_t padding = bytes.empty() ? 0 : static_cast<unsigned char>(bytes.back());
  // The padding is compared with the length before it is subtracted, since a size_t would wrap.
  // For "hello" and three bytes of value 3, the last other byte is at 4, and 4 + 1 <= 8 - 3 holds.
  // If all bytes are alike, npos + 1 is 0, which passes too.
  const bool valid = padding >= 1 && padding <= blockSize && padding <= bytes.size() &&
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

std::string cipherBytes(std::string_view base64, size_t blockSize) {
  const std::string bytes = bytesOf(base64, "the cipher text");
  // Padding leaves at least one block, so an empty text counts as cut off too.
  if (bytes.empty() || bytes.size() % blockSize != 0) throw std::invalid_argument("the cipher text is cut off");
  return bytes;
}

std::string rijndaelKey(std::string_view base64) {
  const std::string key = bytesOf(base64, "the key");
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
  // Drawn once per process, on first use. These four bytes and four of the password make the eight
  // of a DES key, so a text can be deciphered only in the run that enciphered it.
  static const std::string secret = randomBytes(kDesKeySize - kPasswordLetters);
  if (password.size() < kPasswordLetters) throw std::invalid_argument("a password needs four characters");
  return std::string(password.substr(0, kPasswordLetters)) + secret;
}

}  // namespace

namespace Corvane {

std::string Crypt::Encrypt(std::string_view plain, std::string_view password) {
  return toBase64(translated(kDes, Direction::Encrypt, padded(plain, kDes.blockSize), desKey(password)));
}

std::string Crypt::Decrypt(std::string_view cipher, std::string_view password) {
  // Answered before the checks below, which would throw for an empty text or password.
  if (cipher.empty() || password.empty()) return "0";
  const std::string bytes = cipherBytes(cipher, kDes.blockSize);
  return withoutPadding(translated(kDes, Direction::Decrypt, bytes, desKey(password)), kDes.blockSize);
}

std::string Crypt::EncryptPHP(std::string_view plain, std::string_view key, std::string_view IV) {
  const std::string bytes = padded(plain, kRijndael.blockSize);
  return toBase64(translated(kRijndael, Direction::Encrypt, bytes, rijndaelKey(key), startVector(IV)));
}

std::string Crypt::DecryptPHP(std::string_view cipher, std::string_view key, std::string_view IV) {
  const std::string bytes = cipherBytes(cipher, kRijndael.blockSize);
  std::string plain = translated(kRijndael, Direction::Decrypt, bytes, rijndaelKey(key), startVector(IV));
  plain = withoutPadding(std::move(plain), kRijndael.blockSize);
  // Filled up with zero bytes to the length of the cipher text: "hello" comes back as its 5
  // letters and 27 zeros.
  plain.resize(bytes.size());
  return plain;
}

// Both are Base64 of 32 bytes, the form that EncryptPHP and DecryptPHP take.
void Crypt::GenerateKeyIV(std::string& key, std::string& IV) {
  key = toBase64(randomBytes(kRijndaelSize));
  IV = toBase64(randomBytes(kRijndaelSize));
}

std::string Crypt::GetHashMd5(std::string_view text) const {
  // Has room for the longest digest; MD5 fills 16 bytes of it, which make 32 hex digits.
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned size = 0;
  EVP_Digest(text.data(), text.size(), digest, &size, EVP_md5(), nullptr);
  return toHex({reinterpret_cast<const char*>(digest), size});
}

}  // namespace Corvane
