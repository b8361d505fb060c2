#pragma once

#include <string>
#include <string_view>

namespace Corvane {

// Hides texts from curious eyes. The game keeps the player's numbers in memory only under Encrypt, so that a search
// for "250 gold" finds nothing. What can't be enciphered or deciphered raises std::invalid_argument.
class Crypt {
 public:
  // DES under the first four characters of the password and a secret of this run: the result is good for this run only.
  static std::string Encrypt(std::string_view plain, std::string_view password);
  static std::string Decrypt(std::string_view cipher, std::string_view password);  // "0" for a text never written

  // Rijndael with a 256-bit key and block. Key and start vector are Base64 texts of 32 bytes each.
  static std::string EncryptPHP(std::string_view plain, std::string_view key, std::string_view IV);
  static std::string DecryptPHP(std::string_view cipher, std::string_view key,
                                std::string_view IV);  // with NULs behind it
  static void GenerateKeyIV(std::string& key, std::string& IV);

  std::string GetHashMd5(std::string_view text) const;
};

}  // namespace Corvane
