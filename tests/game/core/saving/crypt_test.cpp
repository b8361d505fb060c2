/*
 * Checks two ciphers by sending text there and back, then the MD5 digest and the Roman numerals.
 * Bad input is expected to throw, except for the few cases that decrypt to "0".
 */
#include "game/core/saving/crypt.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "game/core/utility.h"

using Corvane::Crypt;

TEST(Crypt, NumbersComeBackUnderTheSamePassword) {
  for (const char* number : {"", "25", "1.5E+07", "12345678", "True"}) {
    // The two passwords share only their first four characters, so nothing after those may affect
    // the result. That is also why "abc" is refused further down.
    EXPECT_EQ(Crypt::Decrypt(Crypt::Encrypt(number, "7f3a-gold"), "7f3a-other end"), number);
  }
  EXPECT_EQ(Crypt::Encrypt("", "7f3a").size(), 12u);
  EXPECT_EQ(Crypt::Decrypt("", "7f3a"), "0") << "what was never written is zero";
  EXPECT_EQ(Crypt::Decrypt("AAAA", ""), "0");
  for (const char* cipher : {"AAAA", "???", "AAAAAAAAAAAA"})
    EXPECT_THROW(Crypt::Decrypt(cipher, "7f3a"), std::invalid_argument);
  EXPECT_THROW(Crypt::Encrypt("25", "abc"), std::invalid_argument);
}

TEST(Crypt, RijndaelKeepsTheLengthOfItsBlocks) {
  std::string key, vector;
  Crypt::GenerateKeyIV(key, vector);
  // 32 bytes make 44 characters of Base64.
  EXPECT_EQ(key.size(), 44u);
  const std::string plain = Crypt::DecryptPHP(Crypt::EncryptPHP("Ashes", key, vector), key, vector);
  // The padding is not removed: 5 letters and 27 zeros fill one block of 32 bytes.
  EXPECT_EQ(plain, "Ashes" + std::string(27, '\0'));
  EXPECT_THROW(Crypt::EncryptPHP("Ashes", key, "AAAA"), std::invalid_argument);
  EXPECT_THROW(Crypt::EncryptPHP("Ashes", "AAAA", vector), std::invalid_argument);
}

TEST(Crypt, DigestAndNumerals) {
  EXPECT_EQ(Crypt().GetHashMd5(""), "d41d8cd98f00b204e9800998ecf8427e");
  EXPECT_EQ(Crypt().GetHashMd5("Привет"), "8a669e9418750c81ab90ae159a8ec410") << "of the UTF-8 bytes";
  const std::pair<int, const char*> numerals[] = {
      {0, ""}, {4, "IV"}, {14, "XIV"}, {1999, "MCMXCIX"}, {3999, "MMMCMXCIX"}};
  for (const auto& [number, numeral] : numerals) EXPECT_EQ(Corvane::Utility::ToRoman(number), numeral);
  EXPECT_THROW(Corvane::Utility::ToRoman(4000), std::out_of_range);
}
