/*
 * Turns bytes into text and back as Base64, "%XX" escapes and hex, and squeezes long texts through
 * zlib. packed sends a text through deflated and then toBase64; unpacked goes the same way
 * backwards and hands the text back unchanged if either step fails. The readers of Base64 and zlib
 * answer bad input with an empty optional, urlUnescaped keeps what it can't read, and deflated
 * throws. The functions share nothing but constants, so they can be called in any order.
 */
#include "engine/text/encodings.h"

#include <zlib.h>

#include <array>
#include <stdexcept>

#include "engine/text/strings.h"

namespace {

// Once a match has 8 bytes, zlib looks less hard for a better one; 258 is the longest match that
// the format can express.
constexpr int kGoodMatch = 8, kLongestMatch = 258;  // bytes
constexpr int kMatchesTried = 16;

constexpr std::string_view kBase64 = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr std::string_view kUrlSafe = "-._~";
constexpr size_t kInflateStep = 64 * 1024;
constexpr size_t kMostInflated = 32 << 20;

int hexDigit(char c) {
  if (c >= '0' && c <= '9') return c - '0';
  if (c >= 'a' && c <= 'f') return c - 'a' + 10;
  if (c >= 'A' && c <= 'F') return c - 'A' + 10;
  return -1;
}

// Inverts kBase64: a letter's code leads to its place in the alphabet, and -1 marks whatever isn't
// part of it, "=" included.
constexpr std::array<signed char, 256> makeBase64Values() {
  std::array<signed char, 256> values{};
  values.fill(-1);
  for (size_t i = 0; i < kBase64.size(); ++i)
    values[static_cast<unsigned char>(kBase64[i])] = static_cast<signed char>(i);
  return values;
}

// zlib wants a pointer without const even for input that it just reads. Writing through the result
// is right only for a buffer that the caller owns, as with the output strings below.
Bytef* bytesOf(std::string_view text) {
  return reinterpret_cast<Bytef*>(const_cast<char*>(text.data()));
}

}  // namespace

std::string toBase64(std::string_view bytes) {
  std::string text;
  text.reserve((bytes.size() + 2) / 3 * 4);
  for (size_t at = 0; at < bytes.size(); at += 3) {
    const auto byte = [&](size_t i) { return at + i < bytes.size() ? static_cast<unsigned char>(bytes[at + i]) : 0u; };
    // Three bytes make 24 bits, cut into four letters of 6 bits. "Hi" gives 0x486900, the places
    // 18, 6 and 36, and so "SGk="; the missing third byte counts as zero and shows as "=".
    const unsigned group = byte(0) << 16 | byte(1) << 8 | byte(2);
    text += kBase64[group >> 18];
    text += kBase64[group >> 12 & 63];
    text += at + 1 < bytes.size() ? kBase64[group >> 6 & 63] : '=';
    text += at + 2 < bytes.size() ? kBase64[group & 63] : '=';
  }
  return text;
}

std::optional<std::string> fromBase64(std::string_view text) {
  static constexpr auto kValues = makeBase64Values();
  std::string bytes;
  bytes.reserve(text.size() / 4 * 3);
  unsigned group = 0;
  int letters = 0;
  int padding = 0;
  for (const char c : text) {
    if (c == ' ' || c == '\n' || c == '\r' || c == '\t') continue;
    const int value = c == '=' ? 0 : kValues[static_cast<unsigned char>(c)];
    if (value < 0 || (padding > 0 && c != '=')) return {};
    if (c == '=') ++padding;
    // The group is not cleared between fours: older bits move above bit 23, and the casts to char
    // below keep just the lowest eight.
    group = group << 6 | static_cast<unsigned>(value);
    if (++letters % 4 != 0) continue;
    bytes += static_cast<char>(group >> 16);
    bytes += static_cast<char>(group >> 8);
    bytes += static_cast<char>(group);
  }
  // Padding is counted among the letters, so a complete text has a multiple of four. Each "="
  // stood in for one zero byte at the end, which the resize takes off: "SGk=" decodes to three
  // bytes and keeps two.
  if (letters % 4 != 0 || padding > 2) return {};
  bytes.resize(bytes.size() - padding);
  return bytes;
}

std::string deflated(std::string_view bytes) {
  z_stream state{};
  if (deflateInit(&state, Z_BEST_COMPRESSION) != Z_OK) throw std::runtime_error("a text could not be compressed");
  // Records repeat their tags so often that looking at every earlier one takes most of the time, and gains little.
  deflateTune(&state, kGoodMatch, kGoodMatch, kLongestMatch, kMatchesTried);

  // deflateBound gives the worst case, so a single call with Z_FINISH has room for the whole
  // stream.
  std::string stream(deflateBound(&state, bytes.size()), '\0');
  state.next_in = bytesOf(bytes);
  state.avail_in = static_cast<uInt>(bytes.size());
  state.next_out = bytesOf(stream);
  state.avail_out = static_cast<uInt>(stream.size());
  const bool isWhole = deflate(&state, Z_FINISH) == Z_STREAM_END;
  stream.resize(state.total_out);
  deflateEnd(&state);
  if (!isWhole) throw std::runtime_error("a text could not be compressed");
  return stream;
}

std::optional<std::string> inflated(std::string_view stream) {
  z_stream state{};
  if (inflateInit(&state) != Z_OK) return {};
  state.next_in = bytesOf(stream);
  state.avail_in = static_cast<uInt>(stream.size());

  std::string bytes;
  int result = Z_OK;
  while (result == Z_OK && state.total_out < kMostInflated) {
    // Growing the string may move it, so the output pointer is set anew each round, right behind
    // what has been written.
    bytes.resize(state.total_out + kInflateStep);
    state.next_out = bytesOf(bytes) + state.total_out;
    state.avail_out = kInflateStep;
    result = inflate(&state, Z_NO_FLUSH);
  }
  bytes.resize(state.total_out);
  inflateEnd(&state);
  // A stream that is cut short or damaged, or still has more to give at the size limit, ends the
  // loop with another result and yields nothing rather than a part.
  if (result != Z_STREAM_END) return {};
  return bytes;
}

std::string packed(std::string_view text) {
  return toBase64(deflated(text));
}

std::string unpacked(std::string_view text) {
  const auto stream = fromBase64(text);
  // Plain text may happen to be valid Base64, such as "abcd"; then the zlib step is what fails and
  // returns the original.
  if (!stream) return std::string(text);
  return inflated(*stream).value_or(std::string(text));
}

std::string urlEscaped(std::string_view text) {
  std::string result;
  for (const char c : text) {
    const bool plain =
        (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || contains(kUrlSafe, {&c, 1});
    if (plain) {
      result += c;
    } else {
      result += "%" + upperCase(toHex({&c, 1}));
    }
  }
  return result;
}

std::string urlUnescaped(std::string_view text) {
  std::string result;
  for (size_t i = 0; i < text.size(); ++i) {
    // Both digits must exist before they are read; "%4" at the end or "%zz" stays as written.
    // "%2F" gives 2 and 15, which make 0x2F, a slash.
    const int high = text[i] == '%' && i + 2 < text.size() ? hexDigit(text[i + 1]) : -1;
    const int low = high >= 0 ? hexDigit(text[i + 2]) : -1;
    if (low < 0) {
      result += text[i] == '+' ? ' ' : text[i];
    } else {
      result += static_cast<char>(high << 4 | low);
      i += 2;
    }
  }
  return result;
}

std::string toHex(std::string_view bytes) {
  constexpr std::string_view kDigits = "0123456789abcdef";
  std::string text;
  for (const unsigned char byte : bytes) {
    text += kDigits[byte >> 4];
    text += kDigits[byte & 15];
  }
  return text;
}
