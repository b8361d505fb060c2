/*
 * Reads colours from hexadecimal text and writes them back, with one byte for each channel.
 */
#include "engine/maths/colour.h"

#include <fmt/format.h>

#include <charconv>

std::optional<Colour> Colour::parse(std::string_view text) {
  if (text.starts_with('#')) text.remove_prefix(1);
  if (text.size() != 6 && text.size() != 8) return {};
  unsigned value = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
  // from_chars stops quietly at the first character that is no digit, so "12345x" is caught by
  // `end` alone.
  if (error != std::errc() || end != text.data() + text.size()) return {};
  // Adds full opacity: 336699 becomes 336699FF.
  if (text.size() == 6) value = value << 8 | 0xff;
  auto part = [value](int shift) { return static_cast<float>(value >> shift & 0xff) / 255; };
  return Colour{part(24), part(16), part(8), part(0)};
}

std::string Colour::hex() const {
  auto part = [](float value) { return halfToEven(clamp01(value) * 255); };
  return fmt::format("{:02X}{:02X}{:02X}{:02X}", part(r), part(g), part(b), part(a));
}
